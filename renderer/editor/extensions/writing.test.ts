// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import type { DragEvent } from 'react'
import { describe, expect, it, vi } from 'vitest'
import { press, typeKeys } from '../host/keys'
import { dragBlock, duplicateBlock } from '../menus/block-handle/block-actions'
import { linesOf, openEditor, paragraph } from '../testing/open-editor'
import { buildSelectionBoundaryDelete } from './keys/selection-boundary-delete'
import { replaceDocument } from './program-edit'

const heading = (text: string): RichContentNode => ({
  type: 'entityHeading',
  content: [{ type: 'text', text }],
})

/**
 * Reads top-level blocks only, in document order, so a place in this list is the place of the
 * block in the document. A block without an id gives an empty entry rather than being skipped.
 */
const idsOf = ({ state: { doc } }: Editor) => doc.content.content.map(({ attrs }) => attrs.blockId)

/**
 * Changes the text through a transaction alone, so no key handler runs first. insertText without
 * positions replaces the selection, or inserts at the caret when nothing is selected.
 */
const type = (editor: Editor, text: string) =>
  editor.view.dispatch(editor.state.tr.insertText(text))

/** Puts the selection from the first to the second bar in the text of the blocks. */
function openWithSelection(...lines: string[]) {
  const editor = openEditor(lines.map(line => line.replaceAll('|', '')))
  const places: number[] = []
  // The document position just before the current block. Text starts one further, behind the
  // opening border, and a block takes up its length plus two. For 'one |two' and '|three' the bars
  // stand at 0 + 1 + 4 = 5 and 9 + 1 + 0 = 10.
  let position = 0
  for (const line of lines) {
    const parts = line.split('|')
    let offset = 0
    // Each part but the last ends at a bar, so the lengths added up so far are the offset of that
    // bar in the text without bars.
    for (const part of parts.slice(0, -1)) {
      offset += part.length
      places.push(position + 1 + offset)
    }
    position += line.replaceAll('|', '').length + 2
  }
  const { state, view } = editor
  // A single bar gives a caret. At least one bar is needed, since without it there is no position
  // to select.
  const selection = TextSelection.create(state.doc, places[0]!, places[1] ?? places[0]!)
  view.dispatch(state.tr.setSelection(selection))
  return editor
}

