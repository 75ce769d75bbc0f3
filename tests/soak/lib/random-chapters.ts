/*
 * Writes random chapters in the shape an editor would accept, to be sent through an export and an
 * import. writeRandomChapter puts one to nine random blocks between two paragraphs; the blocks are
 * filled by writeLine and writeVerse, which take their text from writeWords and their look from
 * writeMarks. Each function draws from the Random it is handed and keeps no state, so the same
 * draws give the same chapter. Adding or moving a draw changes all that follows it.
 */
import type { RichContentMark, RichContentNode } from '@shared/content/rich-content'
import { node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import type { Random } from './soak'

/**
 * Mostly words that look like Markdown or HTML signs, or that use other scripts and joined emoji.
 * The order matters, since PLAIN_WORDS is cut from the front.
 */
const WORDS =
  'wind sea harbour she he said the a and of lamp-lighter O’Malley naïve café Zoë I it 1813 3rd Mr. СОФИЯ 第三章 שלום 🌙 👩‍👩‍👧 C++ a_b _x_ *x* **x** # #1 1. 2) - + > | == ++x ~~ ` \\ \\* [1] [x] (x) <b> </p> <Name> &amp; & $5 {x} ![ ]( — – -- --- ... "q" \'q\' “q” ‘tis 5*3*2 x²'.split(
    ' ',
  )
/**
 * The first sixteen end with "I", before the digits and signs begin.
 */
const PLAIN_WORDS = WORDS.slice(0, 16)
/**
 * Twelve of the 23 entries are a single blank, so a little over half of the joints are ordinary.
 */
const JOINTS = [
  ...' '.repeat(12),
  ', ',
  '. ',
  '—',
  ' — ',
  '… ',
  '\u00a0',
  '-',
  '/',
  '  ',
  '\t',
  '\u3000',
]
const MARKS = ['italic', 'italic', 'bold', 'underline', 'strike', 'highlight', 'link']

/** A chapter with everything that a writer can put into one, nested as writers do. */
export const writeRandomChapter = (random: Random): RichContentNode[] => [
  writeParagraph(random),
  ...many(random, 9, () => writeBlock(random)),
  writeParagraph(random),
]

export function writeWords(random: Random, most: number): string {
  // One word in six is drawn from the full list, which holds the plain words too.
  const word = () => random.pick(random.integer(6) === 0 ? WORDS : PLAIN_WORDS)
  // reduce has no starting value, which is allowed because many makes at least one word.
  return many(random, most, word).reduce((words, next) => words + random.pick(JOINTS) + next)
}

function writeBlock(random: Random): RichContentNode {
  switch (random.integer(20)) {
    case 0:
      return paragraph()
    case 1:
      // Levels 3 to 6 only: level 2 is where the imported book is split into chapters, and a
      // heading of that level would add a chapter.
      return withAttrs({ level: 3 + random.integer(4) }, node('heading', ...writeLine(random)))
    case 2:
      return node('blockquote', ...many(random, 4, () => writeQuoted(random)))
    case 3:
    case 4:
    case 5:
      return writeList(random, 2)
    case 6:
      return writeTable(random)
    case 7:
      return node(
        'details',
        node('detailsSummary', writeWords(random, 3)),
        node('detailsContent', paragraph(...writeLine(random)), writeList(random, 1)),
      )
    case 8:
      return node('codeBlock', many(random, 3, () => random.pick(WORDS)).join('\n'))
    case 9:
      return writePicture(random)
    case 10:
      return node('horizontalRule')
    case 11:
      return writeVerse(random)
    // Twelve of the twenty numbers have a case of their own, so eight in twenty blocks are
    // paragraphs by this way alone.
    default:
      return writeParagraph(random)
  }
}

function writeQuoted(random: Random): RichContentNode {
  if (random.integer(8) === 0) return writeList(random, 1)
  return random.integer(3) === 0 ? writeVerse(random) : paragraph(...writeLine(random))
}

/** Lines and stanzas, some of them indented. Emphasis can reach across all of them. */
function writeVerse(random: Random): RichContentNode {
  // Drawn once for the whole verse and put on the breaks as well as the words, so that one
  // emphasis runs on over the line ends.
  const marks = random.integer(3) === 0 ? writeMarks(random) : []
  const lines = many(random, 5, () => [
    ...many(random, 2, () => ({ ...node('hardBreak'), marks })),
    text(random.pick(['', '', '\u00a0\u00a0']) + writeWords(random, 5), ...marks),
  ])
  return paragraph(...writeLine(random), ...lines.flat())
}

function writeParagraph(random: Random): RichContentNode {
  // Two of the six choices carry a look, and never both at once.
  const attrs = random.pick([{}, {}, {}, {}, { textAlign: 'center' }, { dropCapLines: 3 }])
  // a drop cap is a letter, and a side depends on the direction
  return withAttrs(attrs, paragraph('It ', ...writeLine(random)))
}

/**
 * depth counts the levels that may still follow. From 2, an item can hold a list of depth 1 and
 * that one a list of depth 0, so there are three levels at most and the recursion ends.
 */
function writeList(random: Random, depth: number): RichContentNode {
  const type = random.pick(['bulletList', 'orderedList', 'taskList'])
  const items = many(random, 4, () =>
    withAttrs(
      type === 'taskList' ? { checked: random.integer(2) === 0 } : {},
      node(
        type === 'taskList' ? 'taskItem' : 'listItem',
        paragraph(...writeLine(random)),
        ...(random.integer(5) === 0 ? [paragraph(...writeLine(random))] : []),
        ...(depth > 0 && random.integer(3) === 0 ? [writeList(random, depth - 1)] : []),
      ),
    ),
  )
  // Drawn for every type of list, though only an ordered one uses them.
  const numbers = { start: random.pick([1, 1, 2, 7]), type: random.pick([null, null, 'a', 'I']) }
  return withAttrs(type === 'orderedList' ? numbers : {}, node(type, ...items))
}

function writeTable(random: Random): RichContentNode {
  // Fixed before the rows are written, so that all rows have the same number of cells.
  const columns = Array.from({ length: 1 + random.integer(3) })
  const writeRow = (type: string) =>
    node(
      'tableRow',
      ...columns.map(() =>
        node(type, random.integer(4) === 0 ? writeVerse(random) : paragraph(...writeLine(random))),
      ),
    )
  return node(
    'table',
    writeRow(random.pick(['tableHeader', 'tableCell'])),
    ...many(random, 3, () => writeRow('tableCell')),
  )
}

const writePicture = (random: Random): RichContentNode =>
  withAttrs(
    {
      src: 'uploaded-image://1%2Fimages%2Fmap.png',
      alt: writeWords(random, 2),
      alignment: random.pick(['center', 'left', 'right']),
    },
    node('image'),
  )

/** A line in a few runs, which part between words or within one. */
function writeLine(random: Random): RichContentNode[] {
  return many(random, 4, () => writeWords(random, 5)).map((words, at) => {
    // Three in four later runs begin with a blank. The others join the word before them, so the
    // marks change within a word.
    const part = at > 0 && random.integer(4) > 0 ? ` ${words}` : words
    return random.integer(2) === 0 ? text(part) : text(part, ...writeMarks(random))
  })
}

function writeMarks(random: Random): RichContentMark[] {
  // These two come alone, never together or with another mark.
  if (random.integer(8) === 0) return [{ type: random.pick(['subscript', 'superscript']) }]
  // The set drops a mark that was drawn twice, so a text never carries the same one again.
  const types = new Set(many(random, 2, () => random.pick(MARKS)))
  return Array.from(types, type =>
    type === 'link' ? { type, attrs: { href: 'https://a.test/x_(y)?b=1&c=2#d' } } : { type },
  )
}

/** One at least. */
const many = <Item>(random: Random, most: number, make: () => Item): Item[] =>
  Array.from({ length: 1 + random.integer(most) }, make)
