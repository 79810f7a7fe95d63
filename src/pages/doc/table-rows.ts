import DOMPurify from 'dompurify'

const ALLOWED = {
  ALLOWED_TAGS: ['table', 'tbody', 'tr', 'td', 'th', 'b', 'strong', 'i', 'em', 'u', 's', 'del', 'code', 'kbd', 'small', 'sub', 'sup', 'span', 'br'],
  ALLOWED_ATTR: ['colspan', 'rowspan'],
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
  RETURN_DOM_FRAGMENT: true as const,
}

/** The service's rows with nothing but cells and plain marks in them. Outside a table a parser would drop the rows themselves. */
export const readTableRows = (markup: string) =>
  [...DOMPurify.sanitize(`<table><tbody>${markup}</tbody></table>`, ALLOWED)?.querySelector('table')?.rows ?? []]
