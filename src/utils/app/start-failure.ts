import { isOn, type AppConfig } from '@/api/system/app-config'

/** Why the app could not start; the error page has a text for each. */
export type StartFailure = 'network' | 'local' | 'db' | 'maintain' | 'stop'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The service's message about its state. */
    app_error_msg: string
    /** How many times in a row the user has retried a failed start. */
    error_retry_count: number
  }
}

/** Classifies a failed request: 'local' for the phone's network, 'network' for an unreachable service. */
export const failureOf = (error: unknown): StartFailure =>
  /abort|timeout|fail/i.test(error instanceof Error ? error.message : String(error)) ? 'local' : 'network'

/** Checks a reply for a service that is stopped, in maintenance or without its database. */
export function failureIn({ server_status, status, running }: AppConfig): StartFailure | undefined {
  if (server_status === 'db_error') return 'db'
  if (status === 'maintain') return 'maintain'
  if (status === 'stop' || !isOn(running)) return 'stop'
}
