import {
  type Revision,
  revisionContentQueryOptions,
} from '@pages/foundation/data/history/document-history'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { computeTextChanges } from '../changes/compute-text-changes'
import type { TextChangeSummary } from '../changes/text-change'
import { parseRevision } from '../text/parse-revision'

export type ShownRevision = { readonly revisionId: number } & (
  | {
      readonly problem: 'loadFailed' | 'unsupported'
      readonly content?: never
      readonly changes?: never
    }
  /** No changes are known for the first save, nor for one that follows an unreadable one. */
  | {
      readonly problem?: never
      readonly content: RichContentNode
      readonly changes?: TextChangeSummary
    }
)

/** The selected save against the one before it. While the two load, the last shown save stays. */
export function useShownRevision(revisions: readonly Revision[], index: number) {
  const revisionId = revisions[index]?.id ?? null
  const selected = useQuery(revisionContentQueryOptions(revisionId))
  const previous = useQuery(revisionContentQueryOptions(revisions[index - 1]?.id ?? null))
  const isReady = revisionId !== null && !selected.isLoading && !previous.isLoading
  const loaded = useMemo(
    () => (isReady ? describeRevision(revisionId, selected.data, previous.data) : null),
    [isReady, revisionId, selected.data, previous.data],
  )
  const [last, setLast] = useState(loaded)
  if (loaded && loaded !== last) setLast(loaded)
  return { shown: loaded ?? last, isReady }
}

function describeRevision(
  revisionId: number,
  content: RichContentNode | undefined,
  previous: RichContentNode | undefined,
): ShownRevision {
  if (!content) return { revisionId, problem: 'loadFailed' }
  const newer = parseRevision(content)
  if (!newer) return { revisionId, problem: 'unsupported' }
  const older = previous && parseRevision(previous)
  return { revisionId, content, changes: older ? computeTextChanges(older, newer) : undefined }
}
