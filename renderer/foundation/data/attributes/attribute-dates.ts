import { toDateRangeValue } from '@shared/concepts/date-values'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { dateKeys } from '../dates/date-keys'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'

export type ProjectDateEntry = Awaited<ReturnType<WindowApi['getProjectConceptDates']>>[number]
export type RelativeDateCandidate = Awaited<
  ReturnType<WindowApi['getRelativeDateCandidates']>
>[number]
export type LinkedDateMatch = Awaited<
  ReturnType<WindowApi['getLinkedDateCandidates']>
>['candidates'][number]

/** The dated events of a project, as the chronology shows them. */
export const useProjectConceptDates = (projectId: Id) =>
  useQuery({
    queryKey: dateKeys.conceptDates(projectId),
    queryFn: () => window.api.getProjectConceptDates(projectId!),
    enabled: Boolean(projectId),
  })

/** An event's date as a range. */
export const rangeOfEvent = ({ era_id, ...date }: ProjectDateEntry['date']) =>
  toDateRangeValue({ ...date, start_era_id: era_id })

const NO_CANDIDATES: readonly RelativeDateCandidate[] = []

/** The dates that a new relative date may count from. */
export const useProjectRelativeDateCandidates = (projectId: Id, enabled = true) =>
  useQuery({
    queryKey: dateKeys.relativeDateCandidates('project', projectId),
    queryFn: () => window.api.getRelativeDateCandidatesByProject(projectId!),
    enabled: enabled && Boolean(projectId),
  }).data ?? NO_CANDIDATES

/** The same for a stored attribute, with the dates of its own owner first. */
export const useRelativeDateCandidates = (attributeId: number, enabled = true) =>
  useQuery({
    queryKey: dateKeys.relativeDateCandidates('attribute', attributeId),
    queryFn: () => window.api.getRelativeDateCandidates(attributeId),
    enabled,
  }).data ?? NO_CANDIDATES

export const useLinkedDateMatches = (attributeId: number, enabled = true) =>
  useQuery({
    queryKey: dateKeys.linkedDateMatches(attributeId),
    queryFn: () => window.api.getLinkedDateCandidates(attributeId),
    enabled,
  })

/** Also refreshes after a refusal, which usually means that the page showed older dates. */
function useSharedDateMutation<Change>(mutationFn: (change: Change) => Promise<unknown>) {
  const client = useQueryClient()
  return useMutation({ mutationFn, onSettled: () => refreshAfter(client, 'datesChanged') })
}

type Linking = { readonly attributeIds: readonly number[]; readonly sharedDateId: Id }

/** Links attributes to a shared date, or to a new one. */
export const useLinkDates = () =>
  useSharedDateMutation(({ attributeIds, sharedDateId }: Linking) =>
    sharedDateId === null
      ? window.api.createSharedDateFromAttributes(attributeIds)
      : window.api.linkAttributeToSharedDate(attributeIds, sharedDateId),
  )

export const useUnlinkDate = () =>
  useSharedDateMutation((id: number) => window.api.unlinkAttributeFromSharedDate(id))

export const useDeleteSharedDate = (projectId: number) =>
  useSharedDateMutation((id: number) => window.api.deleteSharedDate(projectId, id))
