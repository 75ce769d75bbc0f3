// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import type { Editor } from '@tiptap/core'
import { describe, expect, it } from 'vitest'
import { openEditor, paragraph, textNode } from '../../testing/open-editor'
import { blockTypeNamed, turnInto } from '../../toolbar/block-types'
import { clearFormatting, hasClearableMarks } from '../../toolbar/clearable-marks'
import { getBlockSpacing } from './block-spacing'
import { getTextAlign } from './text-align'

/**
 * Leaves out attributes, so the defaults of the schema apply; `paragraph` is used where attributes
 * matter.
 */
const block = (type: string, ...content: RichContentNode[]): RichContentNode => ({ type, content })

/** For each paragraph as it is shown: indented or flush. */
function indents({ view }: Editor): string {
  // Repeats in code what the style sheet does, since the test reads classes and not computed
  // styles. A class on the paragraph itself comes first; the class on the editor counts only for
  // its direct children.
  const isDefault = view.dom.classList.contains('paragraph-indent-default')
  return [...view.dom.querySelectorAll('p')]
    .map(({ parentElement, classList }) => {
      if (classList.contains('indent-first-line')) return 'in'
      const follows = isDefault && parentElement === view.dom
      return follows && !classList.contains('no-first-line-indent') ? 'in' : 'flush'
    })
    .join(' ')
}

it('writes every node and mark exactly as it is stored', () => {
  const { schema } = openEditor([''])
  // Comparing arrays checks the order as well as the names. In ProseMirror the order of marks
  // decides how they nest, so a mere reordering would already change how text is written.
  expect(Object.keys(schema.nodes)).toEqual(Object.keys(richContentSchema.nodes))
  expect(Object.keys(schema.marks)).toEqual(Object.keys(richContentSchema.marks))
  for (const [name, { spec }] of Object.entries(schema.nodes)) {
    const stored = richContentSchema.nodes[name]!.spec
    // The name stands on both sides only so that a failure tells which node differs.
    expect([name, spec.content, spec.group]).toEqual([name, stored.content, stored.group])
    expect(Object.keys(spec.attrs ?? {})).toEqual(Object.keys(stored.attrs ?? {}))
  }
})

