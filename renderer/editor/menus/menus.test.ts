// @vitest-environment happy-dom

import { translate } from '@pages/foundation/texts/translate'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { describe, expect, it } from 'vitest'
import { linesOf, openEditor, paragraph, textNode } from '../testing/open-editor'
import {
  BLOCK_TYPES,
  blockTypeNamed,
  blockTypeOf,
  convertBlock,
  turnInto,
} from '../toolbar/block-types'
import { clearFormatting, hasClearableMarks } from '../toolbar/clearable-marks'
import { recentColorsWithDefaults } from '../toolbar/color/recent-colors'
import { type ActionSeries, menuAction } from '../toolbar/menu-action'
import { changeBlock, enclosingBlockPlace } from './blocks/block-place'
import { retargetLink, unlink } from './links/link-edits'
import { buildSlashItems, findSlashItems, slashAction } from './slash/slash-items'

/**
 * One paragraph whose whole text carries a single mark, so its text starts at position 1.
 */
const marked = (text: string, type: string, attrs = {}): RichContentNode => ({
  type: 'paragraph',
  content: [{ type: 'text', text, marks: [{ type, attrs }] }],
})

const block = (type: string, ...content: RichContentNode[]): RichContentNode => ({ type, content })

/**
 * Looks at top-level blocks only, and falls back to the node's own name where blockTypeOf knows no
 * type.
 */
const typesOf = ({ state: { doc } }: Editor) =>
  doc.content.content.map(node => blockTypeOf(node) ?? node.type.name)

/**
 * A timer fires after the microtasks already queued, so whatever an action has put off that way is
 * done by then.
 */
const afterMicrotasks = () => new Promise(resolve => setTimeout(resolve))

describe('what menus do to the text', () => {
  it('is taken back alone, whatever is typed just before and after it', async () => {
    const editor = openEditor([''])
    editor.commands.setTextSelection(1)
    editor.view.dispatch(editor.state.tr.insertText('Bells'))
    turnInto(editor, blockTypeNamed('heading2'))
    await afterMicrotasks()
    // Typed without moving the caret, right behind the change of block. The first undo must remove
    // just this word, and the second just the heading, leaving "Bells" from before.
    editor.view.dispatch(editor.state.tr.insertText(' again'))

    editor.commands.undo()
    expect([linesOf(editor), typesOf(editor)]).toEqual([['Bells'], ['heading2']])
    editor.commands.undo()
    expect([linesOf(editor), typesOf(editor)]).toEqual([['Bells'], ['paragraph']])
  })

  it('is taken back as a whole when colours were tried one after another', () => {
    const editor = openEditor(['Bells'])
    editor.commands.selectAll()
    // One object is handed to all three actions and joins them into a series, so a single undo
    // goes back to no colour instead of to "#222222".
    const series: ActionSeries = { hasBegun: false }
    for (const color of ['#111111', '#222222', '#333333']) {
      menuAction(editor, series).setColor(color).run()
    }
    expect(editor.getAttributes('textStyle').color).toBe('#333333')
    editor.commands.undo()
    expect(editor.getAttributes('textStyle').color).toBeUndefined()
  })

  it.each([
    ['a heading', { type: 'heading', attrs: { level: 3 }, content: [{ type: 'text', text: 'x' }] }],
    ['a quote', block('blockquote', paragraph('x'))],
    ['a list', block('bulletList', block('listItem', paragraph('x')))],
    ['plain text', paragraph('x')],
  ])('makes plain text of %s', (_, content) => {
    const editor = openEditor([content])
    // The block is given by node and position, so the result doesn't depend on where the selection
    // happens to be.
    convertBlock(
      editor,
      { node: editor.state.doc.firstChild!, position: 0 },
      blockTypeNamed('paragraph'),
    )
    expect([typesOf(editor), linesOf(editor)]).toEqual([['paragraph'], ['x']])
  })

  it('changes the innermost of two folded parts', () => {
    const details = (content: RichContentNode) =>
      block('details', block('detailsSummary'), block('detailsContent', content))
    const editor = openEditor([details(details(paragraph('x')))])
    // Five closing tokens follow the "x": its paragraph, then the content and the details of the
    // inner part and of the outer one. Five back from the end is therefore the caret right behind
    // the letter.
    editor.commands.setTextSelection(editor.state.doc.content.size - 5)
    const place = enclosingBlockPlace('details')(editor.state)
    changeBlock(editor, place, { detailsFillMode: 'flat' })
    const fills: unknown[] = []
    editor.state.doc.descendants(({ type, attrs }) => {
      if (type.name === 'details') fills.push(attrs.detailsFillMode)
    })
    // The outer part is visited before the inner one, so null belongs to the outer, which must
    // stay as it was.
    expect(fills).toEqual([null, 'flat'])
  })
})

