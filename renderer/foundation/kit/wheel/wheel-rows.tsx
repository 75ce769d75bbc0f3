/*
 * Renders the rows of the wheel as list box options, with the header, footer and loading row as
 * plain presentation rows. The model says which rows exist and which is selected, and the list
 * shape says what each row shows. Each row passes its index on as `--row` for the styles.
 */
import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from '../../texts/translate'
import type { DetentListModel } from './list-model'
import { HEADER_ROW, type ListShape } from './list-shape'

export type RenderItem<Item> = (
  item: Item,
  state: { index: number; isSelected: boolean },
) => ReactNode

type WheelRowsProps<Item> = {
  readonly id: string
  readonly model: DetentListModel<Item>
  readonly list: ListShape<Item>
  readonly renderItem?: RenderItem<Item>
}

/** Only the rows of the model's window exist, and the selected one, which `aria-activedescendant` names. */
export function WheelRows<Item>({ id, model, list, renderItem }: WheelRowsProps<Item>) {
  const { t } = useTranslation()
  const { first, last } = model.window
  // Both ends are included, so a window from -1 to 3 gives five rows, and the initial one from 0
  // to -1 gives none.
  const inWindow = Array.from({ length: last - first + 1 }, (_, offset) => first + offset)
  // The set drops the selected row when the window already holds it, as React needs unique keys.
  const rows = [...new Set([...inWindow, model.selectedRow])]
  const usedKeys = new Set<string>()

  function itemRow(row: number, index: number) {
    // A loop can show one item twice at once. With 5 items, rows 2 and 7 both show item 2, and the
    // turns 0 and 1 keep their keys apart.
    const turn = list.loop ? `:${Math.floor(row / list.count)}` : ''
    const ownKey = `${list.keys[index]}${turn}`
    // Items may share a key, so a repeated one gets its row appended.
    const key = usedKeys.has(ownKey) ? `${ownKey}#${row}` : ownKey
    usedKeys.add(key)
    const isSelected = row === model.selectedRow
    const isDisabled = !list.isRestable(row) || undefined
    return (
      // biome-ignore lint/a11y/useFocusableInteractive: the list box keeps the focus and names its active row
      <div
        key={key}
        id={`${id}-${row}`}
        role="option"
        aria-label={list.props.getLabel || list.props.interactive ? list.labelOf(index) : undefined}
        aria-selected={isSelected}
        aria-disabled={isDisabled}
        data-selected={isSelected || undefined}
        data-disabled={isDisabled}
        data-detent-item={index}
        data-every-click=""
        {...placeOf(row)}
      >
        <div data-detent-content="">
          {renderItem?.(list.props.items[index]!, { index, isSelected }) ?? list.labelOf(index)}
        </div>
      </div>
    )
  }

  function extraRow(row: number) {
    const isLoading = row === list.loadingRow
    const isHeader = list.hasHeader && row === HEADER_ROW
    // The window may reach past the ends of the list, where there is nothing to show.
    if (!isLoading && !isHeader && row !== list.footerRow) return null
    return (
      <div key={`#${row}`} role="presentation" aria-busy={isLoading || undefined} {...placeOf(row)}>
        {isLoading ? t('common.loading') : list.props[isHeader ? 'header' : 'footer']}
      </div>
    )
  }

  return rows.map(row => {
    const index = list.itemIndexAt(row)
    return index === null ? extraRow(row) : itemRow(row, index)
  })
}

const placeOf = (row: number) => ({
  className: 'detent-row',
  'data-detent-index': row,
  style: { '--row': row } as CSSProperties,
})