describe('blocks', () => {
  it('have one id each, whatever happens to them', () => {
    const editor = openEditor([
      paragraph('one', { blockId: 'a' }),
      paragraph('two', { blockId: 'b' }),
    ])
    // Position 3 is behind 'on', so the split leaves 'on' with the id 'a' and puts 'e' in a block
    // that needs a new one.
    editor.commands.setTextSelection(3)
    editor.commands.splitBlock()
    const [first, second, third] = idsOf(editor)
    expect([first, third]).toEqual(['a', 'b'])
    expect(second).toMatch(/^[\da-f-]{36}$/)
    editor.commands.undo()
    expect(idsOf(editor)).toEqual(['a', 'b'])
  })

  it.each([
    ['a line that is begun above it', (editor: Editor) => editor.commands.splitBlock()],
    [
      'lines that are pasted above it',
      (editor: Editor) => editor.view.pasteHTML('<p>x</p><p></p>'),
    ],
  ])('keep their id when they get %s', (_, write) => {
    const editor = openEditor([
      paragraph('one', { blockId: 'a' }),
      paragraph('two', { blockId: 'b' }),
    ])
    const expectOwnIds = () => {
      const ids = idsOf(editor)
      // The place of the words in the lines is used as the place in the ids. Words that are
      // missing give the index -1 and no id, which fails the comparison.
      const idOf = (words: string) => ids[linesOf(editor).indexOf(words)]
      expect([idOf('one'), idOf('two')]).toEqual(['a', 'b'])
      expect(new Set(ids).size).toBe(ids.length)
    }
    // The first block fills 0 to 5, so 6 is right before 'two'. The whole text ends up in the
    // lower block, and its id has to go with the words instead of staying with the block above.
    editor.commands.setTextSelection(6)
    write(editor)
    expect(editor.state.doc.childCount).toBe(3)
    expectOwnIds()
    // Redo brings the extra block back and has to restore the ids just as the first change left
    // them. The last undo returns to the two lines at the start.
    for (const command of ['undo', 'redo', 'undo'] as const) {
      editor.commands[command]()
      expectOwnIds()
    }
    expect(linesOf(editor)).toEqual(['one', 'two'])
  })

  it('are put right when a document opens, without an undo step or a save', async () => {
    const editor = openEditor([
      'one',
      paragraph('two', { blockId: 'a' }),
      paragraph('', { blockId: 'a' }),
    ])
    const updated = vi.fn()
    editor.on('update', updated)
    // Tiptap emits 'create' some time after the constructor returns, so both listeners are
    // attached early enough to hear what happens on opening.
    await new Promise(resolve => editor.on('create', resolve))
    const ids = idsOf(editor)
    expect(ids[1]).toBe('a')
    // Blocks without an id are filtered out first, so a size of 3 means that each of the three
    // blocks has an id and that no two are the same. The first holder of 'a' keeps it.
    expect(new Set(ids.filter(Boolean)).size).toBe(3)
    expect(editor.can().undo()).toBe(false)
    expect(updated).not.toHaveBeenCalled()
  })

  it('get a new id when they arrive with one that is taken', () => {
    const editor = openEditor([paragraph('one', { blockId: 'a' })])
    const copy = editor.state.doc.firstChild!
    editor.view.dispatch(editor.state.tr.insert(editor.state.doc.content.size, copy))
    const [first, second] = idsOf(editor)
    expect(first).toBe('a')
    expect(second).not.toBe('a')
    expect(second).toBeTruthy()
  })

  it('keep their ids when a passage arrives with a note that was pinned to it in one of them', () => {
    // The paragraph has no id of its own. Only the mark on its text names 'a', which already
    // belongs to the block in the document, and this must not take the id away from that block.
    const pinned: RichContentNode = {
      type: 'paragraph',
      content: [
        {
          type: 'text',
          text: '“Pinned.”',
          marks: [
            { type: 'noteAnchor', attrs: { noteId: 1, blockId: 'a' } },
            { type: 'dialogueSpeaker', attrs: { dialogueId: 'd', speakerConceptId: 7 } },
          ],
        },
      ],
    }
    const editor = openEditor([paragraph('one', { blockId: 'a' })])
    const node = editor.schema.nodeFromJSON(pinned)
    editor.view.dispatch(editor.state.tr.insert(editor.state.doc.content.size, node))
    const [first, second] = idsOf(editor)
    expect(first).toBe('a')
    expect(second).not.toBe('a')

    // a copy has neither the id nor the note, and its speech is another one of the same speaker
    const position = editor.state.doc.child(0).nodeSize
    // The position is the one before the second block, here 5. The copy goes in below that block,
    // so the same position still fits when the block is dragged further down.
    duplicateBlock(editor, { node: editor.state.doc.child(1), position })
    expect(idsOf(editor)[1]).toBe(second)
    // The rest must be empty, so the mark of the note is gone and the mark of the speech is the
    // only one left.
    const [speech, ...others] = editor.state.doc.child(2).child(1).marks
    expect(others).toEqual([])
    expect(speech?.attrs).toEqual({ dialogueId: expect.any(String), speakerConceptId: 7 })
    expect(speech?.attrs.dialogueId).not.toBe('d')

    // one that is dragged takes its note along, also into another text, which reads the HTML
    const setData = vi.fn()
    // Holds just the members that the drag is expected to call. Anything else that dragBlock reads
    // from the event is undefined here, hence the cast.
    const dataTransfer = { clearData() {}, setData, setDragImage() {} }
    const event = { dataTransfer } as unknown as DragEvent
    dragBlock(editor, { node: editor.state.doc.child(1), position }, event)
    expect(setData).toHaveBeenCalledWith('text/html', expect.stringContaining('data-note-id="1"'))
  })
})

