// @vitest-environment happy-dom
import { openEditor, paragraph, textNode } from '@pages/editor/testing/open-editor'
import type { EntityDisplay } from '@pages/foundation/data/mentions/entity-display'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import type { RichContentNode } from '@shared/content/rich-content'
import { node, withAttrs } from '@shared/content/testing/documents'
import { buildRichContentDocx } from '@shared/docx/rich-content-docx'
import { expect, test } from 'vitest'
import { hasSpacedParagraphs } from './blank-lines'
import { readFile } from './file-to-document'
import { keepUnchanged } from './keep-unchanged'

/**
 * The editor documents in these tests begin with this heading, while `keepUnchanged` is given and
 * returns only the blocks below it. Hence `slice(1)` and `child(1)` before a comparison.
 */
const title: RichContentNode = { type: 'entityHeading', content: [textNode('Nine Bells')] }

/**
 * A returned file brings only the word "Rook" here. The id and the type are not in its text, so a
 * kept mention must have come from the document in the editor.
 */
const mention: RichContentNode = {
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId: 1, labelSnapshot: 'Rook' },
}

/**
 * The mark covers the space too, so that a mention and this node read "Rook rang" without a plain
 * node between them.
 */
const noted: RichContentNode = {
  ...textNode(' rang'),
  marks: [{ type: 'noteAnchor', attrs: { noteId: 1 } }],
}

const within = (...content: RichContentNode[]): RichContentNode => ({ type: 'paragraph', content })

// "New." stands first in the file, so pairing paragraphs by their number would go wrong from the
// start. The first paragraph of the editor ends in a space that the file lacks, and still counts
// as unchanged: it comes back with its space, mention and note.
test('a file brings its changes, and leaves mentions and notes where it has none', () => {
  const editor = openEditor([
    title,
    within(mention, noted, textNode('. ')),
    within(mention),
    'Fog.',
  ])
  const [first, second, third] = editor.state.doc.children.slice(1).map(block => block.toJSON())
  // The words are those of the editor and only the italics are new. That is a change as well: the
  // content is taken from the file, the block id from the editor.
  const italic = within({ ...textNode('Fog.'), marks: [{ type: 'italic' }] })
  const imported = [paragraph('New.'), paragraph('Rook rang.'), paragraph('Rook!'), italic]
  const kept = keepUnchanged(editor, imported, 'docx')
  expect(kept.slice(0, 2)).toMatchObject([imported[0], first])
  // by its id, the history compares a paragraph with what it was
  expect(kept.slice(2)).toMatchObject([
    { content: [mention, textNode('!')], attrs: { blockId: second.attrs.blockId } },
    { content: italic.content, attrs: { blockId: third.attrs.blockId } },
  ])
})

const spoken: RichContentNode = {
  ...textNode('“Nine bells, Brook!”'),
  marks: [{ type: 'dialogueSpeaker', attrs: { dialogueId: 'd', speakerConceptId: 1 } }],
}
const meant: RichContentNode = {
  ...textNode('the old man'),
  marks: [{ type: 'link', attrs: { href: '/concepts/1', title: 'Rook' } }],
}
/**
 * This has a node of its own because the test below rewrites just these words, between a note and
 * a speech, to see that neither is lost by it.
 */
const cried = textNode(' and cried: ')
/**
 * Holds each kind of tie at once: a mention, a note, a speaker and a link to a concept. The
 * mention stands there twice, so that finding only the first one would fail.
 */
const written = within(
  mention,
  noted,
  cried,
  spoken,
  textNode(' To '),
  meant,
  textNode(' '),
  mention,
)
const item = node('listItem', written, written)
const row = (cell: string) => node('tableRow', node(cell, written), node(cell, written))

/**
 * Both formats can hold these, so they are compared whole, with ids and attributes. They must
 * stand before `unheld` in the document, since the test takes them as its first blocks.
 */
const held = [
  written,
  withAttrs({ textAlign: 'justify' }, written),
  withAttrs({ level: 2, textAlign: 'center' }, node('heading', ...written.content!)),
  node('blockquote', written, written),
  node('bulletList', item, node('listItem', written, node('bulletList', item))),
  withAttrs({ start: 3 }, node('orderedList', item)),
  node('table', row('tableHeader'), row('tableCell')),
]
/** At least one format has no such thing. */
const unheld = [
  node('details', node('detailsSummary', 'Rook'), node('detailsContent', written)),
  node('taskList', node('taskItem', written)),
  node('blockquote', written, node('blockquote', written), node('bulletList', item)),
]

