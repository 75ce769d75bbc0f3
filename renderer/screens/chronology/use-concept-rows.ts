import { buildConceptComboboxOptions } from '@pages/foundation/concepts/concept-options'
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useAtom } from 'jotai'
import { useMemo } from 'react'
import { chronologyAtoms } from './view/view-preferences'

/** The concepts that have rows of their own. One in the trash keeps its place for a restore. */
export function useConceptRows(projectId: number) {
  const concepts = useConcepts(projectId).data
  const surface = useSurface('background')
  const [storedIds, setIds] = useAtom(chronologyAtoms(projectId).conceptRows)
  const rows = useMemo(() => {
    const all = buildConceptComboboxOptions(concepts ?? [], surface)
    const shown = storedIds.flatMap(id => all.find(option => option.value === String(id)) ?? [])
    return {
      all,
      shown,
      ids: shown.map(option => Number(option.value)),
    }
  }, [concepts, surface, storedIds])
  return {
    ...rows,
    add: (id: number) => setIds([...storedIds, id]),
    remove: (id: number) => setIds(storedIds.filter(other => other !== id)),
  }
}
