/*
 * Builds one constant tree of rich-text nodes, each with a type and, where needed, attrs, marks or
 * content. Three helpers make the text, paragraph and heading nodes; the others are written out or
 * mapped from short arrays. Quotes, list items and table cells wrap their text in a paragraph,
 * while headings, summaries and code blocks hold text nodes directly.
 */
import type { RichContentNode } from '@shared/content/rich-content'

/**
 * Each mark name becomes an object: text('nineteen', 'italic') gets marks [{ type: 'italic' }].
 * Without names, marks is an empty array, not undefined.
 */
const text = (words: string, ...marks: string[]): RichContentNode => ({
  type: 'text',
  text: words,
  marks: marks.map(type => ({ type })),
})

/**
 * Takes nodes rather than strings, so that plain and marked runs can mix. Nothing is put between
 * the runs, so their spaces must be part of the words.
 */
const paragraph = (...content: RichContentNode[]): RichContentNode => ({
  type: 'paragraph',
  content,
})

/**
 * Takes a plain string, so a heading made here carries no marks.
 */
const heading = (level: number, words: string): RichContentNode => ({
  type: 'heading',
  attrs: { level },
  content: [text(words)],
})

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
