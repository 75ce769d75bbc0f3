import { isLooseNode } from '@shared/content/rich-content'
import { withoutLeadingTitle } from '@shared/content/title'
import { useMemo } from 'react'
import { useMentionNames } from '../data/mentions/current-names'
import { toExcerpt } from './excerpt'

type StoredText = { readonly project_id: number | null; readonly description: unknown }

/** An excerpt for below the document's name, which it does not repeat. */
export function useExcerptBelowTitle(stored: StoredText | null | undefined): string {
  const { project_id, description } = stored ?? {}
  return useResolvedExcerpt(
    project_id,
    useMemo(
      () => (isLooseNode(description) ? withoutLeadingTitle(description) : description),
      [description],
    ),
  )
}

/** An excerpt that calls what it mentions by the names of today, as soon as they are known. */
export function useResolvedExcerpt(projectId: number | null | undefined, document: unknown) {
  const names = useMentionNames(projectId)
  return useMemo(() => toExcerpt(document, names), [document, names])
}
