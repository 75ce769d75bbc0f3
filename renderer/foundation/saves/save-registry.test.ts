/*
 * Plays short stories of edits, saves, answers and waiting against the registry with its queue and
 * hold, under fake timers, and compares the end state with one line of text. `openEditor` gives a
 * story its own key and a storage that answers only when told to; `play` takes the steps in turn
 * and describes the outcome. Two further tests check the retry delays and that the document is
 * asked for lazily. The registry's state outlives a test, so each editor needs a fresh key.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { entryOf } from './save-entries'
import { holdEditorSaves } from './save-hold'
import { noteSaveKey } from './save-keys'
import {
  clearUnsavedText,
  getEditorSaveSnapshot,
  hasPendingEditorSave,
  registerEditorChange,
  retryEditorSave,
  runReportedSave,
} from './save-registry'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

let notes = 0
const PAUSE_MS = 1000

/** An editor whose text is the number of its last edit, and a main process that answers on demand. */
function openEditor() {
  const key = noteSaveKey(++notes)
  // Texts in the order in which their saves began: one that still waits in the queue or behind a
  // hold is not in it yet.
  const sent: string[] = []
  const answers: ((error?: Error) => void)[] = []
  let edits = 0
  // Does nothing until a hold is taken, since `play` ends every story with `go on`.
  let release = (_mayGoOn: boolean) => {}

  // Reads `edits` when it is called, so a save that had to wait sends the newest text: three
  // edits, each with a save, send 1 and then 3 once the first is stored.
  const content = () => ({ type: 'text', text: String(edits) })
  const save = ({ text }: RichContentNode) => {
    sent.push(text ?? '')
    return new Promise<void>((resolve, reject) => {
      answers.push(error => (error ? reject(error) : resolve()))
    })
  }

  const steps: Record<string, () => unknown> = {
    edit: () => {
      edits++
      registerEditorChange(key, { content, save, pauseMs: PAUSE_MS })
    },
    save: () => retryEditorSave(key),
    'save by request': () =>
      runReportedSave(key, () => save({ type: 'text', text: 'R' })).catch(() => {}),
    stored: () => answers.shift()?.(),
    failed: () => answers.shift()?.(new Error('disk full')),
    'no longer wanted': () => clearUnsavedText(key),
    hold: () => {
      release = holdEditorSaves()
    },
    'go on': () => release(true),
    'database replaced': () => release(false),
  }
  return { key, sent, steps }
}

async function play(story: string) {
  const { key, sent, steps } = openEditor()
  for (const step of story.split(' → ')) {
    const seconds = /^(\d+) s$/.exec(step)?.[1]
    // Not awaited: a save stays open until a later step answers it, so waiting here would never
    // end.
    if (!seconds) steps[step]!()
    // Even a step without seconds advances by 0 ms, which lets the promises of the queue settle
    // before the next step.
    await vi.advanceTimersByTimeAsync(Number(seconds ?? 0) * 1000)
  }
  const status = entryOf(key)?.status ?? 'saved'
  const isUnstored = hasPendingEditorSave(key) ? 'text kept' : 'all stored'
  const outcome = `${status}, ${isUnstored}, sent ${sent.join(' ') || 'nothing'}`
  // Comes after the outcome is taken, because releasing a hold lets waiting saves start. A hold
  // left behind would make `holdEditorSaves` throw in a later story.
  steps['go on']!()
  return outcome
}

