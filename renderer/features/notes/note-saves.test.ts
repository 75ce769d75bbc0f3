/*
 * Runs note saves through the real save registry against a stubbed `window.api.updateNote`, with
 * no card mounted. The tests type with `editNoteContent`, let a flush or the timers start the
 * save, and then look at the calls, the query cache or the registry's snapshot. The client and the
 * registry are shared, so each test has its own note id.
 */
import { noteKeys } from '@pages/foundation/data/notes/note-keys'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot, runEditorSave } from '@pages/foundation/saves/save-registry'
import { LONGEST_UNSAVED_MS } from '@pages/foundation/saves/save-timer'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { doc, paragraph } from '@shared/content/testing/documents'
import { QueryClient } from '@tanstack/react-query'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { editNoteContent } from './note-saves'

const client = new QueryClient()
const type = (id: number, words: string) => editNoteContent(client, id, () => doc(paragraph(words)))

/**
 * `answer` runs before the reply, so a test can type during a save or make it fail. The reply has
 * the fields that `showSavedText` reads: `id`, `project_id` and `content`.
 */
function answerSaves(answer: () => Promise<unknown> = async () => {}) {
  const updateNote = vi.fn(async (id: number, { content }: { content: unknown }) => {
    await answer()
    return { id, project_id: 1, content }
  })
  vi.stubGlobal('window', { api: { updateNote } })
  return updateNote
}
afterEach(() => vi.unstubAllGlobals())

it('stores typing before the window closes, without a card, and shows it in the lists', async () => {
  const updateNote = answerSaves()
  client.setQueryData(noteKeys.notes('segment', 4), [{ id: 1, content: null }])
  type(1, 'The b')
  type(1, 'The bell')
  expect(await waitForEditorSaves()).toBe('saved')
  // Two edits in a row make one call, which carries the later text.
  expect(updateNote).toHaveBeenCalledOnce()
  expect(client.getQueryData(noteKeys.notes('segment', 4))).toEqual([
    { id: 1, content: doc(paragraph('The bell')) },
  ])
})

it('stores what is typed without a pause', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const updateNote = answerSaves()
  // Each edit comes 500 ms after the last, within the pause of 600 ms, so the pause alone wouldn't
  // start a save during the loop. The limit `LONGEST_UNSAVED_MS` has to.
  for (let typed = 0; typed <= LONGEST_UNSAVED_MS; typed += 500) {
    type(4, `${typed}`)
    await vi.advanceTimersByTimeAsync(500)
  }
  expect(updateNote).toHaveBeenCalledOnce()
})

it('keeps text typed during a save, and still flushes it', async () => {
  const updateNote = answerSaves(async () => {
    // Types during the first call only, or each save would leave new text for another.
    if (updateNote.mock.calls.length === 1) type(2, 'New')
  })
  type(2, 'Old')
  await runEditorSave(noteSaveKey(2))
  // The save of `Old` has ended, and `New` is still held as unsaved until the next flush.
  expect(getEditorSaveSnapshot(noteSaveKey(2))).toEqual(doc(paragraph('New')))
  await waitForEditorSaves()
  expect(updateNote).toHaveBeenLastCalledWith(2, { content: doc(paragraph('New')) })
})

it('reports a failed save at closing, and tries again at the next flush', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  answerSaves(() => Promise.reject(new Error('Disk full')))
  type(3, 'Kept')
  expect(await waitForEditorSaves()).toBe('failed')
  const updateNote = answerSaves()
  // Nothing is typed in between: the text of the failed save was kept, and this flush sends it to
  // the new stub.
  expect(await waitForEditorSaves()).toBe('saved')
  expect(updateNote).toHaveBeenCalledWith(3, { content: doc(paragraph('Kept')) })
})
