import { doc, paragraph, text, title } from '@shared/content/testing/documents'
import { mention } from '@shared/dialogue/testing/speeches'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeWords } from './lib/chapter'
import type { Benchmark } from './lib/compare'
import { compareTyping, TypingDesk } from './lib/typing'

const PARAGRAPHS = 300
const CAST = 100

/** 5,000 concepts with an alias each. Hundreds of names begin like each word that is typed. */
const NAMES = `
  INSERT INTO concepts (id, project_id, name, color, position)
    SELECT n, 1, substr('TheBelRanKalMirTenSavDorAshPel', 1 + 3 * (n % 10), 3) || 'a ' || n, '#aa5533', n FROM numbers;
  INSERT INTO concept_aliases (concept_id, name, position) SELECT n, 'Old ' || n, 0 FROM numbers;`

/**
 * A key in a chapter of 10,000 words with 300 mentions and 300 attributed speeches, in a book of 10,000
 * names, over one in the same words without any.
 */
export default {
  limit: 1.25,
  async measure() {
    const desk = new TypingDesk()
    try {
      const [subject, baseline] = await Promise.all([
        desk.openSegment(chapter(true), NAMES),
        desk.openSegment(chapter(false)),
      ])
      return await compareTyping(subject, baseline)
    } finally {
      await desk.close()
    }
  },
} satisfies Benchmark

/** The speech is most of each paragraph, so that the caret stands in one. */
function chapter(isLinked: boolean) {
  const random = seededRandom(7)
  const paragraphs = Array.from({ length: PARAGRAPHS }, (_, index) => {
    const id = 1 + (index % CAST)
    const speaker = {
      type: 'dialogueSpeaker',
      attrs: { dialogueId: `d${index}`, speakerConceptId: id },
    }
    const [speech, narration] = [writeWords(random, 26), writeWords(random, 5)]
    const name = `Mira ${id}`
    return isLinked
      ? paragraph('“', text(speech, speaker), '” ', mention(id, name), ` ${narration}.`)
      : paragraph(`“${speech}” ${name} ${narration}.`)
  })
  return doc(title('Chapter'), ...paragraphs)
}