describe('a document with a title', () => {
  it('keeps it, and a line below it, whatever is deleted', () => {
    const editor = openEditor([heading('Tides'), 'one'], { requiredTitle: 'Untitled' })
    editor.commands.selectAll()
    editor.commands.deleteSelection()
    expect(editor.state.doc.content.content.map(({ type }) => type.name)).toEqual([
      'entityHeading',
      'paragraph',
    ])
    expect(linesOf(editor)).toEqual(['Untitled', ''])
  })

  it('shows the name that it keeps while its title is blank, wherever the caret is', () => {
    const editor = openEditor([{ type: 'entityHeading' }, 'one'], { requiredTitle: 'Tides' })
    const shownName = () =>
      editor.view.dom.querySelector('.is-empty')?.getAttribute('data-placeholder')
    // The empty title takes up 0 to 2, so 1 is inside it and 4 is behind the 'o' of 'one'. The
    // name has to show in both cases.
    for (const caret of [1, 4]) {
      editor.commands.setTextSelection(caret)
      expect(shownName()).toBe('Tides')
    }
    editor.commands.insertContentAt(1, 'Ebb')
    // Undefined means that no block is marked as empty any more. A marked block without the
    // attribute would give null instead.
    expect(shownName()).toBeUndefined()
  })

  it('has one only, when another chapter is pasted into it', () => {
    const editor = openEditor([heading('Tides'), 'one', ''], { requiredTitle: 'Tides' })
    // The title fills 0 to 7 and 'one' 7 to 12, which puts 13 inside the empty last paragraph. The
    // pasted title arrives there as an ordinary heading.
    editor.commands.setTextSelection(13)
    editor.view.pasteHTML('<h1 data-entity-heading>Ebb</h1><p>two</p>')
    const { content } = editor.state.doc.content
    expect(content.map(({ type, textContent }) => `${type.name} ${textContent}`)).toEqual([
      'entityHeading Tides',
      'paragraph one',
      'heading Ebb',
      'paragraph two',
    ])
  })

  // With 'Tides' as the title, 6 is its end and 8 the start of the block below. At this border the
  // keys only move the caret across, except that Backspace in an empty paragraph also removes it.
  it.each([
    ['Backspace', 8, ['Tides', 'one'], ['Tides', 'one'], 6],
    ['Delete', 6, ['Tides', 'one'], ['Tides', 'one'], 8],
    ['Backspace', 8, ['Tides', '', 'one'], ['Tides', 'one'], 6],
  ])('takes no paragraph into it by %s at %i of %j', (key, caret, [title, ...body], lines, end) => {
    const editor = openEditor([heading(title!), ...body], { requiredTitle: '' })
    editor.commands.setTextSelection(caret)
    editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { key }))
    expect([linesOf(editor), editor.state.selection.from]).toEqual([lines, end])
  })

  it.each([
    ['2', { altKey: true }, 'heading'],
    ['0', { altKey: true }, 'paragraph'],
    ['c', { altKey: true }, 'codeBlock'],
    ['8', { shiftKey: true }, 'bulletList'],
    ['b', { shiftKey: true }, 'blockquote'],
  ])('stays out of what %s with %j makes of the selected blocks', (key, modifiers, type) => {
    // the name that the document had before the writer changed it
    const editor = openEditor([heading('Tides'), 'one', 'two'], { requiredTitle: 'Ebb' })
    const turn = () =>
      editor.view.dom.dispatchEvent(
        new KeyboardEvent('keydown', { key, ctrlKey: true, ...modifiers }),
      )
    editor.commands.setTextSelection(3)
    turn()
    expect(linesOf(editor)).toEqual(['Tides', 'one', 'two'])
    // Runs from inside the title to behind 'on' in the next block. Only 'one' may change: the
    // title is skipped, and 'two' lies outside the selection.
    editor.commands.setTextSelection({ from: 3, to: 10 })
    turn()
    expect(linesOf(editor)).toEqual(['Tides', 'one', 'two'])
    const types = editor.state.doc.content.content.map(node => node.type.name)
    // Here type is the expected node name from the table, which hides the typing helper of the
    // same name.
    expect(types).toEqual(['entityHeading', type, 'paragraph'])
  })

  it('selects the block, then the text, then all of it', () => {
    const editor = openEditor([heading('Tides'), 'one', 'two'], { requiredTitle: '' })
    editor.commands.setTextSelection(9)
    const selected = () => {
      editor.commands.stagedSelectAll()
      const { from, to } = editor.state.selection
      return editor.state.doc.textBetween(from, to, '/')
    }
    // The calls run from left to right, and each one widens the selection that the one before it
    // left. The slashes show where the selection crosses from one block into the next.
    expect([selected(), selected(), selected()]).toEqual(['one', 'one/two', 'Tides/one/two'])
    // A caret in another block starts the stages again, so the next call selects 'two' alone.
    editor.commands.setTextSelection(14)
    expect(selected()).toBe('two')
  })
})

