import { type ProjectPlacement, planProjectPlacement } from '@shared/library/library-placement'
import { type ChangeList, useListChange } from './change-active-list'

const withBookPlaced =
  (placement: ProjectPlacement): ChangeList =>
  projects =>
    planProjectPlacement(projects, placement)?.map(project =>
      project.id === placement.projectId ? { ...project, shelf_gap_before: 0 } : project,
    ) ?? projects

/** Sets a book on a shelf; `placeProject` returns the library as it is afterwards. */
export function usePlaceProject() {
  const { start, isPending } = useListChange({
    kind: 'place',
    expected: withBookPlaced,
    send: (placement: ProjectPlacement) => window.api.placeProject(placement),
  })
  return { placeProject: start, isPending }
}
