import { useProjects } from '@pages/foundation/data/projects/projects'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { atom, useAtom } from 'jotai'

export const PANEL_ID = 'manuscript-panel'
export const PANEL_TOGGLE_ID = 'manuscript-panel-toggle'

export type PanelMode = 'closed' | 'peek' | 'pinned'

const isPinnedAtom = storedAtom('manuscriptPanelPinned', false)
const isPeekingAtom = atom(false)

/** Pinned, the panel stands beside the page; peeking, it floats over it for as long as it is used. */
export function useManuscriptPanelMode() {
  const project = useProjects(useOpenProjectId()).data?.projects
  const isZen = useIsZenShown()
  const [isPinned, setPinned] = useAtom(isPinnedAtom)
  const [isPeeking, setPeeking] = useAtom(isPeekingAtom)
  const isEnabled =
    !isZen && project !== undefined && isFeatureEnabled(project.feature_flags, 'manuscript')
  const openMode = isPinned ? 'pinned' : isPeeking ? 'peek' : 'closed'
  return {
    isEnabled,
    mode: isEnabled ? openMode : 'closed',
    setPeeking,
    toggle: () => {
      setPeeking(false)
      setPinned(!isPinned)
    },
  } as const
}
