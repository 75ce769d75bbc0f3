import { serveWork } from '@main/db/worker/serve-work'
import { syncWork } from './sync-work'

serveWork(syncWork)
