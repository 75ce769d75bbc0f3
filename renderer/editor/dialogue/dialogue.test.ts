// @vitest-environment happy-dom
import { extractDialogueAttributions } from '@shared/content/dialogue-attributions'
import { node, paragraph } from '@shared/content/testing/documents'
import type { DialogueLine } from '@shared/dialogue/dialogue-lines'
import { speech } from '@shared/dialogue/testing/speeches'
import type { Editor } from '@tiptap/core'
import { afterEach, expect, test, vi } from 'vitest'
import { press, typeKeys } from '../host/keys'
import { openEditor } from '../testing/open-editor'
import { setDialogueHighlight } from './dialogue-highlight'
import { findDialogueRangeAt, setDialogueSpeakerMark } from './dialogue-range'
import { selectDialogueLine } from './select-dialogue-line'
import { type SpeakerSession, setSpeakerSession } from './speaker-session'

// Runs after a failed test too, so fake timers can't leak into the next one.
afterEach(() => void vi.useRealTimers())

function withSpeakers(editor: Editor, onPick: SpeakerSession['onPick'] = () => {}) {
  const candidates = [
    { id: 1, name: 'Mara' },
    { id: 2, name: 'Tom' },
  ]
  setSpeakerSession(editor, {
    candidates,
    suggestionsEnabled: true,
    pickerOpen: false,
    onPick,
  })
  return editor
}

/**
 * Reads the saved form of the document, so the tests check marks and not what is drawn on the
 * screen.
 */
const attributions = (editor: Editor) => extractDialogueAttributions(editor.getJSON())
const spoken = (editor: Editor) =>
  attributions(editor).map(each => `${each.speakerConceptId}: ${each.dialogueText}`)

// Each row holds the typed text, the pause, the keys before Tab and the expected speech. A quoted
// passage is offered at once, so 0 ms is enough. A passage after a dash has to wait for the pause,
// and needs a sentence ending or a second dash: “—Hola” gets no offer, “—Hola —” does.
test.each([
  ['“Go”', 0, [], ['1: Go']],
  ['“Go”', 0, ['ArrowDown'], ['2: Go']],
  ['“Go”', 0, ['ArrowLeft'], []],
  ['“Go”', 0, ['Escape'], []],
  ['“Go”', 0, ['Enter'], ['1: Go']],
  ['“Go” s', 500, [], []],
  ['—Hola. Ven.', 500, [], ['1: Hola. Ven.']],
  ['—Hola.', 0, [], []],
  ['—Hola', 500, [], []],
  ['—Hola —', 500, [], ['1: Hola']],
])('%j, %i ms and %j, then Tab', (keys, pause, pressed, expected) => {
  // Has to come before the typing, which starts the timer that `advanceTimersByTime` runs out.
  vi.useFakeTimers()
  const editor = withSpeakers(openEditor(['']))
  typeKeys(editor, keys)
  vi.advanceTimersByTime(pause)
  for (const key of [...pressed, 'Tab']) press(editor, key)
  expect(spoken(editor)).toEqual(expected)
})

// Positions count from 1 at the opening mark: “Go” fills 1 to 5, so 5 is right behind it, 8 is
// within “she”, and 20 is the end of the paragraph behind “No”.
test.each([
  ['in a speech', 3, 'Go'],
  ['right behind its closing mark', 5, 'Go'],
  ['in the words after it', 8, undefined],
  ['behind a second one', 20, 'No'],
])('Ctrl+K %s is for this speech', (_, caret, words) => {
  const onPick = vi.fn<SpeakerSession['onPick']>()
  const editor = withSpeakers(openEditor(['“Go” she said. “No”']), onPick)
  // The shortcut is heard on the window, which an event reaches only from an element that is in
  // the page.
  document.body.append(editor.view.dom)
  editor.commands.setTextSelection(caret)
  const keys = { key: 'k', ctrlKey: true, bubbles: true, cancelable: true }
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', keys))
  const picked = onPick.mock.lastCall?.[0]
  expect(picked && editor.state.doc.textBetween(picked.from, picked.to)).toBe(words)
})

test('no speaker takes the Tab that leads to the next cell of a table', () => {
  const cell = () => node('tableCell', paragraph(''))
  const editor = withSpeakers(openEditor([node('table', node('tableRow', cell(), cell()))]))
  // Table, row, cell and paragraph each open with one position, so 4 is the start of the text in
  // the first cell.
  editor.commands.setTextSelection(4)
  typeKeys(editor, '“Go”')
  press(editor, 'Tab')
  typeKeys(editor, 'Mara')
  expect(spoken(editor)).toEqual([])
  expect(editor.state.selection.$from.parent.textContent).toBe('Mara')
})