it.each([
  ['goes on in its paragraph', 'Ebb and flow', 'Ebb and! flow'],
  ['stands where its words were', 'Ebb flow', 'Ebb !flow'],
])('the caret %s when the text changes on both sides of it', (_what, middle, expected) => {
  // Blocks at the same place get the same id in the old and the new text, so that each can be
  // recognised as the same block although its words differ.
  const textOf = (...lines: string[]) =>
    lines.map((line, at) => paragraph(line, { blockId: `${at}` }))
  const editor = openEditor(textOf('one', 'Ebb and flow', 'three'))
  // Position 13 is behind 'Ebb and', as the text of the second block starts at 6. The longer first
  // line moves that text to 8, so a caret left at 13 would stand in the wrong place.
  editor.commands.setTextSelection(13)
  const content = textOf('first', middle, 'third and last')
  replaceDocument(editor, { type: 'doc', content }, { isUpdate: false })
  type(editor, '!')
  expect(linesOf(editor)).toEqual(['first', expected, 'third and last'])
})

describe('writing that only goes forward', () => {
  const openForward = (...lines: string[]) => openEditor(lines, { quillwardMode: true })

  it('keeps what is written, and lets the writer go on', () => {
    const editor = openForward('one', 'two')
    // Deleting, inserting before the end and adding a block between the others are each refused.
    // The text stays as it was, so the positions of the later attempts still fit.
    editor.view.dispatch(editor.state.tr.delete(1, 3))
    editor.view.dispatch(editor.state.tr.insertText('x', 1))
    editor.view.dispatch(editor.state.tr.insert(5, editor.schema.node('paragraph')))
    expect(linesOf(editor)).toEqual(['one', 'two'])
    // The caret is put at the very start, yet what is typed next has to come out behind 'two'.
    editor.commands.setTextSelection(1)
    type(editor, ' three')
    expect(linesOf(editor)).toEqual(['one', 'two three'])
    editor.commands.undo()
    expect(linesOf(editor)).toEqual(['one', 'two three'])
  })

  it('never keeps out what the program writes', () => {
    const editor = openForward('one', 'two')
    const stored = { type: 'doc', content: [paragraph('from another computer')] }
    replaceDocument(editor, stored, { isUpdate: false })
    expect(linesOf(editor)).toEqual(['from another computer'])
    type(editor, '!')
    expect(linesOf(editor).join()).toContain('!')
    // Taking out one '!' must give back the stored text exactly. The test leaves open where the
    // letter lands, but nothing else may change.
    expect(linesOf(editor).join().replace('!', '')).toBe('from another computer')
  })

  it('lets an input method change what it is composing, and nothing before that', () => {
    const editor = openForward('one ')
    // Replaces everything from the given position to the end of the last paragraph. ProseMirror
    // marks the transactions of one composition with the same id in this meta.
    const compose = (id: number, text: string, from: number) => {
      const { tr, doc } = editor.state
      editor.view.dispatch(
        tr.insertText(text, from, doc.content.size - 1).setMeta('composition', id),
      )
    }
    editor.commands.setTextSelection(5)
    for (const text of ['k', 'か', 'かな', '仮名']) compose(1, text, 5)
    // Reaches back to 1, before the start of its own composition at 5, and is refused. The next
    // call starts at 5 but has a new id, so to it the composed words are already written.
    compose(1, 'x', 1)
    compose(2, 'x', 5)
    expect(linesOf(editor)).toEqual(['one 仮名'])
  })

  it('begins anew each time it is switched on', () => {
    const editor = openForward('one')
    editor.commands.setQuillwardMode(false)
    // While the mode is off, deleting 1 to 3 takes 'on' away. Once it is on again, the remaining
    // 'e' is what must be kept.
    editor.view.dispatch(editor.state.tr.delete(1, 3))
    expect(linesOf(editor)).toEqual(['e'])
    editor.commands.setTextSelection(2)
    editor.commands.setQuillwardMode(true)
    editor.view.dispatch(editor.state.tr.delete(1, 2))
    expect(linesOf(editor)).toEqual(['e'])
  })
})

