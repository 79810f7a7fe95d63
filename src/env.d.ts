declare const __SERVICE_HOST__: string
declare const __WORKSHOP__: boolean
