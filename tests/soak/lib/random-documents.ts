/*
 * Writes random documents as plain JSON, many of which break the rules of the schema on purpose,
 * for code that must cope with whatever it is given. writeBlock nests any type within any other,
 * writeInline fills the lowest blocks with text, mentions and breaks, and the attributes mix
 * usable values with wrong ones. In about a third of the documents breakSomewhere then replaces
 * one part with an odd value. All choices come from the Random passed in.
 */
import type { Random } from './soak'

/**
 * An entry that is repeated is drawn more often: 3 in 22 for a paragraph.
 */
const blockTypes = [
  'paragraph',
  'paragraph',
  'paragraph',
  'heading',
  'entityHeading',
  'blockquote',
  'codeBlock',
  'bulletList',
  'orderedList',
  'listItem',
  'taskList',
  'taskItem',
  'table',
  'tableRow',
  'tableCell',
  'details',
  'detailsSummary',
  'detailsContent',
  'image',
  'horizontalRule',
  'decoration',
  'verse',
]
const markTypes = [
  'bold',
  'italic',
  'code',
  'underline',
  'link',
  'link',
  'dialogueSpeaker',
  'noteAnchor',
  'textStyle',
  'sparkle',
]
const words = [
  'wind',
  ' ',
  '“Come,” ',
  '"',
  '— ',
  'naïve',
  '🌙',
  '\ud83c',
  '\udf19',
  '\u0000',
  '\u2028',
  '\uFFFC',
  '\n',
  '  ',
  '',
  "O'Malley",
  '海',
  '\\',
  '</p>',
  '%',
  '\uE000',
]
const hrefs = [
  '/concepts/1',
  '/segments/2',
  '/chapters/3',
  '/notes/1',
  '/concepts/x',
  'https://tides.test/a b',
  'https://',
  'javascript:1',
  '10.1000/182',
  '',
  '/concepts/99999999999999999999',
]
const oddValues = [null, true, 0, -1, 1.5, 1e300, '', 'x', [], {}, [null], { type: 'text' }]

/** Documents as an editor writes them, and as no editor should. All could come from a page. */
export function writeRandomDocument(random: Random): unknown {
  const blocks = many(random, 6, () => writeBlock(random, 4))
  const document = { type: 'doc', content: blocks }
  // The document itself can be what is replaced, so the result may be null, a number or an array.
  // That is why the return type is unknown.
  const broken = random.integer(3) === 0 ? breakSomewhere(random, document) : document
  // The round trip makes a copy, so a caller who changes the result cannot change the shared
  // objects in oddValues.
  return JSON.parse(JSON.stringify(broken))
}

function writeBlock(random: Random, depth: number): object {
  const type = random.pick(blockTypes)
  const isLeaf = ['image', 'horizontalRule', 'decoration'].includes(type)
  // At depth 0 every block that has content holds text, whatever its type, which ends the
  // recursion.
  const holdsText = depth === 0 || ['paragraph', 'heading', 'entityHeading'].includes(type)
  return {
    type,
    ...(random.integer(2) === 0 && { attrs: writeBlockAttributes(random) }),
    ...(!isLeaf && {
      content: many(random, 4, () =>
        holdsText ? writeInline(random) : writeBlock(random, depth - 1),
      ),
    }),
  }
}

function writeBlockAttributes(random: Random): object {
  return {
    blockId: `b${random.integer(9)}`,
    src: random.pick(['uploaded-image://map', 'https://a.test/x.png', '']),
    imageId: random.pick([1, 7, null, '7']),
    level: random.integer(8),
    dividerStyle: random.pick(['orbit', 'x', null]),
  }
}

function writeInline(random: Random): object {
  // Drawn before the kind is chosen; a hard break leaves them out, but the draws are spent.
  const marks = many(random, 3, () => writeMark(random))
  if (random.integer(8) === 0) return { type: 'hardBreak' }
  if (random.integer(5) === 0) return { type: 'entityMention', attrs: writeMention(random), marks }
  // With no pieces, or only empty ones, this is an empty text node.
  const text = many(random, 6, () => random.pick(words)).join('')
  return random.integer(3) === 0 ? { type: 'text', text } : { type: 'text', marks, text }
}

function writeMention(random: Random): object {
  return {
    entityType: random.pick(['concept', 'segment', 'note', null]),
    entityId: random.pick([1, 2, 0, -1, null, '3', 1.5]),
    href: random.pick(hrefs),
    labelSnapshot: random.pick(['Mara', ' ', '', null, '\ud83c']),
    displayMode: random.pick(['alias', 'canonical', 7]),
  }
}

function writeMark(random: Random): object {
  const attrs = {
    href: random.pick(hrefs),
    'data-external-link-id': random.pick([null, 1, '1', '99', 'x']),
    dialogueId: random.pick(['d1', 'd2', ' ', null]),
    speakerConceptId: random.pick([1, 1, 2, 0, '1', null]),
  }
  return random.integer(6) === 0
    ? { type: random.pick(markTypes) }
    : { type: random.pick(markTypes), attrs }
}

/** Puts something unheard of in one place, wherever that is. */
function breakSomewhere(random: Random, value: unknown): unknown {
  // Stops at each level with a chance of one in five, and otherwise goes down one random key until
  // nothing is left to enter.
  if (typeof value !== 'object' || value === null || random.integer(5) === 0) {
    return random.pick(oddValues)
  }
  const keys = Object.keys(value)
  if (keys.length === 0) return random.pick(oddValues)
  const key = random.pick(keys)
  const brokenPart = { [key]: breakSomewhere(random, Reflect.get(value, key)) }
  // Builds new containers along the path and leaves the given value untouched. For [a, b] and key
  // '1' the part is { 1: odd }, and assigning both to [] gives [a, odd], still an array.
  return Object.assign(Array.isArray(value) ? [] : {}, value, brokenPart)
}

function many<Item>(random: Random, most: number, make: () => Item): Item[] {
  // From none up to most, both included: the 1 is added because integer stops below its argument.
  return Array.from({ length: random.integer(most + 1) }, make)
}
