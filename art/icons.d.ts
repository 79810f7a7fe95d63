/** An icon as the markup of an inline `<svg>`: `icon:bell` (Lucide), `icon:vscode/file-type-pdf2`, `icon:emoji/party-popper`. */
declare module 'icon:*' {
  const markup: string
  export default markup
}
