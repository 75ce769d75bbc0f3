// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import type { Editor } from '@tiptap/core'
import { describe, expect, it } from 'vitest'
import { openEditor, paragraph, textNode } from '../../testing/open-editor'
import { getBlockSpacing } from './block-spacing'

const block = (type: string, ...content: RichContentNode[]): RichContentNode => ({ type, content })

/** For each paragraph as it is shown: indented or flush. */
function indents({ view }: Editor): string {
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
  expect(Object.keys(schema.nodes)).toEqual(Object.keys(richContentSchema.nodes))
  expect(Object.keys(schema.marks)).toEqual(Object.keys(richContentSchema.marks))
  for (const [name, { spec }] of Object.entries(schema.nodes)) {
    const stored = richContentSchema.nodes[name]!.spec
    expect([name, spec.content, spec.group]).toEqual([name, stored.content, stored.group])
    expect(Object.keys(spec.attrs ?? {})).toEqual(Object.keys(stored.attrs ?? {}))
  }
})

describe('the first lines of paragraphs', () => {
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

  it.each([
    ['none', 'left', 'flush flush flush flush flush flush flush flush flush'],
    ['book', 'left', 'flush in flush flush flush flush in flush flush'],
    ['all', 'left', 'in in in flush flush in in flush flush'],
    ['all', 'center', 'flush flush flush flush flush flush flush flush flush'],
  ] as const)('by the rule "%s" in text aligned %s', (rule, defaultTextAlign, expected) => {
    const editor = openEditor(blocks, { paragraphIndent: { rule, defaultTextAlign } })
    expect(indents(editor)).toBe(expected)
    const changed = openEditor(blocks)
    changed.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
    expect(indents(changed)).toBe(expected)
  })

  it('change with what stands before them, and by the keys', () => {
    const book = { rule: 'book', defaultTextAlign: 'left' } as const
    const editor = openEditor(['one', 'two', 'three'], { paragraphIndent: book })
    editor.commands.setTextSelection(2)
    editor.commands.setHeading({ level: 2 })
    expect(indents(editor)).toBe('flush in')
    editor.commands.setParagraph()
    expect(indents(editor)).toBe('flush in in')
    editor.commands.stepFirstLineIndent('in')
    expect(indents(editor)).toBe('in in in')
    editor.commands.stepFirstLineIndent('out')
    expect(indents(editor)).toBe('flush in in')
  })
})

describe('spacing', () => {
  it('is what all blocks of the selection share', () => {
    const editor = openEditor([
      paragraph('one', { lineHeight: 1.5, paragraphDensity: 1 }),
      paragraph('two', { lineHeight: 2, paragraphDensity: 1 }),
    ])
    editor.commands.selectAll()
    expect(getBlockSpacing(editor)).toEqual({
      lineHeight: null,
      paragraphDensity: 1,
      letterSpacing: null,
    })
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
  editor.chain().setFontSize('18px').setColor('#ff0000').run()
  expect(editor.getAttributes('textStyle')).toMatchObject({ fontSize: '18px', color: '#ff0000' })
  editor.chain().unsetFontSize().unsetColor().run()
  const [first] = editor.state.doc.content.content
  expect(first!.attrs.fontSize).toBeNull()
  expect(first!.firstChild!.marks).toEqual([])
})
