// @vitest-environment happy-dom

import { node, paragraph, text, title, withAttrs } from '@shared/content/testing/documents'
import type { Editor } from '@tiptap/core'
import { Slice } from '@tiptap/pm/model'
import { Selection, TextSelection } from '@tiptap/pm/state'
import { CellSelection } from '@tiptap/pm/tables'
import { describe, expect, it, vi } from 'vitest'
import { press, typeKeys } from '../host/keys'
import { isPlainColor } from '../import/page/plain-color'
import { copyAll, linesOf, openEditor } from '../testing/open-editor'
import { blockTypeNamed, turnInto } from '../toolbar/block-types'
import { completeNodes } from './blocks/complete-nodes'

/**
 * A list item holds its own paragraph first and deeper blocks after it, so a nested list goes in
 * as a further argument. With one nesting level, the text of an item at the top of the document
 * starts at 3: list 0, item 1, paragraph 2.
 */
const item = (words: string, ...nested: ReturnType<typeof node>[]) =>
  node('listItem', paragraph(words), ...nested)

/**
 * The paragraph inside the cell matters for the positions below: the text of a cell starts two
 * places after the cell itself, which is why later tests subtract 2 from a text position to get
 * the cell.
 */
const cell = (words: string) => node('tableCell', paragraph(words))

/**
 * The summary is fixed to "Sun", so a test that reads the joined text of such a block expects
 * "Sun" followed by the given words. An empty string leaves a content part with one empty line.
 */
const details = (words: string) =>
  node('details', node('detailsSummary', 'Sun'), node('detailsContent', paragraph(words)))

it('goes by Tab from cell to cell, and from the last one to a new row', () => {
  const row = (...words: string[]) => node('tableRow', ...words.map(cell))
  const editor = openEditor([node('table', row('Anna', '1790'))])
  // Position 4 is the start of "Anna": table 0, row 1, cell 2, paragraph 3. The first Tab then
  // goes to "1790", where the empty string types nothing, and the second Tab has no cell left to
  // go to and must add a row.
  editor.commands.setTextSelection(4)
  for (const words of ['', 'Kitty', '1794']) {
    press(editor, 'Tab')
    typeKeys(editor, words)
  }
  const filled = openEditor([node('table', row('Anna', '1790'), row('Kitty', '1794'))])
  // Comparing the printed documents checks node types and text but not attributes, so a difference
  // in some attribute of the new cells would not fail here.
  expect(String(editor.state.doc)).toBe(String(filled.state.doc))
})

it('deletes nothing by Tab in a list that is selected from its first item', () => {
  const editor = openEditor([node('bulletList', item('one'), item('two'))])
  // Item one holds its letters at 3 to 6 and item two at 10 to 13, so this covers both words
  // completely. The first item has no item above to sink into; if Tab were then handled as a typed
  // character, it would overwrite the selection.
  editor.commands.setTextSelection({ from: 3, to: 13 })
  press(editor, 'Tab')
  expect(editor.state.doc.textContent).toBe('onetwo')
})

it.each([
  node('bulletList', item('one')),
  node('taskList', node('taskItem', paragraph('one'))),
  node('bulletList', node('listItem', paragraph(''), node('heading', 'one'))),
  title('one'),
])('Tab writes nothing into the first item of a list, nor the title (%#)', block => {
  const editor = openEditor([block])
  // Counting from the end serves blocks of different depth. A list with the one item "one" has
  // size 9, so the caret is at 5, between "n" and "e"; the title has size 5, so it is at 1, before
  // the first letter.
  editor.commands.setTextSelection(editor.state.doc.content.size - 4)
  press(editor, 'Tab')
  expect(editor.state.doc.textContent).toBe('one')
})

it.each(['# ', '> ', '1. ', '- ', '[ ] ', '---', '``` '])('keeps %j in the title', keys => {
  const editor = openEditor([title('Storm'), 'Rain'], { requiredTitle: 'Storm' })
  // Position 1 is the very start of the title. The shortcuts for headings, lists, quotations and
  // code look at the beginning of a line, so this is where they would fire if the title let them.
  editor.commands.setTextSelection(1)
  typeKeys(editor, keys)
  expect(linesOf(editor)).toEqual([`${keys}Storm`, 'Rain'])
})

it.each(['# ', '> ', '1. ', '- ', '[ ] ', '---', '``` '])('keeps %j in a summary', keys => {
  const parts = [node('detailsSummary', text('Storm')), node('detailsContent', paragraph('Rain'))]
  const editor = openEditor([node('details', ...parts)])
  // Position 2 is the start of the summary text: details 0, summary 1. The expectation is a single
  // string because linesOf gives one entry for each top-level block, with the texts inside joined.
  editor.commands.setTextSelection(2)
  typeKeys(editor, keys)
  expect(linesOf(editor)).toEqual([`${keys}StormRain`])
})

// ProseMirror's history merges neighbouring changes that follow each other quickly. The three
// pieces here touch each other and come without delay, so the paste needs its own boundary on both
// sides to be undone by itself.
it('takes back a paste alone, not what was typed right before and after it', async () => {
  const editor = openEditor([''])
  typeKeys(editor, 'Rain. ')
  // An answer for plain text alone, and an empty string for other types, leads the paste down the
  // plain text path rather than the HTML one.
  const getData = (type: string) => (type === 'text/plain' ? 'Hail. ' : '')
  const clipboardData = { files: [], getData }
  const paste = new Event('paste', { bubbles: true, cancelable: true })
  editor.view.dom.dispatchEvent(Object.assign(paste, { clipboardData }))
  // Work that the paste has put off to a microtask runs here, before typing goes on. Without this
  // the last words would be typed while that work was still waiting.
  await Promise.resolve()
  typeKeys(editor, 'Snow.')
  const lines = [linesOf(editor)]
  for (const _ of [1, 2]) {
    editor.commands.undo()
    lines.push(linesOf(editor))
  }
  expect(lines).toEqual([['Rain. Hail. Snow.'], ['Rain. Hail. '], ['Rain. ']])
})

it('makes a scene break of "* * *", not a list', () => {
  const editor = openEditor(['Rain', ''])
  editor.commands.focus('end')
  // The keys come in pieces because the conflict lies between the steps: "* " alone is the
  // shortcut for a list, and only the third star shows that a divider was meant. "Hail" then
  // proves that the caret has ended up in a new paragraph below it.
  for (const keys of ['* ', '* ', '*', 'Hail']) typeKeys(editor, keys)
  const { content } = editor.state.doc
  expect(content.content.map(({ type }) => type.name)).toEqual([
    'paragraph',
    'horizontalRule',
    'paragraph',
  ])
  expect(linesOf(editor)).toEqual(['Rain', '', 'Hail'])
})

it.each(['#', '*', '-', '1.'])('keeps a %j that stands alone between scenes', sign => {
  const editor = openEditor([''])
  typeKeys(editor, sign)
  press(editor, 'Enter')
  typeKeys(editor, 'Hail')
  // The pattern allows exactly two paragraphs and nothing else. A sign turned into a list or
  // heading would bring another tag, even if the text of the lines stayed the same.
  expect(editor.getHTML()).toMatch(/^<p[^>]*>[^<]+<\/p><p[^>]*>Hail<\/p>$/)
  expect(linesOf(editor)).toEqual([sign, 'Hail'])
})

// The list above has two items, so 3 is the number that would continue it, and 4 fits neither a
// beginning nor a continuation. In the accepted cases a second list of one item appears and the
// first keeps its two, since the line "Then" stands between them.
it.each([
  ['1. ', [2, 1]],
  ['3. ', [2, 1]],
  ['4. ', [2]],
])('a %j below a list of two, and a line, makes lists of %j', (keys, lengths) => {
  const editor = openEditor([node('orderedList', item('Tea'), item('Rum')), 'Then', ''])
  editor.commands.focus('end')
  typeKeys(editor, keys)
  const lists = editor.state.doc.children.filter(({ type }) => type.name === 'orderedList')
  expect(lists.map(({ childCount }) => childCount)).toEqual(lengths)
})

// The dash depends on the kind of text, the star does not: with isStory set, "- " stays as typed
// in its paragraph, while "* " still gives a list.
it.each([
  ['chapter', '- ', 'paragraph'],
  ['chapter', '* ', 'bulletList'],
  ['character', '- ', 'bulletList'],
])('in a %s, %j begins a %s', (kind, keys, type) => {
  const editor = openEditor([''], { isStory: kind === 'chapter' })
  typeKeys(editor, keys)
  expect(editor.state.doc.firstChild!.type.name).toBe(type)
})

