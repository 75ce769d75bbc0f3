// @vitest-environment happy-dom
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { joinOpenText, openTextOf } from '@pages/editor/saves/open-text'
import { openEditor, paragraph } from '@pages/editor/testing/open-editor'
import { savePastedText } from '@pages/foundation/saves/save-pasted-text'
import { isSaveRunning } from '@pages/foundation/saves/save-queue'
import { hasPendingEditorSave, retryEditorSave } from '@pages/foundation/saves/save-registry'
import { saveInSession } from '@pages/foundation/saves/save-session'
import { LONGEST_UNSAVED_MS } from '@pages/foundation/saves/save-timer'
import type { RichContentNode } from '@shared/content/rich-content'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import type { JSONContent } from '@tiptap/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { AUTOSAVE_PAUSE_MS, type TextToStore } from './autosave-target'
import { createDocumentAutosave } from './document-autosave'

// The pauses are measured on a fake clock, so a test moves through them without waiting. Several
// tests make saves fail on purpose, and the silenced console.error keeps their output out of the
// results.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

const documentOf = (...content: RichContentNode[]): RichContentNode => ({
  type: 'doc',
  content: [{ type: 'entityHeading', content: [{ type: 'text', text: 'Tides' }] }, ...content],
})
const picture: RichContentNode = { type: 'image', attrs: { src: 'uploaded-image://1' } }

/** The text below the title, as a reader sees it. */
const words = (document: unknown) =>
  (document as RichContentNode).content
    ?.slice(1)
    .flatMap(block => (block as RichContentNode).content ?? [])
    .map(node => (node as RichContentNode & { text: string }).text)
    .join('')

/**
 * Gives each document its own save key. Save state is held per key in modules that all tests here
 * share, so a reused key would let one test's text meet another's.
 */
let documents = 0

/** A stored document that refuses what builds on another head, as the main process does, and an editor on it. */
function openDocument(...content: RichContentNode[]) {
  // Rises by one with each write, also with changeElsewhere. A pane opened at head 1 is therefore
  // refused once something else has made it 2.
  let head = 1
  let description = documentOf(...content)
  const saved: string[] = []
  const kept: string[] = []
  const current = () => ({ branchId: 7, headId: head, description, content_hash: `hash-${head}` })
  const write = (document: RichContentNode) => {
    description = document
    head += 1
    return current()
  }
  // Each store takes one failure from the front, before heads are compared. A queued failure thus
  // replaces a conflict, and nothing is added to kept.
  const failures: Error[] = []
  let storingMs = 5
  const store = ({ document, session }: TextToStore) =>
    saveInSession(session, async base => {
      await new Promise(resolve => setTimeout(resolve, storingMs))
      const failure = failures.shift()
      if (failure) throw failure
      // Compared after the simulated delay, so a change made while the save was waiting counts as
      // a conflict too.
      if (base.headId !== head) {
        kept.push(words(document) ?? '')
        throw new EditorSaveConflictError()
      }
      saved.push(words(document) ?? '')
      return write(document)
    })

  documents += 1
  const saveKey = `1:segment:${documents}`
  const onConflict = vi.fn()

  const openPane = () => {
    const editor = openEditor(description.content as RichContentNode[], { requiredTitle: 'Tides' })
    editor.mount(document.createElement('div'))
    editor.on('update', ({ editor }) => autosave.queueEditorSave(editor))
    const leave = joinOpenText(editor, saveKey, {
      content: description,
      hash: `hash-${head}`,
      head: { branchId: 7, headId: head },
    })
    // Reassigned by close and showAnother. The autosave asks getHandle anew each time, so it meets
    // the change just as it would with a ref whose screen moved on.
    let handle: Partial<EditorHandle> | null = {
      getEditor: () => editor,
      getDocumentSaveSession: () => openTextOf(editor).session,
      acknowledgeExternalContentHash: () => {},
    }
    const autosave = createDocumentAutosave({
      saveKey,
      getHandle: () => handle as EditorHandle | null,
      getStored: () => description,
      store,
      fetchStored: async () => current(),
      onConflict,
      onRecovered: () => {},
    })
    return {
      editor,
      autosave,
      // One before the end is inside the last paragraph. With "Tides" (7 positions) and "One."
      // (6), the content size is 13, and 12 is right after the full stop.
      type: (text: string) =>
        editor.commands.insertContentAt(editor.state.doc.content.size - 1, text),
      // The handle and the editor are gone before the save is asked for, so what gets stored has
      // to come from the content and session that were registered while typing.
      close: () => {
        handle = null
        leave()
        editor.destroy()
        void retryEditorSave(saveKey)
      },
      /** As when the screen goes on to another document while a save of this one is under way. */
      showAnother: (next: EditorHandle) => {
        leave()
        handle = next
      },
      handle: handle as EditorHandle,
      shown: () => words(editor.getJSON()),
    }
  }
  return {
    ...openPane(),
    openPane,
    saveKey,
    saved,
    kept,
    failures,
    onConflict,
    slowDown: (ms: number) => {
      storingMs = ms
    },
    changeElsewhere: (text: string, { isPlain = false } = {}) =>
      write(isPlain ? (text as unknown as RichContentNode) : documentOf(paragraph(text))),
  }
}