describe('the save registry', () => {
  // In `edit → 1 s → edit → 1 s`, the first pause ends and sends 1, which is never answered, so
  // the save of the second edit waits its turn and the status stays `unsaved`.
  it.each([
    // an edit and its save
    ['edit', 'unsaved, text kept, sent nothing'],
    ['edit → save', 'saving, text kept, sent 1'],
    ['edit → save → stored', 'saved, all stored, sent 1'],
    ['edit → save → save → stored → 99 s', 'saved, all stored, sent 1'],
    ['edit → 1 s → edit → 1 s', 'unsaved, text kept, sent 1'],
    // one save at a time
    ['edit → save → edit → stored', 'unsaved, text kept, sent 1'],
    ['edit → save → edit → failed', 'unsaved, text kept, sent 1'],
    ['edit → save → edit → save → edit → save', 'unsaved, text kept, sent 1'],
    ['edit → save → edit → save → edit → save → stored', 'saving, text kept, sent 1 3'],
    ['edit → save → edit → save → failed → stored → 99 s', 'saved, all stored, sent 1 2'],
    // a whole text that is stored by another request
    ['edit → save by request → 9 s → stored → 99 s', 'saved, all stored, sent R'],
    ['edit → save by request → edit → 9 s → stored → stored', 'saved, all stored, sent R 2'],
    [
      'edit → save by request → edit → save → save by request → stored → stored → 99 s',
      'saved, all stored, sent R R',
    ],
    [
      'edit → save → edit → save → save by request → edit → stored → stored → 1 s → stored → 99 s',
      'saved, all stored, sent 1 R 3',
    ],
    ['edit → save by request → failed → 1 s → stored', 'saved, all stored, sent R 1'],
    ['edit → save → save by request → stored → failed → 99 s', 'saved, all stored, sent 1 R'],
    // failures and retries
    ['edit → save → failed', 'error, text kept, sent 1'],
    ['edit → save → failed → edit', 'error, text kept, sent 1'],
    ['edit → save → failed → save → stored → 99 s', 'saved, all stored, sent 1 1'],
    ['edit → save → failed → 4 s', 'error, text kept, sent 1'],
    ['edit → save → failed → 5 s', 'saving, text kept, sent 1 1'],
    ['edit → save → failed → 5 s → failed → 14 s', 'error, text kept, sent 1 1'],
    ['edit → save → failed → 5 s → failed → 15 s → stored → 99 s', 'saved, all stored, sent 1 1 1'],
    [
      'edit → save → failed → 5 s → failed → edit → 1 s → failed → 5 s',
      'saving, text kept, sent 1 1 2 2',
    ],
    ['edit → save → failed → save → 5 s → failed → 5 s', 'saving, text kept, sent 1 1 1'],
    // deleted
    ['edit → no longer wanted → 99 s', 'saved, all stored, sent nothing'],
    ['edit → save → no longer wanted → failed → 99 s', 'saved, all stored, sent 1'],
    ['edit → save → failed → no longer wanted → 99 s', 'saved, all stored, sent 1'],
    // the database is being replaced
    ['edit → hold → save', 'unsaved, text kept, sent nothing'],
    ['edit → hold → save → go on → stored', 'saved, all stored, sent 1'],
    ['edit → hold → save → database replaced', 'error, text kept, sent nothing'],
    ['edit → save → hold → stored → go on', 'saved, all stored, sent 1'],
  ])('%s', async (story, outcome) => {
    expect(await play(story)).toBe(outcome)
  })

  it('waits a minute between retries from the fourth on', async () => {
    const { sent, steps } = openEditor()
    steps.edit!()
    steps.save!()
    // Lets the save reach the editor, or `failed` would find nothing to answer.
    await vi.advanceTimersByTimeAsync(0)
    for (const seconds of [5, 15, 30, 60, 60, 60]) {
      steps.failed!()
      await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
      // A retry that came too early would already be counted here, so the test fails for a shorter
      // delay as well as for a longer one.
      const before = sent.length
      await vi.advanceTimersByTimeAsync(1)
      expect(sent.length).toBe(before + 1)
    }
  })

  it('asks for the document only when somebody needs it', () => {
    const content = vi.fn(() => ({ type: 'doc' }))
    const key = noteSaveKey(++notes)
    const save = async () => {}
    for (let edit = 0; edit < 1000; edit++)
      registerEditorChange(key, { content, save, pauseMs: PAUSE_MS })
    expect(content).not.toHaveBeenCalled()
    // The first call keeps the document in the entry, and the second is served from there.
    getEditorSaveSnapshot(key)
    getEditorSaveSnapshot(key)
    expect(content).toHaveBeenCalledTimes(1)
  })
})
