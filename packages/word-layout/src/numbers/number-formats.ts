/*
 * Turns a number into the text that a named format asks for. Small factories build the writers
 * from strings of symbols or lists of values, and `writer` limits many of them to a range. Two
 * tables then give the writers their names: writeNumber looks in the one for lists, notes and
 * pages, while the one for fields is exported as a map. Both tables share writers such as `roman`
 * and `latin`, but with limits of their own, so a change to a shared writer shows in both.
 */
import { cardinalWords, ordinalWords, withOrdinalSuffix } from './english-words'

type Write = (number: number) => string

/** Outside its range a writer falls back to decimal digits. */
const writer =
  (write: Write, lowest = 1, highest = 32_767): Write =>
  number =>
    number >= lowest && number <= highest ? write(number) : String(number)

/**
 * Starts over after the last symbol: with 14 symbols, 15 gives the first again. Numbers must be at
 * least 1, as 0 would look up index -1.
 */
const cyclicSymbols = (symbols: string): Write => {
  const list = [...symbols]
  return number => list[(number - 1) % list.length]!
}

/**
 * Goes through the letters once, then again with each doubled, and so on: with 26 letters, 27
 * gives "aa" and 53 "aaa". Zero gives an empty text, which the field format "alphabetic" reaches
 * because its range starts at 0.
 */
const repeatedLetters = (letters: string): Write => {
  const [letterOf, count] = [cyclicSymbols(letters), [...letters].length]
  return number => (number === 0 ? '' : letterOf(number).repeat(Math.ceil(number / count)))
}

/**
 * The string holds the digits in order from zero, each a single UTF-16 unit, because it is indexed
 * by the digit's value.
 */
const substitutedDigits =
  (digits: string): Write =>
  number =>
    String(number).replace(/\d/g, digit => digits[Number(digit)]!)

/**
 * Relies on the symbols having consecutive code points: 3 gives the one two places after `first`.
 */
const characterRun = (first: string, maximum: number) =>
  writer(number => String.fromCodePoint(first.codePointAt(0)! + number - 1), 1, maximum)

const listedNames = (names: readonly string[]) =>
  writer(number => names[number - 1]!, 1, names.length)

/** Numerals that add up, from the largest. */
const additive =
  (values: readonly number[], numerals: readonly string[]): Write =>
  number => {
    // Shared by the steps of the map below, so the values must run from large to small. 1994
    // leaves 994 after "m", 94 after "cm" and 4 after "xc", and ends as "mcmxciv". Pairs such as
    // "cm" are values in their own right, which spares a rule for subtraction.
    let rest = number
    return values
      .map((value, index) => {
        const count = Math.floor(rest / value)
        rest %= value
        return numerals[index]!.repeat(count)
      })
      .join('')
  }

const roman = additive(
  [1000, 900, 500, 400, 100, 90, 50, 40, 10, 9, 5, 4, 1],
  'm cm d cd c xc l xl x ix v iv i'.split(' '),
)
const hebrewSum = additive(
  [100, 90, 80, 70, 60, 50, 40, 30, 20, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1],
  [...'קצפעסנמלכיטחזוהדגבא'],
)
/**
 * By custom 15 and 16 are written as 9 + 6 and 9 + 7, where the plain sum would give 10 + 5 and 10
 * + 6.
 */
const hebrew: Write = number => (number === 15 ? 'טו' : number === 16 ? 'טז' : hebrewSum(number))

const upper =
  (write: Write): Write =>
  number =>
    write(number).toUpperCase()
const charactersFrom = (first: number, count: number) =>
  String.fromCodePoint(...Array.from({ length: count }, (_, index) => first + index))
/**
 * Unless `lowest` is 0, zero falls outside the range and stays an ordinary "0".
 */
const digitsFrom = (zero: number, lowest = 1) =>
  writer(substitutedDigits(charactersFrom(zero, 10)), lowest)

