import type { DocumentOwner } from '@shared/documents/document-owner'
import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { preloadDividerMarks } from '../../documents/divider-marks'
import type { WindowApi } from '../window-api'
import { documentKeys } from './document-keys'

export type ConceptRecord = NonNullable<Awaited<ReturnType<WindowApi['getConceptById']>>>
export type SegmentRecord = Awaited<ReturnType<WindowApi['getSegmentById']>>

type DocumentQuery = {
  /** Another branch than the primary one. */
  readonly branchId?: number | null
  readonly enabled?: boolean
}

/** A document that has just been read is not read again for the next part of its screen. */
const JUST_READ_MS = 2_000

/** A concept as it is stored now, or null when there is none; its dividers can be drawn at once. */
export const conceptQueryOptions = (id: number, { branchId, enabled = true }: DocumentQuery = {}) =>
  queryOptions({
    queryKey: documentKeys.document({ type: 'concept', id }, branchId),
    queryFn: async () => {
      const concept = await window.api.getConceptById(id, ...(branchId ? [branchId] : []))
      await preloadDividerMarks(concept?.description)
      return concept
    },
    enabled,
    refetchOnMount: 'always',
  })

/** A segment as its editor opens it; its dividers can be drawn at once. */
export const segmentQueryOptions = (id: number, { branchId, enabled = true }: DocumentQuery = {}) =>
  queryOptions({
    queryKey: documentKeys.document({ type: 'segment', id }, branchId),
    queryFn: async () => {
      const segment = await window.api.getSegmentById(id, ...(branchId ? [branchId] : []))
      await preloadDividerMarks(segment.description)
      return segment
    },
    enabled,
    staleTime: JUST_READ_MS,
    refetchOnMount: 'always',
  })

/** Reads a document that is about to be opened. */
export function useReadAhead({ type, id }: DocumentOwner) {
  const client = useQueryClient()
  return () =>
    void (type === 'segment'
      ? client.prefetchQuery(segmentQueryOptions(id))
      : client.prefetchQuery(conceptQueryOptions(id)))
}

/** Begins the reads of a document anew that a save has overtaken: they bring the text from before it. */
export const repeatOvertakenReads = (client: QueryClient, owner: DocumentOwner) =>
  void client.refetchQueries({ queryKey: documentKeys.document(owner), fetchStatus: 'fetching' })

export const useSegment = (id: number, options?: DocumentQuery) =>
  useQuery(segmentQueryOptions(id, options))

export const useConcept = (id: number, options?: DocumentQuery) =>
  useQuery(conceptQueryOptions(id, options))
