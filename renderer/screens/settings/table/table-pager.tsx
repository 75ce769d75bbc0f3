/*
 * Draws the table's footer with the row count, the page size and the buttons for leafing. It is
 * fully controlled: index and counts come in from the table, and every press only reports the
 * wanted index or size. Indexes start at 0 and are raised by one only for display.
 */
import ArrowLeftDoubleIcon from '@hugeicons/core-free-icons/ArrowLeftDoubleIcon'
import ArrowRightDoubleIcon from '@hugeicons/core-free-icons/ArrowRightDoubleIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useId } from 'react'

/**
 * Ascending, because the first entry also serves as the smallest size when deciding whether a
 * pager is needed.
 */
const PAGE_SIZES = [10, 20, 50, 100] as const

interface TablePagerProps {
  /**
   * Rows left after the search, while totalCount is the number before it.
   */
  filteredCount: number
  totalCount: number
  pageIndex: number
  /**
   * Is 0 when no row matches, not 1.
   */
  pageCount: number
  pageSize: number
  onPageChange: (pageIndex: number) => void
  onPageSizeChange: (pageSize: number) => void
}

export function TablePager({
  filteredCount,
  totalCount,
  pageIndex,
  pageCount,
  pageSize,
  onPageChange,
  onPageSizeChange,
}: TablePagerProps) {
  const { t } = useTranslation()
  const sizeLabelId = useId()
  // Goes by the total, not by the matches, so the footer doesn't vanish while a search narrows the
  // rows. Ten rows or fewer fit on one page of any size offered.
  if (totalCount <= PAGE_SIZES[0]) return null
  const last = pageCount - 1
  // A button is disabled when its target lies outside the pages or is the current one. On the
  // first of three pages, "first" (0) and "previous" (-1) are off, while "next" (1) and "last" (2)
  // work. Without pages, last is -1 and all four are off.
  const step = (label: string, target: number, icon: ReactNode) => (
    <Button
      variant="ghost"
      size="iconXs"
      aria-label={label}
      disabled={target < 0 || target > last || target === pageIndex}
      onClick={() => onPageChange(target)}
    >
      {icon}
    </Button>
  )
  // With no matches the text still reads page 1 of 1, as the page count is raised to at least 1.
  return (
    <footer className="data-table-pager">
      <span className="flex-1">
        {t('table.rowCount', { filtered: filteredCount, total: totalCount })}
      </span>
      <span id={sizeLabelId}>{t('table.rowsPerPage')}</span>
      <Select value={pageSize} onValueChange={size => size && onPageSizeChange(size)}>
        <SelectTrigger
          size="sm"
          data-quiet=""
          aria-labelledby={sizeLabelId}
          className="w-[calc(4rem*var(--ui-text-scale))]"
        >
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {PAGE_SIZES.map(size => (
            <SelectItem key={size} value={size}>
              {size}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <span className="ms-3">
        {t('common.shared.pageOf', { page: pageIndex + 1, total: Math.max(1, pageCount) })}
      </span>
      <div className="flex">
        {step(
          t('table.firstPage'),
          0,
          <HugeiconsIcon icon={ArrowLeftDoubleIcon} size={14} strokeWidth={2} aria-hidden="true" />,
        )}
        {step(t('common.shared.previousPage'), pageIndex - 1, <Glyph name="chevronLeft" />)}
        {step(t('common.shared.nextPage'), pageIndex + 1, <Glyph name="chevronRight" />)}
        {step(
          t('table.lastPage'),
          last,
          <HugeiconsIcon
            icon={ArrowRightDoubleIcon}
            size={14}
            strokeWidth={2}
            aria-hidden="true"
          />,
        )}
      </div>
    </footer>
  )
}