/**
 * Lists mentions and marked text in reading order and leaves out plain text and the blocks around
 * them. So two documents compare equal even where a format has turned one kind of block into
 * another.
 */
const tiesIn = ({ type, text, marks, content = [] }: RichContentNode): unknown[] =>
  type === 'entityMention' || marks?.length ? [{ type, text, marks }] : content.flatMap(tiesIn)

test.each(['docx', 'markdown'] as const)(
  'text of every kind comes back from a %s file with its mentions, notes and speakers',
  async format => {
    // "Fog." behind each block parts it from its neighbour, such as one list from the next. A
    // block thus takes two places: the seven of `held` fill the first fourteen.
    const editor = openEditor([title, ...[...held, ...unheld].flatMap(block => [block, 'Fog.'])])
    const text: RichContentNode = editor.state.doc.toJSON()
    const file =
      format === 'docx'
        ? await buildRichContentDocx(text, { title: '' })
        : richContentToMarkdown(text)
    const { document } = await readFile(new Blob([file as BlobPart]), format, { isStory: true })
    const returned = document.content!.slice(1)
    const below = text.content!.slice(1)
    const kept = keepUnchanged(editor, returned, format)
    expect(kept.slice(0, held.length * 2)).toEqual(below.slice(0, held.length * 2))
    // Changes the punctuation in each copy of `written`, however deep it is nested, so that no
    // block that holds one is merely found again as it was.
    const corrected = JSON.stringify(returned).replaceAll(' and cried: ', ', and cried, ')
    // For `unheld`, and for corrected text, only the ties can be asked for: the blocks themselves
    // may differ from those in the editor.
    for (const blocks of [kept, keepUnchanged(editor, JSON.parse(corrected), format)])
      expect(blocks.flatMap(tiesIn)).toEqual(below.flatMap(tiesIn))
  },
)

// The last column is the text that is still marked. Words put inside a speech join it: "Come home"
// becomes "Come to my home". A speech cut in two is marked in both parts. "Off you go" shares no
// word with the old speech and loses the speaker, while the mention and the note beside it stay.
test.each([
  ['other quotes and apostrophes', ['Rook’s “Come home”', 'rang, again.'], ['Come home', 'rang']],
  ['a paragraph cut in two', ['Rook\'s "Come', 'home"', 'rang?'], ['Come', 'home', 'rang']],
  ['paragraphs made one', ['Then Rook\'s "Come to my home" rang.'], ['Come to my home', 'rang']],
  ['a speech that others give', ['Rook\'s "Off you go"', 'rang'], ['rang']],
])('%s leave what is tied to the words', (_, lines, tied) => {
  const tie = (text: string, { marks }: RichContentNode) => ({ ...textNode(text), marks })
  // Here the quotation marks stand outside the marked words, unlike in `spoken`, so a change from
  // straight to curly ones touches only plain text.
  const said = within(mention, textNode('\'s "'), tie('Come home', spoken), textNode('"'))
  const editor = openEditor([title, said, within(tie('rang', noted), textNode(' again.'))])
  const kept = keepUnchanged(
    editor,
    lines.map(line => paragraph(line)),
    'docx',
  )
  // The marks are not compared, but are implied: `tiesIn` lists text only if it has some.
  expect(kept.flatMap(tiesIn)).toMatchObject(
    [mention, ...tied.map(textNode)].map(({ type, text }) => ({ type, text })),
  )
})

// By place, the speaker would go to "What?", which stands where the speech was. The shared words
// "Nine bells" decide instead, and the mark then covers the whole new text, with "Rook" in it.
test('a speech that was added before a changed one is not by the same speaker', () => {
  const editor = openEditor([title, within(spoken)])
  const returned = [paragraph('“What?”'), paragraph('“Nine bells, Rook!”')]
  const kept = keepUnchanged(editor, returned, 'docx')
  expect(kept.flatMap(tiesIn)).toMatchObject([{ ...spoken, text: '“Nine bells, Rook!”' }])
})

