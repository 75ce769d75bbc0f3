// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { expect, test } from 'vitest'
import { openEditor } from '../testing/open-editor'
import { joinOpenText } from './open-text'

function openText(saveKey: string, blocks: readonly (RichContentNode | string)[]) {
  const editor = openEditor(blocks)
  editor.mount(document.createElement('div'))
  return { editor, leave: joinOpenText(editor, saveKey, {}) }
}

/** The text and the selection after each undo. */
function undoAll(editor: Editor): unknown[] {
  const seen: unknown[] = []
  while (editor.can().undo()) {
    editor.commands.undo()
    seen.push([String(editor.state.doc), editor.state.selection.toJSON()])
  }
  return seen
}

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
  const blocks = left!.editor.getJSON().content as RichContentNode[]
  left!.leave()
  const back = openText('1:segment:2', blocks)
  const undone = undoAll(back.editor)
  expect(undone.length).toBeGreaterThan(3)
  expect(undone).toEqual(undoAll(stayed!.editor))
})

test('a text that has changed since it was left begins without undo', () => {
  const { editor, leave } = openText('1:segment:3', ['The bell.'])
  editor.commands.insertContentAt(1, 'Listen. ')
  leave()
  const again = openText('1:segment:3', ['Listen. The bells.'])
  expect(again.editor.can().undo()).toBe(false)
})
