import { modulo } from '@shared/utils/modulo'
import type { ReactNode } from 'react'
import type { DetentFeel } from './engine/engine-options'

export type ItemKey = string | number

export type DetentListProps<Item> = DetentFeel & {
  readonly items: readonly Item[]
  /** Without it a text or number is its own key, and any other item is keyed by its index. */
  readonly getKey?: (item: Item, index: number) => ItemKey
  readonly getLabel?: (item: Item, index: number) => string
  readonly isDisabled?: (item: Item, index: number) => boolean
  /** Compared by key. */
  readonly value?: Item
  readonly defaultValue?: Item
  readonly itemSize?: number
  readonly visibleCount?: number
  /** An endless wheel has no header, footer or loading row. */
  readonly loop?: boolean
  readonly header?: ReactNode
  readonly footer?: ReactNode
  readonly loading?: boolean
  /** Rows rendered beyond the view on each side. */
  readonly overscan?: number
  readonly dir?: 'ltr' | 'rtl'
  /** Rows hold controls of their own; all but the centered row are inert. */
  readonly interactive?: boolean
  /** "tick" also reports every item that the writer drags or scrolls past. */
  readonly changeOn?: 'rest' | 'tick'
  /** Whether a new `value` is scrolled to or jumped to. */
  readonly animate?: boolean
  readonly endReachedThreshold?: number
  readonly onChange?: (item: Item, index: number) => void
  readonly onTick?: (index: number, velocity: number) => void
  readonly onSettle?: (item: Item, index: number) => void
  readonly onHeaderRest?: () => void
  readonly onFooterRest?: () => void
  readonly onEndReached?: () => void
  readonly onScrollProgress?: (offsetInRows: number) => void
  readonly onSpinStart?: () => void
  readonly onSpinEnd?: () => void
}

export const HEADER_ROW = -1

/**
 * What follows from the props. Rows have virtual indices: in a loop row r shows item r mod count;
 * otherwise the header is row -1, and the loading row and the footer follow the items.
 */
export function deriveListShape<Item>(props: DetentListProps<Item>, keys: readonly ItemKey[]) {
  const { items, loop = false } = props
  const count = items.length
  const hasHeader = !loop && props.header !== undefined
  const loadingRow = !loop && props.loading ? count : null
  const footerRow = !loop && props.footer !== undefined ? count + (props.loading ? 1 : 0) : null

  const itemIndexAt = (row: number): number | null => {
    const index = loop ? modulo(row, count) : row
    return index >= 0 && index < count ? index : null
  }
  const isRestable = (row: number) => {
    const index = itemIndexAt(row)
    if (index === null) return row === footerRow || (hasHeader && row === HEADER_ROW)
    return !props.isDisabled?.(items[index]!, index)
  }
  return {
    props,
    keys,
    count,
    loop,
    hasHeader,
    loadingRow,
    footerRow,
    min: hasHeader ? HEADER_ROW : 0,
    max: footerRow ?? count - 1,
    itemSize: Math.max(1, props.itemSize ?? 36),
    visibleCount: Math.max(1, Math.round(props.visibleCount ?? 5)),
    isVertical: props.orientation !== 'horizontal',
    valueKey: keyOfValue(props.value, props),
    itemIndexAt,
    isRestable,
    labelOf: (index: number) => props.getLabel?.(items[index]!, index) ?? String(items[index]),
  }
}

export type ListShape<Item> = ReturnType<typeof deriveListShape<Item>>

type Keyed<Item> = Pick<DetentListProps<Item>, 'items' | 'getKey'>

export function keyOf<Item>(item: Item, index: number, getKey: Keyed<Item>['getKey']): ItemKey {
  if (getKey) return getKey(item, index)
  return typeof item === 'string' || typeof item === 'number' ? item : index
}

export const keyOfValue = <Item>(value: Item | undefined, { items, getKey }: Keyed<Item>) =>
  value === undefined ? undefined : keyOf(value, items.indexOf(value), getKey)
