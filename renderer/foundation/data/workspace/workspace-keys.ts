/*
 * Cache keys for workspace data; statistics and images lie under 'workspace-profile', the
 * statistics once for each year.
 */
import { keysUnder } from '../keys-under'

export const workspaceKeys = {
  setup: keysUnder('setup'),
  tutorial: keysUnder('tutorial'),
  startupRecovery: keysUnder('startupRecovery'),
  workspaceProfile: keysUnder('workspace-profile'),
  workspaceProfileStats: keysUnder<[year: number]>('workspace-profile', 'stats'),
  workspaceImages: keysUnder('workspace-profile', 'images'),
}
