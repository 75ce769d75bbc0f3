type Knows = (word: string) => boolean

const PREFIXES =
  'ab abwärts an auf aufwärts aus auseinander beisammen beiseite bereit dabei dagegen dahin dahinter daneben darüber davon dazu dazwischen dran drauf drauflos durch ein empor entgegen fallen fern fertig fest fort frei gegenüber hängen heim her herab heran herauf heraus herbei herein herüber herum herunter hervor hin hinab hinauf hinaus hindurch hinein hinterher hinüber hinunter hinweg hoch inne kaputt klar klein leer liegen los nach nieder offen quer ran rauf raus rein richtig rüber rückwärts rum runter satt sauber schlafen seitwärts sitzen spazieren stecken stehen still tot über überhand um umher unter voll vor voran voraus vorbei vornüber vorüber vorwärts wach warm weg weich weiter zugrunde zurecht zurück zusammen zustande zuzu'.split(
    ' ',
  )
/** A dictionary that knows a verb knows it with one of these. */
const COMMON_PREFIXES = ['ab', 'an', 'auf', 'aus', 'um']

/** "aus Versehen" and "auf Wiedersehen" are no verbs. */
const HAS_PREFIX = /^(?:be|emp|ent|er|miss|ver|wieder|zer)/
const ENDING = /(?:e?nd?|te[nst]?|t)$/

/** In "läse", "schriebe" or "verschwände". Such a form has an umlaut, or an i. */
const SUBJUNCTIVE_STEM = /(?:[äöü]|ie?)[^aeiouäöü]+(?=e(?:n|s?t)?$)/

/** Whether a word is the subjunctive of a past tense. The dictionary has only half of those in a novel. */
function isGermanSubjunctive(word: string, knows: Knows): boolean {
  const past = word
    .replace(SUBJUNCTIVE_STEM, stem => stem.normalize('NFD').replace('\u0308', ''))
    .replace(/e(?:n|s?t)?$/, '')
    // "würfe" and "begönne"
    .replace(/[ou](?=[lr][bf]$|mm$|nn$)/, 'a')
  // "käufe" and "höhle" are nouns without their capital, and "sprich" is no past tense
  return (
    SUBJUNCTIVE_STEM.test(word) &&
    knows(`${past}en`) &&
    !knows(`${past}e`) &&
    (knows(`${past}st`) || knows(`${past}est`))
  )
}

/** "gebesucht", "gestudiert" and "gekönnt" are mistakes. */
const HAS_OTHER_PARTICIPLE = new RegExp(`${HAS_PREFIX.source}|ier$|^(?:könn|müss)$`)

/** Whether a word is a participle such as "genickt". The dictionary has only those that can stand before a noun. */
function isGermanParticiple(word: string, knows: Knows): boolean {
  const stem = /^ge(.+)t$/.exec(word)?.[1]
  if (!stem || HAS_OTHER_PARTICIPLE.test(stem)) return false
  // "schreite" is no past tense of "schreien"
  const hasPast = knows(`${stem}te`) && !knows(`${stem}tend`)
  return hasPast && (knows(`${stem}end`) || knows(`${stem}nd`))
}

/**
 * Whether a word is a verb without its last letter, as in "Beruhig dich". "Atm" is a mistake, "haus" a noun, and
 * "Anfrag" begins no sentence: its prefix would stand behind it.
 */
const isGermanShortVerb = (word: string, knows: Knows) =>
  !/^(?:Ab|An|Auf|Aus|Ein|Nach|Vor)|[^aeiouäöühlmnr][mn]$/.test(word) &&
  knows(`${word}e`) &&
  knows(`${word}end`) &&
  !knows(word.charAt(0).toUpperCase() + word.slice(1))

/**
 * Whether a word is a verb behind its prefix, as "innehielt", "herausgezogen" or "umzudrehen": no dictionary has all
 * of them. Without a look at the verb, "aufeinmal" and "zuende" would count as right.
 */
export function isGermanVerb(word: string, knows: Knows): boolean {
  const isForm = (form: string) =>
    isGermanSubjunctive(form, knows) || isGermanParticiple(form, knows)
  if (isForm(word) || isGermanShortVerb(word, knows)) return true
  const isVerb = (rest: string) => {
    if (isForm(rest)) return true
    if (rest.length < 3 || !knows(rest)) return false
    if (COMMON_PREFIXES.some(prefix => knows(prefix + rest))) return true
    const stem = rest.replace(/^ge/, '').replace(ENDING, '')
    return (
      !HAS_PREFIX.test(rest) && ENDING.test(rest) && (knows(`${stem}end`) || knows(`${stem}nd`))
    )
  }
  // "das Zusammenzucken"
  const small = word.toLowerCase()
  return PREFIXES.some(prefix => {
    if (!small.startsWith(prefix)) return false
    const rest = small.slice(prefix.length)
    return isVerb(rest) || (rest.startsWith('zu') && isVerb(rest.slice(2)))
  })
}
