import type { DocumentOwner } from '@shared/documents/document-owner'
import { useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { linkKeys } from './link-keys'

export type MentionConnection = Awaited<ReturnType<WindowApi['getMentionConnections']>>[number]

const freshness = { staleTime: 10_000, refetchOnWindowFocus: true }

/** What a document links to, apart from itself. */
export const useOutgoingLinks = (projectId: number, { type, id }: DocumentOwner) =>
  useQuery({
    queryKey: linkKeys.outgoingLinks(projectId, type, id, type, id),
    queryFn: () => window.api.getOutgoingLinks(projectId, type, id, type, id),
    ...freshness,
  })

export const useBacklinks = (projectId: number, { type, id }: DocumentOwner) =>
  useQuery({
    queryKey: linkKeys.backlinks(projectId, type, id),
    queryFn: () => window.api.getBacklinks(projectId, type, id),
    ...freshness,
  })

/** The documents that mention this one or that it mentions, with the counts of both directions. */
export const useMentionConnections = (projectId: number, { type, id }: DocumentOwner) =>
  useQuery({
    queryKey: linkKeys.mentionConnections(projectId, type, id),
    queryFn: () => window.api.getMentionConnections(projectId, type, id),
    ...freshness,
  })
