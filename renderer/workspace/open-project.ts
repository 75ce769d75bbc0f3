import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom, useAtomValue, useSetAtom } from 'jotai'
import { useCallback } from 'react'

/**
 * Which book the open project is. Its id is a row number: in another workspace, or after a restore,
 * the same number may name another book.
 */
export const openProjectUuidAtom = storedAtom<string | null>('currentProjectUuid', null)

const selectProjectAtom = atom(null, (_get, set, projectId: number | null) => {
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
