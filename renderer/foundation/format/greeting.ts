import type { EnglishTexts } from '@content/english/texts'
import type { Translate } from '../texts/text-keys'

/**
 * `someone` is the word used in place of a missing name, so it can't be drawn as a greeting.
 */
type Greeting = Exclude<keyof EnglishTexts['overview']['greetings'], 'someone'>

type DayPart = {
  readonly from: number
  readonly until: number
  readonly greetings: readonly Greeting[]
}

/**
 * Hours run from `from` up to but not including `until`, and together cover 0 to 23. A gap would
 * make the lookup in `chooseGreeting` fail. The night is split at midnight because a range can't
 * wrap.
 */
const dayParts: readonly DayPart[] = [
  { from: 5, until: 12, greetings: ['goodMorning', 'freshPage', 'upWithTheStory'] },
  { from: 12, until: 18, greetings: ['goodAfternoon', 'welcomeBack', 'whereWereWe'] },
  { from: 18, until: 23, greetings: ['goodEvening', 'oneMorePage', 'welcomeBack'] },
  { from: 23, until: 24, greetings: ['stillAwake', 'goodNight'] },
  { from: 0, until: 5, greetings: ['stillAwake', 'quietHours'] },
]

/** Stands for the name, which is styled apart from the greeting around it. */
const NAME_MARK = '\0'

let chosen: Greeting | undefined

function chooseGreeting(): Greeting {
  const hour = new Date().getHours()
  const { greetings } = dayParts.find(({ from, until }) => from <= hour && hour < until)!
  return greetings[Math.floor(Math.random() * greetings.length)]!
}

/** The greeting of this page's life, split around the writer's name. */
export function greetingParts(userName: string | undefined, t: Translate) {
  chosen ??= chooseGreeting()
  const user = userName || t('overview.greetings.someone')
  const greeting = t(`overview.greetings.${chosen}`, { user: NAME_MARK })
  // Without the mark there is a single piece and `after` is undefined, so a space is added and the
  // name follows. A mark at the very end gives an empty `after` instead.
  const [before = '', after] = greeting.split(NAME_MARK)
  return after === undefined ? { before: `${before} `, user, after: '' } : { before, user, after }
}
