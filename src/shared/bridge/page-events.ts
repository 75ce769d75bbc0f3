import type { RemovalOffer } from '../removal/removal'
import type { SyncStatus } from '../sync/sync-status'

/** Changes that no request of a page has made. The pages' table of changes has a row for each. */
export type OwnChange = 'mentionsIndexed'

/**
 * What the main process tells a page without being asked, and what each event carries.
 * `window.api` has a subscription for each.
 */
export type PageEventPayloads = {
  readonly 'online:activity': readonly string[]
  readonly 'sync:status': SyncStatus
  readonly 'spellcheck:changed': null
  readonly 'data:changed': OwnChange
  readonly 'harper:preferencesChanged': number
  readonly 'removal:done': RemovalOffer
}

/** Asks a page to submit its pending editor saves; carries the number of the request. */
export const EDITOR_SAVE_FLUSH_REQUEST_CHANNEL = 'editor:flush-pending-saves'

/** The page's answer: the number of the request, and the result. */
export const EDITOR_SAVE_FLUSH_DONE_CHANNEL = 'editor:flush-pending-saves:done'

/**
 * `saved`: every text is in the database. `failed`: the page still holds a text whose save failed.
 * `timed-out`: a save has not settled.
 */
export const EDITOR_SAVE_FLUSH_RESULTS = ['saved', 'failed', 'timed-out'] as const

export type EditorSaveFlushResult = (typeof EDITOR_SAVE_FLUSH_RESULTS)[number]