/**
 * The extra 50 ms leave room for the 5 ms that a store takes by default.
 */
const rest = () => vi.advanceTimersByTimeAsync(AUTOSAVE_PAUSE_MS + 50)

test('a text is stored once for each rest, and builds on what was stored before', async () => {
  const { type, saved } = openDocument(paragraph('One.'))
  type(' Two')
  await vi.advanceTimersByTimeAsync(AUTOSAVE_PAUSE_MS - 10)
  type('.')
  await vi.advanceTimersByTimeAsync(AUTOSAVE_PAUSE_MS - 10)
  // 1480 ms have passed since the first words but only 740 since the full stop: each change starts
  // the pause of 750 ms again.
  expect(saved).toEqual([])
  await rest()
  type(' Three.')
  await rest()
  expect(saved).toEqual(['One. Two.', 'One. Two. Three.'])
})

test('who never rests has their words stored all the same', async () => {
  const { type, saved } = openDocument(paragraph('One.'))
  // A change every 500 ms never lets the 750 ms pause run out, so only the limit on unsaved time
  // can bring about the save.
  for (let typed = 0; typed <= LONGEST_UNSAVED_MS; typed += 500) {
    type('!')
    // the clock is set back meanwhile
    vi.setSystemTime(Date.now() - 60_000)
    await vi.advanceTimersByTimeAsync(500)
  }
  expect(saved).toHaveLength(1)
  expect(saved[0]).toContain(`One.${'!'.repeat(LONGEST_UNSAVED_MS / 500)}`)
})

test('what was pasted is stored at once, also when the writer types on', async () => {
  savePastedText()
  const { editor, type, saved } = openDocument(paragraph('One.'))
  document.body.append(editor.view.dom)
  editor.commands.setTextSelection(editor.state.doc.content.size - 1)
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', ' Two.')
  editor.view.dom.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
  // Three rounds of 100 ms stay below the pause, so the one save comes from the paste, and the
  // marks typed after it are not in it.
  for (const _ of '123') {
    await vi.advanceTimersByTimeAsync(100)
    type('!')
  }
  expect(saved).toEqual(['One. Two.'])
})

test('what was typed is stored when its editor is gone before the pause is over', async () => {
  const { type, close, saved, saveKey } = openDocument(paragraph('One.'))
  type(' Two.')
  close()
  await rest()
  expect(saved).toEqual(['One. Two.'])
  expect(hasPendingEditorSave(saveKey)).toBe(false)
})

// Every case ends without content below the title. The first two differ from what is stored, so an
// empty text is saved; the third equals it again, and isStillEmpty skips the save.
test.each([
  ['the last word is removed', paragraph('a'), ['']],
  ['the only picture of a text without words is removed', picture, ['']],
  ['a text was empty and is so again', paragraph(''), []],
])('when %s: %j', async (_, content, expected) => {
  const { editor, saved, saveKey } = openDocument(content)
  // The heading's size is also the position right behind it, so the deletion clears everything
  // below the title and leaves the title alone.
  const from = editor.state.doc.firstChild!.nodeSize
  editor.commands.insertContentAt(from, paragraph('x') as JSONContent)
  editor.commands.deleteRange({ from, to: editor.state.doc.content.size })
  await rest()
  expect(saved).toEqual(expected)
  expect(hasPendingEditorSave(saveKey)).toBe(false)
})

// Neither change counts as content: the heading is passed over and empty cells hold no words. They
// are saved because the comparison with the stored text finds a difference.
test('a table or an alignment is stored also in a text without words', async () => {
  const { editor, saved } = openDocument(paragraph(''))
  editor.commands.updateAttributes('entityHeading', { textAlign: 'center' })
  await rest()
  editor.chain().focus('end').insertTable({ rows: 2, cols: 2 }).run()
  await rest()
  expect(saved).toHaveLength(2)
})

test('words that are removed while they are still being stored do not come back', async () => {
  const { editor, type, saved, slowDown } = openDocument(paragraph(''))
  // A store now takes 1500 ms. The save of "a" starts at 750 ms and is still running when the
  // letter is deleted.
  slowDown(2 * AUTOSAVE_PAUSE_MS)
  type('a')
  await vi.advanceTimersByTimeAsync(AUTOSAVE_PAUSE_MS)
  const end = editor.state.doc.content.size - 1
  editor.commands.deleteRange({ from: end - 1, to: end })
  await vi.advanceTimersByTimeAsync(6 * AUTOSAVE_PAUSE_MS)
  // The second save has to compare with what is stored by its turn, which is "a". Measured against
  // the empty text from before, the deletion would seem to need no save.
  expect(saved).toEqual(['a', ''])
})

