import { analyzeDivergence } from '../analysis/analyze-divergence'
import { withFileImage } from '../format/file-image'
import { hashDatabase } from '../format/page-hashes'
import { assembleAndVerify } from './assemble-database'
import { captureChange } from './capture-database'
import { inReadTransaction, type LiveDatabase, withLiveImage } from './live-image'

/** What reads whole databases, and so runs where it doesn't hold up typing. */
export const syncWork = {
  capture: captureChange,
  assembleAndVerify,
  hashLive: (live: LiveDatabase) => withLiveImage(live, image => hashDatabase(image).sha256),
  hashFile: (path: string) => withFileImage(path, hashDatabase).sha256,
  analyze: (paths: Readonly<Record<'base' | 'local' | 'remote', string>>, isCertain: boolean) =>
    inReadTransaction(paths.base, base =>
      inReadTransaction(paths.local, local =>
        inReadTransaction(paths.remote, remote =>
          analyzeDivergence({ base, local, remote }, isCertain),
        ),
      ),
    ),
}
