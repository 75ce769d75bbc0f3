import { useQuery } from '@tanstack/react-query'
import { useAtomValue } from 'jotai'
import { useCallback } from 'react'
import { currentProjectIdAtom } from '../../preferences/interface-preferences'
import { documentKeys } from '../documents/document-keys'

/** Returns what lists show beside a name that others of the open project have, too: "One" of the second part. */
export function useNamesakeHints() {
  const projectId = useAtomValue(currentProjectIdAtom)
  const { data } = useQuery({
    queryKey: documentKeys.entityDisplay(projectId, 'namesakes'),
    queryFn: () => window.api.getNamesakes(projectId!),
    enabled: projectId !== null,
  })
  return useCallback(
    (type: string, id: number) =>
      type === 'concept' || type === 'segment' ? data?.[type][id] : undefined,
    [data],
  )
}
