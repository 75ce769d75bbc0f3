type Knows = (word: string) => boolean

const SHORTEST_PART = 4
/** The "s" that joins such a word to the next: "Vernehmungsraum". */
const JOINED_BY_S = /(?:heit|ion|keit|schaft|tät|ung)(?=s$)/

const capitalized = (word: string) => word.charAt(0).toUpperCase() + word.slice(1)

/**
 * Whether a word is made of two nouns, as "Möwengeschrei" is: no dictionary has all of them. Other words
 * make no compound, or "Wiederspruch" and "Verwandschaft" would count as right.
 */
export function isGermanCompound(word: string, knows: Knows): boolean {
  const isNoun = (part: string) => knows(capitalized(part)) && !knows(part.toLowerCase())
  const isFirstPart = (part: string) =>
    !part.endsWith('e') && (isNoun(part) || (JOINED_BY_S.test(part) && isNoun(part.slice(0, -1))))
  if (!/^\p{Lu}\p{Ll}+$/u.test(word)) return false
  for (let end = SHORTEST_PART; end <= word.length - SHORTEST_PART; end++) {
    if (isNoun(word.slice(end)) && isFirstPart(word.slice(0, end))) return true
  }
  return false
}
