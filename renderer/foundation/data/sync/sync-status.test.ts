import type { SyncStatus } from '@shared/sync/sync-status'
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backupKeys } from '../backups/backup-keys'
import { storeSyncStatus } from './sync-status'

const statusAt = (lastPublishedAt: number, lastAdoptedAt: number, others: number[]) =>
  ({
    publish: { lastPublishedAt },
    pull: { lastAdoptedAt, devices: others.map(time => ({ lastPublishedAt: time })) },
  }) as unknown as SyncStatus

it.each([
  ['nothing', statusAt(1, 1, [1]), false],
  ['a publish', statusAt(2, 1, [1]), true],
  ['a pull', statusAt(1, 2, [1]), true],
  ['a publish of another computer', statusAt(1, 1, [2]), true],
])('measures the storage again after %s', (_, status, isMeasured) => {
  const client = new QueryClient()
  client.setQueryData(backupKeys.storageUsage(), {})
  storeSyncStatus(client, statusAt(1, 1, [1]))
  storeSyncStatus(client, status)
  expect(client.getQueryState(backupKeys.storageUsage())?.isInvalidated).toBe(isMeasured)
})
