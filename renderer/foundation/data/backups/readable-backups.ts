/*
 * Reports the state of a project's readable copies and sends the requests that concern them. One
 * mutation takes every kind of request, and `send` picks the matching call.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { waitForEditorSaves } from '../../saves/wait-for-saves'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { backupKeys } from './backup-keys'

export type ReadableBackupStatus = Awaited<ReturnType<WindowApi['getReadableBackupStatus']>>
type SettingsChange = Parameters<WindowApi['updateReadableBackupSettings']>[1]

/** Copies are written in the background, so their status is asked for again and again while they are on. */
export const useReadableBackupStatus = (projectId: Id, { followsProgress = false } = {}) =>
  useQuery({
    queryKey: backupKeys.readableBackupStatus(projectId),
    queryFn: () => window.api.getReadableBackupStatus(projectId!),
    enabled: Boolean(projectId),
    retry: false,
    // Returning false stops the polling, also while no status has arrived yet. With copies on, the
    // status is asked for every second if progress is followed, otherwise every 30 seconds.
    refetchInterval: ({ state }) =>
      Boolean(state.data?.enabled) && (followsProgress ? 1_000 : 30_000),
  })

export type ReadableBackupRequest =
  SettingsChange | 'choose-folder' | 'copy-now' | 'forget-left-copies'

/**
 * The three named requests are tested first, so what reaches the last branch is an object of
 * settings.
 */
async function send(projectId: number, request: ReadableBackupRequest) {
  if (request === 'copy-now') {
    // Waits first, so that text still being saved can reach the copy.
    await waitForEditorSaves()
    await window.api.runReadableBackupNow(projectId)
  } else if (request === 'choose-folder') {
    // Without a chosen path the list is empty and the settings stay as they are.
    const [destinationPath] = (await window.api.chooseReadableBackupDirectory()).filePaths
    if (destinationPath)
      await window.api.updateReadableBackupSettings(projectId, { destinationPath })
  } else if (request === 'forget-left-copies') {
    await window.api.forgetLeftReadableCopies(projectId)
  } else {
    await window.api.updateReadableBackupSettings(projectId, request)
  }
}

export function useReadableBackupRequest(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (request: ReadableBackupRequest) => send(projectId, request),
    onSettled: () => refreshAfter(client, 'readableBackupsChanged'),
  })
}
