import type { DocumentOwner } from '@shared/documents/document-owner'
import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useStore } from 'jotai'
import { currentProjectIdAtom } from '../../preferences/interface-preferences'
import { queryKeys } from '../query-keys'
import type { WindowApi } from '../window-api'

export type DocumentBranch = Awaited<ReturnType<WindowApi['listDocumentBranches']>>[number]
export type DeletedDocumentBranch = Awaited<
  ReturnType<WindowApi['listDeletedDocumentBranches']>
>[number]

/** The live branches of a document, the primary one first. Notes have none, and no owner. */
export const useDocumentBranches = (owner: DocumentOwner | null) =>
  useQuery({
    queryKey: queryKeys.documentBranches(owner),
    queryFn: () => window.api.listDocumentBranches(owner!),
    enabled: owner !== null,
  })

export const useDeletedDocumentBranches = (owner: DocumentOwner) =>
  useQuery({
    queryKey: queryKeys.deletedDocumentBranches(owner),
    queryFn: () => window.api.listDeletedDocumentBranches(owner),
  })

/** Forks from the primary branch when no other is named. */
export function useCreateDocumentBranch(owner: DocumentOwner) {
  const refresh = useRefreshBranches(owner)
  return useMutation({
    mutationFn: ({ name, sourceBranchId }: { name: string; sourceBranchId?: number }) =>
      window.api.createDocumentBranch(owner, name, ...(sourceBranchId ? [sourceBranchId] : [])),
    onSuccess: refresh,
  })
}

export function useRenameDocumentBranch(owner: DocumentOwner) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ branchId, name }: { branchId: number; name: string }) =>
      window.api.renameDocumentBranch(owner, branchId, name),
    onSuccess: () => client.invalidateQueries({ queryKey: queryKeys.documentBranches(owner) }),
  })
}

/** `onDeleted` is told before the branch is read again, and found missing. */
export function useDeleteDocumentBranch(
  owner: DocumentOwner,
  onDeleted: (branchId: number) => void,
) {
  const client = useQueryClient()
  const refresh = useRefreshBranches(owner)
  return useMutation({
    mutationFn: (branchId: number) => window.api.deleteDocumentBranch(owner, branchId),
    onSuccess: (_, branchId) => {
      onDeleted(branchId)
      return Promise.all([
        client.invalidateQueries({ queryKey: queryKeys.document(owner, branchId) }),
        refresh(),
      ])
    },
  })
}

export function useRestoreDocumentBranch(owner: DocumentOwner) {
  const client = useQueryClient()
  const refresh = useRefreshBranches(owner)
  return useMutation({
    mutationFn: (branchId: number) => window.api.restoreDocumentBranch(owner, branchId),
    onSuccess: ({ id }) => {
      client.removeQueries({ queryKey: queryKeys.document(owner, id) })
      return refresh()
    },
  })
}

/** The document reads differently everywhere after this, from its name to the words of the day. */
export function useMakeDocumentBranchPrimary(owner: DocumentOwner) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (branchId: number) => window.api.makeDocumentBranchPrimary(owner, branchId),
    onSuccess: () => {
      client.removeQueries({ queryKey: queryKeys.document(owner), type: 'inactive' })
      return client.invalidateQueries()
    },
  })
}

/** Also the trees: their rows show which documents have other branches. */
export async function invalidateDocumentBranchQueries(
  client: QueryClient,
  owner: DocumentOwner,
  projectId: number | null,
) {
  const trees =
    owner.type === 'segment'
      ? [queryKeys.projectFiles(projectId)]
      : [queryKeys.concepts(projectId), queryKeys.conceptTree(projectId)]
  await Promise.all(
    [queryKeys.documentBranches(owner), ...trees].map(queryKey =>
      client.invalidateQueries({ queryKey }),
    ),
  )
}

function useRefreshBranches(owner: DocumentOwner) {
  const client = useQueryClient()
  const store = useStore()
  return () => invalidateDocumentBranchQueries(client, owner, store.get(currentProjectIdAtom))
}
