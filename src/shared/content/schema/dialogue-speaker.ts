/*
 * Defines an inline mark, written as a `span`, that holds a dialogue id as text and a speaker id
 * as a number. HTML matches only where both data attributes are present, though a speaker id that
 * cannot be read still leaves the mark, with null.
 */
import { Mark } from '@tiptap/core'
import { textAttribute } from './html-attribute'

/** Ties spoken words to the concept that speaks them. Words typed after them are not spoken. */
export const DialogueSpeakerMark = Mark.create({
  name: 'dialogueSpeaker',
  clearable: false,
  inclusive: false,

  addAttributes() {
    return {
      ...textAttribute('dialogueId', 'data-dialogue-id'),
      speakerConceptId: {
        default: null,
        parseHTML: element => readSpeakerId(element.getAttribute('data-speaker-concept-id')),
        renderHTML: ({ speakerConceptId }) => ({ 'data-speaker-concept-id': speakerConceptId }),
      },
    }
  },

  parseHTML() {
    return [{ tag: 'span[data-dialogue-id][data-speaker-concept-id]' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['span', HTMLAttributes, 0]
  },
})

/**
 * `Number(null)` and `Number('')` are 0, so `id > 0` also turns a missing or blank attribute into
 * null. '12' gives 12; '1.5', '-3' and 'abc' give null.
 */
export function readSpeakerId(text: string | null): number | null {
  const id = Number(text)
  return Number.isSafeInteger(id) && id > 0 ? id : null
}
