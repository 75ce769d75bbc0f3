import { createWorkThread } from '@main/db/worker/work-thread'

export const syncThread = createWorkThread({
  name: 'Sync',
  script: 'sync-worker.js',
  loadWork: async () => (await import('./sync-work')).syncWork,
})
