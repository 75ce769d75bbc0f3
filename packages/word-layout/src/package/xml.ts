import { XmlElement as ParsedElement, parseXml, XmlText } from '@rgrove/parse-xml'
import { NO_PREFIXES, type Prefixes, rename, withDeclared } from './prefixes'

export type XmlElement = {
  /** With its prefix: `w:p`. */
  readonly name: string
  readonly attributes: Readonly<Partial<Record<string, string>>>
  readonly children: readonly XmlElement[]
  /** Its own text, without that of its children. */
  readonly text: string
}

/** Every accessor takes a missing element, so that paths need no checks on the way. */
export type MaybeElement = XmlElement | undefined

/** Returns elements that take the place of one. */
export type Unwrap = (element: XmlElement) => readonly XmlElement[]

/** Raw text, references, and what XML can't hold: control characters, and an "&" that stands for itself. */
const CHARACTERS =
  // biome-ignore lint/suspicious/noControlCharactersInRegex: some programs write them all the same
  /<!\[CDATA\[.*?\]\]>|&#(?:x([\da-fA-F]+)|(\d+));|&(?!(?:amp|lt|gt|quot|apos);)|[\0-\x08\v\f\x0e-\x1f\ufffe\uffff]/gs

/** Some programs refer to the two halves of an emoji, one by one. */
function readCharacter(written: string, hex?: string, decimal?: string): string {
  if (written === '&') return '&amp;'
  if (written.startsWith('<')) return written
  const code = hex ? Number.parseInt(hex, 16) : Number(decimal ?? written.charCodeAt(0))
  if (code >= 0xd800 && code < 0xe000) return String.fromCharCode(code)
  const isBreak = code === 0x0b || code === 0x0c
  if (isBreak) return '\n'
  const isControl = code < 0x20 && code !== 9 && code !== 10 && code !== 13
  return isControl || code === 0xfffe || code === 0xffff ? '' : written
}

/** Returns the root element, with Word's own prefixes. Throws for text that is not well-formed XML. */
export const firstElement = (xml: string, unwrap: Unwrap = firstAlternative): XmlElement =>
  toElement(parseXml(xml.replace(CHARACTERS, readCharacter)).root!, NO_PREFIXES, unwrap)

function toElement(
  { name, attributes, children: nodes }: ParsedElement,
  outer: Prefixes,
  unwrap: Unwrap,
): XmlElement {
  const prefixes = withDeclared(attributes, outer)
  const children: XmlElement[] = []
  let text = ''
  for (const node of nodes) {
    if (node instanceof XmlText) text += node.text
    else if (node instanceof ParsedElement)
      children.push(...unwrap(toElement(node, prefixes, unwrap)))
  }
  if (prefixes === NO_PREFIXES) return { name, attributes, children, text }
  const renamed = Object.entries(attributes).map(([own, value]) => [
    own.includes(':') ? rename(own, prefixes) : own,
    value,
  ])
  return { name: rename(name, prefixes), attributes: Object.fromEntries(renamed), children, text }
}

/** Of several ways to write the same content, the first is the one that Word reads. */
const firstAlternative: Unwrap = element =>
  element.name === 'mc:AlternateContent' ? (element.children[0]?.children ?? []) : [element]

export const child = (element: MaybeElement, name: string) =>
  element?.children.find(each => each.name === name)

export const childrenNamed = (element: MaybeElement, name: string) =>
  element?.children.filter(each => each.name === name) ?? []

export const descendants = (element: XmlElement, name: string): XmlElement[] =>
  element.children.flatMap(each => (each.name === name ? [each] : descendants(each, name)))

export const localName = (name: string) => name.slice(name.indexOf(':') + 1)

/** The `w:val` of a child, or its `m:val` in an equation. */
export function childValue(element: MaybeElement, name: string): string | undefined {
  const attributes = child(element, name)?.attributes
  return attributes?.['w:val'] ?? attributes?.['m:val']
}

/** Also reads VML's "t" and "f". */
export const toBoolean = (value: string | undefined) =>
  value === undefined ? undefined : !['0', 'false', 'off', 'f'].includes(value)

/** An on/off property; the bare element is on. */
export const onOff = (element: MaybeElement, name: string) =>
  child(element, name) && (toBoolean(childValue(element, name)) ?? true)

export function toNumber(value: string | undefined): number | undefined {
  const number = value?.trim() ? Number(value) : Number.NaN
  return Number.isFinite(number) ? number : undefined
}

const POINTS_PER_UNIT: Readonly<Partial<Record<string, number>>> = {
  pt: 1,
  pc: 12,
  pi: 12,
  in: 72,
  cm: 72 / 2.54,
  mm: 72 / 25.4,
  px: 0.75,
}

/** Reads "12pt" or "2.5cm" as points. A bare number counts in units of which `perPoint` make a point. */
export function toPoints(value: string | undefined, perPoint: number): number | undefined {
  const [, digits, unit] = /^\s*(-?[\d.]+)([a-z]*)\s*$/.exec(value ?? '') ?? []
  const number = toNumber(digits)
  if (number === undefined) return undefined
  if (!unit) return number / perPoint
  const points = POINTS_PER_UNIT[unit]
  return points && number * points
}

export const integer = (element: MaybeElement, name: string) => toNumber(element?.attributes[name])
export const twips = (element: MaybeElement, name: string) =>
  toPoints(element?.attributes[name], 20)
export const emus = (element: MaybeElement, name: string) => (integer(element, name) ?? 0) / 12_700
