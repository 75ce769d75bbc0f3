// @vitest-environment happy-dom

import type { ExternalLink } from '@pages/foundation/data/links/external-links'
import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { CellSelection } from '@tiptap/pm/tables'
import { expect, it } from 'vitest'
import { toggleDetailsAt } from '../extensions/blocks/details'
import { insertBlockAndGoOn } from '../extensions/blocks/insert-block'
import { press, typeKeys } from '../host/keys'
import { openEditor, paragraph, textNode } from '../testing/open-editor'
import {
  BLOCK_TYPES,
  blockTypeNamed,
  blockTypeOf,
  convertBlock,
  turnInto,
} from '../toolbar/block-types'
import { insertBelow } from './block-handle/block-actions'
import { renewExternalLink } from './links/link-edits'
import { buildSlashItems } from './slash/slash-items'

/**
 * A call without content still yields an empty `content` array, which is how the dividers below
 * are made.
 */
const block = (type: string, ...content: RichContentNode[]): RichContentNode => ({ type, content })

/**
 * The smallest list, one item with one paragraph, shared by several tables of cases. Nothing may
 * change it in place.
 */
const list = block('bulletList', block('listItem', paragraph('a')))
/**
 * The argument replaces the default attributes as a whole and isn't merged with them: a case that
 * passes only a background says nothing about `open`.
 */
const details = (attrs: RichContentNode['attrs'] = { open: true }) => ({
  ...block(
    'details',
    block('detailsSummary', textNode('s')),
    block('detailsContent', paragraph('a')),
  ),
  attrs,
})

/**
 * Relies on ProseMirror's `toString`: children stand in brackets, siblings inside a node are
 * parted by a comma, and a node without content prints its bare name. Top-level blocks are parted
 * by a space here. Marks show as wrappers, as in `p(bold("ab"))`, but attributes don't show, so a
 * heading of any level reads `heading`.
 */
const shapeOf = ({ state }: Editor) =>
  state.doc.content.content.join(' ').replaceAll('paragraph', 'p')

/**
 * Dispatches the text straight to the view, in place of the selection. No key handler sees it, so
 * a test that is about keys has to use `typeKeys` instead.
 */
const type = ({ view }: Editor, text: string) => view.dispatch(view.state.tr.insertText(text))

