/*
 * Shows, clears and exports the debug logs, and runs an imported migration script. The logs are
 * polled while a component uses them, and clearing them also refreshes the list. The script runs
 * only through `whenEditorSavesFlushed`, and the cache is refreshed only if it was newly applied.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import { whenEditorSavesFlushed } from '../../saves/wait-for-saves'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { debugKeys } from './debug-keys'

export type DebugLogEntry = Awaited<ReturnType<WindowApi['getDebugLogs']>>[number]
/**
 * `'all'` is added to the levels of the entries and isn't a level itself.
 */
export type LogFilter = DebugLogEntry['level'] | 'all'

const LOG_POLL_MS = 3000

export const useDebugLogs = () =>
  useQuery({
    queryKey: debugKeys.debugLogs(),
    queryFn: () => window.api.getDebugLogs(),
    refetchInterval: LOG_POLL_MS,
  })

export function useClearDebugLogs() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.clearDebugLogs(),
    onSuccess: () => refreshAfter(client, 'debugLogsCleared'),
  })
}

/** Its result is the path of the saved file, or null when the writer cancels. */
export const useExportDebugLogs = () =>
  useMutation({ mutationFn: (level: LogFilter) => window.api.exportDebugLogs(level) })

export const useMigrationDebugInfo = () =>
  useQuery({
    queryKey: debugKeys.migrationDebugInfo(),
    queryFn: () => window.api.getMigrationDebugInfo(),
  })

/** A script may change any row: what was typed is stored first, and everything is read again after. */
export function useRunImportedMigration() {
  const client = useQueryClient()
  return useMutation({
    // If saves are still pending, the marker comes back in place of a result. Throwing turns that
    // into a failed mutation, so `onSuccess` doesn't run.
    mutationFn: async () => {
      const result = await whenEditorSavesFlushed(() => window.api.runImportedMigrationScript())
      if (result !== 'editor-saves-pending') return result
      throw new Error(unsavedTextMessage())
    },
    // Only an explicit false counts as newly applied. `void` lets the mutation end without waiting
    // for the refresh.
    onSuccess: ({ alreadyApplied }) => {
      if (alreadyApplied === false) void refreshAfter(client, 'databaseReplaced')
    },
  })
}
