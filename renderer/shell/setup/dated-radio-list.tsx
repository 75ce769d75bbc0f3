/*
 * Draws dated items as one group of radio buttons, newest first. The chosen item lives with the
 * caller: a click reports the item through onChoose, and the mark moves when it comes back as
 * chosen. Items are matched by path rather than by identity, so a refetched copy of the chosen
 * item stays marked.
 */
import { formatDateTime } from '@pages/foundation/format/dates'
import { useEffect, useRef } from 'react'

type Dated = {
  /**
   * Serves as React key, input value and mark of the choice, so it must be unique within a list.
   */
  readonly path: string
  readonly timestamp: number
  readonly books?: readonly string[]
}

type DatedRadioListProps<Item> = {
  readonly label: string
  readonly items: readonly Item[]
  readonly chosen: Item | null
  readonly onChoose: (item: Item) => void
  /** The line below the date and the books. */
  readonly describe: (item: Item) => string
}

/** The newest first. It takes the focus from the button that has made room for it. */
export function DatedRadioList<Item extends Dated>({
  label,
  items,
  chosen,
  onChoose,
  describe,
}: DatedRadioListProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
  // Runs once after mounting, when the inputs stand in sorted order, so the first one found is the
  // newest. Focus alone chooses nothing.
  useEffect(() => list.current?.querySelector('input')?.focus(), [])
  return (
    <div ref={list} role="radiogroup" aria-label={label} className="-mx-2 max-h-40 overflow-y-auto">
      {items
        .toSorted((a, b) => b.timestamp - a.timestamp)
        .map(item => (
          <label
            key={item.path}
            className="flex items-start gap-2 rounded-sm px-2 py-1 hover:bg-(--wash)"
          >
            <input
              type="radio"
              name={label}
              value={item.path}
              checked={item.path === chosen?.path}
              onChange={() => onChoose(item)}
              className="mt-1 accent-primary"
            />
            <span className="min-w-0">
              {formatDateTime(item.timestamp)}
              {item.books && item.books.length > 0 && (
                <span className="block truncate" title={item.books.join(', ')}>
                  {item.books.join(', ')}
                </span>
              )}
              <span className="block truncate text-xs text-muted-foreground">{describe(item)}</span>
            </span>
          </label>
        ))}
    </div>
  )
}
