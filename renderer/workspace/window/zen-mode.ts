import { zenModeAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { useOpenProjectId } from '../open-project'

/** Whether zen mode shows. It is set for a project, but only segments have the button to end it. */
export function useIsZenShown(): boolean {
  const isWanted = useAtomValue(zenModeAtomFamily(useOpenProjectId()))
  return useLocation({
    select: ({ pathname }) => isWanted && parseEntityPath(pathname)?.type === 'segment',
  })
}
