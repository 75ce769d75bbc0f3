import type { LinkSource } from '@shared/documents/link-source'
import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { betweenSaves } from '../documents/between-saves'
import type { WindowApi } from '../window-api'
import { linkKeys } from './link-keys'

export type ExternalLink = Awaited<ReturnType<WindowApi['getProjectExternalLinks']>>[number]
type NewLink = Omit<Parameters<WindowApi['createExternalLink']>[0], 'projectId'>
type LinkChanges = Parameters<WindowApi['updateExternalLink']>[1]

type ProjectId = number | null

const HOUR_MS = 3_600_000

/** The web pages that the texts of a project lead to. */
export const useProjectExternalLinks = (projectId: ProjectId) =>
  useQuery({
    queryKey: linkKeys.externalLinks(projectId),
    queryFn: () => window.api.getProjectExternalLinks(projectId!),
    enabled: projectId !== null,
  })

/** What the page behind an address is about. */
export const useExternalLinkPreview = (url: string) =>
  useQuery({
    queryKey: linkKeys.externalLinkPreview(url),
    queryFn: () => window.api.getExternalLinkPreview(url),
    enabled: url !== '',
    staleTime: HOUR_MS,
    gcTime: 6 * HOUR_MS,
  })

/** A picture of such a page as a data URL, or null: pages load nothing from the web by themselves. */
export const useExternalLinkPicture = (url: string | null) =>
  useQuery({
    queryKey: linkKeys.externalLinkPicture(url),
    queryFn: () => window.api.getExternalLinkPicture(url!),
    enabled: url !== null,
    staleTime: HOUR_MS,
  })

/**
 * For an address that the project already has, resolves to the existing link. An empty note leaves the one
 * that it has.
 */
export function useCreateExternalLink(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['createExternalLink', projectId],
    mutationFn: async ({ note, ...link }: NewLink) => {
      if (projectId === null) throw new Error('No active project selected')
      return window.api.createExternalLink({ ...link, note: note?.trim() || undefined, projectId })
    },
    onSuccess: () => refreshAfter(client, 'externalLinkCreated', { projectId }),
  })
}

export function useUpdateExternalLink(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateExternalLink', projectId],
    mutationFn: ({ id, changes }: { readonly id: number; readonly changes: LinkChanges }) =>
      rewriteTexts(client, projectId, () => window.api.updateExternalLink(id, changes)),
  })
}

/** Reads every text of the project again; uses in texts that lie in the trash stop counting. */
export function useRecountExternalLinks(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.syncProjectExternalLinks(projectId),
    onSuccess: () => refreshAfter(client, 'externalLinksRecounted', { projectId }),
  })
}

/** The words that led there stay in the texts. */
export function useDeleteExternalLink(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['deleteExternalLink', projectId],
    mutationFn: (id: number) =>
      rewriteTexts(client, projectId, () => window.api.deleteExternalLink(id)),
  })
}

const rewriteTexts = <Answer extends { readonly changedDocuments: readonly LinkSource[] }>(
  client: QueryClient,
  projectId: ProjectId,
  change: () => Promise<Answer>,
) =>
  betweenSaves(async () => {
    const answer = await change()
    const { changedDocuments } = answer
    await refreshAfter(client, 'externalLinkChanged', { projectId, changedDocuments })
    return answer
  })

/** Opens an address outside the program. Resolves to whether that succeeded. */
export async function openExternalLink(url: string): Promise<boolean> {
  const { opened } = await window.api.openExternalLink(url)
  return opened
}
