/** Writes to the console. Never log tokens, passwords or whole sign-in replies. */
export function logMessage(level: 'log' | 'error', position: string, ...values: unknown[]) {
  console[level](...values, `at ${position}`)
}