describe('the first lines of paragraphs', () => {
  // Nine paragraphs, so nine words are expected in each row; the heading is no `p` and is not
  // listed. Each block stands for one reason: an interrupted sequence, the paragraph's own choice,
  // its alignment, a quote, a list.
  const blocks = [
    'one',
    'two',
    { type: 'heading', attrs: { level: 2 }, content: [textNode('A title')] },
    'three',
    paragraph('four', { firstLineIndent: 'flush' }),
    paragraph('five', { textAlign: 'center' }),
    block('blockquote', paragraph('six'), paragraph('seven')),
    block('bulletList', block('listItem', paragraph('eight'), paragraph('nine'))),
  ]

  // By 'book' a paragraph is indented when it follows another. 'one' is first and flush, 'two' is
  // in, 'three' follows the heading and is flush, 'four' is flush by its own choice and 'five'
  // because it is centred. In the quote 'six' is first and flush, 'seven' is in. Those in the list
  // stay flush by each rule.
  it.each([
    ['none', 'left', 'flush flush flush flush flush flush flush flush flush'],
    ['book', 'left', 'flush in flush flush flush flush in flush flush'],
    ['all', 'left', 'in in in flush flush in in flush flush'],
    ['all', 'center', 'flush flush flush flush flush flush flush flush flush'],
  ] as const)('by the rule "%s" in text aligned %s', (rule, defaultTextAlign, expected) => {
    const editor = openEditor(blocks, { paragraphIndent: { rule, defaultTextAlign } })
    expect(indents(editor)).toBe(expected)
    // The first editor has the rule from the start, this one receives it by command. Both ways,
    // through `init` and through `apply`, have to show the same.
    const changed = openEditor(blocks)
    changed.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
    expect(indents(changed)).toBe(expected)
  })

  it('are all looked at again when they leave a quote', () => {
    // Centred so that they are flush in either place, but for different reasons: inside the quote
    // they need no mark, while at the top level each needs one against the style sheet.
    const quoted = ['one', 'two', 'three', 'four', 'five'].map(words =>
      paragraph(words, { textAlign: 'center' }),
    )
    const paragraphIndent = { rule: 'all', defaultTextAlign: 'left' } as const
    const editor = openEditor([block('blockquote', ...quoted)], { paragraphIndent })
    // The quote and its first paragraph open before position 2, the start of 'one'; 26 lies after
    // the first letter of 'five'. The selection thus reaches into all five, and the whole quote is
    // dissolved.
    editor.chain().setTextSelection({ from: 2, to: 26 }).lift('blockquote').run()
    expect(editor.state.doc.childCount).toBe(5)
    // If only the ends were looked at again, the paragraphs in between would lack their mark and
    // read 'in'.
    expect(indents(editor)).toBe('flush flush flush flush flush')
  })

  it('change with what stands before them, and by the keys', () => {
    const book = { rule: 'book', defaultTextAlign: 'left' } as const
    const editor = openEditor(['one', 'two', 'three'], { paragraphIndent: book })
    editor.commands.setTextSelection(2)
    editor.commands.setHeading({ level: 2 })
    // Two words, because 'one' is now a heading. 'two' follows it and becomes flush though it was
    // not edited itself, which is why an update reaches one block beyond the change.
    expect(indents(editor)).toBe('flush in')
    editor.commands.setParagraph()
    expect(indents(editor)).toBe('flush in in')
    editor.commands.stepFirstLineIndent('in')
    // The rule leaves the first paragraph flush, so stepping in stores a choice of its own;
    // stepping out then removes that choice and leaves the decision to the rule.
    expect(indents(editor)).toBe('in in in')
    editor.commands.stepFirstLineIndent('out')
    expect(indents(editor)).toBe('flush in in')
  })

  it('leave nothing more to undo when the key is pressed once more', () => {
    const editor = openEditor(['one'])
    editor.commands.stepFirstLineIndent('in')
    let changes = 0
    // Tiptap sends 'update' only when the document changed, so the count shows whether the second
    // press produced a step.
    editor.on('update', () => {
      changes += 1
    })
    editor.commands.stepFirstLineIndent('in')
    expect([indents(editor), changes]).toEqual(['in', 0])
  })
})

describe('spacing', () => {
  it('is what all blocks of the selection share', () => {
    const editor = openEditor([
      paragraph('one', { lineHeight: 1.5, paragraphDensity: 1 }),
      paragraph('two', { lineHeight: 2, paragraphDensity: 1 }),
    ])
    editor.commands.selectAll()
    // The line heights differ and give null. So does the letter spacing, which neither paragraph
    // has: null alone does not tell the two cases apart.
    expect(getBlockSpacing(editor)).toEqual({
      lineHeight: null,
      paragraphDensity: 1,
      letterSpacing: null,
    })
    // 99 lies beyond the limit of 2 for letter spacing and is stored as none. The density is not
    // named in the call and has to stay 1.
    editor.commands.setBlockSpacing({ lineHeight: 1.8, letterSpacing: 99 })
    expect(getBlockSpacing(editor)).toEqual({
      lineHeight: 1.8,
      paragraphDensity: 1,
      letterSpacing: null,
    })
  })
})

it('takes style from words without leaving a trace', () => {
  const editor = openEditor([paragraph('one', { fontSize: '30px' })])
  editor.commands.selectAll()
  // The size begins as an attribute of the paragraph, while the colour comes in as style on the
  // words. Taking both away has to clear both places, and the former 30px must not come back.
  editor.chain().setFontSize('18px').setColor('#ff0000').run()
  expect(editor.getAttributes('textStyle')).toMatchObject({ fontSize: '18px', color: '#ff0000' })
  editor.chain().unsetFontSize().unsetColor().run()
  const [first] = editor.state.doc.content.content
  expect(first!.attrs.fontSize).toBeNull()
  expect(first!.firstChild!.marks).toEqual([])
})

