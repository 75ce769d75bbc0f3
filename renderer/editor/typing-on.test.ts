// @vitest-environment happy-dom

import { translate } from '@pages/foundation/texts/translate'
import { node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import type { ChainedCommands, Editor } from '@tiptap/core'
import { CellSelection } from '@tiptap/pm/tables'
import { expect, it } from 'vitest'
import { setDialogueSpeakerMark } from './dialogue/dialogue-range'
import { press, typeKeys } from './host/keys'
import { insertEntityMention } from './mentions/create-mention'
import { linkMentions } from './mentions/quick-link'
import {
  deleteBlock,
  duplicateBlock,
  insertBelow,
  moveBlock,
} from './menus/block-handle/block-actions'
import { retargetLink, unlink } from './menus/links/link-edits'
import { buildSlashItems } from './menus/slash/slash-items'
import { replaceText } from './proofing/replace-text'
import { linesOf, openEditor } from './testing/open-editor'
import { BLOCK_TYPES, convertBlock, turnInto } from './toolbar/block-types'
import { clearFormatting } from './toolbar/clearable-marks'
import { menuAction } from './toolbar/menu-action'

type Command = readonly [name: string, run: (editor: Editor) => unknown]

const item = (words: string) => node('listItem', paragraph(words))
const row = (...cells: string[]) =>
  node('tableRow', ...cells.map(words => node('tableCell', paragraph(words))))
const link = { type: 'link', attrs: { href: '/concepts/1', 'data-entity-link': 'true' } }
const mention = { entityType: 'concept', entityId: 1, labelSnapshot: 'Mara', href: '/concepts/1' }

const CHAPTER = [
  paragraph('one two three'),
  node('heading', 'four'),
  paragraph('five six'),
  node('bulletList', item('seven'), item('eight')),
  node('blockquote', paragraph('nine'), paragraph('ten')),
  node('codeBlock', 'eleven'),
  withAttrs(
    { open: true },
    node('details', node('detailsSummary', 'twelve'), node('detailsContent', paragraph('thirty'))),
  ),
  paragraph('thirteen'),
  node('table', row('forty', 'fifty'), row('sixty', 'seventy')),
  paragraph('fourteen'),
  node('image'),
  node('horizontalRule'),
  paragraph(text('eighty', link), ' ', withAttrs(mention, node('entityMention')), ' ninety'),
  paragraph(''),
]

const TWO = { from: 5, to: 8 }
const two = {
  conceptId: 1,
  aliasId: null,
  value: 'two',
  source: 'name',
  conceptName: 'two',
  conceptTypeName: null,
  conceptTypeIcon: null,
  matchKind: 'exact',
} as const
const target = {
  type: 'segment',
  id: 7,
  name: 'Ebb',
  icon: null,
  typeName: null,
  typeColor: null,
} as const

const heading = ({ state: { doc } }: Editor) => ({
  node: doc.child(1),
  position: doc.child(0).nodeSize,
})

function blockAtCaret({ state: { doc, selection } }: Editor) {
  const position = selection.$from.depth > 0 ? selection.$from.before(1) : selection.from
  return { node: doc.nodeAt(position)!, position }
}

const linked = ({ view }: Editor, selector: string) =>
  view.dom.querySelector<HTMLElement>(selector)!

const menu = (name: string, change: (chain: ChainedCommands) => ChainedCommands): Command => [
  name,
  editor => change(menuAction(editor)).run(),
]

/** One kind of heading stands for all. */
const isOtherHeading = (name: string) => /^heading_?[2-6]$/.test(name)

const COMMANDS: readonly Command[] = [
  ...BLOCK_TYPES.filter(({ name }) => !isOtherHeading(name)).flatMap((type): Command[] => [
    [`turning into ${type.name}`, editor => turnInto(editor, type)],
    [
      `turning a block into ${type.name}`,
      editor => convertBlock(editor, blockAtCaret(editor), type),
    ],
  ]),
  ...buildSlashItems(translate).flatMap(({ id, change }): Command[] =>
    change && !isOtherHeading(id)
      ? [[`/${id}`, editor => change(menuAction(editor), editor).run()]]
      : [],
  ),
  ...(['bold', 'code', 'superscript'] as const).map(mark => menu(mark, c => c.toggleMark(mark))),
  ...(
    [
      'addColumnBefore',
      'addColumnAfter',
      'deleteColumn',
      'addRowBefore',
      'addRowAfter',
      'deleteRow',
      'mergeCells',
      'splitCell',
      'deleteTable',
      'toggleDropCap',
    ] as const
  ).map(name => menu(name, chain => chain[name]())),
  menu('the colour of a cell', chain => chain.setCellAttribute('cellBackground', '#aabbcc')),
  menu('a colour', chain => chain.setColor('#aabbcc')),
  menu('an alignment', chain => chain.setTextAlign('center')),
  menu('clearing the formatting', clearFormatting),
  ['deleting a block', editor => deleteBlock(editor, heading(editor))],
  ['copying a block', editor => duplicateBlock(editor, heading(editor))],
  ['a command below a block', editor => insertBelow(editor, heading(editor))],
  ['moving a block up', editor => moveBlock(editor, heading(editor), 'above')],
  ['moving a block down', editor => moveBlock(editor, heading(editor), 'below')],
  [
    'a mention',
    editor => {
      typeKeys(editor, '@')
      const { to } = editor.state.selection
      insertEntityMention(editor, { from: to - 1, to }, { ...target, label: 'Ebb' })
    },
  ],
  ['linking a name', editor => linkMentions(editor, two, [TWO])],
  ['another target of a link', editor => retargetLink(editor, linked(editor, 'a'), target)],
  ['unlinking words', editor => unlink(editor, linked(editor, 'a'))],
  ['unlinking a name', editor => unlink(editor, linked(editor, '[data-entity-mention]'))],
  ['a spelling suggestion', editor => replaceText(editor, TWO.from, 'two', 'too')],
  [
    'a speaker',
    editor =>
      setDialogueSpeakerMark(editor, 3, { ...TWO, dialogueId: null, speakerConceptId: null }),
  ],
  [
    'replacing a match',
    ({ commands }) => {
      commands.setSearchTerm('two')
      commands.setReplaceTerm('too')
      commands.goToNextResult()
      commands.replace()
      commands.clearSearch()
    },
  ],
  [
    'replacing all matches',
    ({ commands }) => {
      commands.setSearchTerm('e')
      commands.setReplaceTerm('E')
      commands.replaceAll()
    },
  ],
  ...[
    '<p>rain <b>fell</b></p><p>hail</p>',
    '<ul><li>rain</li><li>hail</li></ul>',
    '<table><tr><td>rain</td><td>hail</td></tr></table>',
    '<blockquote><p>rain</p></blockquote>',
    '<p>rain</p><img src="https://a.test/a.png">',
    '<hr>',
  ].map((html): Command => [`pasting ${html}`, ({ view }) => view.pasteHTML(html)]),
  ...['rain', 'rain\n\nhail', 'https://a.test/'].map(
    (words): Command => [`pasting ${JSON.stringify(words)}`, ({ view }) => view.pasteText(words)],
  ),
  ...['Tab', 'Enter', 'Escape'].map((key): Command => [key, editor => press(editor, key)]),
  ['Backspace at the start of a block', editor => pressAtEdge(editor, 'Backspace')],
  ['Delete at the end of a block', editor => pressAtEdge(editor, 'Delete')],
]

function pressAtEdge(editor: Editor, key: 'Backspace' | 'Delete') {
  const { $from } = editor.state.selection
  editor.commands.setTextSelection(key === 'Delete' ? $from.end() : $from.start())
  press(editor, key)
}

const LETTER = 'ж'

/** Each word, and each picture, line or mention by its kind. */
function wordsOf({ state: { doc } }: Editor, from = 0, to = doc.content.size): string[] {
  const words = doc.textBetween(from, to, ' ', ({ type }) => ` <${type.name}> `)
  return words.replaceAll(LETTER, '').split(/\s+/).filter(Boolean)
}

/** What is missing from `after`, as often as it is. */
function missing(before: readonly string[], after: readonly string[]): string[] {
  const left = [...after]
  return before.filter(word => {
    const place = left.indexOf(word)
    if (place >= 0) left.splice(place, 1)
    return place < 0
  })
}

const editorOfChapter = () => {
  const editor = openEditor(CHAPTER)
  const { state } = editor
  const places = [TWO, { from: 9, to: 26 }]
  state.doc.descendants(({ isTextblock, content }, position) => {
    const caret = position + 1 + Math.floor(content.size / 2)
    if (isTextblock) places.push({ from: caret, to: caret })
  })
  return { editor, places, startAgain: () => editor.view.updateState(state) }
}

it('replaces with the next letter only what the writer has selected, whatever command came before, or was undone', () => {
  const { editor, places, startAgain } = editorOfChapter()
  const replaced: string[] = []
  for (const [name, run] of COMMANDS) {
    for (const place of places) {
      for (const then of ['', 'undo']) {
        startAgain()
        editor.commands.setTextSelection(place)
        const own = wordsOf(editor, place.from, place.to)
        run(editor)
        if (then) editor.commands.undo()
        const before = wordsOf(editor)
        typeKeys(editor, LETTER)
        const lost = missing(missing(before, wordsOf(editor)), own)
        if (lost.length > 0) replaced.push(`${lost.join(' ')}: ${name}, ${then}`)
      }
    }
  }
  expect(replaced).toEqual([])
})

it.each(['deleteColumn', 'mergeCells'] as const)('leaves no cell selected after %s', command => {
  const editor = openEditor([node('table', row('forty', 'fifty'), row('sixty', 'seventy'))])
  const { state, view } = editor
  view.dispatch(state.tr.setSelection(CellSelection.create(state.doc, 2, 22)))
  menuAction(editor)[command]().run()
  expect(editor.state.selection.empty).toBe(true)
})

it.each(['deleteColumn', 'deleteRow'] as const)('%s of all cells deletes the table', command => {
  const editor = openEditor(['one', node('table', row('forty', 'fifty'))])
  const { state, view } = editor
  view.dispatch(state.tr.setSelection(CellSelection.create(state.doc, 7, 16)))
  menuAction(editor)[command]().run()
  expect(linesOf(editor)).toEqual(['one'])
})
