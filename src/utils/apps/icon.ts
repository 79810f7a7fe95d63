import { CONFIG } from '@/api/config'

/** An application's `img` is a URL, a path on the service, or empty. */
export const appIconUrl = (img: string) =>
  !img || /^https?:\/\//i.test(img) ? img : `${CONFIG.API_BASE}/${img.replace(/^\/+/, '')}`
