/*
 * Finds the list level of a paragraph, advances the list's counters and builds the items of the
 * number that stands before the text. The paragraph's own numbering comes before that of its
 * styles. Counting changes the shared counters, so paragraphs have to be numbered once each and in
 * document order.
 */
import type { LayoutItem, RunFont } from '../model'
import { writeNumber } from '../numbers/number-formats'
import type { ReadContext } from './context'
import {
  DEEPEST_LIST_LEVEL,
  type ListDefinition,
  type ListLevel,
  nextListNumbers,
} from './numbering'
import type { Layer } from './properties'
import type { Style } from './styles'

type Numbering = Pick<Layer, 'numberingId' | 'numberingLevel'>

/** Where a paragraph stands in which list. Nothing for one in no list. */
export function findListLevel(
  own: Numbering,
  chain: readonly Style[],
  lists: ReadContext['lists'],
) {
  // The last style in the chain that names a list wins.
  const style = chain.findLast(each => each.numberingId !== undefined)
  const id = own.numberingId ?? style?.numberingId
  const list = lists.get(id ?? '')
  if (id === undefined || !list) return undefined
  const isFromStyle = own.numberingId === undefined
  // A list taken from a style uses the level that names this style, if there is one.
  const linked = isFromStyle
    ? [...list.levels].find(([, level]) => level.style === style?.id)?.[0]
    : undefined
  const index = own.numberingLevel ?? linked ?? style?.numberingLevel ?? 0
  // An index outside 0 to 8 still finds the list but has no level, so the paragraph is neither
  // counted nor given a number.
  const level = index >= 0 && index <= DEEPEST_LIST_LEVEL ? list.levels.get(index) : undefined
  return { id, list, index, level, isFromStyle }
}

/** Counts a paragraph in its list and makes its number's items. */
export function numberParagraph(
  own: Layer,
  chain: readonly Style[],
  markFont: RunFont,
  context: ReadContext,
) {
  const found = findListLevel(own, chain, context.lists)
  if (!found) return undefined
  const { id, list, index, level, isFromStyle } = found
  const text = level
    ? numberText(level, list, nextListNumbers(context.counters, id, list, index))
    : ''
  return {
    id,
    level,
    text,
    isFromStyle,
    items: level ? numberItems(text, level, { ...markFont, ...level.run }) : [],
    unsupported: list.unsupported ?? level?.unsupported,
  }
}

export function numberText(
  level: ListLevel,
  list: ListDefinition,
  numbers: readonly (number | undefined)[],
) {
  // Each placeholder is one digit counted from 1: `%1.%2` with the numbers 2 and 3 gives `2.3`. A
  // level not counted yet shows its start. A legal level writes every number in it as a decimal,
  // whatever format the other levels have.
  return level.text.replace(/%([1-9])/g, (_, digit: string) => {
    const index = Number(digit) - 1
    const { format = 'decimal', start = 0 } = list.levels.get(index) ?? {}
    return writeNumber(numbers[index] ?? start, level.legal ? 'decimal' : format)
  })
}

/**
 * The number and what follows it are marked apart in their fonts, so that later steps can tell
 * them from the paragraph's text.
 */
function numberItems(text: string, { suffix }: ListLevel, font: RunFont): LayoutItem[] {
  const number: LayoutItem = { type: 'text', text, font: { ...font, listNumber: 'number' } }
  const separator: RunFont = { ...font, listNumber: 'separator' }
  if (suffix === 'nothing') return [number]
  return [
    number,
    suffix === 'space'
      ? { type: 'text', text: ' ', font: separator }
      : { type: 'tab', font: separator },
  ]
}
