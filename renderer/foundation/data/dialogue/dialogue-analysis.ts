/*
 * Reads what the analysis of a project's text found: overlapping segments, dialogue between
 * concepts and likely speakers. The first two hooks depend on a project service and hide their
 * data while it is off; the others don't check one. Nothing is written here, so cached answers
 * become outdated through the change lists, which use the same keys.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import type { Id } from '../keys-under'
import { linkKeys } from '../links/link-keys'
import type { WindowApi } from '../window-api'
import { dialogueKeys } from './dialogue-keys'
import { useProjectService } from './project-services'

/**
 * The awaited result of an API method, found by its name. `never` as the arguments lets a method
 * with any parameters match; a member that isn't a function gives `never`.
 */
type Answer<Name extends keyof WindowApi> = WindowApi[Name] extends (...args: never) => infer Result
  ? Awaited<Result>
  : never

export type DialogueInteractionSummary = Answer<'getDialogueInteractions'>['interactions'][number]
export type OverlapSuggestion = Answer<'getSegmentOverlapSuggestions'>[number]

/**
 * The limit isn't part of the query key. If callers could choose their own, they would share one
 * cached answer.
 */
const EVIDENCE_LIMIT = 3
const PAGE_SIZE = 20

/** Undefined while the service is off, whatever is cached. A null `conceptId` asks for nothing. */
export function useSegmentOverlapSuggestions(projectId: number, conceptId: Id) {
  const { isEnabled } = useProjectService(projectId, 'segment-overlap')
  // The `!` below relies on `enabled`: a null `conceptId` stops automatic fetches, though not a
  // manual `refetch`.
  const query = useQuery({
    queryKey: linkKeys.segmentOverlapSuggestions(projectId, conceptId),
    queryFn: () => window.api.getSegmentOverlapSuggestions(projectId, conceptId!),
    enabled: isEnabled && conceptId !== null,
  })
  // A disabled query keeps its cached data, hence the check. `query` is returned as it is, so its
  // own `data` may still hold old suggestions; show `suggestions` instead.
  return { suggestions: isEnabled ? query.data : undefined, query }
}

/** Undefined while the service is off, whatever is cached. A null `conceptId` asks for nothing. */
export function useDialogueInteractions(projectId: number, conceptId: Id) {
  const { isEnabled } = useProjectService(projectId, 'dialogue-intelligence')
  const query = useQuery({
    queryKey: dialogueKeys.dialogueInteractions(projectId, conceptId),
    queryFn: () => window.api.getDialogueInteractions(projectId, conceptId!),
    enabled: isEnabled && conceptId !== null,
  })
  // The optional chaining covers the time before the first answer, when `data` is undefined.
  return { interactions: isEnabled ? query.data?.interactions : undefined, query }
}

export const useDialogueInteractionEvidence = (projectId: number, id: number, otherId: number) =>
  useQuery({
    queryKey: dialogueKeys.dialogueEvidence(projectId, id, otherId),
    queryFn: () =>
      window.api.getDialogueInteractionEvidence(projectId, id, otherId, { limit: EVIDENCE_LIMIT }),
  })

export const useVoicePartners = (projectId: number, conceptId: number) =>
  useQuery({
    queryKey: dialogueKeys.voicePartners(projectId, conceptId),
    queryFn: () => window.api.getDialoguePartners(projectId, conceptId),
  })

/**
 * Conversations load in pages of 20, and the offset stays out of the key because all pages share
 * one entry.
 */
export const useVoiceConversations = (projectId: number, conceptId: number, partnerId: number) =>
  useInfiniteQuery({
    queryKey: dialogueKeys.voiceConversations(projectId, conceptId, partnerId),
    queryFn: ({ pageParam: offset }) =>
      window.api.getDialogueGroupConversations(projectId, conceptId, partnerId, {
        offset,
        limit: PAGE_SIZE,
      }),
    initialPageParam: 0,
    // The answer to offset 0 might give 20 as `nextOffset`, which then becomes the next
    // `pageParam`. Null or undefined means that there are no more pages.
    getNextPageParam: ({ nextOffset }) => nextOffset,
  })

/**
 * The segment is part of the key, so saving a text refreshes its own candidates alone, while
 * changes to concepts refresh those of the whole project.
 */
export const useSpeakerCandidates = (projectId: number, segmentId: number) =>
  useQuery({
    queryKey: dialogueKeys.dialogueSpeakerCandidates(projectId, segmentId),
    queryFn: () => window.api.getDialogueSpeakerCandidates(projectId, segmentId),
  })
