/** The one way to the console. Tokens, passwords and whole replies of a sign-in never go here. */
export function logMessage(level: 'log' | 'error', position: string, ...values: unknown[]) {
  console[level](...values, `at ${position}`)
}
