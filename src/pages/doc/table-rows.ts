import DOMPurify from 'dompurify'

const MARKS = ['b', 'strong', 'i', 'em', 'u', 's', 'del', 'code', 'kbd', 'small', 'sub', 'sup', 'span', 'br']
const BLOCKS = ['p', 'div', 'li']

const ALLOWED = {
  ALLOWED_TAGS: ['table', 'tbody', 'tr', 'td', 'th', ...MARKS, ...BLOCKS],
  ALLOWED_ATTR: ['colspan', 'rowspan'],
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
  RETURN_DOM_FRAGMENT: true as const,
}

/** Only a block's own line is kept of it: run together, the items 1 and 2 would read 12. */
function flatten(block: Element) {
  const line = [...block.childNodes]
  const { previousSibling, nextSibling } = block
  if (previousSibling?.textContent?.trim()) line.unshift(document.createElement('br'))
  if (block.nextElementSibling?.matches(BLOCKS.join()) || nextSibling?.textContent?.trim()) line.push(document.createElement('br'))
  block.replaceWith(...line)
}

/** The service's rows with nothing but cells and plain marks in them. Outside a table a parser would drop the rows themselves. */
export function readTableRows(markup: string) {
  const clean = DOMPurify.sanitize(`<table><tbody>${markup}</tbody></table>`, ALLOWED)
  clean?.querySelectorAll(BLOCKS.join()).forEach(flatten)
  return [...clean?.querySelector('table')?.rows ?? []]
}