describe('plain text', () => {
  const task = (checked: boolean) => withAttrs({ checked }, node('taskItem', paragraph('Wick')))
  // The start of 3 shows that the copied numbers count from the list's own beginning: 3, 4, 5. The
  // bullet nested under "Fog" takes no number, so "Ice" is still 5.
  const list = withAttrs(
    { start: 3 },
    node('orderedList', item('Sun'), item('Fog', node('bulletList', item('Hail'))), item('Ice')),
  )
  const row = (...words: string[]) => node('tableRow', ...words.map(cell))

  // Blocks are parted by an empty line, a hard break by a single newline. In the last case the
  // empty paragraph adds nothing but its own separators, so "Hail" and "Fog" end up four newlines
  // apart. List items, boxes and table rows follow each other with one newline.
  it.each([
    ['numbers, and levels', [list], '3. Sun\n4. Fog\n   • Hail\n5. Ice'],
    ['boxes', [node('taskList', task(true), task(false))], '☒ Wick\n☐ Wick'],
    ['columns', [node('table', row('a', 'b'), row('c', 'd'))], 'a\tb\nc\td'],
    ['scene breaks', ['Rain', node('horizontalRule'), 'Hail'], 'Rain\n\n* * *\n\nHail'],
    ['lines', [paragraph('Rain', node('hardBreak'), 'Hail'), '', 'Fog'], 'Rain\nHail\n\n\n\nFog'],
  ])('is copied with its %s', (_, blocks, copied) => {
    expect(copyAll(openEditor(blocks))).toBe(copied)
  })

  // A copy across items keeps the numbers that the reader sees, so it begins with 4 and not with
  // 1. A selection inside one item is just words and gets no number.
  it.each([
    ['from the second item on', 'Fog', 'Ice', '4. Fog\n   • Hail\n5. Ice'],
    ['within one item', 'Su', 'un', 'Sun'],
  ])('of a list is copied %s', (_, first, last, copied) => {
    const { state, view } = openEditor([list])
    const placeOf = (words: string) => {
      const places: number[] = []
      // Nodes other than text have no text property, hence the default of an empty string. The
      // first place found wins, so the words given must not occur earlier in the list.
      state.doc.descendants(({ text = '' }, at) => {
        if (text.includes(words)) places.push(at + text.indexOf(words))
      })
      return places[0]!
    }
    // The end is the start of the last words plus their length, so "Su" and "un" overlap in the
    // same item and together select the whole of "Sun".
    const part = TextSelection.create(state.doc, placeOf(first), placeOf(last) + last.length)
    view.dispatch(state.tr.setSelection(part))
    // The selection is read from view.state, because the state taken from the editor at the top is
    // from before the dispatch and still has the old selection.
    expect(view.serializeForClipboard(view.state.selection.content()).text).toBe(copied)
  })

  // The first line has 74 characters and the sentence runs on in lower case, as in mails and books
  // with hard line ends. The two notes below are similar in length at first, 73 characters, but
  // the second starts with a capital. The former pair must be joined by a blank, the latter must
  // stay two lines.
  const wrapped =
    'It rained until the river rose above the bridge, and nobody in the village\nslept that night'
  const unwrapped = wrapped.replace('\n', ' ')
  const notes = [
    'Anna finds the letter in the attic and does not tell her brother about it',
    'Tom sells the boat without asking anybody',
  ]

  // An empty line that parts every paragraph is only a separator and disappears; where there is
  // one more than usual, an empty line remains. So "Hail\n\n\nFog" among double newlines gives
  // "Hail", "", "Fog". A line with just a blank counts as empty, and carriage return, vertical
  // tab, form feed and U+2028 end lines too. The indent of long paragraphs is dropped, but kept
  // among short lines or when just one line has it.
  it.each([
    ['\n', ['', '']],
    ['Rain\n\nHail\r\n\r\nFog', ['Rain', 'Hail', 'Fog']],
    ['Rain\n\nHail\n\n\nFog\n\nSun', ['Rain', 'Hail', '', 'Fog', 'Sun']],
    ['Rain\rHail\r \rFog\rSun', ['Rain', 'Hail', '', 'Fog', 'Sun']],
    ['Rain\vHail\u2028Fog\fSun', ['Rain', 'Hail', 'Fog', 'Sun']],
    [`\t${'Rain '.repeat(21)}\n***\n\tHail`, ['Rain '.repeat(21), '***', 'Hail']],
    ['Rain,\n\tHail,\n    Fog', ['Rain,', '\tHail,', '    Fog']],
    [`${wrapped}\n\n“No.”\n\n\n${wrapped}\n`, [unwrapped, '“No.”', '', unwrapped, '']],
    [`    ${wrapped}\n    “No.”\n    ${wrapped}`, [unwrapped, '“No.”', unwrapped]],
    [
      '“I heard it,” he said, and looked at the door for a while.\n“No.”\nIt rained.',
      ['“I heard it,” he said, and looked at the door for a while.', '“No.”', 'It rained.'],
    ],
    [`${notes[0]}\n${notes[1]}`, notes],
    [`Rain\n\t${'Hail '.repeat(21)}\nFog`, ['Rain', `\t${'Hail '.repeat(21)}`, 'Fog']],
  ])('is pasted with its lines, and those that part scenes: %j', (text, lines) => {
    const editor = openEditor([''])
    editor.view.pasteText(text)
    expect(linesOf(editor)).toEqual(lines)
  })

  // The two blanks before "very" make it a child of "tall". The last line consists of dashes alone
  // and must stay a paragraph in both kinds of text, so it also checks that the list ends before
  // it.
  const looks = 'Looks:\n- tall\n  - very\n- red\n- - -'
  const lines = 'paragraph("- tall"), paragraph("  - very"), paragraph("- red"), paragraph("- - -")'
  const lists =
    'bulletList(listItem(paragraph("tall"), bulletList(listItem(paragraph("very")))), listItem(paragraph("red"))), paragraph("- - -")'

  // A list arises from at least two lines of dashes that begin on a line of their own. Behind "It
  // is " the first dash is in the middle of a sentence, so the second line stays plain as well.
  // Below a title the list is allowed, because the title itself does not take it in.
  it.each([
    ['dashes in a chapter', looks, '', true, `paragraph("Looks:"), ${lines}`],
    ['lists on the page of a character', looks, '', false, `paragraph("Looks:"), ${lists}`],
    [
      'dashes behind words',
      '- 5\n- 6',
      'It is ',
      false,
      'paragraph("It is - 5"), paragraph("- 6")',
    ],
    ['a dash when it is alone', '- 5', '', false, 'paragraph("- 5")'],
    [
      'list below a title',
      '- 5\n- 6',
      title('Mara'),
      false,
      'entityHeading("Mara"), bulletList(listItem(paragraph("5")), listItem(paragraph("6")))',
    ],
  ])('is pasted with its %s', (_, text, above, isStory, blocks) => {
    const editor = openEditor([above], { isStory })
    // The caret has to go to the end, since the text is pasted behind whatever the case has put
    // above; in an empty line this makes no difference.
    editor.commands.focus('end')
    editor.view.pasteText(text)
    expect(String(editor.state.doc)).toBe(`doc(${blocks})`)
  })
})

it('takes only signs beside words for marks', () => {
  const editor = openEditor([''])
  const line = '2 * 3 * 4, ~~ 5 ~~ 6, '
  // Each character is sent by itself, so a shortcut gets the chance to fire after every one of
  // them. The loose stars and tildes have blanks on both sides and stay; those around 7 touch it,
  // so they vanish and leave the digit.
  for (const key of `${line}*7*`) typeKeys(editor, key)
  press(editor, 'Enter')
  // The same line goes in a second time as HTML, because pasted text is searched for such signs by
  // rules of its own, apart from those for typing. Both ways must come to the same result.
  editor.view.pasteHTML(`<p>${line}*7*</p>`)
  expect(linesOf(editor)).toEqual([`${line}7`, `${line}7`])
})

// "room.It" and "5.Be" have the shape of a domain name, as "it" and "be" are real endings. A link
// finder that goes by the ending alone would take them, once when typed and once when pasted.
it('takes no sentences without a blank between them for a web address', () => {
  const editor = openEditor([''])
  for (const key of 'He left the room.It was late. ') typeKeys(editor, key)
  editor.view.pasteHTML('<p>She came at 5.Be quiet! See https://example.com/tides</p>')
  const linked: string[] = []
  // The void keeps the callback from returning a value: descendants would not go into a node for
  // which it got false. Any mark counts as a link here, which works because the texts have no
  // other formatting.
  editor.state.doc.descendants(({ marks, text }) => void (marks.length && linked.push(text!)))
  expect(linked).toEqual(['https://example.com/tides'])
})

it('keeps words that a pasted address has linked when the writer types on', () => {
  const editor = openEditor(['The harbour'])
  // "The " takes 1 to 5, so 5 to 12 is exactly "harbour". An address pasted over selected words
  // links them instead of replacing them, and the caret then stands right at the end of the link,
  // where further typing could easily be drawn into it.
  editor.commands.setTextSelection({ from: 5, to: 12 })
  editor.view.pasteText('https://example.com/tides')
  typeKeys(editor, ' slept')
  expect(linesOf(editor)).toEqual(['The harbour slept'])
  const links = [...editor.view.dom.querySelectorAll('a')].map(link => link.textContent)
  expect(links).toEqual(['harbour'])
})

it.each(['image', 'horizontalRule', 'decoration'])('types and pastes below a selected %s', type => {
  const editor = openEditor(['Rain', node(type), 'Hail'])
  // The paragraph "Rain" has size 6, so the block after it starts at 6. It is selected again
  // before the paste, so "Sun" goes directly below the block and pushes down "Fog", which was
  // typed earlier.
  editor.commands.setNodeSelection(6)
  typeKeys(editor, 'Fog')
  editor.commands.setNodeSelection(6)
  editor.view.pasteHTML('<p>Sun</p>')
  expect(linesOf(editor)).toEqual(['Rain', '', 'Sun', 'Fog', 'Hail'])
})

// A block stays selected as a node after it was dragged, and typing would normally replace such a
// selection. Selecting it by position gives the same state without a drag.
it.each([
  ['paragraph', 'Fog'],
  ['quotation', node('blockquote', paragraph('Fog'))],
  ['list', node('bulletList', item('Sun'), item('Fog'))],
])('types and pastes at the end of a %s that was dragged', (_, block) => {
  const editor = openEditor(['Rain', block])
  editor.commands.setNodeSelection(6)
  typeKeys(editor, ' rose')
  editor.commands.setNodeSelection(6)
  editor.view.pasteText(' again')
  // The optional "Sun" is for the list, the one case with two texts. Its words must go to the last
  // item, so the pattern wants them behind "Fog"; the count of two blocks below shows that no new
  // line was made for them.
  expect(editor.state.doc.textContent).toMatch(/^Rain(Sun)?Fog rose again$/)
  expect(editor.state.doc.childCount).toBe(2)
  editor.commands.setNodeSelection(6)
  // With a whole block selected there is no caret for the browser to move, so Home and End have to
  // find the first and last place for text in it. In the list, "Grey " therefore comes before
  // "Sun" and the full stop after "Fog".
  press(editor, 'Home')
  typeKeys(editor, 'Grey ')
  editor.commands.setNodeSelection(6)
  press(editor, 'End')
  typeKeys(editor, '.')
  expect(editor.state.doc.textContent).toMatch(/^RainGrey (Sun)?Fog rose again\.$/)
})

