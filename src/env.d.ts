declare const __VERSION__: string
declare const __VERSION_CODE__: number
declare const __SERVICE_HOST__: string
declare const __WORKSHOP__: boolean
declare const __UPDATE_PUBLIC_KEY__: string

declare module 'virtual:page-leads' {
  /** The routes that each page's code names; one that ends in "/" stands for its whole folder. */
  const leads: Record<string, string[] | undefined>
  export default leads
}
declare const __QQ_AVATAR_HOST__: string
declare const __INITIAL_PASSWORD__: string
