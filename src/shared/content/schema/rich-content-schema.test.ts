import { describe, expect, it } from 'vitest'
import { doc, paragraph, text } from '../testing/documents'
import { parseRichContent, richContentSchema } from './rich-content-schema'

describe('parseRichContent', () => {
  // Passing means above all that nothing throws. The attribute unknown to the schema on the link
  // must not make the document fail either.
  it('takes everything a writer can put into a document', () => {
    const cell = (type: string) => ({
      type,
      attrs: { cellBackground: '#FFF' },
      content: [paragraph()],
    })
    const document = doc(
      { type: 'entityHeading', content: [text('The Harbour')] },
      paragraph(
        text('words', { type: 'bold' }, { type: 'dialogueSpeaker', attrs: { dialogueId: 'd' } }),
        text('link', { type: 'link', attrs: { href: '/notes/2', 'data-unheard-of': 'x' } }),
        text('pin', { type: 'noteAnchor', attrs: { noteId: 1 } }, { type: 'highlight' }),
        text('H2O', { type: 'subscript' }, { type: 'textStyle' }, { type: 'underline' }),
        { type: 'hardBreak' },
        { type: 'entityMention', attrs: { entityType: 'concept', entityId: 5 } },
      ),
      { type: 'horizontalRule', attrs: { dividerLine: 'double' } },
      { type: 'image', attrs: { src: 'uploaded-image://1/a.png', imageId: 1 } },
      { type: 'decoration', attrs: { decorationId: 'oak-leaf' } },
      { type: 'taskList', content: [{ type: 'taskItem', content: [paragraph()] }] },
      {
        type: 'table',
        content: [{ type: 'tableRow', content: [cell('tableHeader'), cell('tableCell')] }],
      },
      {
        type: 'details',
        attrs: { open: true },
        content: [{ type: 'detailsSummary' }, { type: 'detailsContent', content: [paragraph()] }],
      },
    )
    // The words come out joined in document order; the break, the mention, the image and the other
    // nodes without text add nothing.
    expect(parseRichContent(document).textContent).toBe('The HarbourwordslinkpinH2O')
  })

  // The cases fail at different stages: an unknown type already in `nodeFromJSON`, a paragraph as
  // root at the test for the top node, and an empty document or marks in code only in
  // `document.check()`. Without that last call, the latter would pass.
  it.each([
    ['a root that is no document', paragraph()],
    ['an unknown node', doc({ type: 'poem' })],
    ['an unknown mark', doc(paragraph(text('a', { type: 'sparkle' })))],
    ['a list item outside a list', doc({ type: 'listItem', content: [paragraph()] })],
    ['a document without a block', doc()],
    ['marks in code', doc({ type: 'codeBlock', content: [text('a', { type: 'bold' })] })],
    ['no object', 'Once upon a time'],
    ['nothing', null],
  ])('refuses %s, and says why underneath', (_name, value) => {
    // The call is wrapped in a function so that `toThrow` can catch the error. The outer message
    // is the same for every case, and `cause` must hold the error from underneath.
    expect(() => parseRichContent(value)).toThrow(
      expect.objectContaining({
        message: expect.stringContaining('Invalid document'),
        cause: expect.any(Error),
      }),
    )
  })
})

// An unquoted CSS name may not have a part that starts with a digit, as `2P` does, so this family
// needs quotes. `monospace` and `inherit` must stay bare: in quotes they would be names of fonts
// and lose their meaning.
it('writes a font into HTML so that CSS takes its name, also with a number in it', () => {
  const styleOf = (fontFamily: string) => {
    const mark = richContentSchema.mark('textStyle', { fontFamily })
    return mark.type.spec.toDOM?.(mark, true)
  }
  const attributes = { style: 'font-family: "Press Start 2P", monospace' }
  expect(styleOf('Press Start 2P, monospace')).toEqual(['span', attributes, 0])
  expect(styleOf('inherit')).toEqual(['span', { style: 'font-family: inherit' }, 0])
})

// The first case expects both the `type` and the style made from it, the second neither. A start
// of 3 shows that adding the style leaves the other attributes alone.
it('writes the letters of a list into HTML so that no style sheet hides them', () => {
  const attributesOf = (type: string | null) => {
    const list = richContentSchema.nodes.orderedList!.create({ type, start: 3 })
    return list.type.spec.toDOM?.(list)
  }
  const style = 'list-style-type: lower-roman'
  expect(attributesOf('i')).toEqual(['ol', { start: 3, type: 'i', style }, 0])
  expect(attributesOf(null)).toEqual(['ol', { start: 3 }, 0])
})
