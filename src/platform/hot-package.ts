import { unzipSync } from 'fflate'
import { writeUpdate } from './hot-update'
import { isSigned } from './signature'

/** Checks a downloaded hot update and puts it in place for the next start. */
export async function applyHotPackage(
  versionCode: number,
  content: Blob,
  signature: Blob,
): Promise<'applied' | 'unsigned' | 'malformed'> {
  // The version code is signed too, or an old package could pass as new.
  if (!(await isSigned(new Blob([`${versionCode}\n`, content]), signature))) return 'unsigned'
  const files = filesOf(new Uint8Array(await content.arrayBuffer()))
  if (!files.some(([name]) => name === 'index.html') || files.some(([name]) => leavesFolder(name))) return 'malformed'
  await writeUpdate(versionCode, files)
  return 'applied'
}

/** None when it is no zip. */
function filesOf(zip: Uint8Array): [name: string, content: Blob][] {
  try {
    return Object.entries(unzipSync(zip, { filter: ({ name }) => !name.endsWith('/') })).map(([name, bytes]) => [
      name,
      new Blob([bytes]),
    ])
  } catch {
    return []
  }
}

/** The phones treat a path as a URL, so an escape or a scheme could lead out as well. */
const leavesFolder = (path: string) => /[\\%:]/.test(path) || path.split('/').some(part => part === '' || part === '..')