/** The text as HTML, without what says nothing of its look. */
const htmlOf = (editor: Editor) =>
  editor.getHTML().replace(/ (data-block-id|target|rel)="[^"]*"|;(?=")/g, '')

/**
 * Passes through the parse rules of the editor, unlike the nodes given to `openEditor`, so these
 * tests also cover what is accepted from HTML.
 */
const openHtml = (html: string) => {
  const editor = openEditor([''])
  editor.commands.setContent(html)
  return editor
}

const span = (style: string, words: string) => `<span style="${style}">${words}</span>`
/**
 * The editor writes a colour twice, as data and as style, so the expected HTML needs both.
 */
const colored = (color: string, words: string) =>
  `<span data-color="${color}" style="color: ${color}">${words}</span>`

describe('fonts, sizes and colours', () => {
  it('go one at a time from words that differ in the others', () => {
    const editor = openHtml(
      `<p>${span('color: red; font-size: 30px', 'one')}${span('color: blue', 'two')}three</p>`,
    )
    // Only the size goes. The words keep their separate colours, and 'three', which had none, gets
    // no empty span.
    editor.chain().selectAll().unsetFontSize().run()
    expect(htmlOf(editor)).toBe(`<p>${colored('red', 'one')}${colored('blue', 'two')}three</p>`)
  })

  it('belong to the paragraph only while all of it has them', () => {
    const editor = openEditor(['one two'])
    const small = (words: string) => span('font-size: 12px', words)
    // 'one two' fills positions 1 to 8, so 1 to 4 is the first word alone and the paragraph itself
    // takes no size.
    editor.chain().setTextSelection({ from: 1, to: 4 }).setFontSize('12px').run()
    expect(htmlOf(editor)).toBe(`<p>${small('one')} two</p>`)
    editor.chain().setTextSelection({ from: 1, to: 8 }).setFontSize('12px').run()
    // Now the whole paragraph is covered: it takes the size too, and the words keep theirs in one
    // joined span.
    expect(htmlOf(editor)).toBe(`<p style="font-size: 12px">${small('one two')}</p>`)
    editor.chain().setTextSelection({ from: 1, to: 4 }).unsetFontSize().run()
    // Once a part differs, the paragraph gives the size up, and the rest, including its leading
    // space, carries it alone.
    expect(htmlOf(editor)).toBe(`<p>one${small(' two')}</p>`)
  })

  it('that came with a pasted paragraph are cleared from the selected words alone', () => {
    const editor = openHtml('<p style="font-family: Arial">one two</p>')
    // Positions 1 to 5 are 'one' and the space. The font belonged to the paragraph, so it has to
    // move onto 'two' for that word to keep its look.
    editor.commands.setTextSelection({ from: 1, to: 5 })
    expect(hasClearableMarks(editor)).toBe(true)
    clearFormatting(editor.chain()).run()
    expect(htmlOf(editor)).toBe(`<p>one ${span('font-family: Arial', 'two')}</p>`)
  })

  it('add up at the caret for what is typed next', () => {
    const editor = openEditor([paragraph('one', { fontSize: '30px' })])
    // Position 4 is the end of 'one', with nothing selected. Both commands therefore have to be
    // remembered for the next letters: the second must not drop the colour set by the first.
    editor.chain().setTextSelection(4).setColor('red').unsetFontSize().run()
    editor.view.dispatch(editor.state.tr.insertText('two'))
    // The 30px leave the paragraph and settle on 'one'; otherwise 'two' would still inherit them.
    expect(htmlOf(editor)).toBe(`<p>${span('font-size: 30px', 'one')}${colored('red', 'two')}</p>`)
  })
})

