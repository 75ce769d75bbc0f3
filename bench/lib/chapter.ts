/*
 * Generates rich-content chapters out of made-up words, with every choice drawn from the random
 * source that the caller passes in. A chapter is a heading and then paragraphs until the word
 * count is used up; each paragraph is a run of plain text with either italic words or a concept
 * mention at its end. One draw more or less shifts all that follow, so changing the order of the
 * draws changes the generated texts.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import type { Random } from '../../tests/soak/lib/soak'

const syllables = 'ka lo mir ten sa vel dor ni ash ru pel go tar en wy lis bor um ce dra'.split(' ')

/** A chapter like those of a novel: speeches, some emphasis, a mention of a concept now and then. */
export function writeChapter(
  random: Random,
  wordCount: number,
  conceptIds: readonly number[],
): RichContentNode {
  const content: RichContentNode[] = [
    { type: 'entityHeading', content: [{ type: 'text', text: 'Chapter' }] },
  ]
  for (let written = 0; written < wordCount; ) {
    // The last paragraph takes only what is left: with 4,950 of 5,000 words written, a drawn
    // length of 80 becomes 50.
    const length = Math.min(20 + random.integer(120), wordCount - written)
    const blockId = `block-${content.length}`
    content.push({
      type: 'paragraph',
      attrs: { blockId },
      content: writeLine(random, length, conceptIds),
    })
    written += length
  }
  return { type: 'doc', content }
}

function writeLine(random: Random, wordCount: number, conceptIds: readonly number[]) {
  // Keeps two words back for the ending, which is two italic words or a mention with a label of
  // two words.
  const text = writeWords(random, wordCount - 2)
  const isSpeech = random.integer(3) === 0
  const line: RichContentNode[] = [{ type: 'text', text: isSpeech ? `“${text},” ` : `${text}. ` }]
  const entityId = random.pick(conceptIds)
  if (random.integer(4) > 0) {
    line.push({ type: 'text', text: writeWords(random, 2), marks: [{ type: 'italic' }] })
  } else {
    const href = `/concepts/${entityId}`
    const attrs = { entityType: 'concept', entityId, href, labelSnapshot: 'Mara Vell' }
    line.push({ type: 'entityMention', attrs })
  }
  return line
}

/** Short words are frequent and long ones rare, as in any language. */
export function writeWords(random: Random, count: number): string {
  const words = Array.from({ length: Math.max(1, count) }, () => {
    // Squaring favours small numbers: a draw of 0.4 gives 0.64 and so one syllable, 0.9 gives 3.24
    // and so four.
    const length = 1 + Math.floor(random.next() ** 2 * 4)
    return Array.from({ length }, () => random.pick(syllables)).join('')
  })
  return words.join(' ')
}