const latin = repeatedLetters(charactersFrom(0x61, 26))
const russian = repeatedLetters('абвгдежзиклмнопрстуфхцчшщыэюя')
const ideographDigits = writer(substitutedDigits('〇一二三四五六七八九'), 0)
const inDashes: Write = number => `- ${number} -`
const hex = writer(number => number.toString(16).toUpperCase(), 0)

/** By the value of `w:numFmt`. */
const NUMBER_FORMAT_WRITERS: Readonly<Partial<Record<string, Write>>> = {
  decimal: String,
  bullet: String,
  // Pads to two digits: 7 becomes "07", and 123 stays as it is.
  decimalZero: number => String(number).padStart(2, '0'),
  numberInDash: inDashes,
  lowerRoman: writer(roman),
  upperRoman: writer(upper(roman)),
  lowerLetter: writer(latin, 1, 780),
  upperLetter: writer(upper(latin), 1, 780),
  ordinal: writer(withOrdinalSuffix),
  cardinalText: writer(cardinalWords, 0),
  ordinalText: writer(ordinalWords),
  hex,
  chicago: writer(repeatedLetters('*†‡§'), 1, 120),
  russianLower: writer(russian, 1, 870),
  russianUpper: writer(upper(russian), 1, 870),
  hebrew1: writer(hebrew, 1, 100),
  hebrew2: writer(repeatedLetters('אבגדהוזחטיכלמנסעפצקרשת'), 1, 100),
  arabicAlpha: writer(repeatedLetters('أبتثجحخدذرزسشصضطظعغفقكلمنهوي'), 1, 840),
  arabicAbjad: writer(repeatedLetters('أبجدهوزحطيكلمنسعفصقرشتثخذضظغ'), 1, 840),
  hindiVowels: writer(repeatedLetters(charactersFrom(0x905, 16)), 1, 75),
  hindiConsonants: writer(repeatedLetters(charactersFrom(0x915, 37)), 1, 37),
  hindiNumbers: digitsFrom(0x966),
  thaiNumbers: digitsFrom(0xe50),
  decimalFullWidth: digitsFrom(0xff10, 0),
  decimalEnclosedCircle: characterRun('①', 20),
  decimalEnclosedParen: characterRun('⑴', 20),
  decimalEnclosedFullstop: characterRun('⒈', 20),
  ideographDigital: ideographDigits,
  taiwaneseCountingThousand: ideographDigits,
  ideographTraditional: listedNames([...'甲乙丙丁戊己庚辛壬癸']),
  ideographZodiac: listedNames([...'子丑寅卯辰巳午未申酉戌亥']),
  ganada: writer(cyclicSymbols('가나다라마바사아자차카타파하')),
  chosung: writer(cyclicSymbols('ㄱㄴㄷㄹㅁㅂㅅㅇㅈㅊㅋㅌㅍㅎ')),
}

/** A list, note or page number. Unknown formats are written in decimal digits. */
export function writeNumber(number: number, format: string): string {
  if (format === 'none') return ''
  // The check for an own key keeps a format called "constructor" from finding what every object
  // inherits.
  return (
    (Object.hasOwn(NUMBER_FORMAT_WRITERS, format) && NUMBER_FORMAT_WRITERS[format]) ||
    String
  )(number)
}

/** By the name of a field's `\*` switch in lower case. With `takesCase`, "ROMAN" writes capitals. */
export const FIELD_NUMBER_FORMATS: ReadonlyMap<string, { write: Write; takesCase?: boolean }> =
  new Map(
    Object.entries({
      arabic: { write: String },
      roman: { write: writer(roman), takesCase: true },
      alphabetic: { write: writer(latin, 0, 780), takesCase: true },
      ordinal: { write: writer(withOrdinalSuffix, 1, Number.POSITIVE_INFINITY) },
      arabicdash: { write: inDashes },
      cardtext: { write: writer(cardinalWords, 0) },
      ordtext: { write: writer(ordinalWords) },
      dollartext: { write: writer(number => `${cardinalWords(number)} and 00/100`, 0) },
      hex: { write: hex },
    }),
  )
