/** What a native method is called with. */
export type Options = Record<string, any>

export class NativeError extends Error {
  constructor(
    message: string,
    readonly code?: string,
    readonly data?: object,
  ) {
    super(message)
  }
}

/** With a blank in it, as on an iPhone: addresses escape it, paths don't. */
const pathOf = (directory: string, path: string) => `/App Data/${directory}/${path}`
const toUri = (path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`
const fromUri = (uri: string) => decodeURIComponent(uri.replace('file://', ''))

/** A phone's files, in memory. A folder is there as long as a file lies in it. */
export class Disk {
  readonly files = new Map<string, Buffer>()

  read(uri: string) {
    const content = this.files.get(fromUri(uri))
    if (!content) throw new NativeError('The file does not exist')
    return content
  }

  write(uri: string, content: Buffer) {
    this.files.set(fromUri(uri), content)
  }

  /** The names in a folder. */
  list(directory: string, path: string) {
    const folder = pathOf(directory, path)
    return [...new Set(this.below(folder).map(file => file.slice(folder.length).split('/')[1]))]
  }

  private below(folder: string) {
    return [...this.files.keys()].filter(file => file.startsWith(`${folder}/`))
  }

  /** The native side of the Filesystem plugin. */
  readonly plugin: Record<string, (options: Options) => unknown> = {
    getUri: ({ directory, path }) => ({ uri: toUri(pathOf(directory, path)) }),
    mkdir: () => {},
    writeFile: ({ directory, path, data, encoding }) => {
      this.files.set(pathOf(directory, path), Buffer.from(data, encoding ?? 'base64'))
      return { uri: toUri(pathOf(directory, path)) }
    },
    readdir: ({ directory, path }) => {
      const names = this.list(directory, path)
      if (!names.length) throw new NativeError('The folder does not exist')
      return { files: names.map(name => ({ name })) }
    },
    rmdir: ({ directory, path }) => this.below(pathOf(directory, path)).forEach(file => this.files.delete(file)),
    rename: ({ directory, from, to }) => {
      const [source, target] = [pathOf(directory, from), pathOf(directory, to)]
      if (this.below(target).length) throw new NativeError('The target exists')
      for (const file of this.below(source)) {
        this.files.set(target + file.slice(source.length), this.files.get(file)!)
        this.files.delete(file)
      }
    },
  }
}
