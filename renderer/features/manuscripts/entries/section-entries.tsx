import { SortableContext } from '@dnd-kit/sortable'
import { useRowsInView } from '@pages/foundation/kit/scrolling/use-rows-in-view'
import type { ManuscriptEntry } from '@shared/manuscript/records'
import { type ReactNode, useMemo, useState } from 'react'
import { entryDragId } from './entry-row'

/** Of a segment or a title. */
const ROW_HEIGHT = 48

const rowsStayPut = () => null

type EntriesProps = {
  readonly label: string
  readonly entries: readonly ManuscriptEntry[]
  /** Entries that are always rendered, such as the focused one. */
  readonly keptIds: readonly (number | undefined)[]
  readonly renderEntry: (entry: ManuscriptEntry) => ReactNode
}

/** The rows of a section. A section may have thousands: only those near the visible part are rendered. */
export function ManuscriptSectionEntries({ label, entries, keptIds, renderEntry }: EntriesProps) {
  const [focusedId, setFocusedId] = useState<number>()
  const kept = new Set([focusedId, ...keptIds])
  const { list, rows } = useRowsInView<ManuscriptEntry, HTMLUListElement>({
    items: entries,
    getKey: entryDragId,
    estimateSize: ROW_HEIGHT,
    keptIndexes: entries.flatMap(({ id }, index) => (kept.has(id) ? index : [])),
  })
  // compared as a string: each save changes an entry, and a new array would rerender all rows
  const joinedIds = entries.map(entryDragId).join(' ')
  const dragIds = useMemo(() => joinedIds.split(' '), [joinedIds])
  return (
    <SortableContext items={dragIds} strategy={rowsStayPut}>
      <ul {...list} aria-label={label}>
        {rows.map(({ key, index, item, measured }) => (
          <li
            key={key}
            {...measured}
            aria-posinset={index + 1}
            aria-setsize={entries.length}
            onFocus={() => setFocusedId(item.id)}
          >
            {renderEntry(item)}
          </li>
        ))}
      </ul>
    </SortableContext>
  )
}
