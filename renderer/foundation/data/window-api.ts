import type { RequestApi } from '@main/routes/handler-tables'
import type { ManualApi } from '../../../src/preload/manual-api'

/** Requests that pages already make and whose handler tables are still to come. */
type AwaitedRequests = {
  getInstalledCommunityLanguageResources(locale: string): Promise<{
    readonly resources: Readonly<Record<string, unknown>>
  } | null>
}

/** What a page may ask of the main process, and hear from it. */
export type WindowApi = Omit<RequestApi, keyof ManualApi> & ManualApi & AwaitedRequests

declare global {
  interface Window {
    readonly api: WindowApi
  }
}
