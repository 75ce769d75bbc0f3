/*
 * Changes the gaps before books, either in the cached list alone or there and in storage.
 */
import { useQueryClient } from '@tanstack/react-query'
import { type ChangeList, changeActiveList, useListChange } from './change-active-list'

export type ShelfGap = { readonly projectId: number; readonly gapBefore: number }

const withGaps =
  (gaps: readonly ShelfGap[]): ChangeList =>
  projects => {
    // Books that are not named keep their gap; a new gap of 0 counts, because `??` passes over
    // only null and undefined.
    const gapBefore = new Map(gaps.map(gap => [gap.projectId, gap.gapBefore]))
    return projects.map(project => ({
      ...project,
      shelf_gap_before: gapBefore.get(project.id) ?? project.shelf_gap_before,
    }))
  }

/** The empty space that the writer leaves before books. */
export function useShelfGaps() {
  const client = useQueryClient()
  const { start: saveGaps } = useListChange({
    kind: 'gaps',
    expected: withGaps,
    send: (gaps: readonly ShelfGap[]) => window.api.setShelfGaps(gaps),
  })
  // Sends nothing, so a preview lasts only until the list is next replaced, unless `saveGaps`
  // follows.
  const previewGaps = (gaps: readonly ShelfGap[]) => {
    changeActiveList(client, withGaps(gaps))
  }
  return { previewGaps, saveGaps }
}
