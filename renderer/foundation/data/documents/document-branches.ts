/*
 * Lists the live and deleted branches of a document and offers the mutations that create, rename,
 * delete, restore or promote one. Each mutation calls the main process first and, once that
 * succeeds, names the kind of change to `refreshAfter`, which gets the query client and, for most
 * changes, the owner. Deleting, restoring and promoting also do some work before that refresh, and
 * there the order matters.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useAtomValue } from 'jotai'
import { currentProjectIdAtom } from '../../preferences/interface-preferences'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { documentKeys } from './document-keys'

/**
 * Taken from the return type of the window API, so the type follows that call without being
 * declared twice.
 */
export type DocumentBranch = Awaited<ReturnType<WindowApi['listDocumentBranches']>>[number]
export type DeletedDocumentBranch = Awaited<
  ReturnType<WindowApi['listDeletedDocumentBranches']>
>[number]

/** The live branches of a document, the primary one first. Notes have none, and no owner. */
export const documentBranchesQueryOptions = (owner: DocumentOwner | null) =>
  queryOptions({
    queryKey: documentKeys.documentBranches(owner),
    // `owner` can't be null here, since the query is disabled for a null owner.
    queryFn: () => window.api.listDocumentBranches(owner!),
    enabled: owner !== null,
  })

export const useDocumentBranches = (owner: DocumentOwner | null) =>
  useQuery(documentBranchesQueryOptions(owner))

/**
 * Unlike the live list, this needs a real owner and has no `enabled` guard, so it reads as soon as
 * a component uses it.
 */
export const useDeletedDocumentBranches = (owner: DocumentOwner) =>
  useQuery({
    queryKey: documentKeys.deletedDocumentBranches(owner),
    queryFn: () => window.api.listDeletedDocumentBranches(owner),
  })

/** Forks from the primary branch when no other is named. */
export function useCreateDocumentBranch(owner: DocumentOwner) {
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  return useMutation({
    // The third argument is left out altogether, rather than passed as undefined, when no source
    // branch is given.
    mutationFn: ({ name, sourceBranchId }: { name: string; sourceBranchId?: number }) =>
      window.api.createDocumentBranch(owner, name, ...(sourceBranchId ? [sourceBranchId] : [])),
    onSuccess: () => refreshAfter(client, 'branchAdded', { projectId, owner }),
  })
}

export function useRenameDocumentBranch(owner: DocumentOwner) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ branchId, name }: { branchId: number; name: string }) =>
      window.api.renameDocumentBranch(owner, branchId, name),
    // A rename passes no project id, unlike adding or deleting a branch.
    onSuccess: () => refreshAfter(client, 'branchRenamed', { owner }),
  })
}

/** `onDeleted` is called before the branch is refetched, and found missing. */
export function useDeleteDocumentBranch(
  owner: DocumentOwner,
  onDeleted: (branchId: number) => void,
) {
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  return useMutation({
    mutationFn: (branchId: number) => window.api.deleteDocumentBranch(owner, branchId),
    // The id comes from the mutation's own variables, so it is the branch that was deleted even if
    // the screen has moved on meanwhile.
    onSuccess: (_, branchId) => {
      onDeleted(branchId)
      return refreshAfter(client, 'branchDeleted', { projectId, owner, branchId })
    },
  })
}

export function useRestoreDocumentBranch(owner: DocumentOwner) {
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  return useMutation({
    mutationFn: (branchId: number) => window.api.restoreDocumentBranch(owner, branchId),
    onSuccess: ({ id }) => {
      // Any copy cached under this branch's id dates from before the restore. It is dropped first,
      // so that opening the branch reads it anew instead of showing that copy.
      client.removeQueries({ queryKey: documentKeys.document(owner, id) })
      return refreshAfter(client, 'branchAdded', { projectId, owner })
    },
  })
}

export function useMakeDocumentBranchPrimary(owner: DocumentOwner) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (branchId: number) => window.api.makeDocumentBranchPrimary(owner, branchId),
    onSuccess: () => {
      // Without a branch id the key is a prefix, so this matches the document on every branch.
      // `inactive` limits it to copies that no mounted component uses; removing an active one
      // would take the data from under an open screen.
      client.removeQueries({ queryKey: documentKeys.document(owner), type: 'inactive' })
      return refreshAfter(client, 'primaryBranchChanged')
    },
  })
}