// With Shift held, the ProseMirror keymap tries a key a second time without Shift. If the shortcut
// for quotations declines because the heading cannot go into one, the same press could arrive at
// the one for bold.
it('Ctrl+Shift+B makes nothing bold where no quotation can begin', () => {
  const editor = openEditor([node('entityHeading', { type: 'text', text: 'one' })])
  const before = editor.getJSON()
  editor.commands.setTextSelection({ from: 1, to: 4 })
  const keys = { key: 'B', code: 'KeyB', keyCode: 66, ctrlKey: true, shiftKey: true }
  const { view } = editor
  view.someProp('handleKeyDown', handle => handle(view, new KeyboardEvent('keydown', keys)))
  expect(editor.getJSON()).toEqual(before)
})

it('types and pastes behind a name that a click has selected, and replaces it after a double click', () => {
  const ida = withAttrs({ entityType: 'concept', entityId: 1 }, node('entityMention'))
  // "Said " fills 1 to 6, so the mention is at 6 and takes one place, with the full stop at 7. A
  // mention is a leaf without text of its own, which is why the text after it is read from 7.
  const editor = openEditor([paragraph('Said ', ida, '.')])
  editor.commands.setNodeSelection(6)
  typeKeys(editor, ' softly')
  editor.commands.setNodeSelection(6)
  editor.view.pasteText(' and')
  expect(editor.state.doc.nodeAt(6)?.type.name).toBe('entityMention')
  // The paste comes second but stands first: each time the mention is selected anew, and the words
  // go in right behind it. So " and" at 7 moves " softly" to the right.
  expect(editor.state.doc.textBetween(7, editor.state.doc.content.size)).toBe(' and softly.')
  editor.commands.setNodeSelection(6)
  // Enter must also act behind the name and not remove it, so the new paragraph holds just what
  // followed. The undo puts both halves together again for the double click below.
  press(editor, 'Enter')
  expect(editor.state.doc.child(1).textContent).toBe(' and softly.')
  editor.commands.undo()

  const { view } = editor
  // The handler is called directly because a double click needs coordinates, and happy-dom has no
  // layout to resolve them. The arguments are the clicked position, the node, its own position,
  // the event and whether the click hit the node itself.
  view.someProp('handleDoubleClickOn', select =>
    select(view, 6, view.state.doc.nodeAt(6)!, 6, new MouseEvent('mousedown'), true),
  )
  typeKeys(editor, 'Mara')
  expect(editor.getText()).toBe('Said Mara and softly.')
})

// The check reads the joined text, so it fixes the order of the words and the survival of both
// cells. It does not say whether the new words are in the last cell or in a line below the table.
it('a table keeps its words when the writer types or pastes after it was dragged', () => {
  const table = node('table', node('tableRow', cell('Sun'), cell('Fog')))
  const editor = openEditor(['Rain', table])
  editor.commands.setNodeSelection(6)
  typeKeys(editor, ' rose')
  editor.commands.setNodeSelection(6)
  editor.view.pasteText(' again')
  expect(editor.state.doc.textContent).toBe('RainSunFog rose again')
})

// The table starts at 6, with "Sun" at 10 to 13 and "Fog" at 17 to 20, and "Hail" begins at 25.
// The first range holds "in" and ends before "Sun"; the second holds "g" and ends before "Hail".
// Only those letters may go, not the line or cell at whose start the range ends.
it.each([
  ['into a table', { from: 3, to: 10 }, 'RaSunFogHail'],
  ['out of a table', { from: 19, to: 25 }, 'RainSunFoHail'],
])(
  'a selection that leads %s, to the start of a line, deletes no more than it holds',
  (_, range, words) => {
    const table = node('table', node('tableRow', cell('Sun'), cell('Fog')))
    const editor = openEditor(['Rain', table, 'Hail'])
    editor.commands.setTextSelection(range)
    press(editor, 'Delete')
    expect(editor.state.doc.textContent).toBe(words)
  },
)

// "Sun" is at 4 to 7 and "Fog" at 11 to 14, and the head is in each case at the edge of the cell.
// The table's own arrow keys would jump to the neighbour from there, though a selection should
// first collapse. An unchanged selection means that the key was left to the browser.
it.each([
  ['ArrowRight', 4, 7],
  ['ArrowLeft', 14, 11],
])('%s leads out of the selected words of a cell, not out of the cell', (key, anchor, head) => {
  const editor = openEditor([node('table', node('tableRow', cell('Sun'), cell('Fog')))])
  editor.commands.setTextSelection({ from: anchor, to: head })
  press(editor, key)
  // the browser moves the caret
  expect(editor.state.selection).toMatchObject({ anchor, head })
})

// In the first row "Sun" starts at 4, in the second "Ice" starts at 20. The columns must be kept:
// down from "Sun" is "Ice", and up from "Ice" is "Sun".
it.each([
  ['ArrowDown', 4, 'Ice'],
  ['ArrowUp', 20, 'Sun'],
])('%s leads from the selected words of a cell to the next row', (key, from, cellBeyond) => {
  const row = (...words: string[]) => node('tableRow', ...words.map(cell))
  const editor = openEditor([node('table', row('Sun', 'Fog'), row('Ice', 'Dew'))])
  editor.commands.setTextSelection({ from, to: from + 3 })
  press(editor, key)
  expect(editor.state.selection.$head.parent.textContent).toBe(cellBeyond)
})

// The two places are the ends of "Sun" and of "Fog", so this works from any column of the last
// row. No line exists below the table, and one has to be made before there is a place for the
// caret.
it.each([13, 20])('ArrowDown leads from a cell below the table that ends the text: %i', place => {
  const editor = openEditor(['Rain', node('table', node('tableRow', cell('Sun'), cell('Fog')))])
  editor.commands.setTextSelection(place)
  press(editor, 'ArrowDown')
  typeKeys(editor, 'Hail')
  expect(String(editor.state.doc.lastChild)).toBe('paragraph("Hail")')
})

const TABLE = '<table><tr><td>Sun</td><td>Fog</td></tr></table>'

// The pair in data-pm-slice tells how many levels are open at the start and the end of the copied
// piece. In "1 4 []" the end is open through table, row, cell and paragraph, as when a selection
// ends in the last cell. A closed line lets typing go on in it, while after a table or divider a
// new line is needed.
it.each([
  ['a table that ends the text', TABLE, [], ['SunFog', 'Hail']],
  ['a table with its heading', `<p>Ice</p>${TABLE}`, [], ['Ice', 'SunFog', 'Hail']],
  [
    'a table that was selected from its heading on',
    `<p data-pm-slice="1 4 []">Ice</p>${TABLE}`,
    ['Snow'],
    ['Ice', 'SunFog', 'Hail', 'Snow'],
  ],
  ['a copied line', '<p data-pm-slice="0 0 []">Ice</p>', ['Snow'], ['IceHail', 'Snow']],
  [
    'a copied list above another',
    '<ul data-pm-slice="0 0 []"><li><p>Ice</p></li><li><p>Dew</p></li></ul>',
    [node('bulletList', item('Snow'))],
    ['IceDewHail', 'Snow'],
  ],
  [
    'copied words that end a scene',
    '<p data-pm-slice="0 0 []">Ice</p>',
    [node('horizontalRule'), 'Snow'],
    ['IceHail', '', 'Snow'],
  ],
  ['a copied divider', '<hr data-pm-slice="0 0 []">', ['Snow'], ['', 'Hail', 'Snow']],
])('goes on after %s, and not in what stands below', (_which, html, below, lines) => {
  const editor = openEditor(['Rain', '', ...below])
  // "Rain" fills 0 to 6, so 7 is inside the empty paragraph. What is pasted takes its place, and
  // the blocks from the case stand directly below, where the caret must not slip.
  editor.commands.setTextSelection(7)
  editor.view.pasteHTML(html)
  typeKeys(editor, 'Hail')
  expect(editor.state.doc.children.map(each => each.textContent)).toEqual(['Rain', ...lines])
})

it.each([
  ['details', details(''), []],
  ['details with words below', details(''), ['Snow']],
  ['a list', node('bulletList', item('Sun'), item('')), []],
  ['a line above another table', paragraph(''), [node('table', node('tableRow', cell('Dew')))]],
])('goes on below a table that is pasted into %s', (_where, block, below) => {
  const editor = openEditor(['Rain', block, ...below])
  const { doc } = editor.state
  // The position right after the second block is resolved and searched backwards, so the caret
  // comes to the last place for text in it, however deep the block is.
  editor.commands.setTextSelection(Selection.near(doc.resolve(6 + doc.child(1).nodeSize), -1))
  editor.view.pasteHTML('<table><tr><td>Ice</td><td>Fog</td></tr></table>')
  typeKeys(editor, 'Hail')
  // The four brackets close the paragraph, cell, row and table around "Fog". The new line must
  // come immediately after them, thus beside the table and not in its last cell or further down.
  expect(String(editor.state.doc)).toMatch(/"Fog"\){4}, paragraph\("Hail"\)/)
})

