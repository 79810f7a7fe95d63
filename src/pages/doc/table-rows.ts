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

/** Unwraps a block element, keeping its line breaks, or the items 1 and 2 would read as 12. */
function flatten(block: Element) {
  const line = [...block.childNodes]
  const { previousSibling, nextSibling } = block
  if (previousSibling?.textContent?.trim()) line.unshift(document.createElement('br'))
  if (block.nextElementSibling?.matches(BLOCKS.join()) || nextSibling?.textContent?.trim())
    line.push(document.createElement('br'))
  block.replaceWith(...line)
}

/**
 * Sanitises the service's table rows down to cells and inline marks. They are parsed inside a table, or the parser
 * would drop them.
 */
export function readTableRows(markup: string) {
  const clean = DOMPurify.sanitize(`<table><tbody>${markup}</tbody></table>`, ALLOWED)
  clean?.querySelectorAll(BLOCKS.join()).forEach(flatten)
  return [...(clean?.querySelector('table')?.rows ?? [])]
}
