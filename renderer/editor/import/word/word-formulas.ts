/*
 * Turns the elements of an Office formula into pieces of text on one line. readFormulaPart picks a
 * writer by element name; the writer fetches its arguments and hands their children to the
 * caller's read, which has to call readFormulaPart again for nested parts. Writers pass pieces on
 * rather than plain strings, so formatting marks survive. inAlphabet is a separate step that swaps
 * Latin letters for those of a mathematical alphabet.
 */
import {
  child,
  childrenNamed,
  childValue,
  toBoolean,
  type XmlElement,
} from '@word-layout/package/xml'
import { type Pieces, textOf, words } from './pieces'

type Read = (element: XmlElement) => Pieces
type Writer = (part: XmlElement, read: Read) => Pieces

/**
 * A base character together with its combining marks, so an accented letter counts as one
 * character and is rewritten as a whole.
 */
const CHARACTER = /\P{M}\p{M}*/gsu

const ROOTS: Readonly<Partial<Record<string, string>>> = { 3: '∛', 4: '∜' }
const OVERLINE = '\u0305'
const UNDERLINE = '\u0332'

/** The code points of "A" and "a" in each mathematical alphabet, and the letters that Unicode has elsewhere. */
const ALPHABETS: Readonly<Partial<Record<string, readonly [number, string]>>> = {
  'double-struck': [0x1d538, 'ℂℍℕℙℚℝℤ'],
  script: [0x1d49c, 'ℬℰℱℋℐℒℳℛℯℊℴ'],
  fraktur: [0x1d504, 'ℭℌℑℜℨ'],
}

/** Parts that need no brackets beside a sign such as "/". */
const CLOSED_PARTS = ['m:d', 'm:sSup', 'm:sSub', 'm:sSubSup', 'm:rad', 'm:acc', 'm:bar']

/**
 * The properties element is named after its part: those of m:f are in m:fPr.
 */
const propertyOf = (part: XmlElement, name: string) =>
  childValue(child(part, `${part.name}Pr`), name)

const readAll = (part: XmlElement, read: Read, name = 'm:e') =>
  childrenNamed(part, name).flatMap(argument => argument.children.flatMap(read))

const inBrackets = (pieces: Pieces) => [...words('('), ...pieces, ...words(')')]

const rewriteWords = (pieces: Pieces, rewrite: (character: string) => string): Pieces =>
  pieces.map(piece => ({ ...piece, text: piece.text.replace(CHARACTER, rewrite) }))