// The selection ends just inside the next block, before its first letter. An ordinary deletion
// would join the blocks into 'one three'; here the words and the blocks between go, and the last
// block stays separate.
it.each([
  ['the end of the next block’s border alone', ['one |two', '|three'], ['one ', 'three']],
  ['blocks between', ['one |two', 'three', '|four'], ['one ', 'four']],
])('deleting up to a border leaves the next block whole: %s', (_name, lines, expected) => {
  const editor = openWithSelection(...lines)
  editor.view.dispatch(buildSelectionBoundaryDelete(editor.state)!)
  expect(linesOf(editor)).toEqual(expected)
  expect(editor.state.selection.from).toBe(5)
})

// In the second case all of 'two' is replaced, but its block stays to take the letter.
it.each([
  ['words', ['one |two', '|three'], ['one !', 'three']],
  ['a whole block', ['one', '|two', '|three'], ['one', '!', 'three']],
])(
  'a letter typed over %s up to a border leaves the next block whole',
  (_name, lines, expected) => {
    const editor = openWithSelection(...lines)
    const { view } = editor
    const event = new KeyboardEvent('keypress', { key: '!' })
    // The handlers run before the letter is typed, as a browser sends keypress before it changes
    // the text. Their answer is not used, so the letter is typed in either case.
    view.someProp('handleKeyPress', handle => handle(view, event))
    typeKeys(editor, '!')
    expect(linesOf(editor)).toEqual(expected)
  },
)

it('an accent composed over words up to a border leaves the next block whole', () => {
  const editor = openWithSelection('one |two', '|three')
  // Browsers report 'Dead' for a key that starts an accent. The selection has to be dealt with at
  // this key, before the composed letter arrives.
  press(editor, 'Dead')
  typeKeys(editor, '!')
  expect(linesOf(editor)).toEqual(['one !', 'three'])
})

// Null means that there is no special deletion to make: the selection holds no words, covers whole
// blocks from start to start, or stays within one block.
it.each([
  ['a border alone', ['one|', '|two']],
  ['whole blocks', ['|one', '|two']],
  ['words', ['o|n|e']],
])('deleting %s is left to the keys', (_name, lines) => {
  expect(buildSelectionBoundaryDelete(openWithSelection(...lines).state)).toBeNull()
})

// These keys all write something, even with Alt or with Ctrl and Alt held, so they must not be
// taken for shortcuts.
it.each([
  ['e', {}],
  ['Dead', { altKey: true }],
  ['“', { altKey: true }],
  ['ą', { altKey: true, ctrlKey: true }],
])('%s with %j goes on behind words that were shown or dropped', (key, modifiers) => {
  const editor = openEditor(['one two'])
  // Positions 5 to 8 cover 'two'. The keydown has to put the caret behind it, because words that
  // were still selected would be replaced by the '!'.
  editor.commands.showWords({ from: 5, to: 8 })
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { key, ...modifiers }))
  typeKeys(editor, '!')
  expect(linesOf(editor)).toEqual(['one two!'])
})
