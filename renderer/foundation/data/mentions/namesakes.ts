import { shortenName } from '@shared/utils/cut-text'
import { useQuery } from '@tanstack/react-query'
import { useAtomValue } from 'jotai'
import { useCallback } from 'react'
import { currentProjectIdAtom } from '../../preferences/interface-preferences'
import { documentKeys } from '../documents/document-keys'

const LONGEST_HINT = 30

export type HintOf = ReturnType<typeof useNamesakeHints>

/** Where a name has one line to itself: "Anna · Person". */
export const nameWithHint = (name: string, hint: string | undefined) =>
  hint ? `${name} · ${shortenName(hint, LONGEST_HINT)}` : name

/** Returns what lists show beside a name that others of the open project have, too: "One" of the second part. */
export function useNamesakeHints() {
  const projectId = useAtomValue(currentProjectIdAtom)
  const { data } = useQuery({
    queryKey: documentKeys.entityDisplay(projectId, 'namesakes'),
    queryFn: () => window.api.getNamesakes(projectId!),
    enabled: projectId !== null,
  })
  return useCallback((type: string, id: number) => data?.[type]?.[id], [data])
}
