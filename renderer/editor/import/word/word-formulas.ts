type Part = {
  readonly name: string
  /** Its words as runs of ordinary text. */
  xml: string
  readonly parts: Part[]
  /** What its properties say. */
  readonly values: Map<string, string>
}

const TAG = /<(\/?)m:(\w+)((?:[^<>"/]|"[^"]*")*)(\/?)>/g
const VALUE = / m:val="([^"]*)"/

const CHARACTER = /&#?\w+;|\P{M}\p{M}*/gsu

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
const CLOSED_PARTS = ['d', 'sSup', 'sSub', 'sSubSup', 'rad', 'acc', 'bar']

const words = (text: string) => (text ? `<w:r><w:t xml:space="preserve">${text}</w:t></w:r>` : '')

const textOf = (xml: string) => xml.replace(/<[^<>]*>/g, '')

const partsNamed = ({ parts }: Part, name: string) => parts.filter(part => part.name === name)

const xmlOf = (part: Part, name = 'e') =>
  partsNamed(part, name)
    .map(({ xml }) => xml)
    .join('')

const inBrackets = (xml: string) => words('(') + xml + words(')')

const rewriteWords = (xml: string, rewrite: (character: string) => string) =>
  xml.replace(
    /(<w:t(?: [^<>]*)?>)([^<]*)/g,
    (_, tag, text) => tag + text.replace(CHARACTER, rewrite),
  )

/** An operand needs brackets when the formula is written on one line: (a+b)/2. */
function operand(part: Part, name = 'e'): string {
  const [argument] = partsNamed(part, name)
  if (!argument) return ''
  const { xml, parts } = argument
  const text = textOf(xml)
  const isClosed =
    /^[\p{L}\p{N}\p{M}.,'′″]*$/u.test(text) ||
    text.match(CHARACTER)?.length === 1 ||
    (parts.length === 1 && CLOSED_PARTS.includes(parts[0]!.name))
  return isClosed ? xml : inBrackets(xml)
}

/** An index, a power or a limit, with the sign before it; nothing for an empty one. */
function script(part: Part, name: string, sign: string): string {
  const xml = operand(part, name)
  return textOf(xml) && words(sign) + xml
}

const scripts = (part: Part) => script(part, 'sub', '_') + script(part, 'sup', '^')

function writeRoot(part: Part): string {
  const degree = xmlOf(part, 'deg')
  const root = ROOTS[textOf(degree)]
  if (root) return words(root) + operand(part)
  const raised = '<w:r><w:rPr><w:vertAlign w:val="superscript"/></w:rPr>'
  return degree.replaceAll('<w:r>', raised) + words('√') + operand(part)
}

function writeAccent(part: Part): string {
  const base = xmlOf(part)
  const isLetter = textOf(base).match(CHARACTER)?.length === 1
  return (isLetter ? base : inBrackets(base)) + words(part.values.get('chr') ?? '\u0302')
}

function writeLargeOperator(part: Part): string {
  const limits = scripts(part)
  return words(part.values.get('chr') ?? '∫') + limits + (limits && words(' ')) + xmlOf(part)
}

function writeFunction(part: Part): string {
  const isInBrackets = partsNamed(part, 'e')[0]?.parts[0]?.name === 'd'
  return xmlOf(part, 'fName') + (isInBrackets ? '' : words(' ')) + xmlOf(part)
}

const join = (parts: readonly Part[], sign: string) => parts.map(({ xml }) => xml).join(words(sign))

function writeLetters({ xml, values }: Part): string {
  const alphabet = ALPHABETS[values.get('scr') ?? '']
  if (!alphabet) return `<w:r>${xml}</w:r>`
  const [start, earlier] = alphabet
  const letters = rewriteWords(xml, letter => {
    if (!/^[a-z]$/i.test(letter)) return letter
    const at = letter.charCodeAt(0) - (letter < 'a' ? 0x41 : 0x61 - 26)
    const known = [...earlier].find(sign => sign.normalize('NFKC') === letter)
    return known ?? String.fromCodePoint(start + at)
  })
  return `<w:r>${letters}</w:r>`
}

/** Writes the parts of a formula on one line, much as Word does. */
const WRITERS: Readonly<Partial<Record<string, (part: Part) => string>>> = {
  r: writeLetters,
  t: ({ xml }) => `<w:t xml:space="preserve">${xml}</w:t>`,
  f: part =>
    operand(part, 'num') +
    words(part.values.get('type') === 'noBar' ? '¦' : '/') +
    operand(part, 'den'),
  sSup: part => operand(part) + scripts(part),
  sSub: part => operand(part) + scripts(part),
  sSubSup: part => operand(part) + scripts(part),
  sPre: part => inBrackets(scripts(part)) + operand(part),
  limLow: part => operand(part) + script(part, 'lim', '_'),
  limUpp: part => operand(part) + script(part, 'lim', '^'),
  rad: writeRoot,
  nary: writeLargeOperator,
  func: writeFunction,
  d: part =>
    words(part.values.get('begChr') ?? '(') +
    join(partsNamed(part, 'e'), part.values.get('sepChr') ?? '|') +
    words(part.values.get('endChr') ?? ')'),
  acc: writeAccent,
  bar: part =>
    rewriteWords(
      xmlOf(part),
      sign => sign + (part.values.get('pos') === 'top' ? OVERLINE : UNDERLINE),
    ),
  groupChr: part => words(part.values.get('chr') ?? '⏟') + operand(part),
  mr: part => join(partsNamed(part, 'e'), ', '),
  m: part => join(partsNamed(part, 'mr'), '; '),
  // there, the sign only aligns the lines
  eqArr: part => join(partsNamed(part, 'e'), '; ').replaceAll('&amp;', ''),
  phant: part => (/^(0|false|off)$/.test(part.values.get('show') ?? '') ? '' : xmlOf(part)),
}

const newPart = (name: string): Part => ({ name, xml: '', parts: [], values: new Map() })

/**
 * Writes the formulas of a Word file as ordinary text: Mammoth drops them.
 * @workaround mammoth 1.13.0
 */
export function writeFormulas(xml: string): string {
  const open = [newPart('')]
  let end = 0
  for (const {
    0: tag,
    1: slash,
    2: name = '',
    3: attributes = '',
    4: isEmpty,
    index,
  } of xml.matchAll(TAG)) {
    open.at(-1)!.xml += xml.slice(end, index)
    end = index + tag.length
    if (!slash) {
      open.push(newPart(name))
      open.at(-2)!.values.set(name, VALUE.exec(attributes)?.[1] ?? '')
    }
    if (slash || isEmpty) closePart(open)
  }
  return open[0]!.xml + xml.slice(end)
}

function closePart(open: Part[]): void {
  const part = open.pop()!
  const parent = open.at(-1)!
  if (part.name.endsWith('Pr')) {
    for (const [name, value] of part.values) parent.values.set(name, value)
    return
  }
  part.xml = WRITERS[part.name]?.(part) ?? part.xml
  parent.parts.push(part)
  parent.xml += part.xml
}
