/*
 * Reads the storage in use and what of it can be reclaimed, and moves chosen paths to the trash.
 * Trashing reports `backupsChanged`, the same change as for backups, and both queries have their
 * keys under 'backups'.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { backupKeys } from './backup-keys'

export const useStorageUsage = () =>
  useQuery({ queryKey: backupKeys.storageUsage(), queryFn: () => window.api.getStorageUsage() })

export const useReclaimableStorage = () =>
  useQuery({
    queryKey: backupKeys.reclaimableStorage(),
    queryFn: () => window.api.getReclaimableStorage(),
  })

/** Refetches after a failure too: some of the items may have gone. */
export function useTrashReclaimableStorage() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (paths: string[]) => window.api.trashReclaimableStorage(paths),
    onSettled: () => refreshAfter(client, 'backupsChanged'),
  })
}
