declare const __SERVICE_HOST__: string
declare const __WORKSHOP__: boolean
declare const __UPDATE_PUBLIC_KEY__: string
