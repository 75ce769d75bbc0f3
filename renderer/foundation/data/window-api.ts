import type { RequestApi } from '../../../src/main/ipc/handler-tables'

/** Requests that pages already make and whose handler tables are still to come. */
type AwaitedRequests = {
  getInstalledCommunityLanguageResources(locale: string): Promise<{
    readonly resources: Readonly<Record<string, unknown>>
  } | null>
}

/** What a page may ask of the main process. */
export type WindowApi = RequestApi &
  AwaitedRequests & {
    /** "darwin", "win32" or "linux". */
    readonly platform: string
  }

declare global {
  interface Window {
    readonly api: WindowApi
  }
}
