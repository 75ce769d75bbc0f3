/*
 * Stores edits of a segment after a pause in typing, or at once when a flush is asked for. Each
 * edit is noted in the save registry and replaces the save that was waiting, so at most one waits
 * at a time.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import {
  captureSaveSession,
  chainDocumentSave,
  type SaveSessionSnapshot,
} from '@pages/editor/saves/save-session'
import type { SegmentRecord } from '@pages/foundation/documents/entity-records'
import { registerEditorChange, submitEditorSave } from '@pages/foundation/saves/save-registry'
import { registerEditorSaveFlush } from '@pages/foundation/saves/wait-for-saves'
import { countWordsInContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { type RefObject, useEffect, useMemo } from 'react'

/** How long the writer rests before what was typed is stored. */
const AUTOSAVE_PAUSE_MS = 750

/** Keeps the text of the open segment stored while it is written. */
export function useSegmentAutosave(
  segmentId: SegmentRecord['id'],
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const autosave = useMemo(
    () => createAutosave(segmentId, saveKey, handle),
    [segmentId, saveKey, handle],
  )
  // On leaving or on a change of key, what still waits is stored first, and only then is the flush
  // unregistered.
  useEffect(() => {
    const stopFlushing = registerEditorSaveFlush(saveKey, autosave.flush)
    return () => {
      autosave.flush()
      stopFlushing()
    }
  }, [saveKey, autosave])
  return autosave
}

function createAutosave(
  segmentId: number,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  let waiting: { timer: ReturnType<typeof setTimeout>; run: () => void } | null = null

  const save = (
    document: RichContentNode,
    revision: number | undefined,
    session: SaveSessionSnapshot | undefined,
  ) =>
    submitEditorSave(
      saveKey,
      document,
      text =>
        chainDocumentSave(session, documentBase =>
          window.api.updateSegmentContent(segmentId, text, countWordsInContent(text), {
            documentBase,
          }),
        ),
      revision,
    )

  const flush = () => {
    if (!waiting) return
    const { timer, run } = waiting
    // Cleared before the run, so that a second flush finds nothing and doesn't store the same edit
    // twice.
    waiting = null
    clearTimeout(timer)
    run()
  }

  return {
    flush,
    /** Notes an edit, and stores it after a pause. */
    queue: ({ state: { doc } }: Editor) => {
      // Each edit starts the pause anew: edits at 0 and 500 ms give one save, at 1250 ms.
      clearTimeout(waiting?.timer)
      // Taken at the edit, not when the timer fires, as the handle may hold another editor by
      // then.
      const session = captureSaveSession(handle.current?.getDocumentSaveSession())
      const revision = registerEditorChange(
        saveKey,
        () => doc.toJSON(),
        again => save(again, undefined, session),
        session?.head,
      )
      const run = () => save(doc.toJSON(), revision, session)
      waiting = { run, timer: setTimeout(flush, AUTOSAVE_PAUSE_MS) }
    },
  }
}
