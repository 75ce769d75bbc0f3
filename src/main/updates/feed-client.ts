import type { Shell } from '@desktop-shell'
import { downloadRelease } from './download-release'
import { hasDownloaded, type Installation, launcherOf, switchToVersion } from './installation'
import { isNewerVersion, type Release, readLatestRelease } from './release-feed'
import type { UpdateClient } from './update-client'

export function createFeedClient(
  installation: Installation,
  shell: Pick<Shell, 'relaunchOnExit' | 'quit'>,
): UpdateClient {
  let offered: Release | null = null
  let downloaded: string | null = null
  return {
    async check() {
      const release = await readLatestRelease(installation)
      if (!isNewerVersion(release.version, installation.version)) return null
      offered = release
      const { version, releaseDate, releaseNotes, size } = release
      const isDownloaded = version === downloaded || hasDownloaded(installation, version)
      downloaded = isDownloaded ? version : null
      return { version, releaseDate, releaseNotes, size, isDownloaded }
    },
    async download(onProgress) {
      if (!offered) throw new Error('No update available to download')
      const release = offered
      downloaded = null
      await downloadRelease(installation, release, onProgress)
      downloaded = release.version
    },
    async quitAndInstall() {
      if (!downloaded) throw new Error('No update has been downloaded')
      await switchToVersion(installation, downloaded)
      shell.relaunchOnExit(launcherOf(installation))
      shell.quit()
    },
  }
}