it('takes neither classes nor foreign styles from a pasted page', () => {
  // The link and both words have to survive; only their looks are taken away. The attribute in the
  // expected link is added by the editor, and `htmlOf` leaves out `target` and `rel`.
  const editor = openHtml(
    '<p class="fixed" style="position: fixed"><a class="fixed inset-0" href="https://example.com">one</a>' +
      `${span('position: fixed', 'two')}</p>`,
  )
  expect(htmlOf(editor)).toBe(
    '<p><a data-external-link="true" href="https://example.com">one</a>two</p>',
  )
})

describe('a drop cap', () => {
  const capsOf = ({ state }: Editor) =>
    state.doc.content.content.map(({ attrs }) => attrs.dropCapLines)

  // In 'one' position 1 is before the first letter and 4 after the last. Only a break at 1 pushes
  // all the letters into the second paragraph, so only there does the drop cap move along.
  it.each([
    ['at its end', 4, [3, null]],
    ['in its middle', 2, [3, null]],
    ['at its beginning', 1, [null, 3]],
  ])('stays with its letter when the paragraph is broken %s', (_, position, expected) => {
    const editor = openEditor([paragraph('one', { dropCapLines: 3 })])
    editor.chain().setTextSelection(position).splitBlock().run()
    expect(capsOf(editor)).toEqual(expected)
    // One undo has to take back both the split and the correction appended to it, without being
    // corrected in turn.
    editor.commands.undo()
    expect(capsOf(editor)).toEqual([3])
  })

  it.each([
    ['from its first letter on', 1, [3, null]],
    ['from within it on', 2, [null, null]],
  ])('comes along when the paragraph is copied %s', (_, from, expected) => {
    const { commands, view } = openEditor([paragraph('one', { dropCapLines: 3 }), 'two'])
    // The first paragraph takes positions 0 to 5, so 'two' runs from 6 to 9. From 1 the first
    // letter is included; from 2 it is left behind, and the drop cap with it.
    commands.setTextSelection({ from, to: 9 })
    const { slice } = view.serializeForClipboard(view.state.selection.content())
    expect(slice.content.content.map(({ attrs }) => attrs.dropCapLines)).toEqual(expected)
  })

  it('goes to the first of the selected paragraphs', () => {
    const editor = openEditor(['one', 'two'])
    // The selection runs from within 'one' to within 'two', but the command goes by its start
    // alone.
    editor.chain().setTextSelection({ from: 2, to: 8 }).toggleDropCap().run()
    expect(capsOf(editor)).toEqual([3, null])
  })
})

// In the first row null is stored, as left is already what the setting gives. The value is kept
// where it says more: beside text that runs from the right, in a title, and where lines are
// justified by default.
it.each([
  ['left', paragraph('', { textAlign: 'center' }), 'one', null],
  ['left', paragraph('', { textAlign: 'center' }), 'שלום', 'left'],
  ['left', block('entityHeading', textNode('Ebb')), 'one', 'left'],
  ['justify', paragraph('', { textAlign: 'center' }), 'one', 'left'],
] as const)(
  'where lines are set %s, %j that is aligned left above %s keeps %s',
  (defaultTextAlign, text, next, textAlign) => {
    const editor = openEditor([text, next], { paragraphIndent: { rule: 'none', defaultTextAlign } })
    editor.commands.setTextAlign('left')
    expect(editor.state.doc.firstChild?.attrs.textAlign).toBe(textAlign)
  },
)

it.each([
  ['Ctrl+Shift+E', { key: 'e', ctrlKey: true, shiftKey: true }, { textAlign: 'center' }],
  ['Tab', { key: 'Tab' }, { firstLineIndent: 'indent' }],
])('%s changes a paragraph selected up to the next one, not that one', (_, keys, changed) => {
  const editor = openEditor(['one', 'two'])
  const next = editor.state.doc.child(1)
  // Position 6 is the start of 'two', so the selection touches that paragraph without holding a
  // letter of it.
  editor.commands.setTextSelection({ from: 1, to: 6 })
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', keys))
  expect(editor.state.doc.child(0).attrs).toMatchObject(changed)
  // `toBe` asks for the same node object, so even a rewrite with equal attributes would fail.
  expect(editor.state.doc.child(1)).toBe(next)
})

