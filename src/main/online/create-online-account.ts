/*
 * Wires the account to its surroundings: encrypted storage, the registration page in the browser,
 * and the open workspace's description, which is read at each request for it rather than once at
 * creation.
 */
import type { Shell } from '@desktop-shell'
import { getWorkspaceProfile } from '@main/api/workspace-profile/profile'
import { websiteUrl } from '@main/services/hosts'
import { openExternalLink } from '@main/windows/external-links'
import { OnlineAccount } from './online-account'
import { protectedStorage } from './protected-storage'

export function createOnlineAccount(shell: Shell, isQuitting: () => boolean): OnlineAccount {
  const account = new OnlineAccount({
    storage: protectedStorage,
    isQuitting,
    openReservation: async () => (await openExternalLink(shell, websiteUrl('/register'))).opened,
    getDescription: () => getWorkspaceProfile().description ?? '',
  })
  // Aborts a request that is still running.
  shell.on('beforeQuit', () => account.cancel())
  return account
}
