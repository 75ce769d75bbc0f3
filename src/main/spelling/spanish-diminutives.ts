type Knows = (word: string) => boolean

const ENDINGS = [/it[ao]s?$/, /cit[ao]s?$/, /ecit[ao]s?$/]

/** The word with an accent on each of its vowels in turn. */
const accented = (word: string): string[] =>
  [...word.matchAll(/[aeiou]/g)].map(({ 0: vowel, index }) =>
    `${word.slice(0, index)}${vowel}\u0301${word.slice(index + 1)}`.normalize('NFC'),
  )

/**
 * Whether a word is a diminutive such as "chorrito", "vocecita" or "rapidito": no dictionary has all of them.
 * "credito" looks like one of "credo", but lacks its accent.
 */
export function isSpanishDiminutive(word: string, knows: Knows): boolean {
  const small = word.toLowerCase()
  const bases = ENDINGS.filter(ending => ending.test(small))
    .map(ending => small.replace(ending, ''))
    // "tacita" from "taza", "boquita" from "boca", "jueguecito" from "juego"
    .flatMap(stem => [
      stem,
      stem.replace(/c$/, 'z'),
      stem.replace(/qu$/, 'c'),
      stem.replace(/gu$/, 'g'),
    ])
    .filter(stem => stem.length > 1)
    .flatMap(stem => [stem, `${stem}a`, `${stem}e`, `${stem}o`])
  return bases.some(base => [base, ...accented(base)].some(knows)) && !accented(small).some(knows)
}