describe('a paragraph with a name, a note and a link in it', () => {
  // Four inline nodes that a careless conversion could merge or strip: plain text, a mention that
  // is an atom without text of its own, and two texts whose marks carry a note and a link.
  const words = [
    { type: 'text', text: 'At noon ' },
    { type: 'entityMention', attrs: { entityType: 'concept', entityId: 1, labelSnapshot: 'Rook' } },
    { type: 'text', text: ' rang', marks: [{ type: 'noteAnchor', attrs: { noteId: 1 } }] },
    { type: 'text', text: ' twice', marks: [{ type: 'link', attrs: { href: 'https://a.test/' } }] },
  ]
  // Writes each inline node as its text or mention label, followed by its mark names, as in "
  // rang,noteAnchor". Lost marks, lost nodes and merged texts thus all change the list.
  const inlineOf = ({ state: { doc } }: Editor) => {
    const found: string[] = []
    doc.descendants(({ isInline, text, attrs, marks }) => {
      if (isInline) found.push([text ?? attrs.labelSnapshot, ...marks.map(m => m.type.name)].join())
    })
    return found
  }
  const kept = ['At noon ', 'Rook', ' rang,noteAnchor', ' twice,link']
  // The same words at three depths, because lists and tables restrict which blocks they can hold.
  const places: Record<string, RichContentNode> = {
    'the text': block('paragraph', ...words),
    'a list': block('bulletList', block('listItem', block('paragraph', ...words))),
    'a table': block(
      'table',
      block(
        'tableRow',
        block('tableCell', block('paragraph', ...words)),
        block('tableCell', paragraph('')),
      ),
    ),
  }
  // Items without a `change` don't alter the text by themselves and are left out.
  const commands = buildSlashItems(translate).filter(({ change }) => change)
  const cases = Object.keys(places).flatMap(place => commands.map(({ id }) => [id, place] as const))

  it.each(cases)('keeps them when /%s is typed at its end in %s', (id, place) => {
    const editor = openEditor([places[place]!])
    // Found by searching, since the depth differs. In the plain paragraph " twice" starts at 15
    // and has 6 letters, so the end is 21.
    let end = 0
    editor.state.doc.descendants(({ text, nodeSize }, position) => {
      if (text === ' twice') end = position + nodeSize
    })
    editor.view.dispatch(editor.state.tr.insertText(`/${id}`, end))
    const { change } = commands.find(each => each.id === id)!
    // The range covers the slash as well as the id, so "/table" spans 6 positions. The typed
    // command must be gone afterwards, or it would show up among the inline nodes.
    change!(slashAction(editor, { from: end, to: end + id.length + 1 }), editor).run()
    // code is plain text, with the name as a word
    expect(inlineOf(editor)).toEqual(id === 'code_block' ? ['At noon Rook rang twice'] : kept)
  })

  it.each(
    BLOCK_TYPES.flatMap(type => Object.keys(places).map(place => [type.name, place] as const)),
  )('keeps them when it is turned into %s in %s', (name, place) => {
    const editor = openEditor([places[place]!])
    // Lies within "At noon " at all three depths: "on" in the paragraph, "no" in the list, " n" in
    // the table. Selecting a few letters must still convert the block without losing the rest.
    editor.commands.setTextSelection({ from: 6, to: 8 })
    turnInto(editor, blockTypeNamed(name))
    expect(inlineOf(editor)).toEqual(name === 'codeBlock' ? ['At noon Rook rang twice'] : kept)
  })

  it('keeps them in a quotation, which takes in a whole list, and is undone by the same command', () => {
    // The name of the place is part of the comparison, so a failure tells which of them broke.
    for (const [place, quoted] of Object.entries(places)) {
      const editor = openEditor([quoted])
      editor.commands.setTextSelection(6)
      const before = editor.state.doc
      turnInto(editor, blockTypeNamed('blockquote'))
      expect([place, editor.isActive('blockquote'), inlineOf(editor)]).toEqual([place, true, kept])
      turnInto(editor, blockTypeNamed('blockquote'))
      // Comparing the whole document also catches a list or table that comes out of the quotation
      // in a different shape.
      expect(editor.state.doc.toJSON()).toEqual(before.toJSON())
    }
  })
})

