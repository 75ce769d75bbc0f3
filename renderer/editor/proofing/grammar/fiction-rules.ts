import type { GrammarIssue } from './grammar-messages'

/** Rules about taste, typography and formal language. */
const STYLE = `
  AsSoonAsPossible AvoidAndAlso AvoidCurses ByTheWay CondenseAllThe Dashes DiscourseMarkers
  EllipsisLength Excellent ExpandBecause ExpandLegitimate ExpandMemoryShorthands ExpandThough
  ExpandThrough FillerWords ForYourInformation Freezing Hedging IDontKnow InRealLife
  LitotesDirectPositive LongSentences NeverMind NoFrenchSpaces OhMyGod OkToOkay OutOfTheWindow
  OxfordComma PreferPleaded PreferSneaked Really RedundantFirsts RedundantThat Regionalisms Starving
  SubjunctiveWasToWere ToBeHonest UpdatePlaceNames UseEllipsisCharacter UseTitleCase WouldNeverHave YeaToYeah YehToYeah`

/** Rules whose findings in two whole novels were nearly all wrong. */
const MOSTLY_WRONG = `
  AWhile AdjectiveOfA CompoundNouns DisjointPrefixes Everyone FindOut ForNoun HadOf LeftRightHand
  MassNouns MissingPreposition MissingTo OneOfTheSingular OrthographicConsistency PossessiveYour
  QuiteQuiet SplitWords ThatThan TheirToTheyre TheyToThem UnclosedQuotes VerbToAdjective
  WayTooAdjective WhomSubjectOfVerb WrongNegative`

/** All of them are on by default. */
export const RULES_AGAINST_FICTION: Readonly<Record<string, false>> = Object.fromEntries(
  `${STYLE} ${MOSTLY_WRONG}`
    .trim()
    .split(/\s+/)
    .map(rule => [rule, false]),
)

const MISTAKEN_PAST_TENSE =
  /^(?:beat|bet|broadcast|burst|cast|clove|dove|fed|ground|hid|knit|rent|rid|shred|slit|spat|spit|split|thrust|upset|wed)$/i

type Exception = (issue: GrammarIssue, textBefore: string, textAfter: string) => boolean

/** Correct prose that otherwise useful rules report. */
const EXCEPTIONS: Readonly<Record<string, Exception>> = {
  // "he sprang", "he spat": it offers nothing, or takes the past tense for another verb.
  // In "you guys" it takes the people for one, and in "where'd he go" it overlooks the other verb
  PronounVerbAgreement: ({ source, suggestions }, before) =>
    suggestions.length === 0 ||
    MISTAKEN_PAST_TENSE.test(source) ||
    /^(?:boys|girls|guys|kids|lads)$/i.test(source) ||
    /['’]d\s(?:he|it|she)\s$/.test(before),
  // "a couple hours", as Americans say
  QuantifierNeedsOf: ({ source }) => source === 'couple',
  // "she'd lay the table": the past tense of one verb, and the infinitive of another. "I'm broke" has no money
  SimplePastToPastParticiple: ({ source }, before) =>
    source === 'broke'
      ? !/(?:ha[ds]|have|['’](?:d|ve))\s$/.test(before)
      : /^(?:bore|fell|lay)$/i.test(source) && /['’]d\s$/.test(before),
  RepeatedWords: ({ source }) => source.toLowerCase() === 'had had',
  // "Mr. and Mrs. Hale", "Oh! how lovely", "but . . . why"
  SentenceCapitalization: (_, before) => /(?:\b(?:Dr|Mrs?|Ms)\.|\. \.|[!?]\W*)\s$/.test(before),
  // "but . . . why", "the .38"
  Spaces: (_issue, _before, after) => /^\.(?: \.|\d)/.test(after),
  // "at 5 a.m."
  AnA: (_issue, _before, after) => after.startsWith('.m.'),
  // "nobody in their right mind"
  TheirToThere: (_issue, _before, after) => after.startsWith(' right mind'),
}

export const isGoodFiction = (issue: GrammarIssue, text: string): boolean =>
  EXCEPTIONS[issue.rule]?.(issue, text.slice(0, issue.from), text.slice(issue.to)) === true
