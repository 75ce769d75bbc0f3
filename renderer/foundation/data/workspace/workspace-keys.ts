import { keysUnder } from '../keys-under'

export const workspaceKeys = {
  setup: keysUnder('setup'),
  tutorial: keysUnder('tutorial'),
  startupRecoveryMessage: keysUnder('startupRecoveryMessage'),
  workspaceProfile: keysUnder('workspace-profile'),
  workspaceProfileStats: keysUnder<[year: number]>('workspace-profile', 'stats'),
  workspaceImages: keysUnder('workspace-profile', 'images'),
}
