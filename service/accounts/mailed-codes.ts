import { store } from '../world'

/** Codes that went out by mail. All of them read 123456, and each is good once, for what it was asked for. */
export const mailedCodes = store(() => {
  const waiting = new Set<string>()
  const key = (purpose: string, address: string) => `${purpose} ${address.toLowerCase()}`
  return {
    send: (purpose: string, address: string) => void waiting.add(key(purpose, address)),
    accept: (purpose: string, address: string, code: string) =>
      code.trim() === '123456' && waiting.delete(key(purpose, address)),
  }
})

/** "de***@norv.test" */
export const maskEmail = (address: string) => address.replace(/^([^@]{1,2}).*(@.*)$/, '$1***$2')
