import { debouncedStoredAtom } from '@pages/foundation/preferences/debounced-stored-atom'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom } from 'jotai'
import type { TimelineView } from '../layout/timeline-scale'

function createAtoms(projectId: number) {
  const zoom = debouncedStoredAtom(`chronology-zoom:project:${projectId}`, 1)
  const start = debouncedStoredAtom(`chronology-offset:project:${projectId}`, 0)
  return {
    view: atom(
      (get): TimelineView => ({ zoom: get(zoom), start: get(start) }),
      (_get, set, view: TimelineView) => {
        set(zoom, view.zoom)
        set(start, view.start)
      },
    ),
    /** The years of an empty timeline are not those of its first date, which would be out of view. */
    emptyView: atom<TimelineView>({ zoom: 1, start: 0 }),
    conceptRows: storedAtom<readonly number[]>(`chronology-concept-rows:project:${projectId}`, []),
  }
}

const byProject = new Map<number, ReturnType<typeof createAtoms>>()

/** What this computer remembers of a project's chronology. */
export function chronologyAtoms(projectId: number) {
  const atoms = byProject.get(projectId) ?? createAtoms(projectId)
  byProject.set(projectId, atoms)
  return atoms
}