describe('Backspace and Delete, pressed twice beside a block, keep its words', () => {
  const blocks = {
    table: node('table', node('tableRow', cell('Sun'), cell('Fog'))),
    'open details': withAttrs({ open: true }, details('Fog')),
    'closed details': withAttrs({ open: false }, details('Fog')),
    'list in a list': node('bulletList', item('Sun', node('bulletList', item('Fog')))),
  }

  it.each(Object.entries(blocks))('%s', (_, block) => {
    const words = (['Delete', 'Backspace'] as const).map(key => {
      const editor = openEditor(['Rain', block, 'Hail'])
      // Both carets touch the block from outside: 5 is the end of "Rain", and five places before
      // the end is the start of "Hail", whose paragraph has size 6.
      editor.commands.setTextSelection(key === 'Delete' ? 5 : editor.state.doc.content.size - 5)
      press(editor, key)
      // the browser deletes single letters, and has none here
      press(editor, key)
      // The typed sign shows where the caret is after both presses. It must still be in the outer
      // line, so neither press has merged that line with the block or moved into it.
      typeKeys(editor, '!')
      return editor.state.doc.textContent
    })
    expect(words).toEqual(['Rain!SunFogHail', 'RainSunFog!Hail'])
  })
})

it.each([
  ['orderedList', 'listItem'],
  ['taskList', 'taskItem'],
])('an item of %s that is deleted by Backspace leaves one list', (list, each) => {
  // Every item has its own paragraph, so the empty one in the middle starts at 9 and its text
  // place is 11: the first item takes 1 to 9.
  const items = ['Rain', '', 'Hail'].map(words => node(each, paragraph(words)))
  const editor = openEditor([node(list, ...items), 'Fog'])
  const before = editor.state.doc
  editor.commands.setTextSelection(11)
  press(editor, 'Backspace')
  const lifted = editor.state.doc
  press(editor, 'Backspace')
  expect(linesOf(editor)).toEqual(['RainHail', 'Fog'])
  editor.commands.undo()
  // How the two presses are grouped depends on the time between them, so one undo may go back to
  // the start or to the state after the first press. Either is accepted, but no third state; the
  // loop below must then reach the start.
  expect([before, lifted].some(doc => editor.state.doc.eq(doc))).toBe(true)
  while (editor.can().undo()) editor.commands.undo()
  expect(editor.state.doc.eq(before)).toBe(true)
})

it('takes back what was typed behind a moved block, and leaves the block there', () => {
  const editor = openEditor(['Rain', 'Fog'])
  // "Rain" is cut from 0 to 6 and put behind "Fog" at 11, after which "Fog" fills 0 to 5 and the
  // moved block is at 5. The chain is one transaction, and the typing follows at once, so without
  // a boundary one undo would take back both.
  editor.chain().cut({ from: 0, to: 6 }, 11).setNodeSelection(5).run()
  typeKeys(editor, ' fell')
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['Fog', 'Rain'])
})

// The source has "Rain" at 0 to 6, the pictures at 6 and 7, and "Hail" from 8. The first range is
// a single picture of two equal ones; the second runs from after "Ra" to after "Ha", so that
// "Rail" remains.
it.each([
  ['a picture', { from: 6, to: 7 }, ['Rain', '', 'Hail']],
  ['parts of paragraphs', { from: 3, to: 11 }, ['Rail']],
])('takes out of a text only %s dragged into another, until that is undone', (_, range, left) => {
  const source = openEditor(['Rain', node('image'), node('image'), 'Hail'])
  const target = openEditor(['Fog'])
  // Each editor gets a parent of its own in the page, so the events that bubble up from one pass
  // through different elements than those of the other until they meet at the body.
  for (const { view } of [source, target]) {
    const pane = document.createElement('div')
    pane.append(view.dom)
    document.body.append(pane)
  }
  if (range.to - range.from === 1) source.commands.setNodeSelection(range.from)
  else source.commands.setTextSelection(range)
  // The passage leaves the source a moment after the drop, so the clock is held and moved on by
  // hand. It must be held before the drag begins, for a timer set earlier would run on the real
  // clock.
  vi.useFakeTimers()
  source.view.dom.dispatchEvent(new Event('dragstart', { bubbles: true }))
  source.view.dragging = { slice: source.state.selection.content(), move: true }
  target.view.dom.dispatchEvent(new Event('drop', { bubbles: true }))
  // No content is really dropped here; the typed sign stands for the change that the drop makes in
  // the target. This is the step that undo and redo in the target later go through.
  typeKeys(target, '!')
  vi.advanceTimersByTime(30)
  vi.useRealTimers()
  expect(linesOf(source)).toEqual(left)
  const whole = ['Rain', '', '', 'Hail']
  target.commands.undo()
  expect(linesOf(source)).toEqual(whole)
  // The source must have no undo step for what the other editor did. Otherwise an undo there could
  // bring back the passage while it also stands in the target.
  expect(source.can().undo()).toBe(false)
  const { from, to } = source.state.selection
  expect(source.state.doc.textBetween(from, to)).toBe('')
  target.commands.redo()
  expect(linesOf(source)).toEqual(left)
  // The source is changed while the passage is away, so it can no longer be restored by putting
  // back an old document. The new word has to survive, and the passage must come back at a place
  // moved by five.
  source.commands.insertContentAt(1, 'Warm ')
  target.commands.undo()
  // once more the text that it had with the passage, by another way
  typeKeys(target, '!')
  target.commands.undo()
  target.commands.redo()
  expect(linesOf(source)).toEqual(['Warm Rain', ...whole.slice(1)])
})

it('takes back the last paragraph alone, however quickly it followed the others', () => {
  const editor = openEditor([''])
  // The key goes to the DOM element as a real event and not through the press helper, so listeners
  // of the view for keydown are run as well as the keymap.
  const pressEnter = () =>
    editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  typeKeys(editor, 'Rain')
  pressEnter()
  typeKeys(editor, 'Hail')
  pressEnter()
  typeKeys(editor, 'Snow')
  expect(linesOf(editor)).toEqual(['Rain', 'Hail', 'Snow'])
  // The words and paragraph breaks come within moments and touch each other, the case in which
  // history merges them. Each Enter must begin a new step that contains the break and the words
  // after it.
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['Rain', 'Hail'])
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['Rain'])
})

it('takes back a heading by shortcut alone, however quickly it followed its words', () => {
  const editor = openEditor([''])
  typeKeys(editor, 'Rain')
  const keys = new KeyboardEvent('keydown', { key: '2', ctrlKey: true, altKey: true })
  // happy-dom takes Alt for AltGr
  keys.getModifierState = () => false
  editor.view.dom.dispatchEvent(keys)
  expect(String(editor.state.doc)).toBe('doc(heading("Rain"))')
  editor.commands.undo()
  expect(String(editor.state.doc)).toBe('doc(paragraph("Rain"))')
})

// "Rain and " fills 1 to 10, so "hail" is 10 to 14. With Ctrl+Backspace the caret is left after
// the word and nothing is selected; with a letter the word is selected first. In both cases the
// removal must be a step apart from the typing just before.
it.each([
  { press: { key: 'Backspace', ctrlKey: true }, selects: false, typed: '' },
  { press: { key: 's' }, selects: true, typed: 'snow' },
])('brings back the words that were replaced by "$typed" right after they were written', step => {
  const editor = openEditor([''])
  typeKeys(editor, 'Rain and hail')
  const hail = { from: 10, to: 14 }
  if (step.selects) editor.commands.setTextSelection(hail)
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { ...step.press, bubbles: true }))
  // as the browser does it
  editor.view.dispatch(editor.state.tr.insertText(step.typed, hail.from, hail.to))
  expect(linesOf(editor)).toEqual([`Rain and ${step.typed}`])
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['Rain and hail'])
})

it('undoes nothing when redo is pressed once too often with Caps Lock on', () => {
  const editor = openEditor([''])
  typeKeys(editor, 'Rain')
  // Caps Lock turns the letter around, so with Shift the key arrives as a small "z". There is
  // nothing to redo, and if the handler lets the press pass on, the keymap tries it without Shift
  // and finds undo.
  const redo = new KeyboardEvent('keydown', { key: 'z', ctrlKey: true, shiftKey: true })
  editor.view.someProp('handleKeyDown', handle => handle(editor.view, redo))
  expect(linesOf(editor)).toEqual(['Rain'])
})

it('starts a new line in place of a selection that runs from a heading into a list', () => {
  const heading = { ...node('heading', text('Storm')), attrs: { level: 2 } }
  const editor = openEditor([heading, node('bulletList', item('Rain'))])
  // The heading takes 0 to 7 and the text of the list starts at 10, so 12 is after "Ra". What is
  // left is "in".
  editor.commands.setTextSelection({ from: 1, to: 12 })
  press(editor, 'Enter')
  // The first block is now the list, with an empty item before the rest of the old one. The
  // heading is gone because its words were selected completely.
  expect(editor.state.doc.firstChild?.content.content.map(each => each.textContent)).toEqual([
    '',
    'in',
  ])
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['Storm', 'Rain'])
})

it('keeps out of the title what follows a selection that begins there, when Enter replaces it', () => {
  const editor = openEditor([title('Storm'), node('bulletList', item('Rain'), item('Hail'))], {
    requiredTitle: 'Untitled',
  })
  // Position 4 is after "Sto" and 12 after "Ra". The expected three lines show that "in" has left
  // the list: still inside it, the text would be joined as "inHail".
  editor.commands.setTextSelection({ from: 4, to: 12 })
  press(editor, 'Enter')
  expect(linesOf(editor)).toEqual(['Sto', 'in', 'Hail'])
})

// An empty line right below the title is used as it is, so no second one appears. A line with
// words is not entered; a new one is put above it.
it.each([
  [[''], ['Storm', 'Rain']],
  [
    ['', 'Hail'],
    ['Storm', 'Rain', 'Hail'],
  ],
  [['Hail'], ['Storm', 'Rain', 'Hail']],
])('goes from the title to a line of its own above %j', (below, lines) => {
  const editor = openEditor([title('Storm'), ...below], { requiredTitle: 'Untitled' })
  editor.commands.setTextSelection(6)
  press(editor, 'Enter')
  typeKeys(editor, 'Rain')
  expect(linesOf(editor)).toEqual(lines)
})

