import { CONFIG } from '@/api/config'

/** An application's `img` is an address, or a path under the service. Without one there is nothing to fetch. */
export const appIconUrl = (img: string) => !img || /^https?:\/\//i.test(img) ? img : `${CONFIG.API_BASE}/${img.replace(/^\/+/, '')}`
