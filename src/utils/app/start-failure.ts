import { isOn, type AppConfig } from '@/api/system/app-config'

/** Why the app could not start; the error page has words for each. */
export type StartFailure = 'network' | 'local' | 'db' | 'maintain' | 'stop'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The service's own words about its state. */
    app_error_msg: string
    /** Failed starts in a row that the user has tried to repair. */
    error_retry_count: number
  }
}

/** No answer came: tells a phone without a working network from a service that can't be reached. */
export const failureOf = (error: unknown): StartFailure =>
  /abort|timeout|fail/i.test(error instanceof Error ? error.message : String(error)) ? 'local' : 'network'

/** An answer came, but it may say that the service is closed. */
export function failureIn({ server_status, status, running }: AppConfig): StartFailure | undefined {
  if (server_status === 'db_error') return 'db'
  if (status === 'maintain') return 'maintain'
  if (status === 'stop' || !isOn(running)) return 'stop'
}