// Only the digits differ from the bracketed note: letters after "2" continue the raised ending, as
// in "2nd", but those after "[12]" belong to the sentence again.
it.each([
  ['[12]', ['[12]']],
  ['2', ['2nd']],
])('goes on behind a raised %j, of which these are raised: %j', (words, raised) => {
  const marks = [{ type: 'superscript' }]
  const editor = openEditor([node('paragraph', text('Rain'), { ...text(words), marks })])
  editor.commands.setTextSelection(5 + words.length)
  typeKeys(editor, 'nd')
  expect(editor.getText()).toBe(`Rain${words}nd`)
  // The lookbehind takes the content of each sup tag without the tag, so the list also shows that
  // there is just one raised piece.
  expect(editor.getHTML().match(/(?<=<sup>)[^<]+/g)).toEqual(raised)
})

// Two separate lines prove that the title stayed outside: were it wrapped too, the quote would be
// one block and its text one entry, "StormRain".
it('keeps the title above the text when all of it is put into a quote', () => {
  const editor = openEditor([title('Storm'), 'Rain'], { requiredTitle: 'Untitled' })
  editor.chain().selectAll().toggleBlockquote().run()
  expect(linesOf(editor)).toEqual(['Storm', 'Rain'])
})

describe('pasting', () => {
  // Blocks or several paragraphs go below the title, even with the caret at its start or in its
  // middle. A single paragraph is just words and goes in at the caret, after "St". When the title
  // is selected completely, the first pasted line takes its place.
  it.each([
    [1, 1, '<ul><li>Wind</li></ul><hr>', ['Storm', 'Wind', '', 'Hail. ', 'Rain']],
    [3, 3, '<p>Wind</p><p>Fog.</p>', ['Storm', 'Wind', 'Fog.Hail. ', 'Rain']],
    [3, 3, '<p>Wind</p>', ['StWindHail. orm', 'Rain']],
    [1, 6, '<p>Wind</p><p>Fog.</p>', ['Wind', 'Fog.Hail. ', 'Rain']],
  ])('does not split the title: from %i to %i, %s', (from, to, html, lines) => {
    const editor = openEditor([title('Storm'), 'Rain'], { requiredTitle: 'Storm' })
    editor.commands.setTextSelection({ from, to })
    editor.view.pasteHTML(html)
    typeKeys(editor, 'Hail. ')
    expect(linesOf(editor)).toEqual(lines)
  })

  // The table editing evens out rows by adding missing cells, so a span of 100000 would make the
  // short second row, or the document as a whole, enormous. The second case brings the same number
  // in by the context in data-pm-slice instead of by a td.
  it.each([
    '<table><tr><td colspan="100000">c</td></tr><tr><td>d</td></tr></table>',
    `<p data-pm-slice='0 0 ["table",null,"tableRow",null,"tableCell",{"colspan":100000}]'>c</p>`,
  ])('bounds the spans of %s', html => {
    const editor = openEditor([''])
    editor.view.pasteHTML(html)
    expect(JSON.stringify(editor.getJSON())).not.toContain('100000')
    expect(editor.state.doc.nodeSize).toBeLessThan(400)
  })

  // A single cell counts as words and joins the line. A row put beside words splits the line
  // around it, so "Ra" and "in" become separate. With nothing in the cells, the pasted ones fill
  // them and the row below stays as it was.
  it.each([
    ['one cell beside the words', 'Rain', '<td>Sun</td>', ['RaSunin', 'Hail', 'Fog', '']],
    [
      'a row beside the words',
      'Rain',
      '<td>Sun</td><td>Ice</td>',
      ['Ra', 'Sun', 'Ice', 'in', 'Hail', 'Fog', ''],
    ],
    ['a row into the empty cells', '', '<td>Sun</td><td>Ice</td>', ['Sun', 'Ice', 'Fog', '']],
  ])('puts %s of a table', (_, words, cells, lines) => {
    const row = (...words: string[]) => node('tableRow', ...words.map(cell))
    const editor = openEditor([node('table', row(words, words && 'Hail'), row('Fog', ''))])
    // Position 4 is the start of the first cell's text, and 6 is after "Ra". In the empty cell 4
    // is the sole place for text.
    editor.commands.setTextSelection(words ? 6 : 4)
    editor.view.pasteHTML(`<table><tr>${cells}</tr></table>`)
    const found: string[] = []
    editor.state.doc.descendants(({ isTextblock, textContent }) => {
      if (isTextblock) found.push(textContent)
    })
    expect(found).toEqual(lines)
  })

  it('parts a paragraph at its empty lines', () => {
    const editor = openEditor([''])
    editor.view.pasteHTML('<h2>one</h2><div>two<br><br>three</div>')
    expect(linesOf(editor)).toEqual(['one', 'two', '', 'three'])
  })

  // Black is dropped from foreign pages as their plain colour, see isPlainColor below. The
  // data-pm-slice attribute shows that this piece was copied from an editor, where black was
  // chosen on purpose and must be kept.
  it('keeps the black letters of its own texts', () => {
    const editor = openEditor([''])
    editor.view.pasteHTML('<p data-pm-slice="1 1 []"><span style="color:black">a</span></p>')
    expect(editor.state.doc.nodeAt(1)?.marks[0]?.attrs.color).toBe('black')
  })

  // The language ends up in a class attribute, where a blank starts another class. Of "x fixed
  // inset-0" only the first word may get there, or a document could style its block with classes
  // of the page.
  it('gives a code block one class for its language', () => {
    const editor = openEditor([
      { ...node('codeBlock', text('x')), attrs: { language: 'x fixed inset-0' } },
    ])
    expect(editor.getHTML()).toContain('<code class="language-x">')
  })

  // The first number of oklch is the lightness and the second the strength of the colour. So 0.21
  // with 0.034 is nearly black and counts as plain, while 0.6 with 0.2 is a clear colour.
  it.each([
    ['oklch(0.21 0.034 264.7)', true],
    ['color(srgb 0.98 0.98 0.98)', true],
    ['oklch(0.6 0.2 25)', false],
  ])('knows the black and white of web pages in newer notations, too: %s', (color, isPlain) => {
    expect(isPlainColor(color)).toBe(isPlain)
  })

  it.each([
    ['another program', '<p align="center">'],
    ['a chapter', '<p data-pm-slice="1 1 []" style="text-align: center">'],
  ])(
    'gives the first paragraph of %s its own alignment too, in place of an empty one',
    (_, start) => {
      const editor = openEditor(['one', '', 'two'])
      // Position 6 is in the empty middle paragraph. A first paragraph that is open at its start
      // would be poured into the existing one and take over its alignment; since that one is
      // empty, the pasted alignment must win.
      editor.commands.setTextSelection(6)
      editor.view.pasteHTML(`${start}Part I</p><p>Rain</p>`)
      expect(linesOf(editor)).toEqual(['one', 'Part I', 'Rain', 'two'])
      expect(editor.state.doc.child(1).attrs.textAlign).toBe('center')
    },
  )

  it('puts a line of verse back with its break', () => {
    const editor = openEditor([paragraph('one', node('hardBreak'), 'two')])
    const { view } = editor
    // "one" takes 1 to 4 and the break 4 to 5, so the copied piece ends with the break. A br at
    // the end of a paragraph is easily dropped as meaningless when HTML is read, and then both
    // lines would run together.
    editor.commands.setTextSelection({ from: 1, to: 5 })
    const { dom } = view.serializeForClipboard(view.state.selection.content())
    editor.commands.deleteSelection()
    view.pasteHTML(dom.innerHTML)
    expect(editor.getHTML()).toContain('one<br>two')
  })

  it('copies an empty line so that mails and word processors show it, and puts it back as it was', () => {
    const lines = ['Rain', '', 'Hail', '']
    const { state, view, commands } = openEditor(lines)
    commands.selectAll()
    const { dom } = view.serializeForClipboard(view.state.selection.content())
    // Each of the two empty paragraphs gets a br in the copied HTML, since a p without content has
    // no height in other programs.
    expect(dom.querySelectorAll('p > br')).toHaveLength(2)
    const other = openEditor([''])
    other.view.pasteHTML(dom.innerHTML)
    expect(other.state.doc.content.content.map(({ textContent }) => textContent)).toEqual(lines)
    // The equal size shows that the added br was not read back as a hard break, which would take
    // one more place in each empty line and not show in the text.
    expect(other.state.doc.nodeSize).toBe(state.doc.nodeSize)
  })

  it('makes a heading of a title that comes into a text without one', () => {
    const chapter = openEditor([title('Storm'), 'Rain'], { requiredTitle: 'Untitled' })
    chapter.commands.selectAll()
    const { dom } = chapter.view.serializeForClipboard(chapter.state.selection.content())
    const note = openEditor([''])
    note.view.pasteHTML(dom.innerHTML)
    expect(note.state.doc.content.content.map(({ type }) => type.name)).toEqual([
      'heading',
      'paragraph',
    ])
    expect(linesOf(note)).toEqual(['Storm', 'Rain'])
  })

  it('leaves the keys where they are, and what is selected, when there is nothing to paste', () => {
    const editor = openEditor(['Rain'])
    // The element has to be in the page, as one outside it cannot take the focus that is checked
    // below.
    document.body.append(editor.view.dom)
    editor.commands.selectAll()
    editor.view.focus()
    const clipboardData = new DataTransfer()
    editor.view.dom.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    expect(document.activeElement).toBe(editor.view.dom)
    expect(linesOf(editor)).toEqual(['Rain'])
  })

  const picture = new File(['png'], 'map.png', { type: 'image/png' })
  // The handlers are called directly with a bare object that has just what they read. someProp
  // stops at the first one that returns something truthy, and getData gives the same HTML for
  // whatever type is asked.
  const pasteFiles = ({ view }: Editor, files: readonly File[], html = '') =>
    view.someProp('handlePaste', handle =>
      handle(view, { clipboardData: { files, getData: () => html } } as never, Slice.empty),
    )

  it('puts pictures in place of one empty line, not of those below', async () => {
    const editor = openEditor(['', '', 'Rain'])
    pasteFiles(editor, [picture, picture])
    const blocks = () => editor.state.doc.children.map(({ type }) => type.name)
    // Reading the files is asynchronous, so the order is checked until it is right. Two paragraphs
    // must be left: the second empty line and "Rain".
    await vi.waitFor(
      () => expect(blocks()).toEqual(['image', 'image', 'paragraph', 'paragraph']),
      30_000,
    )
  })

  it('puts a picture below the table that was pasted before it, which ends the text', async () => {
    const editor = openEditor([''])
    editor.view.pasteHTML('<table><tr><td>Sun</td><td>Fog</td></tr></table>')
    pasteFiles(editor, [picture])
    const blocks = () => editor.state.doc.children.map(({ type }) => type.name)
    await vi.waitFor(() => expect(blocks()).toEqual(['table', 'image', 'paragraph']), 30_000)
  })

  it('takes the file of a picture that a browser copied, but no drawing', async () => {
    const editor = openEditor([''])
    // The drawing comes first on purpose, so taking simply the first file would fail. The HTML
    // names a picture on the web, but the result must contain the data of the file itself.
    const files = [new File(['<svg/>'], 'map.svg', { type: 'image/svg+xml' }), picture]
    pasteFiles(editor, files, '<meta charset="utf-8"><img src="https://a.test/map.png">')
    await vi.waitFor(
      () => expect(JSON.stringify(editor.getJSON())).toContain('data:image/png'),
      30_000,
    )
    expect(JSON.stringify(editor.getJSON())).not.toContain('svg')
  })

  // After "Then " is put in at 1, the first line ends at 9 and "two" starts at 11, so 12 is after
  // its "t". Written right at the place of the paste, "Ha" moves below the picture, and the caret
  // goes with it so that "il" completes the word.
  it.each([
    ['there', 9, ['Then one', '', 'Hail', 'two']],
    ['elsewhere', 12, ['Then one', '', 'tHailwo']],
  ])(
    'gives a large picture to the project, and puts it where it was pasted, though one writes on %s',
    async (_where, caret, lines) => {
      // finish does nothing until storePicture has been called and has put the resolver into it.
      // As nothing is awaited between the paste and finish, storePicture must be called during the
      // paste itself; a later call would leave its promise open.
      let finish = (_: { src: string; imageId: number }) => {}
      const storePicture = () => new Promise<Parameters<typeof finish>[0]>(done => (finish = done))
      const editor = openEditor(['one', 'two'], { storePicture })
      const file = new File([new Uint8Array(2 ** 21)], 'map.png', { type: 'image/png' })
      editor.commands.setTextSelection(4)
      pasteFiles(editor, [file])
      editor.chain().insertContentAt(1, 'Then ').setTextSelection(caret).run()
      typeKeys(editor, 'Ha')
      finish({ src: 'uploaded-image://map.png', imageId: 7 })
      await vi.waitFor(() => expect(editor.getJSON().content).toHaveLength(lines.length))
      typeKeys(editor, 'il')
      expect(linesOf(editor)).toEqual(lines)
      expect(editor.state.doc.child(1).attrs).toMatchObject({ imageId: 7, alt: 'map' })
    },
  )
})

