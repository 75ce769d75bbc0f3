const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })

/** What most of a novel is made of: counted without the segmenter, which takes ten times as long. */
const PLAIN_WORD = /^[“"(]*[a-zà-öø-ÿ]+(?:['’][a-zà-öø-ÿ]+)*[.,;:!?”")]*$/i

/**
 * The segmenter's time grows with the square of the text's length: one chapter would take minutes.
 * So it gets pieces of about this many characters, cut where no word can run across.
 */
const PIECE_LENGTH = 400

/** No prose runs on for so long without a cut; a pasted blob must not hold up the program. */
const LONGEST_PIECE = 4000

/**
 * Characters that never continue the word before them, whatever follows. Marks that may stand inside
 * a word or a number (apostrophe, point, comma, colon, underscore) are left out on purpose.
 */
const WORD_END = /[ \t\n\r!#$%&()*+\-/<=>?@[\\\]^`{|}~¡¿«»–—“”„…、。「」『』！？]/g

/** How many words Unicode sees in a text: punctuation and spaces are none, "don't" is one. */
export function countWords(text: string | null | undefined): number {
  if (!text) return 0
  const tokens = text.split(/[ \n]+/)
  const others = tokens.filter(token => !PLAIN_WORD.test(token))
  return tokens.length - others.length + countSegments(others.join(' '))
}

/**
 * Chromium, unlike Node, ends a word at a point or a colon between letters: "a.m." had two words in a page,
 * and one as soon as it was stored. The characters that take their place have the same rules in both.
 */
const withSameJoints = (text: string) => text.replace(/[.．]/g, '’').replace(/[:﹕：]/g, '·')

function countSegments(source: string): number {
  const text = withSameJoints(source)
  let words = 0
  for (let start = 0; start < text.length; ) {
    const piece = pieceAt(text, start)
    for (const segment of segmenter.segment(piece)) {
      if (segment.isWordLike) words += 1
    }
    start += piece.length
  }
  return words
}

function pieceAt(text: string, start: number): string {
  const longest = text.slice(start, start + LONGEST_PIECE)
  WORD_END.lastIndex = PIECE_LENGTH
  return longest.slice(0, WORD_END.exec(longest)?.index)
}
