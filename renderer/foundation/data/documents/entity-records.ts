import type { DocumentOwner } from '@shared/documents/document-owner'
import {
  queryOptions,
  type UseQueryResult,
  useQueries,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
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

type RecordsQuery = { readonly ids: readonly number[]; readonly enabled?: boolean }

const FRESH_FOR_MS = 5 * 60_000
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

export const useSegment = (id: number, options?: DocumentQuery) =>
  useQuery(segmentQueryOptions(id, options))

export const useConcept = (id: number, options?: DocumentQuery) =>
  useQuery(conceptQueryOptions(id, options))

/** The concepts that exist, in the order of their ids. What was read a moment ago is not read again. */
export const useConceptsByIds = ({ ids, enabled = true }: RecordsQuery) =>
  useQueries({
    queries: [...new Set(ids)].map(id => ({
      queryKey: documentKeys.concept(id),
      queryFn: () => window.api.getConceptById(id),
      enabled: enabled && id !== 0,
      staleTime: FRESH_FOR_MS,
    })),
    combine: combineRecords<ConceptRecord>,
  })

export const useSegmentsByIds = ({ ids, enabled = true }: RecordsQuery) =>
  useQueries({
    queries: [...new Set(ids)].map(id => ({
      queryKey: documentKeys.segment(id),
      queryFn: () => window.api.getSegmentById(id),
      enabled: enabled && id !== 0,
      staleTime: FRESH_FOR_MS,
    })),
    combine: combineRecords<SegmentRecord>,
  })

function combineRecords<Record>(results: readonly UseQueryResult<Record | null>[]) {
  return {
    data: results.map(({ data }) => data).filter(record => record !== null && record !== undefined),
    isLoading: results.some(({ isLoading }) => isLoading),
    isError: results.some(({ isError }) => isError),
  }
}