it.each([
  ['a nested list', node('bulletList', item('one', node('bulletList', item('two'))))],
  [
    'a disclosure',
    node('details', node('detailsSummary', text('one')), node('detailsContent', paragraph('two'))),
  ],
])('makes a valid document of words cut out of %s', (_, block) => {
  const { doc } = openEditor([block]).state
  let cut = doc
  doc.descendants(({ text }, position) => {
    // Cutting from inside keeps the ancestors but not their other children. The nested list then
    // stands in an item without a leading paragraph, and the disclosure has no summary, so the
    // schema check must fail before completeNodes fills the gaps.
    if (text === 'two') cut = doc.cut(position, position + 3)
  })
  expect(() => cut.check()).toThrow()
  const whole = completeNodes(cut)
  whole.check()
  expect(whole.textContent).toBe('two')
})

describe('a name that comes into code stays there as words', () => {
  const ida = withAttrs(
    { entityType: 'concept', entityId: 1, labelSnapshot: 'Ida' },
    node('entityMention'),
  )
  const line = paragraph('Said ', ida, '.')
  const code = node('codeBlock', text('let a'))
  type Editor = ReturnType<typeof openEditor>

  // The range runs from the caret to the end of its line, which for a caret at its start is the
  // whole line with the name. The place of the drop is mocked, because there is no layout from
  // which coordinates could be resolved.
  const drop = ({ view, state: { doc, selection } }: Editor, pos: number) => {
    const line = TextSelection.create(doc, selection.from, selection.$from.end())
    view.dispatch(view.state.tr.setSelection(line))
    vi.spyOn(view, 'posAtCoords').mockReturnValue({ pos, inside: -1, affinity: 0 })
    const event = new DragEvent('drop')
    view.someProp('handleDrop', handle => handle(view, event, line.content(), true))
  }

  // Code holds text alone, so the mention must be replaced by its label "Ida" or it would be lost.
  // The block "let a" has its letters at 1 to 6 and the line starts at 8, so 8 is for Backspace, 6
  // for Delete, and a drop at 2 comes after the "l".
  it.each<[string, Parameters<typeof openEditor>[0], number, (editor: Editor) => unknown, string]>([
    ['by the menu', [line], 2, editor => editor.commands.toggleCodeBlock(), 'Said Ida.'],
    ['by typing', [line], 1, editor => typeKeys(editor, '``` '), 'Said Ida.'],
    ['by Backspace', [code, line], 8, editor => press(editor, 'Backspace'), 'let aSaid Ida.'],
    ['by Delete', [code, line], 6, editor => press(editor, 'Delete'), 'let aSaid Ida.'],
    ['by a drop', [code, line], 8, editor => drop(editor, 2), 'lSaid Ida.et a'],
  ])('%s', (_, blocks, caret, act, words) => {
    const editor = openEditor([...blocks, 'Rain'])
    const before = editor.getJSON()
    editor.commands.setTextSelection(caret)
    act(editor)
    expect(linesOf(editor)[0]).toBe(words)
    expect(editor.state.doc.firstChild!.type.name).toBe('codeBlock')
    // Undoing everything must bring back the mention with its attributes and not just its words,
    // hence the comparison of the full JSON.
    while (editor.can().undo()) editor.commands.undo()
    expect(editor.getJSON()).toEqual(before)
  })
})