test.each([
  ['Rook', 'Crow', 'Fog.'],
  ['Rook', 'Crow', 'Crows cried.'],
  ['Dr. Rook', 'Rook', 'Fog.'],
  ['Rook', 'Dr. Rook', 'Fog.'],
  // the mention was written when she was still Anna
  ['Anna Holm', 'Eva Holm', 'Fog.', 'Anna'],
])(
  '%s, who was renamed %s meanwhile, stays a mention beside “%s”, and keeps the new name',
  (sent, name, other, labelSnapshot = sent) => {
    // The address ties a mention to the names listed for it in the map that `keepUnchanged` gets
    // below.
    const href = '/concepts/1'
    const renamed = { ...mention, attrs: { ...mention.attrs, href, labelSnapshot } }
    const editor = openEditor([title, within(renamed, noted), other, within(renamed, noted)], {
      subscribeMentionDisplay: (_, show) => {
        // Called within the subscription itself, so the test need not wait for the present name.
        show({ name } as EntityDisplay)
        return () => {}
      },
    })
    // The file still says the old name. The last line also has a new "!", so the mention must be
    // found both in an unchanged paragraph and in a changed one. "Crows cried." begins with the
    // new name and must stay plain text.
    const returned = [`${sent} rang`, other, `${sent} rang!`]
    const kept = keepUnchanged(
      editor,
      returned.map(line => paragraph(line)),
      'docx',
      new Map([[href, [labelSnapshot, sent, name]]]),
    )
    const rang = within(renamed, noted)
    expect(kept).toMatchObject([rang, paragraph(other), within(renamed, noted, textNode('!'))])
  },
)

test.each([
  ['Rook Holm', {}],
  // an alias: the editor wants one name for him
  ['Crow', { displayMode: 'alias', aliasId: 1, labelSnapshot: 'Crow' }],
])('%s stays Rook where the editor wrote that, though he is or was called so', (shown, attrs) => {
  const href = '/concepts/1'
  // The address stands in both rows, the alias only in the second, where its attributes replace
  // the label "Rook".
  const rook = { ...mention, attrs: { ...mention.attrs, href, ...attrs } }
  const [rang, sang] = [' rang', ' sang'].map(verb => within(rook, textNode(verb)))
  const editor = openEditor([title, within(rook), rang!, sang!], {
    subscribeMentionDisplay: (_, show) => {
      show({ name: shown, aliases: [{ id: 1, name: shown }] } as unknown as EntityDisplay)
      return () => {}
    },
  })
  const changed = [paragraph('Rook rang'), paragraph('Rook sang')]
  // The first line brings back the name that the editor shows, and stays a mention. The other two
  // say "Rook", which the map lists for the same address, yet they stay plain text: the shown name
  // was replaced on purpose there.
  const returned = [paragraph(shown), ...changed]
  const kept = keepUnchanged(editor, returned, 'docx', new Map([[href, ['Rook']]]))
  expect(kept).toMatchObject([within(rook), ...changed])
})

test('a name that was parted into two paragraphs stays in both', () => {
  // A mention is one node and cannot be cut. Set into either paragraph, it would repeat a part of
  // "Dr. Rook" or take it from the other, so both keep their plain words.
  const doctor = { ...mention, attrs: { ...mention.attrs, labelSnapshot: 'Dr. Rook' } }
  const editor = openEditor([title, within(textNode('Then '), doctor, textNode(' rang.'))])
  const returned = [paragraph('Then Dr.'), paragraph('Rook rang.')]
  expect(keepUnchanged(editor, returned, 'docx')).toMatchObject(returned)
})

test('a paragraph that was moved keeps what is tied to it, as do changed ones that it passed', () => {
  // Used twice, so that two paragraphs have the same words and only their block ids tell which of
  // them was found.
  const again = within(noted, textNode(' again.'))
  const editor = openEditor([title, within(mention, noted), again, 'Fog.', again, 'Night.'])
  const [moved, changed, fog, last, night] = editor.state.doc.toJSON().content.slice(1)
  // "Rook rang" went from the first place to the fourth. The two changed paragraphs and "Fog."
  // moved up past it, and must still be paired with their own originals in their old order.
  const lines = ['rang once again.', 'Fog.', 'rang yet again.', 'Rook rang', 'Night.']
  const returned = lines.map(line => paragraph(line))
  const rang = { ...noted, text: 'rang' }
  expect(keepUnchanged(editor, returned, 'docx')).toMatchObject([
    { ...changed, content: [rang, textNode(' once again.')] },
    fog,
    { ...last, content: [rang, textNode(' yet again.')] },
    moved,
    night,
  ])
})

