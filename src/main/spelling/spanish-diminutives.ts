type Knows = (word: string) => boolean

/** The word with an accent on each of its vowels in turn. */
const accented = (word: string): string[] =>
  [...word.matchAll(/[aeiou]/g)].map(({ 0: vowel, index }) =>
    `${word.slice(0, index)}${vowel}\u0301${word.slice(index + 1)}`.normalize('NFC'),
  )

/** What a diminutive may come from: "chorro" for "chorrito", "voz" for "vocecita". */
function basesOf(word: string): string[] {
  const stems = [/it[ao]s?$/, /ecit[ao]s?$/]
    .filter(ending => ending.test(word))
    .map(ending => word.replace(ending, ''))
    // "plazita" and "amigito" are mistakes
    .filter(stem => /.[^gz]$/.test(stem))
    // "tacita" from "taza", "boquita" from "boca", "jueguecito" from "juego"
    .map(stem => stem.replace(/c$/, 'z').replace(/qu$/, 'c').replace(/gu$/, 'g'))
  // "amorcito" and "cafecito"
  const whole = /^(.+[enr])cit[ao]s?$/.exec(word)?.slice(1) ?? []
  const bases = [...whole, ...stems.flatMap(stem => [stem, `${stem}a`, `${stem}e`, `${stem}o`])]
  // none comes from a plural: "cafesito" is a mistake
  return bases.filter(base => !base.endsWith('s'))
}

/**
 * Whether a word is a diminutive such as "chorrito", "vocecita" or "rapidito": no dictionary has all of them.
 * "credito" looks like one of "credo", but lacks its accent.
 */
export function isSpanishDiminutive(word: string, knows: Knows): boolean {
  const small = word.toLowerCase()
  return (
    basesOf(small).some(base => [base, ...accented(base)].some(knows)) &&
    !accented(small).some(knows)
  )
}
