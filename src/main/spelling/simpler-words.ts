import { codesOf } from './missing-words'

/** Gives a simpler word that is only right together with the given one, or the same where there is none. */
type Rule = (word: string) => string

const swap =
  (part: RegExp, by: string): Rule =>
  word =>
    word.replace(part, by)

const withoutMarks = (word: string, marks = /\p{M}/gu) =>
  word.normalize('NFD').replace(marks, '').normalize('NFC')

/** "d'Arin", "dell'Arin" */
const elisionBeforeName = swap(/^\p{L}{1,6}'(?=\p{Lu})/u, '')

/** "desenvolverlo", "permítame", "vámonos". Without its accent, the form with pronouns is a mistake. */
function withoutSpanishPronouns(count: number): Rule {
  const withPronouns = new RegExp(`^(.+?)(?:me|te|se|nos|os|l[aeo]s?){${count}}$`)
  return word => {
    const verb = withPronouns.exec(word)?.[1] ?? ''
    if (/[áéíóú]/i.test(verb)) return withoutMarks(verb, /\u0301/g).replace(/mo$/, 'mos')
    return verb.endsWith('r') ? verb : word
  }
}

/** What follows the word may be the end of a quotation. */
const withoutLastApostrophe = swap(/'$/, '')

/** Stems such as those of "surprise" and "exercise", which are never spelt with a z. */
const ALWAYS_WITH_S =
  '^(?:an|a?r|dem|mort|val)|[aou]|[^i]v|w|[^aio]c|sp|pr|pr[eo]m|surm|sunr|advert|expert|anch|chast|hand|parad|pract'

const RULES: Readonly<Record<string, readonly Rule[]>> = {
  // "realize" beside "realise", and "organization"
  'en-GB': [
    swap(
      new RegExp(`(?<!${ALWAYS_WITH_S})iz(?=(?:e[drs]?|ers|ing|able|ations?|ational)$)`, 'i'),
      'is',
    ),
  ],
  en: [
    // "gentlemen's" and "nobody'd", but not "her's"
    swap(/(?<!^(?:her|its?|our|their|your))'(?:d|ll|re|s|ve)$/i, ''),
    // "goin'"
    swap(/in'$/, 'ing'),
    // "fiancé"
    withoutMarks,
    // "clockmakers"
    swap(/(?<=\p{L}{3})makers?$/u, ''),
  ],
  de: [
    // "geht's" and "so'n", but not "Anna's": what stands before is no noun
    word => word.replace(/^(\p{L}+)'(?:[mns]|ne[mnr]?)$/u, (_, first) => first.toLowerCase()),
    // "rausmuss", "reinschlich", "rumkramte"
    swap(/^r(?:an|auf|aus|ein|über|um|unter)(?=\p{Ll}{4})/u, ''),
    // "mitzubekommen"
    swap(/(?<=^\p{Ll}{2,})zu(?=\p{Ll}{2,}n$)/u, ''),
    // "des Schweigens"
    word => word.replace(/^(\p{Lu}\p{Ll}+n)s$/u, (_, verb) => `${verb.toLowerCase()}de`),
  ],
  // "Strasse", "Grossstadt": Swiss people have no ß. The rules run again on the word that they give
  'de-CH': [swap(/ss/, 'ß'), swap(/ss(?!.*ss)/, 'ß')],
  es: [
    withoutSpanishPronouns(1),
    withoutSpanishPronouns(2),
    // "tenés" and "vení", as people say in Argentina, but not "fué"
    swap(/(?<=\p{L}{3})ás?$/u, 'ar'),
    swap(/(?<=\p{L}{3})és?$/u, 'er'),
    swap(/(?<=\p{L}{3})ís?$/u, 'ir'),
  ],
  // "decime", "sentate" and "contámelo", which elsewhere lack an accent
  'es-AR': [
    word =>
      word.replace(
        /([aeiáéí])(?:me|te|se|nos)?(?:me|te|se|nos|l[aeo]s?)$/,
        (_, vowel) => 'áéí'['aei'.indexOf(vowel)] ?? vowel,
      ),
  ],
  fr: [elisionBeforeName],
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

/** Words that the dictionaries know in place of one that they lack: "gentlemen" for "gentlemen's". */
export function simplerWords(word: string, language: string): string[] {
  const rules = codesOf(language).flatMap(code => RULES[code] ?? [])
  return [withoutLastApostrophe, ...rules]
    .map(rule => rule(word))
    .filter(simpler => simpler !== word)
}
