import { useConceptOptions } from '@pages/foundation/concepts/concept-options'
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useAtom } from 'jotai'
import { useMemo } from 'react'
import { conceptRowsAtom } from './view/view-preferences'

/** The concepts that have rows of their own. One in the trash keeps its place for a restore. */
export function useConceptRows(projectId: number) {
  const surface = useSurface('background')
  const all = useConceptOptions(useConcepts(projectId).data, surface)
  const [storedIds, setIds] = useAtom(conceptRowsAtom)
  const rows = useMemo(() => {
    const shown = storedIds.flatMap(id => all.find(option => option.value === String(id)) ?? [])
    return {
      shown,
      ids: shown.map(option => Number(option.value)),
    }
  }, [all, storedIds])
  return {
    ...rows,
    all,
    add: (id: number) => setIds([...storedIds, id]),
    remove: (id: number) => setIds(storedIds.filter(other => other !== id)),
  }
}