it('leaves italics and notes to words at Ctrl+E, which centres them in word processors', () => {
  const marks = [{ type: 'italic' }, { type: 'noteAnchor', attrs: { noteId: 1 } }]
  const words = { type: 'text', text: 'Nineteen', marks }
  const editor = openEditor([block('paragraph', words)])
  const before = editor.state.doc.toJSON()
  editor.commands.selectAll()
  // Tiptap by default binds this shortcut to inline code, whose mark excludes others. Switching it
  // on and off again would leave plain words, so pressing it twice shows whether the italics and
  // the note survive.
  for (const _ of ['once', 'twice']) editor.commands.keyboardShortcut('Mod-e')
  expect(editor.state.doc.toJSON()).toEqual(before)
})

describe('clearing the look of words', () => {
  // These marks say something about the words instead of styling them, so alone they give nothing
  // to clear.
  it.each([
    ['who speaks them', 'dialogueSpeaker', { dialogueId: 'd', speakerConceptId: 5 }],
    ['whom they are about', 'link', { href: '/concepts/5', 'data-entity-link': 'true' }],
  ])('keeps %s', (_, mark, attributes) => {
    const editor = openEditor([marked('Nineteen', mark, attributes)])
    editor.commands.selectAll()
    expect(hasClearableMarks(editor)).toBe(false)
    // Bold adds something that can be cleared, so the next step shows that clearing removes it and
    // spares the mark beside it.
    editor.commands.toggleBold()
    clearFormatting(menuAction(editor)).run()
    const marks = editor.state.doc.nodeAt(1)!.marks.map(({ type }) => type.name)
    expect(marks).toEqual([mark])
  })

  it('ends a mark that would go on with the next letter', () => {
    const editor = openEditor([marked('bold', 'bold')])
    // The caret stands behind the fourth letter with nothing selected. What there is to clear is
    // the bold that the next letter would take on.
    editor.commands.setTextSelection(5)
    expect(hasClearableMarks(editor)).toBe(true)
    clearFormatting(menuAction(editor)).run()
    expect(hasClearableMarks(editor)).toBe(false)
  })
})