/** An operand needs brackets when the formula is written on one line: (a+b)/2. */
function operand(part: XmlElement, read: Read, name = 'm:e'): Pieces {
  const pieces = readAll(part, read, name)
  const text = textOf(pieces)
  // Property elements show nothing, and counting them would make a single construct look like two
  // parts.
  const parts =
    childrenNamed(part, name)[0]?.children.filter(each => !each.name.endsWith('Pr')) ?? []
  // Plain letters and digits such as 2c stay bare, as does a lone sign such as ∞, while n+1 gets
  // brackets. Empty text matches the first pattern too, so an empty argument never becomes "()".
  const isClosed =
    /^[\p{L}\p{N}\p{M}.,'′″]*$/u.test(text) ||
    text.match(CHARACTER)?.length === 1 ||
    (parts.length === 1 && CLOSED_PARTS.includes(parts[0]!.name))
  return isClosed ? pieces : inBrackets(pieces)
}

/** An index, a power or a limit, with the sign before it; nothing for an empty one. */
function script(part: XmlElement, read: Read, name: string, sign: string): Pieces {
  const pieces = operand(part, read, name)
  return textOf(pieces) ? [...words(sign), ...pieces] : []
}

const scripts: Writer = (part, read) => [
  ...script(part, read, 'm:sub', '_'),
  ...script(part, read, 'm:sup', '^'),
]
const withScripts: Writer = (part, read) => [...operand(part, read), ...scripts(part, read)]

function writeRoot(part: XmlElement, read: Read): Pieces {
  const degree = readAll(part, read, 'm:deg')
  const root = ROOTS[textOf(degree)]
  // A degree of 3 or 4 has a sign of its own. Another one, such as n, goes before √ with the
  // superscript tag outside its own marks; an empty degree leaves just √.
  const sign = root
    ? words(root)
    : [...degree.map(piece => ({ ...piece, marks: `<sup>${piece.marks}` })), ...words('√')]
  return [...sign, ...operand(part, read)]
}

function writeAccent(part: XmlElement, read: Read): Pieces {
  const base = readAll(part, read)
  const isLetter = textOf(base).match(CHARACTER)?.length === 1
  // A combining accent attaches to the character before it, so it has to follow the base; for AB
  // it comes after the closing bracket.
  return [...(isLetter ? base : inBrackets(base)), ...words(propertyOf(part, 'm:chr') ?? '\u0302')]
}

function writeLargeOperator(part: XmlElement, read: Read): Pieces {
  const limits = scripts(part, read)
  // The space keeps the last limit apart from what follows, as in ∑_(i=1)^n x; without limits, ∫x
  // needs none.
  const space = limits.length > 0 ? words(' ') : []
  return [...words(propertyOf(part, 'm:chr') ?? '∫'), ...limits, ...space, ...readAll(part, read)]
}

function writeFunction(part: XmlElement, read: Read): Pieces {
  // Compares the first bracket construct with the first child, so no space is written if the
  // argument opens with brackets. An argument without children gives undefined on both sides and
  // also gets none.
  const isInBrackets = child(child(part, 'm:e'), 'm:d') === child(part, 'm:e')?.children[0]
  return [
    ...readAll(part, read, 'm:fName'),
    ...(isInBrackets ? [] : words(' ')),
    ...readAll(part, read),
  ]
}

const join = (parts: readonly Pieces[], sign: string) =>
  parts.flatMap((pieces, at) => (at > 0 ? [...words(sign), ...pieces] : pieces))

/**
 * A matrix row has a writer of its own and is passed to read whole, while an argument is only a
 * container whose children are read. Rows "1, 0" and "0, 1" thus become "1, 0; 0, 1".
 */
const joinAll = (part: XmlElement, read: Read, name: string, sign: string) =>
  join(
    childrenNamed(part, name).map(each =>
      each.name === 'm:mr' ? read(each) : each.children.flatMap(read),
    ),
    sign,
  )

/** Writes the parts of a formula on one line, much as Word does. */
const WRITERS: Readonly<Partial<Record<string, Writer>>> = {
  'm:f': (part, read) => [
    ...operand(part, read, 'm:num'),
    ...words(propertyOf(part, 'm:type') === 'noBar' ? '¦' : '/'),
    ...operand(part, read, 'm:den'),
  ],
  'm:sSup': withScripts,
  'm:sSub': withScripts,
  'm:sSubSup': withScripts,
  'm:sPre': (part, read) => [...inBrackets(scripts(part, read)), ...operand(part, read)],
  'm:limLow': (part, read) => [...operand(part, read), ...script(part, read, 'm:lim', '_')],
  'm:limUpp': (part, read) => [...operand(part, read), ...script(part, read, 'm:lim', '^')],
  'm:rad': writeRoot,
  'm:nary': writeLargeOperator,
  'm:func': writeFunction,
  'm:d': (part, read) => [
    ...words(propertyOf(part, 'm:begChr') ?? '('),
    ...joinAll(part, read, 'm:e', propertyOf(part, 'm:sepChr') ?? '|'),
    ...words(propertyOf(part, 'm:endChr') ?? ')'),
  ],
  'm:acc': writeAccent,
  'm:bar': (part, read) => {
    const line = propertyOf(part, 'm:pos') === 'top' ? OVERLINE : UNDERLINE
    // A combining line covers one character, so it is repeated after each: AB gets two.
    return rewriteWords(readAll(part, read), sign => sign + line)
  },
  'm:groupChr': (part, read) => [
    ...words(propertyOf(part, 'm:chr') ?? '⏟'),
    ...operand(part, read),
  ],
  'm:mr': (part, read) => joinAll(part, read, 'm:e', ', '),
  'm:m': (part, read) => joinAll(part, read, 'm:mr', '; '),
  // there, the sign only aligns the lines
  'm:eqArr': (part, read) =>
    rewriteWords(joinAll(part, read, 'm:e', '; '), sign => (sign === '&' ? '' : sign)),
  'm:phant': (part, read) =>
    toBoolean(propertyOf(part, 'm:show')) === false ? [] : readAll(part, read),
}

/** Returns nothing for what only holds parts of a formula. `read` reads what a part holds. */
export const readFormulaPart = (part: XmlElement, read: Read) => WRITERS[part.name]?.(part, read)

/** Some letters of formulas have alphabets of their own, such as that of ℝ. */
export function inAlphabet(pieces: Pieces, name = ''): Pieces {
  const alphabet = ALPHABETS[name]
  if (!alphabet) return pieces
  const [start, earlier] = alphabet
  return rewriteWords(pieces, letter => {
    // Digits, signs and letters with combining marks stay as they are.
    if (!/^[a-z]$/i.test(letter)) return letter
    // Small letters follow the 26 capitals. For "g" this is 0x67 - (0x61 - 26) = 32, and in
    // fraktur 0x1d504 + 32 is 𝔤.
    const at = letter.charCodeAt(0) - (letter < 'a' ? 0x41 : 0x61 - 26)
    // Compatibility normalization turns ℝ back into R, so the list needs no keys. It has to be
    // tried first, because Unicode leaves the computed places of these letters unassigned.
    const known = [...earlier].find(sign => sign.normalize('NFKC') === letter)
    return known ?? String.fromCodePoint(start + at)
  })
}