test('paragraphs that were changed are still known where others were added, parted and deleted among them', () => {
  const before = ['The lamp burnt.', 'Fog came.', 'Nobody rang. The harbour slept.', 'Rook?']
  const after = ['A lamp burnt.', 'Rain!', 'Nobody rang.', 'The harbour slept!', 'Who?']
  const editor = openEditor([title, ...before, 'Rook rang twice.'])
  // The gap skips "Rook?", whose id is expected nowhere below.
  const [lamp, fog, harbour, , rook] = editor.state.doc.children
    .slice(1)
    .map(({ attrs }) => attrs.blockId)
  const kept = keepUnchanged(
    editor,
    [...after, 'Rook rang once.'].map(line => paragraph(line)),
    'docx',
  )
  const ids = kept.map(({ attrs }) => attrs?.blockId ?? null)
  // "Rain!" shares no word with "Fog came." but stands in its place, and takes its id. Of the
  // parted paragraph only the first half keeps the id, as no two blocks may have the same one.
  // "Who?" counts as new.
  expect(ids).toEqual([lamp, fog, harbour, null, null, rook])
})

test('a Word file with spaced paragraphs loses the blank lines where the writer has none', async () => {
  const spaced = openEditor([title, 'Fog.', '', 'Bells.', '', 'Night.']).state.doc.toJSON()
  const file = new Blob([(await buildRichContentDocx(spaced, { title: '' })) as BlobPart])
  // Blank lines alone do not make a text spaced: here one is all there is, one ends the text, and
  // one stands in only one of two gaps.
  for (const lines of [[''], ['Ebb.', ''], ['Ebb.', 'Flood.', '', 'Rain.']]) {
    const { doc } = openEditor([title, ...lines]).state
    const { document } = await readFile(file, 'docx', {
      isStory: true,
      isSpacingKept: hasSpacedParagraphs(doc),
    })
    // The title and three paragraphs. With the two blank lines there would be six blocks.
    expect(document.content).toHaveLength(4)
  }
})

const lineBreak = { type: 'hardBreak' }
/**
 * Two breaks in a row make a blank line inside a paragraph, which must not be taken for the space
 * between two paragraphs.
 */
const poem = within(textNode('Fog.'), lineBreak, lineBreak, textNode('Rain.'))

test.each([
  ['Fog.', '', 'Bells.', '', '', 'Night.'],
  ['Fog.', '', 'Bells.'],
  ['Fog.', '', 'Bells.', '', 'Night.', 'Rain.'],
  ['Fog.', poem, node('blockquote', poem)],
  ['Fog.', 'Bells.', 'Gulls.', '', 'Night.', 'Rain.', 'Ebb.'],
])('blank lines of the writer come back from Word: %j, %j, %j, %j', async (...lines) => {
  const editor = openEditor([title, ...lines])
  const { doc } = editor.state
  const file = await buildRichContentDocx(doc.toJSON(), { title: '' })
  const { document } = await readFile(new Blob([file as BlobPart]), 'docx', {
    isStory: true,
    isSpacingKept: hasSpacedParagraphs(doc),
  })
  const kept = keepUnchanged(editor, document.content!.slice(1), 'docx')
  // Compared whole, so blank paragraphs too must come back in the right number and with their own
  // ids.
  expect(kept).toEqual(doc.toJSON().content.slice(1))
})

// What a missing alignment means depends on the format. Markdown cannot say that a text is
// centred, so the writer's choice stays. A Word file can, so there its absence is a change, and
// the alignment becomes null.
test.each([
  ['docx', { lineHeight: '2', textAlign: 'justify' }, {}, true],
  // some word processors lose them
  ['docx', { dropCapLines: 3 }, {}, true],
  ['markdown', { textAlign: 'center' }, {}, true],
  ['docx', { textAlign: 'center' }, {}, false],
  ['docx', {}, { textAlign: 'center' }, false],
] as const)('from a %s file, %j stays where it has %j: %s', (format, own, inFile, isKept) => {
  const marks = [{ type: 'textStyle', attrs: { color: '#aa3311' } }]
  const words = [{ ...textNode(' rang'), marks }, textNode('.')]
  const editor = openEditor([title, { ...within(mention, ...words), attrs: own }])
  const returned = { ...within(textNode('Rook'), ...words), attrs: inFile }
  const [kept] = keepUnchanged(editor, [returned], format)
  const { attrs, content } = editor.state.doc.child(1).toJSON()
  // If the look is not kept, the alignment is that of the file, or null if the file has none.
  expect(kept).toMatchObject({ content, attrs: isKept ? attrs : { textAlign: null, ...inFile } })
})