const centredItem = block('listItem', paragraph('one', { textAlign: 'center' }))

// Undefined means that the blocks differ. The first row stores no alignment and shows the setting.
// The quotation shows left although lines are justified, and the last row finds the alignment
// inside list items.
it.each([
  ['justify', ['one', 'two'], 'justify'],
  ['justify', ['one', paragraph('two', { textAlign: 'left' })], undefined],
  ['justify', [block('blockquote', paragraph('one'))], 'left'],
  ['left', [block('bulletList', centredItem, centredItem)], 'center'],
] as const)('where lines are set %s, %j are shown as %s', (defaultTextAlign, blocks, textAlign) => {
  const editor = openEditor(blocks, { paragraphIndent: { rule: 'none', defaultTextAlign } })
  editor.commands.selectAll()
  expect(getTextAlign(editor.state)).toBe(textAlign)
})

describe('with everything selected', () => {
  // Selecting everything takes in the fold with its empty summary, which must not make the command
  // refuse; two centred blocks are expected.
  it('a text with a folded part can be centred', () => {
    const details = block(
      'details',
      block('detailsSummary'),
      block('detailsContent', paragraph('x')),
    )
    const editor = openEditor(['one', details])
    editor.chain().selectAll().setTextAlign('center').run()
    expect(htmlOf(editor).match(/text-align: center/g)).toHaveLength(2)
  })

  it.each([
    ['heading2', '<h2>one</h2>'],
    ['bulletList', '<ul><li><p>one</p></li></ul>'],
    ['blockquote', '<blockquote><p>one</p></blockquote>'],
  ])('the title is not turned into %s with the rest', (name, body) => {
    const editor = openEditor([block('entityHeading', textNode('Ebb')), 'one'], {
      requiredTitle: 'Ebb',
    })
    // The selection includes the title, so `turnInto` has to pass over it while changing the
    // paragraph below.
    editor.commands.selectAll()
    turnInto(editor, blockTypeNamed(name))
    expect(htmlOf(editor)).toBe(`<h1 data-entity-heading="true">Ebb</h1>${body}`)
  })
})

it('goes on in italics in the next paragraph', () => {
  const editor = openHtml('<p><em>one</em></p>')
  // Position 4 is the end of 'one'. The new paragraph is empty and has no text to take italics
  // from, so they can only come from the marks stored across the split.
  editor.chain().setTextSelection(4).splitBlock().run()
  editor.view.dispatch(editor.state.tr.insertText('two'))
  expect(htmlOf(editor)).toBe('<p><em>one</em></p><p><em>two</em></p>')
})

it('lets paragraphs, lists and quotations choose their side once the text has letters that run from the right', () => {
  const editor = openHtml(
    '<p>one</p><ul><li><p>two</p></li></ul><blockquote><p>three</p></blockquote>',
  )
  const { dom } = editor.view
  const isMarked = () => dom.classList.contains('has-right-to-left-text')
  // Lists tag names in document order. Only the list and the quotation are expected to carry
  // `dir`; paragraphs do not appear in the result.
  const directed = () => Array.from(dom.querySelectorAll('[dir="auto"]'), ({ tagName }) => tagName)
  expect([isMarked(), directed()]).toEqual([false, []])
  // The letters go into the first paragraph, yet the list and the quotation further down change as
  // well: a single such passage switches the whole text.
  editor.view.dispatch(editor.state.tr.insertText('שלום', 1))
  expect([isMarked(), directed()]).toEqual([true, ['UL', 'BLOCKQUOTE']])
  // it is how they are shown, not what is stored
  expect(htmlOf(editor)).not.toContain('dir=')
})
