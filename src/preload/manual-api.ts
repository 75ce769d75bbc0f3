/*
 * Builds the members of the page's API that do more than pass a request on. Events are subscribed
 * through main.on, which returns the function to unsubscribe; dropped files become paths before
 * their request goes out; and for save flushes the main process asks and this side answers.
 * Creating the API already has effects: it starts to record keys and registers the flush
 * listeners, so a second call would record and answer twice.
 */
import type { MainProcess } from '@desktop-shell/page'
import {
  EDITOR_SAVE_FLUSH_DONE_CHANNEL,
  EDITOR_SAVE_FLUSH_REQUEST_CHANNEL,
  type EditorSaveFlushResult,
  type PageEventPayloads,
} from '@shared/bridge/page-events'
import { MAX_DROPPED_MUSIC_FILES, type MusicImportResult } from '@shared/music/music-records'
import {
  type UpdaterEventKind,
  type UpdaterEventPayloads,
  updaterChannel,
} from '@shared/updates/update-status'
import { keepFirstKeys } from './first-keys'

export type FlushPendingEditorSaves = () => Promise<EditorSaveFlushResult>
type Unsubscribe = () => void

export type ManualApi = ReturnType<typeof createManualApi>

/** The members of `window.api` that are more than a request. */
export function createManualApi(main: MainProcess) {
  // Takes the event first, so that its name fixes the payload type of the callback. The payload is
  // cast, not checked.
  const subscription =
    <Event extends keyof PageEventPayloads>(event: Event) =>
    (callback: (payload: PageEventPayloads[Event]) => void): Unsubscribe =>
      main.on(event, payload => callback(payload as PageEventPayloads[Event]))

  return {
    /** "darwin", "win32" or "linux". */
    platform: main.platform,
    /** Of the computer, such as "GB". */
    region: main.region,
    takeFirstKeys: keepFirstKeys(),
    importDroppedMusic: async (files: readonly File[]): Promise<MusicImportResult> => {
      // Stops before a path is looked up; as the function is async, the caller sees a rejected
      // promise.
      if (files.length > MAX_DROPPED_MUSIC_FILES) throw new Error('Too many files')
      const paths = await Promise.all(Array.from(files, main.pathOfFile))
      return (await main.request('importDroppedMusic', [paths])) as MusicImportResult
    },
    onUpdaterEvent: <Kind extends UpdaterEventKind>(
      kind: Kind,
      callback: (payload: UpdaterEventPayloads[Kind]) => void,
    ): Unsubscribe =>
      main.on(updaterChannel(kind), payload => callback(payload as UpdaterEventPayloads[Kind])),
    onOnlineActivity: subscription('online:activity'),
    onSyncStatus: subscription('sync:status'),
    onDataChanged: subscription('data:changed'),
    onSpellcheckChanged: subscription('spellcheck:changed'),
    setFlushPendingEditorSavesHandler: answerFlushRequests(main),
    onHarperPreferencesChanged: subscription('harper:preferencesChanged'),
    onRemoval: subscription('removal:done'),
  }
}

/** Answers from the start, so that a window whose page has nothing to save yet closes at once. */
function answerFlushRequests(main: MainProcess) {
  let flushPendingEditorSaves: FlushPendingEditorSaves | null = null

  main.on(EDITOR_SAVE_FLUSH_REQUEST_CHANNEL, async requestId => {
    // As flush is async, a handler that throws at once also ends up in this catch. A failure is
    // told as 'timed-out', so the request still gets its answer.
    const result = await flush().catch(() => 'timed-out')
    main.tell(EDITOR_SAVE_FLUSH_DONE_CHANNEL, requestId, result)
  })

  // for a page that is ended without being asked: what it still sends now arrives
  addEventListener('pagehide', () => flush().catch(() => {}))

  async function flush(): Promise<EditorSaveFlushResult> {
    return flushPendingEditorSaves === null ? 'saved' : flushPendingEditorSaves()
  }

  return (handler: FlushPendingEditorSaves): Unsubscribe => {
    flushPendingEditorSaves = handler
    return () => {
      // An unsubscribe that comes late must not remove a newer handler: after setting A and then
      // B, the function returned for A does nothing.
      if (flushPendingEditorSaves === handler) flushPendingEditorSaves = null
    }
  }
}