describe('a link', () => {
  const toTower = { href: '/concepts/1', 'data-entity-link': 'true' }
  const target = { type: 'segment', id: 7, name: 'The pass' } as const
  // Both paragraphs link to the same address, so only the pressed element can tell the two links
  // apart. `targets` gives undefined for a paragraph whose first text has lost its mark.
  const openTwice = () => {
    const editor = openEditor([marked('one', 'link', toTower), marked('two', 'link', toTower)])
    const links = editor.view.dom.querySelectorAll<HTMLElement>('a')
    const targets = () =>
      editor.state.doc.content.content.map(({ firstChild }) => firstChild!.marks[0]?.attrs.href)
    return { editor, second: links[1]!, targets }
  }

  it('is changed where it was pressed, not where its target is linked first', () => {
    const { editor, second, targets } = openTwice()
    retargetLink(editor, second, { ...target, icon: null, typeName: null, typeColor: null })
    expect(targets()).toEqual(['/concepts/1', '/segments/7'])
  })

  // The old words stay if they still fit the new concept: "the Heron" differs from its name only
  // in case, and "Anna" is an alias, whose id 4 is then recorded. "Marta" fits neither and gives
  // way to the name.
  it.each([
    ['the Heron', 'The Heron', 'the Heron', null],
    ['Anna', 'Anna Rook', 'Anna', 4],
    ['Marta', 'Anna Rook', 'Anna Rook', null],
  ])('on “%s” that leads to %s now reads “%s”', (words, name, expected, alias) => {
    const attrs = { entityType: 'concept', entityId: 1, labelSnapshot: words }
    const editor = openEditor([block('paragraph', { type: 'entityMention', attrs })])
    const mention = editor.view.dom.querySelector<HTMLElement>('.mention')!
    const aliases = [{ id: 4, name: 'Anna', position: 0 }]
    const type = { icon: null, typeName: null, typeColor: null, inheritedTypeColor: null }
    const picture = { imageUrl: null, imagePositionX: null, imagePositionY: null }
    retargetLink(editor, mention, { ...type, ...picture, type: 'concept', id: 2, name, aliases })
    // The mention is the first child of the paragraph, hence position 1.
    const now = editor.state.doc.nodeAt(1)!.attrs
    expect([now.entityId, getEntityMentionLabel(now), now.aliasId]).toEqual([2, expected, alias])
  })

  it('leaves its words when it goes', () => {
    const { editor, second, targets } = openTwice()
    unlink(editor, second)
    // The undefined target shows that the second link is gone, while the first link and both words
    // remain.
    expect([targets(), linesOf(editor)]).toEqual([
      ['/concepts/1', undefined],
      ['one', 'two'],
    ])
  })

  it.each([
    ['another person is chosen', retargetLink],
    ['it becomes plain words', unlink],
  ])('lets the writer type on behind a name when %s', (_, change) => {
    const attrs = { entityType: 'concept', entityId: 1, labelSnapshot: 'Rook' }
    const editor = openEditor([
      block('paragraph', { type: 'entityMention', attrs }, textNode(' rang.')),
    ])
    // The name starts out selected as a node, as after a click on it.
    editor.commands.setNodeSelection(1)
    const name = editor.view.dom.querySelector<HTMLElement>('.mention')!
    change(editor, name, { ...target, icon: null, typeName: null, typeColor: null })
    // The selection has to end between the name and " rang.". This holds for plain words too,
    // where both may share one text node, because nodeAfter returns just the part behind the
    // position.
    expect(editor.state.selection.$to.nodeAfter?.text).toBe(' rang.')
  })
})

// The ids are compared exactly and in order. Case is ignored, as "WEB" shows, and "pict" and
// "photo" reach the image by words other than its id.
it.each([
  ['hea', ['heading_1', 'heading_2', 'heading_3', 'heading_4', 'heading_5', 'heading_6']],
  ['WEB', ['external_link']],
  ['table', ['table']],
  ['text', ['text']],
  ['image', ['image']],
  ['pict', ['image']],
  ['photo', ['image']],
  ['nothing like it', []],
])('what is typed as /%s finds %j', (query, ids) => {
  expect(findSlashItems(buildSlashItems(translate), query).map(({ id }) => id)).toEqual(ids)
})

it('offers the colours used last first, each once', () => {
  // "#abc" is short for "#AABBCC", so the two count as one colour, and "none" is dropped. That
  // leaves two recent colours, written in capitals, and defaults fill the list up to eight from
  // "#262626" on.
  const colors = recentColorsWithDefaults(['#abc', 'none', '#AABBCC', '#d64545'])
  expect(colors).toHaveLength(8)
  expect(colors.slice(0, 3)).toEqual(['#AABBCC', '#D64545', '#262626'])
})
