import { capitalized } from '@shared/utils/capitalized'
import { FIRST_NAMES } from './first-names'

type Knows = (word: string) => boolean

const SHORTEST_NOUN = 4
/** The "s" that joins such a word to the next: "Vernehmungsraum". */
const JOINED_BY_S = /(?:heit|ion|keit|schaft|tät|ung)(?=s$)/
/** What a noun makes more exact: "bleigrauen", "staubtrocken", "blutverschmiert". */
const ADJECTIVE =
  /^(?:blass|blau|bleich|blond|braun|breit|dick|dunkel|dünn|frei|gelb|glatt|grau|groß|grün|hart|heiß|hell|hoch|kalt|klar|lang|leer|nass|rein|rot|scharf|schwarz|schwer|still|tief|trocken|voll|warm|weich|weiß|(?:be|ge|über|um|ver|zer)\p{Ll}{3,}(?:en|t))(?:e[mnrs]?)?$/u

const names = new Set(FIRST_NAMES)

/**
 * Whether a word begins with a noun and ends with another, as "Möwengeschrei", or with an adjective: no
 * dictionary has all of them. With other parts, "Wiederspruch" and "Verwandschaft" would count as right.
 */
export function isGermanCompound(word: string, knows: Knows): boolean {
  if (!/^\p{L}\p{Ll}+$/u.test(word)) return false
  const isNoun = (part: string) =>
    part.length >= SHORTEST_NOUN &&
    knows(capitalized(part)) &&
    !knows(part.toLowerCase()) &&
    !names.has(capitalized(part))
  const isFirstPart = (part: string) =>
    !part.endsWith('e') && (isNoun(part) || (JOINED_BY_S.test(part) && isNoun(part.slice(0, -1))))
  const isLastPart = /^\p{Lu}/u.test(word)
    ? isNoun
    : (part: string) => ADJECTIVE.test(part) && knows(part)
  for (let end = SHORTEST_NOUN; end < word.length; end++) {
    if (isLastPart(word.slice(end)) && isFirstPart(word.slice(0, end))) return true
  }
  return false
}
