import type { Page, ShellWindow } from '@desktop-shell'
import { debugLogger } from '@main/utils/logger'
import {
  EDITOR_SAVE_FLUSH_DONE_CHANNEL,
  EDITOR_SAVE_FLUSH_REQUEST_CHANNEL,
  EDITOR_SAVE_FLUSH_RESULTS,
  type EditorSaveFlushResult,
} from '@shared/bridge/page-events'

const FLUSH_REPLY_TIMEOUT_MS = 5000
/** For a document that is still coming, and holds no text yet. */
const OPENING_TIMEOUT_MS = 30_000

const openingPages = new WeakSet<Page>()

/** To be told when a window opens, before its page is loaded. */
export function expectDocument({ page }: ShellWindow): void {
  openingPages.add(page)
  page.on('domReady', () => openingPages.delete(page))
}

let lastRequestId = 0

/** Text inside the save delay exists only in the page; this asks for it, and never fails. */
export function requestEditorSaveFlush({ page }: ShellWindow): Promise<EditorSaveFlushResult> {
  lastRequestId += 1
  const requestId = lastRequestId
  return new Promise(resolve => {
    const finish = (result: EditorSaveFlushResult) => {
      clearTimeout(timer)
      stopListening()
      stopFollowing()
      resolve(result)
    }
    const stopListening = page.onMessage(EDITOR_SAVE_FLUSH_DONE_CHANNEL, (repliedId, result) => {
      if (repliedId === requestId) finish(isFlushResult(result) ? result : 'timed-out')
    })
    let timer: NodeJS.Timeout | undefined
    const ask = () => {
      clearTimeout(timer)
      timer = setTimeout(
        () => {
          debugLogger.system('warn', 'Renderer did not confirm pending editor saves before closing')
          finish('timed-out')
        },
        openingPages.has(page) ? OPENING_TIMEOUT_MS : FLUSH_REPLY_TIMEOUT_MS,
      )
      page.send(EDITOR_SAVE_FLUSH_REQUEST_CHANNEL, requestId)
    }
    // a window that is closed while it opens: the document that is still coming has not heard us
    const stopFollowing = page.on('domReady', ask)
    ask()
  })
}

const isFlushResult = (value: unknown): value is EditorSaveFlushResult =>
  EDITOR_SAVE_FLUSH_RESULTS.some(result => result === value)

export const canAskPage = ({ isDestroyed, page }: ShellWindow) =>
  !isDestroyed && !page.isDestroyed && !page.isCrashed
