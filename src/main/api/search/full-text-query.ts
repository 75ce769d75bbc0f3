const MIN_LENGTH = 2

/** Nobody types more; a page pasted into the search field must not hold up the program. */
const MAX_TERMS = 32

const STOP_WORDS: ReadonlySet<string> = new Set(
  'a an and or the in on at to for of with by'.split(' '),
)

const TYPO_CORRECTIONS: ReadonlyMap<string, string> = new Map([
  ['tme', 'time'],
  ['teh', 'the'],
  ['adn', 'and'],
  ['taht', 'that'],
  ['recieve', 'receive'],
  ['seperate', 'separate'],
  ['occured', 'occurred'],
  ['definately', 'definitely'],
])

/** What separates words for the index, besides spaces: O'Malley is kept as "o" and "malley". */
const SEPARATORS = /[^\p{L}\p{M}\p{N}]+/gu

/** The index tells these letters apart, and many type the plain ones. No word has more than one of them. */
const ACCENTED: Readonly<Partial<Record<string, string>>> = {
  α: 'ά',
  ε: 'έ',
  η: 'ή',
  ι: 'ί',
  ο: 'ό',
  υ: 'ύ',
  ω: 'ώ',
  е: 'ё',
  ё: 'е',
}

/** A word as it was typed and, where it holds an apostrophe or hyphen, in one piece as well. */
type Term = { readonly joined: string; readonly split: string }

/**
 * The searches for whatever somebody typed, the closest first; none finds what one before it does. There
 * are none when it is too short. Every word is quoted, so that none is taken for an operator.
 */
export function buildFullTextQueries(text: string): readonly string[] {
  const terms = text
    .split(/\s+/)
    .map(readTerm)
    .filter(({ joined }) => joined !== '')
    .slice(0, MAX_TERMS)
  if (terms.map(({ joined }) => joined).join(' ').length < MIN_LENGTH) return []
  const telling = terms.filter(({ joined }) => !STOP_WORDS.has(joined.toLowerCase()))
  const typed = telling.length > 0 ? telling : terms
  // beside what was typed: "ADN" is a word in other languages
  const wordings = [typed, typed.map(correctTypo)]
  const searches = [
    // "Chapter 1" before "Chapter 10"
    `name : ^ "${terms.map(({ split }) => split).join(' ')}"`,
    // "Sam" before "same", which stands in every chapter
    allNear(typed, whole),
    ...(typed.length > 1 ? wordings.map(words => allNear(words, prefix)) : []),
    ...wordings.map(words => words.map(eitherForm).join(' OR ')),
  ]
  return [...new Set(searches)].map((search, at, all) =>
    at === 0 ? search : `(${search}) NOT (${all.slice(0, at).join(' OR ')})`,
  )
}

function readTerm(word: string): Term {
  return { joined: word.replace(SEPARATORS, ''), split: word.replace(SEPARATORS, ' ').trim() }
}

function correctTypo(term: Term): Term {
  const corrected = TYPO_CORRECTIONS.get(term.joined.toLowerCase())
  return corrected ? { joined: corrected, split: corrected } : term
}

function allNear(terms: readonly Term[], quoted: (words: string) => string): string {
  return eitherOf(
    near(terms.map(({ split }) => quoted(split))),
    near(terms.map(({ joined }) => quoted(joined))),
  )
}

/**
 * A text may lack the phrase that an apostrophe or hyphen makes of a word. The index then keeps the places that the
 * words after it have in another text: it marks wrong words, or calls the database damaged. Only AND clears them.
 *
 * @workaround better-sqlite3 12.11.1
 */
function near(words: readonly string[]): string {
  const close = `NEAR(${words.join(' ')}, 10)`
  return words.some(word => word.includes(' ')) ? `(${close} AND ${words[0]})` : close
}

function eitherForm({ joined, split }: Term): string {
  return eitherOf(...[joined, split, ...withAccent(joined.toLowerCase())].map(prefix))
}

/** Once for each letter that may have one. */
function withAccent(word: string): string[] {
  return [...word].flatMap((letter, at, letters) => {
    const other = ACCENTED[letter]
    return other ? letters.with(at, other).join('') : []
  })
}

const eitherOf = (...searches: readonly string[]) => [...new Set(searches)].join(' OR ')

const whole = (words: string) => `"${words}"`
const prefix = (words: string) => `${whole(words)}*`