// A highlight without a colour has null in the editor and an empty string in the file. The two
// must count as the same, or the paragraph would seem changed.
test('a name beside highlighted words stays a mention', () => {
  const rang = (name: RichContentNode, color: string | null) =>
    within(name, { ...textNode(' rang'), marks: [{ type: 'highlight', attrs: { color } }] })
  const editor = openEditor([title, rang(mention, null)])
  const kept = keepUnchanged(editor, [rang(textNode('Rook'), '')], 'docx')
  expect(kept).toMatchObject([editor.state.doc.child(1).toJSON()])
})

test('words that an editor wrote in red or only coloured are red, also in a text with a font', () => {
  const styled = (words: string, attrs: Readonly<Record<string, unknown>>) => ({
    ...textNode(words),
    marks: [{ type: 'textStyle', attrs }],
  })
  const [lora, color] = [{ fontFamily: 'Lora' }, { color: '#FF0000' }]
  // The font is on the words of the second paragraph, and the file comes back without it. It must
  // be joined with the new colour in one mark, not replaced by it.
  const editor = openEditor([title, within(mention, noted), within(styled('Fog came.', lora))])
  const returned = [
    within(textNode('Rook'), styled(' rang', color)),
    within(textNode('Fog '), styled('came', color), textNode('.'), styled(' When?', color)),
  ]
  // A new colour is a change of the paragraph, but not of its words: the mention and the note
  // stay, and the note's text gets the colour as a further mark.
  expect(keepUnchanged(editor, returned, 'docx')).toMatchObject([
    within(mention, { ...noted, marks: [...styled('', color).marks, ...noted.marks!] }),
    within(
      styled('Fog ', lora),
      styled('came', { ...lora, ...color }),
      styled('.', lora),
      styled(' When?', { ...lora, ...color }),
    ),
  ])
})

test('what was rewritten or added looks like the text around it', () => {
  const pasted = (text: string, color: string | null = null) => ({
    ...textNode(text),
    marks: [{ type: 'textStyle', attrs: { fontFamily: 'Lora', color } }],
  })
  const look = { lineHeight: 2, firstLineIndent: 'indent', textAlign: 'justify' }
  // Both parts have the font, but only the first is red. The style that a new text takes over is
  // what all words share, so "Mist." gets Lora and no colour.
  const text = { ...within(pasted('Fog.', 'red'), pasted(' Bells.')), attrs: look }
  const part = (words: string, textAlign: string | null) => ({
    type: 'heading',
    attrs: { level: 2, textAlign },
    content: [textNode(words)],
  })
  const quoted = { type: 'blockquote', content: [text] }
  const editor = openEditor([title, text, 'Night.', quoted, part('I', 'center')])
  // An alignment that the file does bring wins over that of the place, while line height and
  // indent are still taken from there.
  const centred = paragraph('No bells.', { textAlign: 'center' })
  const quote = { type: 'blockquote', content: [paragraph('Mist.')] }
  // The heading comes without an alignment and takes the centring of the one it replaces. The
  // quote is followed inwards, so that its paragraph gets the look of the quoted one.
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

test('a mention is no part of a longer name that stands there now', () => {
  const named = (entityId: number, labelSnapshot: string) =>
    withAttrs({ ...mention.attrs, entityId, labelSnapshot }, mention)
  const [anna, karlsson] = [named(2, 'Anna'), named(3, 'Anna Karlsson')]
  const rose = textNode(' rose.')
  const editor = openEditor([title, within(anna, textNode(' nodded. '), karlsson, rose)])
  // Read from the left, "Anna" would fit the first mention and leave " Karlsson" as plain text.
  // The longer name must win, although the sentence with the shorter one was deleted before it.
  const kept = keepUnchanged(editor, [paragraph('Anna Karlsson rose.')], 'docx')
  expect(kept).toMatchObject([within(karlsson, rose)])
})
