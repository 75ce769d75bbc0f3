// @vitest-environment happy-dom
import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import { expect, test } from 'vitest'
import { seededRandom } from '../../../tests/soak/lib/soak'
import { isMentionPickerOpen } from '../menus/mention/mention-trigger'
import { linesOf, openEditor, paragraph } from '../testing/open-editor'
import { joinOpenText } from './open-text'

/**
 * Checks that two editors joined on one text stay equal while edits, undo, drags and typing happen
 * in either. `openPanes` numbers a fresh key per call, so tests share no text, and joins both
 * editors under it before handing them back. A test then acts on one pane and compares both, with
 * no waiting in between, since changes are passed on synchronously. Positions in the tests count
 * the title "Tides", which takes 0 to 7, so the first paragraph's words begin at 8.
 */
let texts = 0

/** One text in two panes. */
function openPanes(blocks: readonly string[]) {
  const key = `1:segment:${++texts}`
  const content = { type: 'doc', content: blocks.map(text => paragraph(text)) }
  return [0, 1].map(() => {
    const editor = openEditor(blocks, { requiredTitle: 'Tides' })
    editor.mount(document.createElement('div'))
    joinOpenText(editor, key, { content })
    return editor
  }) as [Editor, Editor]
}

/**
 * Run on whatever selection stands at that moment, so some may change nothing; what a command
 * returns is ignored. Undo and redo belong here because each pane has a history of its own, which
 * must cope with steps from the other.
 */
const EDITS: readonly ((editor: Editor) => unknown)[] = [
  editor => editor.commands.insertContent('word '),
  editor => editor.commands.insertContent('“Aye,” she said. '),
  editor => editor.commands.splitBlock(),
  editor => editor.commands.deleteSelection(),
  editor => editor.commands.toggleBold(),
  editor => editor.commands.toggleBulletList(),
  editor => editor.commands.toggleCodeBlock(),
  editor => editor.commands.toggleBlockquote(),
  editor => editor.commands.setTextAlign('center'),
  editor => editor.commands.insertTable({ rows: 2, cols: 2 }),
  editor => editor.commands.undo(),
  editor => editor.commands.redo(),
]

test('both panes show the same after each edit, whichever of them it was made in', () => {
  for (const seed of [1, 2, 3, 4, 5, 6]) {
    const random = seededRandom(seed)
    const panes = openPanes(['The bell rang.', 'Nobody came.'])
    for (let step = 0; step < 60; step += 1) {
      const editor = random.pick(panes)
      const size = editor.state.doc.content.size
      const [from, to] = [random.integer(size), random.integer(size)]
      // About half of the steps keep the selection that earlier edits, from either pane, have left
      // behind. `Math.max` keeps the range from running backwards: a smaller `to` becomes a caret
      // at `from`.
      if (random.integer(2) === 0)
        editor.commands.setTextSelection({ from, to: Math.max(from, to) })
      const at = random.integer(EDITS.length)
      EDITS[at]!(editor)
      expect(panes[0].getJSON(), `seed ${seed}, step ${step}, edit ${at}`).toEqual(
        panes[1].getJSON(),
      )
    }
  }
})

test('a passage that a note is pinned to is split in both panes', () => {
  const [left, right] = openPanes(['The bell rang.'])
  const { blockId } = left.state.doc.child(1).attrs
  // Marks " bell ran". The split at 16 falls inside that passage, after "The bell", and the second
  // paragraph's words then begin at 18, where the right pane inserts.
  left.commands.setTextSelection({ from: 11, to: 20 })
  left.commands.setMark('noteAnchor', { noteId: 1, blockId })
  left.chain().setTextSelection(16).splitBlock().run()
  right.commands.insertContentAt(18, ' once')
  expect(linesOf(left)).toEqual(['Tides', 'The bell', ' once rang.'])
  expect(right.getJSON()).toEqual(left.getJSON())
})

test('undo takes back what was written in its pane, and leaves the words of the other', () => {
  const [left, right] = openPanes(['The bell.'])
  // One before the end of the document is the end of the last paragraph's words, inside its
  // closing boundary.
  const type = (editor: Editor, text: string) =>
    editor.commands.insertContentAt(editor.state.doc.content.size - 1, text)
  type(left, ' Left.')
  type(right, ' Right.')
  left.commands.undo()
  for (const editor of [left, right]) expect(linesOf(editor).at(-1)).toBe('The bell. Right.')
  right.commands.undo()
  left.commands.redo()
  for (const editor of [left, right]) expect(linesOf(editor).at(-1)).toBe('The bell. Left.')
})

function drop({ view }: Editor, pos: number) {
  // The test DOM has no layout to find a position from coordinates, so the place of the drop is
  // given outright.
  view.posAtCoords = () => ({ pos, inside: -1, affinity: 1 })
  const event = new Event('drop', { bubbles: true, cancelable: true })
  view.dom.dispatchEvent(Object.assign(event, { dataTransfer: new DataTransfer() }))
}

// "The bell." stands at 8 to 17 and "Fog." at 19 to 23. So 8 to 12 is "The ", put before "Fog.";
// 11 to 17 is " bell.", put before the full stop at 22, hence the two stops. Equal ends select the
// whole paragraph that opens at 7, and 24 is the end of the document.
test.each([
  ['words', { from: 8, to: 12 }, 19, ['Tides', 'bell.', 'The Fog.']],
  ['the end of a paragraph', { from: 11, to: 17 }, 22, ['Tides', 'The', 'Fog bell..']],
  ['a block', { from: 7, to: 7 }, 24, ['Tides', 'Fog.', 'The bell.']],
])('%s dragged into the other pane move there in one step', (_, { from, to }, place, moved) => {
  const [left, right] = openPanes(['The bell.', 'Fog.'])
  const before = left.getJSON()
  if (to > from) left.commands.setTextSelection({ from, to })
  else left.commands.setNodeSelection(from)
  left.view.dragging = { slice: left.state.selection.content(), move: true }
  drop(right, place)
  for (const editor of [left, right]) expect(linesOf(editor)).toEqual(moved)
  // The pane that took the drop undoes both halves of the move, the removal included.
  right.commands.undo()
  for (const editor of [left, right]) expect(editor.getJSON()).toEqual(before)
})

test('a table dragged into the other pane leaves no empty one behind', () => {
  const [left, right] = openPanes(['The bell.', 'Fog.'])
  left.chain().setTextSelection(24).insertTable({ rows: 1, cols: 1 }).insertContent('Ebb.').run()
  const { doc } = left.state
  // The table is the last block, so it starts its own size before the end of the document.
  const table = NodeSelection.create(doc, doc.content.size - doc.lastChild!.nodeSize)
  const dragging = { slice: table.content(), move: true, node: table }
  left.view.dragging = dragging
  drop(right, 7)
  for (const editor of [left, right])
    expect(linesOf(editor)).toEqual(['Tides', 'Ebb.', 'The bell.', 'Fog.'])
})

test('a name typed after an "@" opens the picker in its pane alone, also with both carets there', () => {
  const panes = openPanes(['The bell.'])
  for (const editor of panes) editor.commands.setTextSelection(editor.state.doc.content.size - 1)
  panes[0].commands.insertContent(' @I')
  // The second caret has been carried along behind the typed words, so position alone cannot tell
  // the panes apart.
  expect(panes[1].state.selection.head).toBe(panes[0].state.selection.head)
  expect(panes.map(isMentionPickerOpen)).toEqual([true, false])
})
