/*
 * Builds a fixed document tree that exercises many kinds of blocks: headings, a divider, a
 * picture, a quote, lists, code, a fold-out and a table. Three small helpers wrap plain strings
 * into nodes, and the tree below combines them with blocks written out by hand. Lists and table
 * rows are mapped from arrays, with the first table row becoming header cells.
 */
import type { RichContentNode } from '@shared/content/rich-content'

/**
 * A run of text with its marks by name: text('nineteen', 'italic') gives marks [{ type: 'italic'
 * }]. Without marks the list is empty, not absent.
 */
const text = (words: string, ...marks: string[]): RichContentNode => ({
  type: 'text',
  text: words,
  marks: marks.map(type => ({ type })),
})

/**
 * Takes finished nodes and not strings, so marked and plain runs can be mixed in one paragraph.
 * Spaces between runs must be part of their texts, as nothing is put between them.
 */
const paragraph = (...content: RichContentNode[]): RichContentNode => ({
  type: 'paragraph',
  content,
})

/**
 * Holds a single run without marks. The level goes into the attributes, so heading(2, …) is a
 * second-level heading.
 */
const heading = (level: number, words: string): RichContentNode => ({
  type: 'heading',
  attrs: { level },
  content: [text(words)],
})

/**
 * Drawn inline, so the sample needs no image file or network. The encoding is needed because of
 * the # in the colours, which would otherwise start a URL fragment and cut the picture off.
 */
const samplePicture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 5"><path fill="#b9cbd3" d="M0 0h8v5H0z"/><path fill="#41565f" d="M3 5V1.5L3.5 1l.5.5V5zM0 4.2h8V5H0z"/></svg>',
)}`

/** A short chapter with one of everything that the editor draws in its own way. */
export const sampleDocument: RichContentNode = {
  type: 'doc',
  content: [
    { type: 'entityHeading', content: [text('Nineteen Bells')] },
    paragraph(
      text('The harbour woke before the light did. '),
      text('Mara Vell', 'bold'),
      text(
        ' had counted the bells from her window since she was six, and this morning there were ',
      ),
      text('nineteen', 'italic'),
      text(', one more than the tower had ever rung.'),
    ),
    paragraph(text('“You heard it too,” said the old lamplighter, without turning round.')),
    heading(2, 'The lamplighter’s debt'),
    paragraph(text('He kept his accounts in chalk, on the inside of the door.')),
    { type: 'horizontalRule', attrs: { dividerLine: 'swell', dividerMark: 'DiamondIcon' } },
    {
      type: 'image',
      attrs: { src: samplePicture, alt: 'The tower at dawn', width: 320 },
    },
    {
      type: 'blockquote',
      content: [paragraph(text('What is owed at dusk is paid at dawn.'))],
    },
    {
      type: 'bulletList',
      content: ['a coil of tarred rope', 'three candles', 'a letter without a name'].map(words => ({
        type: 'listItem',
        content: [paragraph(text(words))],
      })),
    },
    {
      type: 'taskList',
      content: [true, false].map(checked => ({
        type: 'taskItem',
        attrs: { checked },
        content: [paragraph(text(checked ? 'Ask at the chandlery' : 'Find the nineteenth bell'))],
      })),
    },
    {
      type: 'codeBlock',
      attrs: { language: 'js' },
      content: [text('const bells = 19\nif (bells > 18) wake(mara)')],
    },
    {
      type: 'details',
      attrs: { open: true },
      content: [
        { type: 'detailsSummary', content: [text('What the tower keeps')] },
        { type: 'detailsContent', content: [paragraph(text('Every bell that was never rung.'))] },
      ],
    },
    {
      type: 'table',
      content: [
        ['Hour', 'Bells'],
        ['Fourth', 'Eighteen'],
      ].map((cells, row) => ({
        type: 'tableRow',
        content: cells.map(words => ({
          type: row === 0 ? 'tableHeader' : 'tableCell',
          content: [paragraph(text(words))],
        })),
      })),
    },
    paragraph(text('She closed the window, and the counting went on without her.')),
  ],
}
