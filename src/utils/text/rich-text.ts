import DOMPurify from 'dompurify'
import { openLink } from '@/utils/page/link'

/** What the service marks up, without anything that could run or lead away past `openTextLink`. */
export const sanitize = (markup: string) => DOMPurify.sanitize(markup, { FORBID_TAGS: ['style', 'form', 'input', 'button', 'map', 'area'], FORBID_ATTR: ['target', 'usemap'] })

/** Opens the links of a marked-up text as the app opens all links. */
export function openTextLink(event: Event) {
  const link = event.target instanceof Element && event.target.closest('a')
  if (!link) return
  event.preventDefault()
  openLink(link.getAttribute('href') ?? '', '链接')
}
