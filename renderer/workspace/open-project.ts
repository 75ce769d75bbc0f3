import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom, useAtomValue, useSetAtom } from 'jotai'
import { useCallback } from 'react'
import type { TabLocation } from './tabs/workspace-tab'

/**
 * Which book the open project is; null until its record has been read. The project's id is only a row
 * number: in another workspace, or after a restore, the same number may name another book.
 */
export const openProjectUuidAtom = storedAtom<string | null>('currentProjectUuid', null)

/** Where the writer has gone since a project was chosen and before its tabs were there. */
export const entryLocationAtom = atom<TabLocation | null>(null)

const selectProjectAtom = atom(null, (get, set, projectId: number | null) => {
  if (projectId === get(currentProjectIdAtom)) return
  set(entryLocationAtom, null)
  set(openProjectUuidAtom, null)
  set(currentProjectIdAtom, projectId)
})

export const useOpenProjectId = () => useAtomValue(currentProjectIdAtom)

/** Opens a project, or with null none; it settles once this computer has noted the choice. */
export function useSelectProject() {
  const select = useSetAtom(selectProjectAtom)
  return useCallback(
    async (projectId: number | null) => {
      select(projectId)
      await window.api.setCurrentProjectId(projectId)
    },
    [select],
  )
}