test('a passage that is split gets two ids, and the narration between has no speaker', () => {
  const editor = openEditor([speech(1, 'Go now')])
  editor.commands.insertContentAt(4, '” she said “')
  expect(spoken(editor)).toEqual(['1: Go', '1:  now'])
  // The list of speeches shows passages only. The marked text nodes prove that the quotation marks
  // and the narration carry no mark.
  const marked = editor.state.doc.firstChild!.children.filter(({ marks }) => marks.length > 0)
  expect(marked.map(({ text }) => text)).toEqual(['Go', ' now'])
})

test('a passage that is typed over keeps its speaker', () => {
  const editor = openEditor([speech(2, 'Go')])
  // Selects only the words, 2 to 4. The first letter deletes all marked text, so the mark has to
  // be put back for the letters that follow.
  editor.commands.setTextSelection({ from: 2, to: 4 })
  typeKeys(editor, 'Stay')
  expect(spoken(editor)).toEqual(['2: Stay'])
})

test('the control in the margin asks for the speaker of each part of a line', () => {
  const asked: string[] = []
  const editor = withSpeakers(openEditor(['—Soy yo —dijo—. Ven.']), ({ from, to }) =>
    asked.push(editor.state.doc.textBetween(from, to)),
  )
  // Caret 3 is in the first part and 19 in “Ven.”; the return to 3 checks that the control follows
  // the caret back.
  for (const caret of [3, 19, 3]) {
    editor.commands.setTextSelection(caret)
    editor.view.dom.querySelector('button')!.click()
  }
  expect(asked).toEqual(['Soy yo', 'Ven.', 'Soy yo'])
})

test('selected words that get a speaker are not replaced by the next letter', () => {
  const editor = openEditor(['“Go now,” she said.'])
  // The selection ends at 8, in front of the comma. The caret is left there, so the typed name
  // lands before the comma and still within the passage.
  editor.commands.setTextSelection({ from: 2, to: 8 })
  setDialogueSpeakerMark(editor, 1, findDialogueRangeAt(editor.state)!)
  typeKeys(editor, ' Tom')
  expect(spoken(editor)).toEqual(['1: Go now Tom,'])
})

test('a cut passage keeps its id once; a copy never does', () => {
  const editor = openEditor([speech(1, 'Go'), ''])
  const { view } = editor
  const ids = () => attributions(editor).map(({ dialogueId }) => dialogueId)
  const [id] = ids()
  editor.commands.setTextSelection({ from: 1, to: 5 })
  // Taken while the passage is still in the document; the same HTML is pasted twice below.
  const html = view.serializeForClipboard(view.state.selection.content()).dom.innerHTML
  // The cut handler reads the ids from the selection, so it has to run before the deletion.
  view.someProp('handleDOMEvents', handlers => void handlers.cut?.(view, new ClipboardEvent('cut')))
  editor.commands.deleteSelection()
  view.pasteHTML(html)
  // The first paste fills the first paragraph again, with a size of 6, so 7 is the start of the
  // empty second one.
  editor.commands.setTextSelection(7)
  view.pasteHTML(html)
  expect(ids()).toEqual([id, expect.not.stringMatching(`^${id}$`)])
})

test('the highlight follows edits, and looks again only at the block that changed', () => {
  const editor = openEditor([speech(1, 'Go'), speech(2, 'Stay'), '—Dash'])
  const colorOf = vi.fn((id: number) => (id === 1 ? '#aa0000' : undefined))
  setDialogueHighlight(editor, { mode: 'quotes', colorOf })
  // The first drawing has asked for the color of each speaker; only calls caused by the edit
  // should count.
  colorOf.mockClear()
  editor.commands.insertContentAt(5, ' “Now”')
  const shown = [...editor.view.dom.querySelectorAll<HTMLElement>('.dialogue-highlight')]
  // “Now” has no speaker and speaker 2 has no color here, so both show bare words. The line with a
  // dash is not highlighted in this mode.
  expect(
    shown.map(each => each.textContent + each.style.getPropertyValue('--dialogue-speaker-color')),
  ).toEqual(['Go#aa0000', 'Now', 'Stay'])
  expect(colorOf).not.toHaveBeenCalledWith(2)
})

test('a line that was chosen in a list is selected, and not replaced by the next letter', () => {
  const editor = openEditor(['“Go,” she said.'])
  // Offsets count from 0 in the block's text, so 1 to 4 is “Go,” at the positions 2 to 5. Without
  // an id, the line is found by its block's number and its words.
  const line = { blockId: null, blockOrdinal: 0, dialogueId: null, startOffset: 1, endOffset: 4 }
  const choose = () => selectDialogueLine(editor, { ...line, text: 'Go,' } as DialogueLine)
  expect(choose()).toBe(true)
  press(editor, 'G')
  typeKeys(editor, 'G')
  expect(editor.getText()).toBe('“Go,G” she said.')
  editor.commands.undo()
  // The same words selected in the ordinary way are replaced, which shows that the protection
  // belongs to the chosen line and not to the range.
  editor.commands.setTextSelection({ from: 2, to: 5 })
  press(editor, 'G')
  typeKeys(editor, 'G')
  expect(editor.getText()).toBe('“G” she said.')
})
