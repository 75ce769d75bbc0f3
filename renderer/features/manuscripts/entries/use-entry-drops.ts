import { type DragEndEvent, type DragMoveEvent, useDndMonitor } from '@dnd-kit/core'
import {
  type EntryPlace,
  planManuscriptEntryMove,
} from '@pages/foundation/data/manuscripts/entry-order'
import {
  useCreateManuscriptEntry,
  useReorderManuscriptEntries,
} from '@pages/foundation/data/manuscripts/manuscript-entries'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useCallback, useState } from 'react'
import { ENTRY_DRAG, entryPlaceOf } from './entry-drops'

/**
 * Handles drops into the list. `beside` is the row next to the current drop position. `movedId` is the entry that was
 * moved last: in another section it gets a new row, which takes the focus.
 */
export function useEntryDrops(manuscript: ManuscriptDetail) {
  const [beside, setBeside] = useState<EntryPlace['placement']>()
  const [movedId, setMovedId] = useState<number>()
  const { mutate: create } = useCreateManuscriptEntry(manuscript.id)
  const { mutate: reorder } = useReorderManuscriptEntries(manuscript.id)
  const follow = ({ collisions }: DragMoveEvent) => {
    const next = entryPlaceOf(collisions)?.placement
    if (next?.entryId !== beside?.entryId || next?.side !== beside?.side) setBeside(next)
  }
  const drop = ({ active, collisions }: DragEndEvent) => {
    setBeside(undefined)
    const place = entryPlaceOf(collisions)
    const { type, entryId, name } = active.data.current ?? {}
    if (!place) return
    if (type === ENTRY_DRAG) {
      const order = planManuscriptEntryMove(manuscript, entryId, place)
      if (!order) return
      setMovedId(entryId)
      reorder({ order, movedId: entryId }, { onError: reportFailure })
      return
    }
    const segmentId = Number(/\d+$/.exec(String(active.id))?.[0])
    create(
      {
        entry_type: 'segment',
        segment_id: segmentId,
        title: name,
        section_id: place.sectionId,
        placement: place.placement,
      },
      { onError: reportFailure },
    )
  }
  useDndMonitor({
    onDragMove: follow,
    onDragOver: follow,
    onDragEnd: drop,
    onDragCancel: () => setBeside(undefined),
  })
  const forgetMoved = useCallback(() => setMovedId(undefined), [])
  return { beside, movedId, forgetMoved }
}