// The last column is the shape right after the conversion. An empty summary prints as
// `detailsSummary` without brackets.
it.each([
  [list, 'blockquote', 'blockquote(bulletList(listItem(p("a"))))'],
  [list, 'details', 'details(detailsSummary, detailsContent(bulletList(listItem(p("a")))))'],
  [details(), 'bulletList', 'bulletList(listItem(p("s")), listItem(p("a")))'],
  [paragraph('a'), 'heading2', 'heading("a")'],
])(
  'turns a whole block into another (%#), in one step, and loses nothing to the next letter',
  (content, name, shape) => {
    const editor = openEditor([content])
    editor.commands.focus('end')
    const before = shapeOf(editor)
    // Reads the first block anew on each call, because the node from before an undo is no longer
    // the one in the document.
    const convert = () =>
      convertBlock(
        editor,
        { node: editor.state.doc.firstChild!, position: 0 },
        blockTypeNamed(name),
      )
    convert()
    expect(shapeOf(editor)).toBe(shape)
    // A single undo has to bring back the first shape, which proves that the conversion is one
    // step in the history.
    editor.commands.undo()
    expect(shapeOf(editor)).toBe(before)
    typeKeys(editor, 'b')
    // Takes the typed letter out again: `p("ab")` becomes `p("a")`. If the selection covered the
    // block, the letter would have replaced it, and the shapes would differ.
    expect(shapeOf(editor).replace(/b(?=")/, '')).toBe(before)
    editor.commands.undo()
    convert()
    typeKeys(editor, 'b')
    // The caret may stand in a block that was empty until the letter came. The first alternative
    // then removes `("b")` with its brackets, so that `detailsSummary("b")` reads `detailsSummary`
    // again; the second one handles a letter added to present text.
    expect(shapeOf(editor).replace(/\("b"\)|b(?=")/, '')).toBe(shape)
  },
)

it.each([
  ['heading', 'heading("a")'],
  ['paragraph', 'p("a")'],
])(
  'an item of a quotation that becomes a %s leaves its lists, not the quotation',
  (name, shape) => {
    const item = (...content: RichContentNode[]) => block('listItem', ...content)
    // Counted from the start of the document, the words "a/x" take up 9 to 12: quotation, list,
    // item and paragraph open at 0 to 3, "o" lies between 4 and 5, and the inner list, item and
    // paragraph open at 6 to 8. Deleting 10 to 12 thus leaves "a" with the caret behind it.
    const inner = block('bulletList', item(paragraph('a/x')), item(paragraph('b')))
    const editor = openEditor([
      block('blockquote', block('bulletList', item(paragraph('o'), inner), item(paragraph('z')))),
    ])
    // a list command of the library fails after another step
    editor.chain().deleteRange({ from: 10, to: 12 }).setTextSelection(10).setNode(name).run()
    // The item leaves two levels of lists at once. What followed it on each level, "b" inside and
    // "z" outside, stays a list of its own, and the two aren't joined.
    const rest = 'bulletList(listItem(p("b"))), bulletList(listItem(p("z")))'
    expect(shapeOf(editor)).toBe(`blockquote(bulletList(listItem(p("o"))), ${shape}, ${rest})`)
  },
)

it.each([
  [
    'details',
    'details(detailsSummary, detailsContent(bulletList(listItem(p("a"), bulletList(listItem(p("b")))))))',
  ],
  ['heading2', 'heading("a") bulletList(listItem(p("b")))'],
  ['codeBlock', 'codeBlock("a") bulletList(listItem(p("b")))'],
])('turns an item that holds another list into %s', (name, shape) => {
  // Builds a list with a single item, whose further content comes after its paragraph.
  const item = (words: string, ...more: RichContentNode[]) =>
    block('bulletList', block('listItem', paragraph(words), ...more))
  const editor = openEditor([item('a', item('b'))])
  // List, item and paragraph open at 0, 1 and 2, so 3 is the place just before "a", in the outer
  // item. A fold takes in the whole list, while a heading or code takes only the words and leaves
  // the inner list behind as a block.
  editor.commands.setTextSelection(3)
  turnInto(editor, blockTypeNamed(name))
  expect(shapeOf(editor)).toBe(shape)
})

/**
 * Each entry holds the node name of the list, the node name of its item, and the id of the
 * matching entry in the slash menu.
 */
const LISTS = [
  ['bulletList', 'listItem', 'bullet_list'],
  ['orderedList', 'listItem', 'numbered_list'],
  ['taskList', 'taskItem', 'task_list'],
] as const
/**
 * A table with one row, in which each argument fills a cell of its own.
 */
const row = (...cells: RichContentNode[]) =>
  block('table', block('tableRow', ...cells.map(each => block('tableCell', each))))

it.each(LISTS)('leaves each item of a %s as it is when it is made one again', (list, item, id) => {
  const inner = block(list, block(item, paragraph('c')))
  const middle = block(list, block(item, paragraph('b'), inner), block(item, paragraph('d')))
  const outer = block(list, block(item, paragraph('a'), middle))
  const { change } = buildSlashItems(translate).find(each => each.id === id)!
  // The same nested list is tried at the top level, in a quotation and in a table cell, since the
  // surrounding blocks could change how far an item is lifted or wrapped.
  for (const content of [outer, block('blockquote', outer), row(outer)]) {
    const editor = openEditor([content])
    const before = shapeOf(editor)
    // Walks the document as it was at the start, which is immutable. Its positions remain right
    // for later items only as long as the earlier conversions change nothing, and that is what the
    // last check demands. Both ways to convert run at each text: the toolbar's and the slash
    // menu's.
    editor.state.doc.descendants(({ isText }, position) => {
      if (!isText) return
      editor.commands.setTextSelection(position)
      turnInto(editor, blockTypeNamed(list))
      change!(editor.chain(), editor).run()
    })
    expect(shapeOf(editor)).toBe(before)
  }
})

it.each(BLOCK_TYPES)(
  'turns all selected cells into $name, also where one is that already',
  type => {
    const editor = openEditor([row(paragraph('a'), paragraph('b'), paragraph('c'))])
    // Table, row and first cell open at 0, 1 and 2, and a cell with one letter is 5 long. The
    // second cell thus opens at 7, and 10 is behind its "b".
    editor.commands.setTextSelection(10)
    turnInto(editor, type)
    const { state, view } = editor
    // Counted from both ends, because the middle cell may have changed its size. The last cell is
    // still 5 long, and the row and the table close with 1 each, so it begins 7 before the end.
    const [first, last] = [2, state.doc.content.size - 7]
    view.dispatch(state.tr.setSelection(CellSelection.create(state.doc, first, last)))
    turnInto(editor, type)
    const cells = view.state.doc.firstChild!.firstChild!.children
    expect(cells.map(({ firstChild }) => blockTypeOf(firstChild!))).toEqual(
      Array(3).fill(type.name),
    )
    // `state` was read after the first conversion and before the second. One undo must lead back
    // to exactly that document, with the middle cell still converted.
    editor.commands.undo()
    expect(view.state.doc.eq(state.doc)).toBe(true)
  },
)

/**
 * One bold text in a paragraph. It serves to check that the letter typed after the divider isn't
 * bold as well.
 */
const bold = block('paragraph', { ...textNode('ab'), marks: [{ type: 'bold' }] })

// The caret column counts from the start of the document, so in a first paragraph with "ab" 1 is
// before "a" and 2 is between the letters. Only a paragraph is split there: in a title, code or a
// summary the divider goes below the whole block, even from the middle of the words. Selected
// words are kept, and the split comes at their end.
it.each([
  ['an empty line', [''], 1, 'horizontalRule p("x")'],
  ['the start of a line', ['ab'], 1, 'horizontalRule p("xab")'],
  ['the middle of a line', ['ab'], 2, 'p("a") horizontalRule p("xb")'],
  ['an empty line above another', ['', 'c'], 1, 'horizontalRule p("x") p("c")'],
  ['the end of bold words', [bold, 'c'], 3, 'p(bold("ab")) horizontalRule p("x") p("c")'],
  [
    'the title',
    [block('entityHeading', textNode('ab'))],
    2,
    'entityHeading("ab") horizontalRule p("x")',
  ],
  ['the line before a list', ['', list], 1, 'horizontalRule p("x") bulletList(listItem(p("a")))'],
  ['selected words', ['ab'], { from: 1, to: 2 }, 'p("a") horizontalRule p("xb")'],
  ['code', [block('codeBlock', textNode('ab'))], 2, 'codeBlock("ab") horizontalRule p("x")'],
  [
    'a summary',
    [details()],
    2,
    'details(detailsSummary("s"), detailsContent(p("a"))) horizontalRule p("x")',
  ],
])('goes on after a block that is inserted at %s', (_, blocks, caret, shape) => {
  const editor = openEditor(blocks)
  editor.commands.setTextSelection(caret)
  const { tr } = editor.state
  // The helper only adds to the transaction and leaves the dispatch to its caller. The letter
  // typed afterwards shows where it has put the caret.
  insertBlockAndGoOn(tr, editor.schema.nodes.horizontalRule!.create())
  editor.view.dispatch(tr)
  type(editor, 'x')
  expect(shapeOf(editor)).toBe(shape)
})

it('does not fold the caret away', () => {
  const editor = openEditor([details()])
  editor.commands.focus('end')
  // The caret stands in the content that is about to be hidden. The letter must arrive at the end
  // of the summary instead, as "sx".
  toggleDetailsAt(0)(editor.state, editor.view.dispatch)
  type(editor, 'x')
  expect(shapeOf(editor)).toContain('detailsSummary("sx")')
})

it('leads through a new fold and out of it, without an empty line left inside', () => {
  const editor = openEditor([''])
  editor.commands.setDetails()
  typeKeys(editor, 's')
  press(editor, 'Enter')
  typeKeys(editor, 'a')
  press(editor, 'Enter')
  // The second Enter in a row meets the empty line that the first one made. It leaves the fold and
  // takes that line away, so "x" begins a paragraph below.
  press(editor, 'Enter')
  typeKeys(editor, 'x')
  expect(shapeOf(editor)).toBe('details(detailsSummary("s"), detailsContent(p("a"))) p("x")')
})

it.each([
  ['<p>x</p>', 'details(detailsSummary("sx"), detailsContent(p("a")))'],
  [
    '<p>x<br><a data-entity-mention="true" href="/concepts/1">Ida</a></p>',
    'details(detailsSummary("sx Ida"), detailsContent(p("a")))',
  ],
  ['<p>x</p><p>y</p>', 'details(detailsSummary("s"), detailsContent(p("x"), p("y"), p("a")))'],
  [
    '<ul><li>x</li><li>y</li></ul>',
    'details(detailsSummary("s"), detailsContent(bulletList(listItem(p("x")), listItem(p("y"))), p("a")))',
  ],
])('keeps a fold whole when %s is pasted into its summary', (html, shape) => {
  const editor = openEditor([details()])
  // The fold opens at 0, its summary at 1, and "s" lies between 2 and 3, so this is the end of the
  // summary. A single paragraph flows into the summary as plain words, its line break turned into
  // a space; several blocks or a list go to the top of the content instead.
  editor.commands.setTextSelection(3)
  editor.view.pasteHTML(html)
  expect(shapeOf(editor)).toBe(shape)
})

it('shows folded text for as long as the caret stands in it', () => {
  const editor = openEditor(['above', details({ open: false })])
  const isShown = () => editor.view.dom.querySelector('.is-open') !== null
  editor.commands.focus('end')
  expect(isShown()).toBe(true)
  // "above" with its paragraph is 7 long, so the fold begins at 7. Its attribute says closed, but
  // the caret keeps it shown; to hide it, the toggle has to move the caret to the summary.
  toggleDetailsAt(7)(editor.state, editor.view.dispatch)
  expect(isShown()).toBe(false)
  expect(editor.state.selection.$head.parent.type.name).toBe('detailsSummary')
})

it('shows folded text when a selection takes a part of it', () => {
  const editor = openEditor(['above', details({ open: false }), 'below'])
  const isShown = (from: number, to: number) => {
    editor.commands.setTextSelection({ from, to })
    return editor.view.dom.querySelector('.is-open') !== null
  }
  // The fold opens at 7, the summary at 8, and "s" lies between 9 and 10. The fold ends at 17,
  // which puts the start of "below" at 18.
  const [summary, below] = [9, 18]
  expect(editor.state.doc.resolve(below).parent.textContent).toBe('below')
  // A selection within the summary doesn't open the fold, nor does one that runs across the fold
  // as a whole. One that begins in the summary and ends below it does.
  expect(isShown(summary, summary + 1)).toBe(false)
  expect(isShown(summary + 1, below)).toBe(true)
  expect(isShown(1, below)).toBe(false)
})

it('leaves the arrow keys their way from a paragraph into the summary below', () => {
  const editor = openEditor(['above', details()])
  // Behind the last letter of "above". A falsy result means that no handler claimed the key, which
  // leaves the movement to the browser.
  editor.commands.setTextSelection(6)
  expect(press(editor, 'ArrowDown')).toBeFalsy()
})

it('takes no picture of the web for the colour of a folded part', () => {
  // A `url()` is valid in a CSS background and would make the browser load it, so the value must
  // not reach the rendered markup.
  const editor = openEditor([details({ detailsBackground: 'url(https://a.test/x)' })])
  expect(editor.view.dom.innerHTML).not.toContain('a.test')
})

it.each([
  ['a line', paragraph('a'), true],
  ['the title', block('entityHeading', textNode('a')), false],
  ['code', block('codeBlock', textNode('a')), false],
])('has a slash in %s begin a command or not', async (_, content, isCommand) => {
  const editor = openEditor([content])
  editor.commands.setTextSelection(2)
  type(editor, ' /')
  // Lets one timer pass, so that work the menu puts off after a transaction is done before its
  // state is read.
  await new Promise(resolve => setTimeout(resolve))
  expect(editor.storage.slashCommand.get() !== null).toBe(isCommand)
})

it.each([
  ['the plus beside a written paragraph', 'slashCommand', null],
  ['"/" on a selected divider', 'slashCommand', '/'],
  ['"@" on a selected divider', 'mentionTrigger', '@'],
] as const)('opens the menu in the new paragraph that begins with %s', async (_, menu, key) => {
  const editor = openEditor(['A written line.', block('horizontalRule'), 'Another.'])
  const node = editor.state.doc.firstChild!
  // The first paragraph ends where the divider begins, so its size, 17 for 15 characters, is also
  // the divider's position.
  editor.commands.setNodeSelection(node.nodeSize)
  if (key) typeKeys(editor, key)
  else insertBelow(editor, { node, position: 0 })
  await new Promise(resolve => setTimeout(resolve))
  expect(editor.storage[menu].get()?.query).toBe('')
})

it.each([
  ['', ''],
  ['numbered list', 'numbered list'],
  ['The bell rang.', undefined],
  ['Escape', undefined],
])('takes %j, after the plus, for %j, and leaves no slash in the text', async (keys, query) => {
  const editor = openEditor(['A written line.'])
  insertBelow(editor, { node: editor.state.doc.firstChild!, position: 0 })
  // The menu has to be open before the keys arrive, hence a wait here and another after them.
  await new Promise(resolve => setTimeout(resolve))
  if (keys === 'Escape') press(editor, keys)
  else typeKeys(editor, keys)
  await new Promise(resolve => setTimeout(resolve))
  expect(editor.storage.slashCommand.get()?.query).toBe(query)
  // The new paragraph must hold just the typed keys. Escape adds no text, so there the paragraph
  // prints as a bare `p`.
  expect(shapeOf(editor)).toBe(
    `p("A written line.") p${keys && keys !== 'Escape' ? `("${keys}")` : ''}`,
  )
})

// A space may belong to the query, as in "numbered list", but it doesn't always: "/we" still asks
// the menu, and "/we went" no longer does. A space right behind the slash or a second slash ends
// it too.
it.each([
  ['/numbered list', 'numbered list'],
  ['/we', 'we'],
  ['/we went', undefined],
  ['/table was', undefined],
  ['a / numbered', undefined],
  ['/home/ida', undefined],
])('asks the menu of commands, after %j, for %j', async (keys, query) => {
  const editor = openEditor([''])
  typeKeys(editor, keys)
  await new Promise(resolve => setTimeout(resolve))
  expect(editor.storage.slashCommand.get()?.query).toBe(query)
})

it('takes the arrow keys also where writing only goes forward', async () => {
  const editor = openEditor([''], { quillwardMode: true })
  const { slashCommand } = editor.storage
  const taken: string[] = []
  slashCommand.onKeyDown = ({ key }) => key === 'ArrowUp' && taken.push(key) > 0
  typeKeys(editor, '/')
  await new Promise(resolve => setTimeout(resolve))
  press(editor, 'ArrowUp')
  expect(press(editor, 'Backspace')).toBe(true)
  expect(taken).toEqual(['ArrowUp'])
})

it('brings a changed link into a text that was not rewritten, and leaves one that was', () => {
  const to = (href: string) => ({ ...textNode('a'), marks: [{ type: 'link', attrs: { href } }] })
  const editor = openEditor(
    ['https://a.test/', 'https://b.test/'].map(href => block('paragraph', to(href))),
  )
  const link = { id: 1, title: 'C', url: 'https://c.test/' } as ExternalLink
  renewExternalLink(editor, 'https://a.test/', link)
  const { doc } = editor.state
  expect(JSON.stringify(doc).match(/\w\.test/g)).toEqual(['c.test', 'b.test'])
  // No link to the old address is left, so the second call must not touch the text. `toBe`
  // compares identity: even an equal copy of the document would fail.
  renewExternalLink(editor, 'https://a.test/', link)
  expect(editor.state.doc).toBe(doc)
})
