/*
 * Builds the stored nodes that dialogue tests put into their documents.
 */
import type { RichContentNode } from '../../content/rich-content'
import { paragraph, text } from '../../content/testing/documents'

let nextId = 0

/** A paragraph that is one quotation, with its speaker where one is given. */
export function speech(
  speakerConceptId: number | null,
  words = 'Hello',
  after = '',
): RichContentNode {
  // The counter runs through the whole module, so dialogue ids differ between calls and tests
  // shouldn't expect a particular one.
  const mark = { type: 'dialogueSpeaker', attrs: { dialogueId: `d${nextId++}`, speakerConceptId } }
  // The mark leaves out the quotation marks; without a speaker they alone reveal the speech.
  return paragraph('“', speakerConceptId ? text(words, mark) : words, `”${after}`)
}

export const mention = (entityId: number, labelSnapshot = 'Mara'): RichContentNode => ({
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId, href: `/concepts/${entityId}`, labelSnapshot },
})