test('a refused text is kept, and the stored one takes its place', async () => {
  const { type, changeElsewhere, kept, shown, onConflict } = openDocument(paragraph('One.'))
  // Moves the stored head to 2 while the pane still builds on 1, so its next save is refused.
  changeElsewhere('Another.')
  type(' Two.')
  await rest()
  expect(kept).toEqual(['One. Two.'])
  expect(shown()).toBe('Another.')

  // The pane has taken over the head of the stored text along with its words, so typing on is
  // saved without a second conflict.
  type(' More.')
  await rest()
  expect(shown()).toBe('Another. More.')
  expect(onConflict).toHaveBeenCalledTimes(1)
})

test('a text of the first versions takes the place of a refused one, too', async () => {
  const { editor, type, changeElsewhere, kept } = openDocument(paragraph('One.'))
  // The stored description is a bare string here, not a tree of nodes, so recovery relies on
  // toEditorDocument to make it one.
  changeElsewhere('Plain words.', { isPlain: true })
  type(' Two.')
  await rest()
  expect(kept).toEqual(['One. Two.'])
  expect(editor.getText()).toContain('Plain words.')
  expect(editor.getText()).not.toContain('Two.')
})

test('words typed during a conflict are kept before the stored text takes their place', async () => {
  const { type, changeElsewhere, kept, shown, onConflict } = openDocument(paragraph('One.'))
  changeElsewhere('Another.')
  type(' Two.')
  // At 752 ms the save begun at 750 is still in its 5 ms delay, so these words arrive before the
  // refusal does.
  await vi.advanceTimersByTimeAsync(AUTOSAVE_PAUSE_MS + 2)
  type(' Three.')
  await rest()
  await rest()
  expect(kept).toContain('One. Two. Three.')
  expect(shown()).toBe('Another.')
  // While a recovery runs for a save key, another refusal under that key returns early and does
  // not announce the conflict again.
  expect(onConflict).toHaveBeenCalledTimes(1)
})

test('the document that the screen shows by then is not replaced when the one before it was refused', async () => {
  const left = openDocument(paragraph('One.'))
  const next = openDocument(paragraph('Next.'))
  left.changeElsewhere('Another.')
  left.type(' Two.')
  // The screen moves on before the pause is over. The save keeps the session it was queued with,
  // and recovery looks for editors under the save key instead of asking the handle, so the next
  // document is left alone.
  left.showAnother(next.handle)
  await rest()
  expect(left.kept).toEqual(['One. Two.'])
  expect(next.shown()).toBe('Next.')
})

test('what is written in two panes by turns is stored as one text', async () => {
  const { type, openPane, saved, shown } = openDocument(paragraph('One.'))
  // Opened under the same save key, so both panes share one open text and one pending save.
  const other = openPane()
  type(' Two.')
  other.type(' Three.')
  await rest()
  expect(saved).toEqual(['One. Two. Three.'])
  expect(shown()).toBe('One. Two. Three.')
})

test('a refused text gives way in both panes, also when the one it was written in is closed', async () => {
  const { type, openPane, changeElsewhere, kept, close } = openDocument(paragraph('One.'))
  const other = openPane()
  changeElsewhere('Another.')
  type(' Two.')
  // The refusal comes after the pane that was typed in has gone. Recovery finds the other one
  // through the open text.
  close()
  await rest()
  expect(kept).toEqual(['One. Two.'])
  expect(other.shown()).toBe('Another.')
})

test('a text that could not even be kept stays in its editor', async () => {
  const { type, changeElsewhere, failures, shown, saveKey } = openDocument(paragraph('One.'))
  changeElsewhere('Another.')
  // A plain error, not a conflict, so queueEditorSave throws it on and no recovery starts: the
  // words stay in the editor and count as unsaved.
  failures.push(new Error('Could not keep a recovery copy of the draft'))
  type(' Two.')
  await rest()
  expect(shown()).toBe('One. Two.')
  expect(hasPendingEditorSave(saveKey)).toBe(true)
})

test('a failed save on request tells its caller, and what was typed before is stored all the same', async () => {
  const { type, autosave, editor, failures, saved } = openDocument(paragraph('One.'))
  type(' Two.')
  failures.push(new Error('database is locked'))
  // The save on request does not wait for the pause, so it takes the only queued failure, and the
  // pending save of the same words then succeeds. The catch is attached at once because the
  // rejection happens while the clock is being advanced.
  const outcome = autosave.saveDescription(editor.getJSON() as RichContentNode).catch(String)
  await rest()
  expect(await outcome).toBe('Error: database is locked')
  await rest()
  expect(saved).toEqual(['One. Two.'])
  expect(isSaveRunning()).toBe(false)
})
