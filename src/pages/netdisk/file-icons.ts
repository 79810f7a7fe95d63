/**
 * Maps file extensions to icon images. Each key is the name of an image and its value a list of
 * extensions separated by spaces; the lookup compares whole words in lower case, so `ts` finds
 * `code` and not the `mts` of `video`. The first matching key wins, so an extension belongs in one
 * list only.
 */
const EXTENSIONS = {
  'image-jpeg': 'jpg jpeg',
  'image-PNG': 'png',
  'image-gif': 'gif',
  'image-pic': 'webp bmp ico tif tiff psd raw heic',
  image: 'svg',
  mp3: 'mp3',
  music: 'wav ogg flac aac wma m4a opus mid midi',
  mp4: 'mp4',
  video: 'avi mkv mov webm flv 3gp mpeg mpg wmv mts',
  zip: 'zip',
  rar: 'rar',
  moreyasuo: '7z tar gz bz2 xz zst z tgz cab arj',
  'office-pdf': 'pdf',
  'office-txt': 'txt log md',
  'office-doc': 'doc docx rtf wps',
  'office-els': 'xls xlsx csv',
  'office-ppt': 'ppt pptx',
  'office-NUMBERS': 'numbers',
  js: 'js',
  css: 'css',
  html: 'html htm',
  code: 'ts lua json xml php py bat sh ps1 yml yaml toml ini cfg conf jsx tsx vue java c cpp h go rs rb swift dart kt scala dump dex',
  sql: 'sql sqlite db mdb',
  apk: 'apk',
  ipa: 'ipa',
  exe: 'exe msi dmg deb rpm appimage',
  iso: 'iso img vhd vmdk',
  file: 'sav',
  ttf: 'ttf otf woff woff2',
}

/** The name in a table of extensions under which this one stands. */
export const kindOf = <Name extends string>(table: Record<Name, string>, extension: string) =>
  (Object.keys(table) as Name[]).find(name => table[name].split(' ').includes(extension.toLowerCase()))

/**
 * `JPEG` leads to `image-jpeg.png`; an extension in no list gets `UNTITLED.png`.
 */
export const getFileIcon = (extension: string) => `/static/res/img/${kindOf(EXTENSIONS, extension) ?? 'UNTITLED'}.png`
