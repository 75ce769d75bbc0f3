// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { expect, test } from 'vitest'
import { rememberMove } from '../extensions/pointer/moved-passages'
import { openEditor } from '../testing/open-editor'
import { joinOpenText } from './open-text'

/**
 * `leave` unregisters the editor from its text. A later call with the same key then stands for
 * opening that text again.
 */
function openText(saveKey: string, blocks: readonly (RichContentNode | string)[]) {
  const editor = openEditor(blocks)
  editor.mount(document.createElement('div'))
  return { editor, leave: joinOpenText(editor, saveKey, {}) }
}

/** The text and the selection after each undo. */
function undoAll(editor: Editor): unknown[] {
  // Kept as a string and JSON, so that the results of two editors, each with its own schema, can
  // be compared.
  const seen: unknown[] = []
  while (editor.can().undo()) {
    editor.commands.undo()
    seen.push([String(editor.state.doc), editor.state.selection.toJSON()])
  }
  return seen
}

/**
 * The order counts, as later edits work on the selection that earlier ones left. The first
 * insertion is in the second paragraph, so 5 to 9 still covers 'bell' in the first, which is made
 * bold and then deleted.
 */
const EDITS: readonly ((editor: Editor) => unknown)[] = [
  editor => editor.commands.insertContentAt(15, ' Twice.'),
  editor => editor.commands.setTextSelection({ from: 5, to: 9 }),
  editor => editor.commands.toggleBold(),
  editor => editor.commands.deleteSelection(),
  editor => editor.commands.toggleBulletList(),
  editor => editor.commands.splitBlock(),
  editor => editor.commands.insertTable({ rows: 2, cols: 2 }),
  editor => editor.commands.insertContent('noon'),
]

test('undo goes on where the writer left a text, as if they had stayed', () => {
  const [stayed, left] = [1, 2].map(id => openText(`1:segment:${id}`, ['The bell.', 'Nobody.']))
  for (const edit of EDITS) for (const { editor } of [stayed!, left!]) edit(editor)
  // Read before leaving, so that the text is reopened exactly as it was left.
  const blocks = left!.editor.getJSON().content as RichContentNode[]
  left!.leave()
  const back = openText('1:segment:2', blocks)
  const undone = undoAll(back.editor)
  // Without this, two empty histories would pass as equal.
  expect(undone.length).toBeGreaterThan(3)
  expect(undone).toEqual(undoAll(stayed!.editor))
})

// The text was left as 'Listen. The bell.' with 17 characters and comes back with 18. Steps
// recorded for the old positions no longer fit.
test('a text that has changed since it was left begins without undo', () => {
  const { editor, leave } = openText('1:segment:3', ['The bell.'])
  editor.commands.insertContentAt(1, 'Listen. ')
  leave()
  const again = openText('1:segment:3', ['Listen. The bells.'])
  expect(again.editor.can().undo()).toBe(false)
})

test.each(['source', 'target'] as const)(
  'a passage that was dragged into another text stays there once the %s was closed',
  closed => {
    // `closed` is part of the keys, so the two runs share no open text or kept history.
    const source = openText(`1:segment:${closed}:4`, ['The bell rang.'])
    const target = openText(`1:segment:${closed}:5`, ['Nobody came.'])
    // Positions 4 to 9 hold ' bell'. The slice has to be taken before the deletion below.
    const passage = source.editor.state.doc.slice(4, 9)
    source.editor.commands.deleteRange({ from: 4, to: 9 })
    target.editor.commands.insertContentAt(1, 'bell ')
    rememberMove({ source: source.editor.view, target: target.editor.view, passage, from: 4 })
    const texts = { source, target }
    texts[closed].leave()
    const { editor } =
      closed === 'source' ? target : openText(`1:segment:${closed}:5`, ['bell Nobody came.'])
    // Taking back only the insertion would leave the passage in neither text, because the source
    // has already lost it. So the undo must leave 'bell ' in place.
    editor.commands.undo()
    expect(editor.state.doc.textContent).toBe('bell Nobody came.')
  },
)
