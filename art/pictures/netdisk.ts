/*
 * Builds the file icons of the net disk, and adds a few line glyphs for its buttons. A table pairs
 * each file kind with a drawing function, and the export turns its keys into PNG paths.
 */
import { emoji, line } from '../drawings/glyphs.ts'
import { iconBody } from '../icon-sets.ts'

/**
 * The inner function puts off `iconBody` until the picture is drawn, so an unknown name throws
 * then and not on import. The view box of 32 matches the width of this set's icons.
 */
const fileType = (name: string) => () =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="144" height="144" viewBox="0 0 32 32">${iconBody('vscode', `file-type-${name}`)}</svg>`

/** `code.png` is among the menus' pictures. */
const FILE_ICONS = {
  'image-jpeg': fileType('image'),
  'image-PNG': fileType('image'),
  'image-gif': fileType('image'),
  'image-pic': fileType('image'),
  image: emoji('artist-palette'),
  mp3: fileType('audio'),
  music: fileType('audio'),
  mp4: fileType('video'),
  video: fileType('video'),
  zip: fileType('zip'),
  rar: fileType('zip2'),
  moreyasuo: fileType('zip2'),
  'office-pdf': fileType('pdf2'),
  'office-txt': fileType('text'),
  'office-doc': fileType('word'),
  'office-els': fileType('excel'),
  'office-ppt': fileType('powerpoint'),
  'office-NUMBERS': emoji('bar-chart'),
  js: fileType('js-official'),
  css: fileType('css'),
  html: fileType('html'),
  sql: fileType('sql'),
  apk: fileType('android'),
  ipa: emoji('mobile-phone'),
  exe: emoji('package'),
  iso: emoji('optical-disk'),
  file: emoji('floppy-disk'),
  ttf: emoji('input-latin-letters'),
  UNTITLED: emoji('page-facing-up'),
  folder: emoji('file-folder'),
}

/**
 * Keys go into the path as they stand, capitals included: `image-PNG` becomes
 * `/static/res/img/image-PNG.png`.
 */
export const netdisk = {
  ...Object.fromEntries(Object.entries(FILE_ICONS).map(([name, draw]) => [`/static/res/img/${name}.png`, draw])),
  '/static/res/upload.png': line('cloud-upload', '#fff'),
  '/static/res/icons/lock-open.svg': line('lock-keyhole-open'),
  '/static/res/icons/goto.svg': line('list-ordered'),
  '/static/res/icons/save.svg': line('save'),
  '/static/res/icons/maximize.svg': line('maximize'),
  '/static/res/icons/minimize.svg': line('minimize'),
}
