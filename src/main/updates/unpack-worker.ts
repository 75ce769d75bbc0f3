import { serveWork } from '@main/db/worker/serve-work'
import { unpackWork } from './unpack-work'

serveWork(unpackWork)