describe('over several blocks', () => {
  const list = node('bulletList', item('one', node('bulletList', item('two'))), item('three'))
  const fold = node(
    'details',
    node('detailsSummary', text('four')),
    node('detailsContent', paragraph('five')),
  )
  const table = node('table', node('tableRow', cell('six'), cell('seven')))
  const code = node('codeBlock', text('eight'))

  // A clipboard in memory: what the editor writes with setData when it cuts or copies can be read
  // again by getData. Types that were not written give an empty string, as in a browser.
  const clipboard = (held: Record<string, string>) => {
    const data = new Map(Object.entries(held))
    const getData = (type: string) => data.get(type) ?? ''
    const setData = (type: string, value: string) => data.set(type, value)
    return { files: [], getData, setData, clearData: () => data.clear() }
  }

  // The clipboard is made once per call and kept by the returned function, so a cut and a later
  // paste must go through the same send. Calling sendTo anew starts with a fresh one that holds
  // just what was passed.
  const sendTo = ({ view }: ReturnType<typeof openEditor>, held = {}) => {
    const clipboardData = clipboard(held)
    return (type: string) =>
      view.dom.dispatchEvent(
        Object.assign(new Event(type, { bubbles: true, cancelable: true }), { clipboardData }),
      )
  }

  // This finds a text node that equals the words completely, not one that contains them. With
  // several equal ones the last counts, and without any the answer is 0, so the texts in a test
  // should differ.
  const placeOf = ({ state: { doc } }: ReturnType<typeof openEditor>, words: string) => {
    let place = 0
    doc.descendants(({ text }, position) => {
      if (text === words) place = position
    })
    return place
  }

  it.each([
    ['two', 'three', [list]],
    ['one', 'five', [list, fold]],
    ['four', 'seven', [fold, table]],
    ['seven', 'Hail', [table, 'Hail']],
    ['Rain', 'four', [fold]],
    ['eight', 'six', [code, node('horizontalRule'), table]],
    ['two', 'eight', [list, node('horizontalRule'), code]],
    ['seven', 'eight', [table, list, code]],
  ])('words from "%s" to "%s" that are cut and pasted back stand as before', (from, to, blocks) => {
    const editor = openEditor(['Rain', ...blocks])
    const before = editor.getJSON()
    const send = sendTo(editor)
    // The range ends two letters into the last word, so both ends are open at different depths.
    // After "two" to "three" is cut and put back, the typed sign must give "th!ree": the caret is
    // again where the selection ended.
    editor.commands.setTextSelection({ from: placeOf(editor, from), to: placeOf(editor, to) + 2 })
    send('cut')
    expect(editor.getJSON()).not.toEqual(before)
    send('paste')
    expect(editor.getJSON()).toEqual(before)
    typeKeys(editor, '!')
    expect(editor.state.doc.textContent).toContain(`${to.slice(0, 2)}!${to.slice(2)}`)
  })

  it.each([
    ['a heading', node('heading', text('nine'))],
    ['a list', list],
    ['a table', table],
    ['a quotation', node('blockquote', paragraph('nine'))],
  ])('words that are cut up to the start of %s leave it whole, and come back', (_, block) => {
    const editor = openEditor(['Rain fell', 'Hail', block])
    const before = editor.getJSON()
    const send = sendTo(editor)
    const whole = String(editor.state.doc.child(2))
    // The third block starts at 17, after 11 for "Rain fell" and 6 for "Hail". Searching forward
    // from there finds its first place for text: 18 in the heading, but 20 in the list and 21 in
    // the table.
    const start = TextSelection.near(editor.state.doc.resolve(17)).from
    editor.commands.setTextSelection({ from: 5, to: start })
    send('cut')
    // The selection reaches into the block by position but holds none of its letters. An ordinary
    // deletion would join "Rain" with the block and take away its form.
    expect(editor.state.doc.content.content.map(String)).toEqual(['paragraph("Rain")', whole])
    send('paste')
    expect(editor.getJSON()).toEqual(before)
  })

  it.each([
    ['are deleted', (editor: ReturnType<typeof openEditor>) => press(editor, 'Backspace')],
    ['are cut', (editor: ReturnType<typeof openEditor>) => sendTo(editor)('cut')],
  ])('the divider below the end of a line stays when the words before it %s', (_, act) => {
    const editor = openEditor(['Rain fell', '', node('horizontalRule'), 'Hail'])
    // The range covers the empty line and the divider and ends before the "H". The empty line goes
    // with the words, but the divider and the next line have to stay, whether by key or by cut.
    editor.commands.setTextSelection({ from: 5, to: placeOf(editor, 'Hail') })
    act(editor)
    expect(editor.state.doc.content.content.map(String)).toEqual([
      'paragraph("Rain")',
      'horizontalRule',
      'paragraph("Hail")',
    ])
  })

  // Each of these actions changes the selected " fell" and must stop before the block at whose
  // start the range ends. The copied passage ends with an empty paragraph for the same reason, and
  // that must not come out as a line of its own. The heading replaces no words, it changes the
  // first line alone.
  it.each<[string, (editor: ReturnType<typeof openEditor>) => unknown, string[]]>([
    ['Enter', editor => press(editor, 'Enter'), ['paragraph("Rain")', 'paragraph']],
    ['a pasted word', ({ view }) => view.pasteHTML('<p>Fog</p>'), ['paragraph("RainFog")']],
    [
      'a pasted passage',
      ({ view }) => view.pasteHTML('<p>Fog</p><p>Sun</p>'),
      ['paragraph("RainFog")', 'paragraph("Sun")'],
    ],
    [
      'a passage that was copied up to such a start',
      ({ view }) => view.pasteHTML('<p data-pm-slice="1 1 []">Fog</p><p>Sun</p><p></p>'),
      ['paragraph("RainFog")', 'paragraph("Sun")'],
    ],
    ['a heading', editor => turnInto(editor, blockTypeNamed('heading2')), ['heading("Rain fell")']],
  ])('%s changes words selected up to the start of a block, not that block', (_, act, lines) => {
    // A heading, a list, a table and a plain paragraph are tried in turn, each with a new editor,
    // as their first places for text lie at different depths below 11.
    for (const block of [node('heading', text('nine')), list, table, 'nine']) {
      const editor = openEditor(['Rain fell', block, 'Hail'])
      const others = editor.state.doc.content.content.slice(1).map(String)
      const start = TextSelection.near(editor.state.doc.resolve(11)).from
      editor.commands.setTextSelection({ from: 5, to: start })
      act(editor)
      expect(editor.state.doc.content.content.map(String)).toEqual([...lines, ...others])
    }
  })

  // A word replaces " fell", while an address makes a link of it and keeps it. In neither case may
  // the divider go, though the range crosses it, and the caret must stay in the first line.
  it.each([
    ['a word', 'Fog', 'paragraph("RainFog")'],
    ['an address', 'https://a.test/', 'paragraph("Rain", link(" fell"))'],
  ])(
    '%s is pasted over words, and leaves the divider between them and the next line',
    (_, pasted, line) => {
      const editor = openEditor(['Rain fell', node('horizontalRule'), 'Hail'])
      editor.commands.setTextSelection({ from: 5, to: placeOf(editor, 'Hail') })
      editor.view.pasteText(pasted)
      expect(editor.state.doc.content.content.map(String)).toEqual([
        line,
        'horizontalRule',
        'paragraph("Hail")',
      ])
      expect(editor.state.selection.$from.parent.textContent).toMatch(/^Rain/)
    },
  )

  it.each([
    ['one', 'two', 'two'],
    ['two', 'one', 'two'],
    ['one', 'four', 'four'],
    ['four', 'one', 'four'],
  ])('cells from "%s" to "%s" that are cut and pasted back stand as before', (from, to, last) => {
    const rows = [
      node('tableRow', cell('one'), cell('two')),
      node('tableRow', cell('three'), cell('four')),
    ]
    const editor = openEditor(['Rain', node('table', ...rows)])
    const before = editor.getJSON()
    const send = sendTo(editor)
    // A cell selection needs the position before the cell, two less than that of its text, since
    // the cell and the paragraph each open one level.
    const cellOf = (words: string) => placeOf(editor, words) - 2
    const { view, state } = editor
    const cells = CellSelection.create(state.doc, cellOf(from), cellOf(to))
    view.dispatch(state.tr.setSelection(cells))
    send('cut')
    expect(editor.getJSON()).not.toEqual(before)
    send('paste')
    expect(editor.getJSON()).toEqual(before)
    // The sign must follow the last cell of the rectangle in reading order, not the one where the
    // selection was ended. Hence "two" is expected both for one to two and for two to one.
    typeKeys(editor, '!')
    expect(editor.state.doc.textContent).toContain(`${last}!`)
  })

  it.each(['two', 'four', 'five', 'six'])(
    'the word "%s" is pasted into a title and a summary, not below them, wherever it was copied',
    word => {
      const editor = openEditor([title('Ebb'), list, fold, table])
      const send = sendTo(editor)
      // The places are looked up anew in each round, because the first paste moves everything
      // below the title. The summary "four" is still found when it is the copied word, since the
      // title then reads "Efourbb" and does not equal it.
      for (const line of ['Ebb', 'four']) {
        const from = placeOf(editor, word)
        editor.commands.setTextSelection({ from, to: from + word.length })
        send('copy')
        editor.commands.setTextSelection(placeOf(editor, line) + 1)
        send('paste')
      }
      const { textContent } = editor.state.doc
      expect(textContent).toMatch(new RegExp(`^E${word}bb.*f${word}our`))
    },
  )

  it.each([
    ['a heading', node('heading', text('nine'))],
    ['a list', node('bulletList', item('nine'))],
    ['a quotation', node('blockquote', paragraph('nine'))],
    ['code', node('codeBlock', text('nine'))],
  ])('a word of %s joins the line that it is pasted into', (_, block) => {
    const editor = openEditor([block, 'Rain', node('blockquote', paragraph('Hail'))])
    const send = sendTo(editor)
    const from = placeOf(editor, 'nine')
    editor.commands.setTextSelection({ from, to: from + 4 })
    send('copy')
    // One copy serves both pastes. The word must drop the form it came from and take that of its
    // new line: the paragraph stays a paragraph, and the quotation stays one.
    for (const line of ['Rain', 'Hail']) {
      editor.commands.setTextSelection(placeOf(editor, line))
      send('paste')
    }
    const shapes = editor.state.doc.content.content.slice(1).map(String)
    expect(shapes).toEqual(['paragraph("nineRain")', 'blockquote(paragraph("nineHail"))'])
  })

  it('a selected cell joins the line that it is pasted into, as does one of a spreadsheet', () => {
    const editor = openEditor(['Rain.', table])
    const { state, view } = editor
    const place = placeOf(editor, 'six') - 2
    // With one position given, anchor and head are the same cell. Its content must arrive as words
    // before the full stop, just as the single cell from foreign HTML after it does.
    view.dispatch(state.tr.setSelection(CellSelection.create(state.doc, place)))
    const send = sendTo(editor)
    send('copy')
    editor.commands.setTextSelection(placeOf(editor, 'Rain.') + 4)
    send('paste')
    view.pasteHTML('<table><tr><td>Fog</td></tr></table>')
    expect(String(editor.state.doc.firstChild)).toBe('paragraph("RainsixFog.")')
  })

  // The dragged range is "in" and "Ha", whose remains close up to "Rail". Two lines cannot go into
  // a title or summary: below the title they become lines of the text, and below the summary they
  // go into the fold, before "five".
  it.each(['Ebb', 'four'])('a passage that is dropped on the line "%s" lands below it', line => {
    const editor = openEditor([title('Ebb'), fold, 'Rain', 'Hail', 'Snow'])
    const { view } = editor
    const range = { from: placeOf(editor, 'Rain') + 2, to: placeOf(editor, 'Hail') + 2 }
    editor.commands.setTextSelection(range)
    const place = { pos: placeOf(editor, line) + 1, inside: -1, affinity: 0 as const }
    vi.spyOn(view, 'posAtCoords').mockReturnValue(place)
    const slice = view.state.selection.content()
    view.someProp('handleDrop', drop => drop(view, new DragEvent('drop'), slice, true))
    expect(linesOf(editor)).toEqual(
      line === 'Ebb'
        ? ['Ebb', 'in', 'Ha', 'fourfive', 'Rail', 'Snow']
        : ['Ebb', 'fourinHafive', 'Rail', 'Snow'],
    )
  })

  it('a letter that is dropped on an empty line keeps its date at the right', () => {
    const date = withAttrs({ textAlign: 'right' }, paragraph('1 May'))
    const editor = openEditor(['', 'Rain', date, 'Hail'])
    const { view } = editor
    editor.commands.setTextSelection({
      from: placeOf(editor, '1 May'),
      to: view.state.doc.content.size - 1,
    })
    const place = { pos: 1, inside: 0, affinity: 0 as const }
    vi.spyOn(view, 'posAtCoords').mockReturnValue(place)
    const slice = view.state.selection.content()
    view.someProp('handleDrop', drop => drop(view, new DragEvent('drop'), slice, true))
    // The line dropped on was empty, so the date may take it over together with its alignment. The
    // last empty entry is what remains where the letter was taken out.
    expect(linesOf(editor)).toEqual(['1 May', 'Hail', 'Rain', ''])
    expect(editor.state.doc.child(0).attrs.textAlign).toBe('right')
  })

  it('paragraphs that are dropped before the words of a heading leave it a heading', () => {
    const editor = openEditor([node('heading', text('nine')), 'Rain', 'Hail', 'Snow'])
    const { view } = editor
    // The range ends at the start of "Snow", before any of its letters, so two whole paragraphs
    // are moved and "Snow" stays where it is.
    editor.commands.setTextSelection({ from: placeOf(editor, 'Rain'), to: placeOf(editor, 'Snow') })
    const place = { pos: placeOf(editor, 'nine'), inside: -1, affinity: 0 as const }
    vi.spyOn(view, 'posAtCoords').mockReturnValue(place)
    const slice = view.state.selection.content()
    view.someProp('handleDrop', drop => drop(view, new DragEvent('drop'), slice, true))
    const shapes = editor.state.doc.content.content.map(String)
    expect(shapes).toEqual([
      'paragraph("Rain")',
      'paragraph("Hail")',
      'heading("nine")',
      'paragraph("Snow")',
    ])
  })

  // The second clipboard has the type that VS Code adds to what it copies. The code block
  // extension of Tiptap takes that as a sign to make a code block, which neither the title nor the
  // summary can hold.
  const numbered = { 'text/plain': '1. Fog\n2. Sun' }
  const programmed = { 'text/plain': 'Fog\nSun', 'vscode-editor-data': '{"mode":"js"}' }

  // The caret is after two letters, yet "Ebb" must not be parted: the lines go below it, with
  // their numbers as text. In the fold they go under the summary, and in code the words go in at
  // the caret with their newline.
  it.each([
    ['Ebb', numbered, ['Ebb', '1. Fog', '2. Sun', 'fourfive', 'eight']],
    ['Ebb', programmed, ['Ebb', 'Fog', 'Sun', 'fourfive', 'eight']],
    ['four', numbered, ['Ebb', 'four1. Fog2. Sunfive', 'eight']],
    ['four', programmed, ['Ebb', 'fourFogSunfive', 'eight']],
    ['eight', numbered, ['Ebb', 'fourfive', 'ei1. Fog\n2. Sunght']],
  ])('the line "%s" stays whole when %j is pasted into it', (line, pasted, lines) => {
    const editor = openEditor([title('Ebb'), fold, code], { requiredTitle: 'Ebb' })
    editor.commands.setTextSelection(placeOf(editor, line) + 2)
    sendTo(editor, pasted)('paste')
    expect(linesOf(editor)).toEqual(lines)
  })

  // Two numbered lines make a list, seen from "FogSun" being one entry. A single line with a
  // number or an initial is more likely a date or a name, so it goes into the sentence at 12,
  // before the full stop.
  it.each([
    ['1. Fog\r\n2. Sun', ['He came on ', 'FogSun', '.']],
    ['3. März', ['He came on 3. März.']],
    ['M. Dupont', ['He came on M. Dupont.']],
  ])('the plain text %j becomes these lines', (pasted, lines) => {
    const editor = openEditor(['He came on .'])
    editor.commands.setTextSelection(12)
    sendTo(editor, { 'text/plain': pasted })('paste')
    expect(linesOf(editor)).toEqual(lines)
  })

  // From "one", the three ends give a row, a column and the whole table of two by two. The target
  // cell already has words, so they must be kept and the cells come below them, instead of
  // overwriting "Rain" and its neighbours.
  it.each(['six', 'nine', 'ten'])(
    'cells up to "%s" are pasted into a cell with words as a table of their own',
    last => {
      const row = (...words: string[]) => node('tableRow', ...words.map(cell))
      const table = node('table', row('one', 'six'), row('nine', 'ten'))
      const editor = openEditor([table, node('table', row('Rain', 'Hail'))])
      const { view, state } = editor
      const cellOf = (words: string) => placeOf(editor, words) - 2
      const cells = CellSelection.create(state.doc, cellOf('one'), cellOf(last))
      view.dispatch(state.tr.setSelection(cells))
      const send = sendTo(editor)
      send('copy')
      editor.commands.setTextSelection(placeOf(editor, 'Rain') + 4)
      send('paste')
      const [first] = editor.state.doc.lastChild!.firstChild!.children
      expect(first!.children.slice(0, 2).map(({ type }) => type.name)).toEqual([
        'paragraph',
        'table',
      ])
    },
  )

  it('cells that are selected keep their words when there is nothing to paste', () => {
    const editor = openEditor([
      node('table', node('tableRow', cell('one'), cell('two'), cell('six'))),
    ])
    const { state, view } = editor
    // The cells lie at 2 and 9, as each of three letters has size 7. An empty clipboard must not
    // be taken for empty content that replaces both of them.
    view.dispatch(state.tr.setSelection(CellSelection.create(state.doc, 2, 9)))
    sendTo(editor)('paste')
    expect(editor.state.doc.textContent).toBe('onetwosix')
  })

  // The selection starts inside the fold, so the copy carries its wrapper along without a summary.
  // In the empty line each paragraph must be an entry of its own; still in a fold, they would be
  // joined to one.
  it.each([
    ['six', ['five', 'six']],
    ['Rain', ['five', 'six', 'Rain']],
  ])('out of a fold up to "%s": an empty line takes it without a fold', (last, copied) => {
    const content = node('detailsContent', paragraph('five'), paragraph('six'))
    const fold = node('details', node('detailsSummary', text('four')), content)
    const editor = openEditor([fold, 'Rain', ''])
    const send = sendTo(editor)
    const [from, to] = [placeOf(editor, 'five'), placeOf(editor, last) + last.length]
    editor.commands.setTextSelection({ from, to })
    send('copy')
    editor.commands.focus('end')
    send('paste')
    expect(linesOf(editor)).toEqual(['fourfivesix', 'Rain', ...copied])
  })

  it('paragraphs pasted over words of a summary and of what it folds leave the fold whole', () => {
    const editor = openEditor([fold, 'Rain'])
    const [from, to] = [placeOf(editor, 'four') + 2, placeOf(editor, 'five') + 2]
    editor.commands.setTextSelection({ from, to })
    editor.view.pasteHTML('<p>Fog</p><p>Sun</p>')
    // The cut ends meet in the summary as "fo" and "ve", and the pasted lines follow in the same
    // block. One entry for all of it shows that the fold was not broken up.
    expect(linesOf(editor)).toEqual(['foveFogSun', 'Rain'])
  })

  it('paragraphs pasted over the end of code and the words below it cut none of the others', () => {
    const editor = openEditor([code, 'Rain fell', 'Hail'])
    // "eight" starts at 1, so the range begins after "e"; "Rain fell" starts at 8, so 12 is after
    // "Rain". The rest, " fell", joins the "e", and the pasted paragraphs go below that line
    // without cutting it.
    editor.commands.setTextSelection({ from: placeOf(editor, 'eight') + 1, to: 12 })
    editor.view.pasteHTML('<p>Fog</p><p>Sun</p>')
    expect(linesOf(editor)).toEqual(['e fell', 'Fog', 'Sun', 'Hail'])
  })

  // With 0 letters the range just touches the last block, so that block must not be pasted, not
  // even as an empty heading or table. With its full length it comes along in its own form.
  it.each([
    ['Rain', 'nine', 0, ['p("Rain")']],
    ['Rain', 'nine', 4, ['p("Rain")', 'heading("nine")']],
    ['Hail', 'six', 0, ['p("Hail")']],
    ['Hail', 'six', 3, ['p("Hail")', 'table(tableRow(tableCell(p("six"))))']],
    ['Snow', 'one', 0, ['p("Snow")']],
  ])(
    'words stay what they are when "%s" to "%s", %i letters of it, is pasted before them',
    (from, to, letters, pasted) => {
      const blocks = ['Rain', node('heading', text('nine')), 'Hail', table, 'Snow', list]
      const editor = openEditor([node('heading', text('Ebb')), 'Low tide', ...blocks])
      const send = sendTo(editor)
      editor.commands.setTextSelection({
        from: placeOf(editor, from),
        to: placeOf(editor, to) + letters,
      })
      send('copy')
      // The lower place is served first and the heading above it second, with the same clipboard.
      // In the middle of a line the first pasted paragraph joins "Low" and " tide" goes to the
      // end; before the heading the blocks stand by themselves.
      editor.commands.setTextSelection(placeOf(editor, 'Low tide') + 3)
      send('paste')
      editor.commands.setTextSelection(placeOf(editor, 'Ebb'))
      send('paste')
      typeKeys(editor, 'W')
      const shapes = editor.state.doc.content.content.map(each =>
        String(each).replaceAll('paragraph', 'p'),
      )
      const [first, ...others] = pasted
      const joined = first!.replace('"', '"Low')
      // The copied blocks at the end are left out by their count. The "W" in front of "Ebb" shows
      // that the caret stayed in the heading after the paste, and that it is still a heading.
      expect(shapes.slice(0, -blocks.length)).toEqual([
        ...pasted,
        'heading("WEbb")',
        joined,
        ...others,
        'p(" tide")',
      ])
    },
  )

  it('pasted cells replace what is selected, not the words behind it', () => {
    const editor = openEditor(['Rain', table])
    // The range holds "in" of the first line and the "s" of "six". The pasted cells take their
    // place, and "ix" and "seven" must follow unharmed instead of being overwritten cell by cell.
    editor.commands.setTextSelection({ from: 3, to: placeOf(editor, 'six') + 1 })
    editor.view.pasteHTML('<table><tr><td>Fog</td><td>Sun</td></tr></table>')
    const { textContent } = editor.state.doc
    expect(textContent).toMatch(/^RaFogSunixseven$/)
  })
})
