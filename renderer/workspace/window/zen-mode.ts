import { zenModeAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { useOpenProjectId } from '../open-project'

/**
 * Whether header, sidebar and footer are hidden. The setting holds for a whole project, but only a
 * segment's page has a button to end it: on any other page they stay.
 */
export function useIsZenShown(): boolean {
  const isWanted = useAtomValue(zenModeAtomFamily(useOpenProjectId()))
  return useLocation({
    select: ({ pathname }) => isWanted && parseEntityPath(pathname)?.type === 'segment',
  })
}
