import { zenModeAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { useOpenProjectId } from './open-project'

/**
 * Whether the desk is put away. The wish for that holds for a whole project, but only a segment's page
 * has a way back: around any other page the desk stays.
 */
export function useIsZenShown(): boolean {
  const isWanted = useAtomValue(zenModeAtomFamily(useOpenProjectId()))
  return useLocation({
    select: ({ pathname }) => isWanted && parseEntityPath(pathname)?.type === 'segment',
  })
}
