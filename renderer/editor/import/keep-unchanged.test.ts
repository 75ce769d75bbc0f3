// @vitest-environment happy-dom
import { openEditor, paragraph, textNode } from '@pages/editor/testing/open-editor'
import type { RichContentNode } from '@shared/content/rich-content'
import { expect, test } from 'vitest'
import { keepUnchanged } from './keep-unchanged'

const title: RichContentNode = { type: 'entityHeading', content: [textNode('Nine Bells')] }

const mention: RichContentNode = {
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId: 1, labelSnapshot: 'Rook' },
}

const noted: RichContentNode = {
  ...textNode(' rang'),
  marks: [{ type: 'noteAnchor', attrs: { noteId: 1 } }],
}

const within = (...content: RichContentNode[]): RichContentNode => ({ type: 'paragraph', content })

test('a file brings its changes, and leaves mentions and notes where it has none', () => {
  const editor = openEditor([
    title,
    within(mention, noted, textNode('. ')),
    within(mention),
    'Fog.',
  ])
  const [first, second, third] = editor.state.doc.children.slice(1).map(block => block.toJSON())
  const italic = within({ ...textNode('Fog.'), marks: [{ type: 'italic' }] })
  const imported = [paragraph('New.'), paragraph('Rook rang.'), paragraph('Rook!'), italic]
  const kept = keepUnchanged(editor, imported, 'docx')
  expect(kept.slice(0, 2)).toMatchObject([imported[0], first])
  // by its id, the history compares a paragraph with what it was
  expect(kept.slice(2)).toMatchObject([
    { content: imported[2]!.content, attrs: { blockId: second.attrs.blockId } },
    { content: italic.content, attrs: { blockId: third.attrs.blockId } },
  ])
})

test.each([
  ['docx', { lineHeight: '2', textAlign: 'justify' }, {}, true],
  // some word processors lose them
  ['docx', { dropCapLines: 3 }, {}, true],
  ['markdown', { textAlign: 'center' }, {}, true],
  ['docx', { textAlign: 'center' }, {}, false],
  ['docx', {}, { textAlign: 'center' }, false],
] as const)('from a %s file, %j stays where it has %j: %s', (format, own, inFile, isKept) => {
  const marks = [{ type: 'textStyle', attrs: { color: '#aa3311' } }]
  const text = within(mention, { ...textNode(' rang'), marks }, textNode('.'))
  const editor = openEditor([title, { ...text, attrs: own }])
  const returned = { ...paragraph('Rook rang.'), attrs: inFile }
  const [kept] = keepUnchanged(editor, [returned], format)
  expect(kept).toMatchObject(isKept ? editor.state.doc.child(1).toJSON() : returned)
})

test('a name beside highlighted words stays a mention', () => {
  const rang = (name: RichContentNode, color: string | null) =>
    within(name, { ...textNode(' rang'), marks: [{ type: 'highlight', attrs: { color } }] })
  const editor = openEditor([title, rang(mention, null)])
  const kept = keepUnchanged(editor, [rang(textNode('Rook'), '')], 'docx')
  expect(kept).toMatchObject([editor.state.doc.child(1).toJSON()])
})

test('what was rewritten or added looks like the text around it', () => {
  const pasted = (text: string, color: string | null = null) => ({
    ...textNode(text),
    marks: [{ type: 'textStyle', attrs: { fontFamily: 'Lora', color } }],
  })
  const look = { lineHeight: 2, firstLineIndent: 'indent', textAlign: 'justify' }
  const text = { ...within(pasted('Fog.', 'red'), pasted(' Bells.')), attrs: look }
  const part = (words: string, textAlign: string | null) => ({
    type: 'heading',
    attrs: { level: 2, textAlign },
    content: [textNode(words)],
  })
  const quoted = { type: 'blockquote', content: [text] }
  const editor = openEditor([title, text, 'Night.', quoted, part('I', 'center')])
  const centred = paragraph('No bells.', { textAlign: 'center' })
  const quote = { type: 'blockquote', content: [paragraph('Mist.')] }
  const returned = [paragraph('Mist.'), centred, paragraph('Night.'), quote, part('One', null)]
  const mist = { attrs: look, content: [pasted('Mist.')] }
  expect(keepUnchanged(editor, returned, 'docx')).toMatchObject([
    mist,
    { attrs: { ...look, textAlign: 'center' }, content: [pasted('No bells.')] },
    paragraph('Night.'),
    { content: [mist] },
    part('One', 'center'),
  ])
})
