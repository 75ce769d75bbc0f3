/**
 * Spells numbers as English words and gives digits their ordinal suffix. cardinalWords recurses on
 * the parts of a number, and ordinalWords rewrites only the last word of what it returns.
 */
const SMALL = `zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen
  fifteen sixteen seventeen eighteen nineteen`.split(/\s+/)
const TENS = 'twenty thirty forty fifty sixty seventy eighty ninety'.split(' ')

const IRREGULAR_ORDINALS: Readonly<Partial<Record<string, string>>> = {
  one: 'first',
  two: 'second',
  three: 'third',
  five: 'fifth',
  eight: 'eighth',
  nine: 'ninth',
  twelve: 'twelfth',
}

/** For numbers below a million. */
export function cardinalWords(number: number): string {
  if (number < 20) return SMALL[number]!
  const [unit, name] =
    number < 100 ? [10, ''] : number < 1000 ? [100, 'hundred'] : [1000, 'thousand']
  const count = Math.floor(number / unit)
  // The count may itself take several words: 342,015 gives "three hundred forty-two thousand
  // fifteen".
  const head = name ? `${cardinalWords(count)} ${name}` : TENS[count - 2]!
  const rest = number % unit
  return rest === 0 ? head : `${head}${name ? ' ' : '-'}${cardinalWords(rest)}`
}

/**
 * "twenty-one" ends in "first", since the match stops at the hyphen; "twenty" becomes "twentieth".
 */
export const ordinalWords = (number: number) =>
  cardinalWords(number).replace(
    /[a-z]+$/,
    word => IRREGULAR_ORDINALS[word] ?? `${word.replace(/y$/, 'ie')}th`,
  )

export function withOrdinalSuffix(number: number): string {
  // Tested on the tens digit, so 112 gets "th" where 102 gets "nd".
  const isTeen = Math.floor(number / 10) % 10 === 1
  return `${number}${(!isTeen && ['th', 'st', 'nd', 'rd'][number % 10]) || 'th'}`
}
