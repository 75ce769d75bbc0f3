import type { RequestApi } from '@main/routes/handler-tables'
import type { ManualApi } from '../../../src/preload/manual-api'

/** What a page may ask of the main process, and hear from it. */
export type WindowApi = Omit<RequestApi, keyof ManualApi> & ManualApi

declare global {
  interface Window {
    readonly api: WindowApi
  }
}
