/** Gives a simpler word that is only right together with the given one, or the same where there is none. */
type Rule = (word: string) => string

const swap =
  (part: RegExp, by: string): Rule =>
  word =>
    word.replace(part, by)

/** "desenvolverlo", "permítame", "vámonos". Without its accent, the form with pronouns is a mistake. */
function withoutSpanishPronouns(count: number): Rule {
  const withPronouns = new RegExp(`^(.+?)(?:me|te|se|nos|os|l[aeo]s?){${count}}$`)
  return word => {
    const verb = withPronouns.exec(word)?.[1] ?? ''
    const unaccented = verb.normalize('NFD').replaceAll('\u0301', '').normalize('NFC')
    if (unaccented !== verb) return unaccented.replace(/mo$/, 'mos')
    return verb.endsWith('r') ? verb : word
  }
}

/** "d'Arin", "dell'Arin" */
const elisionBeforeName = swap(/^\p{L}{1,6}'(?=\p{Lu})/u, '')

/** What follows the word may be the end of a quotation. */
const withoutLastApostrophe = swap(/'$/, '')

/** Forms that a language makes of any word, and that no dictionary lists. */
const RULES: Readonly<Record<string, readonly Rule[]>> = {
  en: [
    // "goin'"
    swap(/in'$/, 'ing'),
    // "Tom'd" and "there'll"
    swap(/'(?:d|ll|ve)$/, ''),
  ],
  de: [
    // "geht's" and "so'n", but not "Anna's": what stands before is no noun
    word => word.replace(/^(\p{L}+)'(?:[mns]|ne[mnr]?)$/u, (_, first) => first.toLowerCase()),
    // "runterfallen", "rausfand", as people speak
    swap(/^(?:dran|r(?:an|auf|aus|ein|über|um|unter))(?=\p{Ll}{3})/u, ''),
  ],
  es: [withoutSpanishPronouns(1), withoutSpanishPronouns(2)],
  fr: [elisionBeforeName],
  // "senz'indugio", "gliel'aveva"
  it: [elisionBeforeName, swap(/^(?:gliel|senz)'(?=[aeiouh])/i, '')],
  // "naboen", "skoene": the dictionary has these forms of few words that end in a vowel
  nb: [swap(/(?<=[aiouyæøå])(?:e[nrt]s?|enes?)$/, '')],
  pt: [
    // "despedimo-nos"
    swap(/mo$/, 'mos'),
    // "prémio", "cómodo", "falámos", "húmido" and "receção", as people write in Portugal and Africa
    swap(/é(?=[mn][aeiou])/i, 'ê'),
    swap(/ó(?=[mn][aeiou])/i, 'ô'),
    swap(/ámos$/, 'ar'),
    swap(/^h(?=[uú]m[ei]d)/i, ''),
    swap(/(?<=ce)(?=ç(?:ão|ões)$)/, 'p'),
  ],
}

/** Words that the dictionaries know in place of one that they lack: "going" for "goin'". */
export const simplerWords = (word: string, language: string): string[] =>
  [withoutLastApostrophe, ...(RULES[language.slice(0, 2)] ?? [])]
    .map(rule => rule(word))
    .filter(simpler => simpler !== word)
