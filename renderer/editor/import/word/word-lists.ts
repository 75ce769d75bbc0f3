import { child, childValue, type MaybeElement, toNumber } from '@word-layout/package/xml'
import { findListLevel, numberText } from '@word-layout/read/list-number'
import {
  type ListCounters,
  type ListDefinition,
  type ListLevel,
  nextListNumbers,
} from '@word-layout/read/numbering'
import type { StyleSheet } from '@word-layout/read/styles'
import { isSpeechDash } from '../speech-dash'
import type { TextStyle } from './word-styles'

export type Lists = {
  readonly lists: ReadonlyMap<string, ListDefinition>
  readonly counters: ListCounters
  readonly isStory: boolean
}

/** The number of a paragraph, or its bullet. */
export type ListItem = {
  readonly level: number
  /** The `type` of an `ol`; empty for a bullet. */
  readonly type: string
  readonly number: number
  /** As it is shown: "Chapter 1". */
  readonly text: string
  /** Shows nothing before the paragraph. */
  readonly isSilent: boolean
  /** A bullet without a sign: other programs store further paragraphs of an item so. */
  readonly isFurther: boolean
  /** A dash that begins a speech: Word makes a list of it. */
  readonly isSpeech: boolean
}

/** By Word's name for a number format. Others, such as "01.", become plain numbers. */
const LIST_TYPES = new Map([
  ['bullet', ''],
  ['lowerLetter', 'a'],
  ['upperLetter', 'A'],
  ['lowerRoman', 'i'],
  ['upperRoman', 'I'],
])

const isSilent = ({ format, text }: ListLevel) => format === 'none' && /^(?:\s|%\d)*$/.test(text)

/** \uf020 is the space of the font Symbol. */
const isFurther = ({ format, text }: ListLevel) => format === 'bullet' && /^[\s\uf020]*$/.test(text)

/** Counts a paragraph in its list. Nothing for one in no list. */
export function readListItem(
  properties: MaybeElement,
  { chain }: TextStyle,
  { lists, counters, isStory }: Lists,
): ListItem | undefined {
  const own = child(properties, 'w:numPr')
  const numbering = {
    numberingId: childValue(own, 'w:numId'),
    numberingLevel: toNumber(childValue(own, 'w:ilvl')),
  }
  const found = findListLevel(numbering, chain, lists)
  if (!found?.level) return undefined
  const { id, list, index, level } = found
  const isBullet = level.format === 'bullet'
  const isSpeech = isBullet && index === 0 && isSpeechDash(level.text, isStory)
  const numbers = isBullet ? [] : nextListNumbers(counters, id, list, index)
  return {
    level: index,
    type: LIST_TYPES.get(level.format) ?? '1',
    number: numbers[index] ?? 1,
    text: isBullet && !isSpeech ? '' : numberText(level, list, numbers),
    isSilent: isSilent(level),
    isFurther: isFurther(level),
    isSpeech,
  }
}

/** A level may name the style whose paragraphs it numbers, without the style naming the list. */
export function withLinkedLists(sheet: StyleSheet, lists: Lists['lists']): StyleSheet {
  const linked = new Map(
    [...lists].flatMap(([id, { levels }]) => [...levels.values()].map(({ style }) => [style, id])),
  )
  const styles = [...sheet.byId].map(
    ([id, style]) => [id, { ...style, numberingId: style.numberingId ?? linked.get(id) }] as const,
  )
  return { ...sheet, byId: new Map(styles) }
}
