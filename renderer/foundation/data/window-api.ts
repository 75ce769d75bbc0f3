import type { RequestApi } from '@main/routes/handler-tables'
import type { ManualApi } from '../../../src/preload/manual-api'

/** The requests that pages can send to the main process, and its events. */
export type WindowApi = Omit<RequestApi, keyof ManualApi> & ManualApi

declare global {
  interface Window {
    readonly api: WindowApi
  }
}
