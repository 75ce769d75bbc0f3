import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'

const problems: readonly (readonly [RegExp, PlainTextKey])[] = [
  [/finite decimal/, 'concept.attributes.problems.number'],
  [/dependency cycle/, 'concept.attributes.problems.cycle'],
  [/endpoint is not set/, 'concept.attributes.problems.anchorEmpty'],
  [
    /out of range|invalid (start|end) year|invalid relative date/,
    'concept.attributes.problems.tooFar',
  ],
  [/invalid (start|end) (month|day)/, 'concept.attributes.problems.notInCalendar'],
]

/** Why an attribute was not stored, in a sentence for the writer. */
export function attributeProblem(error: unknown): string {
  const message = messageOf(error)
  const [, key] = /group type does not match: (.*)/s.exec(message) ?? []
  if (key) return translate('concept.attributes.problems.otherType', { key })
  const [, text] = problems.find(([pattern]) => pattern.test(message)) ?? []
  return text ? translate(text) : translate('concept.attributes.problems.other', { message })
}
