/*
 * Builds a book that strains an exporter: awkward titles, many kinds of blocks and marks, long
 * tables and lines of varying width. Its filler words come from one running counter and are logged
 * in allWords as they are made. A test can pick them out of an exported text with BOOK_WORD and
 * compare the two lists. This holds only while the blocks are built in the order in which they
 * stand in the book.
 */
import { resolve } from 'node:path'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, text, title, withAttrs } from '@shared/content/testing/documents'

/**
 * Holds the characters that HTML and XML need escaped.
 */
export const HOSTILE_NAME = 'Salt & <Stone> "Ebb"'
/**
 * One title for each body chapter, by index. They mix markup, right-to-left text, control
 * characters that XML 1.0 forbids, the end of a CDATA section, and "$&", which a JavaScript
 * replacement string would expand.
 */
const HOSTILE_TITLES = [
  'The <b>Tide</b> & "Time"',
  'שלום עולם \u0007\u000b and back',
  'Bells 🔔 ]]> $& {page}',
]

/** The program does not ship this family: it has to be added for the book. */
export const CUSTOM_FONT = {
  family: 'Lato Light',
  file: resolve('node_modules/@fontsource/lato/files/lato-latin-300-normal.woff2'),
}

/**
 * One syllable per decimal digit, so there must be ten different ones. Equal length and the
 * absence of a q keep the words distinct and easy to tell apart.
 */
const SYLLABLES = ['ba', 'ko', 'ne', 'ri', 'su', 'ta', 'lo', 'mi', 'de', 'vu']

/** Finds the book's words in any text. No word occurs twice, so a lost, doubled or moved one shows. */
export const BOOK_WORD = new RegExp(`q(?:${SYLLABLES.join('|')})+`, 'g')

/**
 * Both ids are written into the nodes as they are, and nothing here looks them up.
 */
type Parts = {
  readonly picture: { readonly id: number; readonly url: string }
  readonly conceptId: number
}

/** A preface, three chapters and an afterword with every kind of block and mark, and their words in order. */
export function writeHostileBook({ picture, conceptId }: Parts) {
  const allWords: string[] = []
  const words = (count: number) =>
    Array.from({ length: count }, () => {
      // The word spells its own index: number 12 becomes "q" + "ko" + "ne", and number 0 is "qba".
      // The length is read before the push, so counting starts at zero.
      const word = `q${[...String(allWords.length)].map(digit => SYLLABLES[Number(digit)]).join('')}`
      allWords.push(word)
      return word
    }).join(' ')
  const several = (count: number, make: (index: number) => RichContentNode) =>
    Array.from({ length: count }, (_, index) => make(index))
  // Lengths vary but repeat on every run: 25, 62, 29, 66 words and so on, never more than 94.
  const prose = (count: number) =>
    several(count, index => paragraph(`${words(25 + ((index * 37) % 70))}.`))
  const items = (count: number) => several(count, () => node('listItem', paragraph(words(16))))
  const row = (cell: string, length: number) =>
    node('tableRow', ...several(3, () => node(cell, paragraph(words(length)))))
  /** Some fill their line to the brim: wherever a t is kerned differently, they need another line. */
  const brimful = (index: number) =>
    paragraph(`${words(1)} ${'t'.repeat(60 + ((index * 7) % 40))} ${words(1)}`)
  // Each entry is later put on two words of its own, so a mark that swallows its text shows up as
  // missing words.
  const marks: Parameters<typeof text>[1][] = [
    ...['bold', 'italic', 'underline', 'strike', 'code', 'subscript', 'superscript'],
    { type: 'highlight', attrs: { color: '#ffe08a' } },
    { type: 'textStyle', attrs: { color: '#a02c1c', fontSize: '24px' } },
    { type: 'textStyle', attrs: { fontFamily: CUSTOM_FONT.family } },
    { type: 'link', attrs: { href: 'https://example.org/?a=1&b=2|"3 4" 100%' } },
    { type: 'link', attrs: { href: 'notes.html' } },
    { type: 'dialogueSpeaker', attrs: { dialogueId: 'one', speakerConceptId: conceptId } },
  ]
  const mention = {
    entityType: 'concept',
    entityId: conceptId,
    href: `/concepts/${conceptId}`,
    // the name of the day when it was written
    labelSnapshot: 'Old Wren',
  }

  // Built first because it stands first: each call to words moves the counter on.
  const preface = [...prose(2)]
  const marked = [
    withAttrs({ dropCapLines: 3 }, paragraph(`When ${words(70)}.`)),
    paragraph(
      ...marks.flatMap(mark => [text(words(2), mark), ' and ']),
      withAttrs(mention, node('entityMention')),
      ' <&> "too".',
    ),
    paragraph(words(4), node('hardBreak'), words(5), '.', text('[4]', 'superscript')),
    ...several(3, index =>
      withAttrs({ textAlign: ['center', 'right', 'justify'][index] }, paragraph(`${words(40)}.`)),
    ),
    withAttrs({ level: 2 }, node('heading', words(3))),
    ...prose(8),
    node('horizontalRule'),
    withAttrs({ dropCapLines: 2 }, paragraph(`“Then ${words(50)}.”`)),
    withAttrs({ dividerLine: 'swell', dividerMark: 'DiamondIcon' }, node('horizontalRule')),
    withAttrs(
      { src: picture.url, imageId: picture.id, alt: 'A <harbour> & "boats"', width: '60%' },
      node('image'),
    ),
    withAttrs({ decorationId: 'fig-2' }, node('decoration')),
  ]
  // The ordered list runs from 99 to 122, so its numbers grow from two digits to three. The 80
  // brimful paragraphs, and the 80 table rows after them, go through every length from 60 to 99
  // letters twice.
  const structured = [
    withAttrs({ level: 3 }, node('heading', words(3))),
    node('blockquote', ...prose(2)),
    node(
      'bulletList',
      ...items(2),
      node('listItem', paragraph(words(3)), node('bulletList', ...items(2))),
    ),
    withAttrs({ start: 99 }, node('orderedList', ...items(24))),
    node(
      'taskList',
      ...several(2, index =>
        withAttrs({ checked: index === 0 }, node('taskItem', paragraph(words(5)))),
      ),
    ),
    node('codeBlock', `${words(3)}\n  <${words(2)}>`),
    node('details', node('detailsSummary', words(3)), node('detailsContent', ...prose(1))),
    node('table', row('tableHeader', 1), ...several(30, () => row('tableCell', 2))),
    node('blockquote', ...several(80, brimful)),
    node('table', ...several(80, index => node('tableRow', node('tableCell', brimful(index))))),
  ]
  // The last two calls to prose run here, after the chapters above, which keeps the counter in
  // book order. Each name serves as the segment's name and as the title inside its document.
  const segments = [
    { section: 'front_matter', name: 'Preface', blocks: preface },
    ...[marked, structured, prose(14)].map((blocks, index) => ({
      section: 'body',
      name: HOSTILE_TITLES[index]!,
      blocks,
    })),
    { section: 'back_matter', name: 'Afterword', blocks: prose(2) },
  ].map(({ blocks, ...segment }) => ({
    ...segment,
    description: doc(title(segment.name), ...blocks),
  }))
  return { segments, allWords }
}
