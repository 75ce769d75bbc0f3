import type { RequestApi } from '../../../src/main/ipc/handler-tables'

/** What a page may ask of the main process. */
export type WindowApi = RequestApi & {
  /** "darwin", "win32" or "linux". */
  readonly platform: string
}

declare global {
  interface Window {
    readonly api: WindowApi
  }
}
