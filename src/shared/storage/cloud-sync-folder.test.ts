import { expect, it } from 'vitest'
import { detectCloudSyncProvider, detectCloudSyncProviders } from './cloud-sync-folder'

it.each([
  ['/Users/writer/Library/CloudStorage/OneDrive-Personal/Books', ['oneDrive']],
  ['/Users/writer/Library/CloudStorage/OtherCloud/Books', ['other']],
  ['/Users/writer/Library/CloudStorage/Dropbox/Google Drive', ['dropbox', 'googleDrive']],
  ['/Users/writer/Library/CloudStorage', []],
  ['/Users/writer/Library/Mobile Documents/com~apple~CloudDocs', ['icloud']],
  ['/Volumes/GoogleDrive-1/Books', ['googleDrive']],
  ['D:\\OneDrive - Work\\Books', ['oneDrive']],
  ['/Users/writer/Box/Books', ['box']],
  ['/home/box/Books', []],
  ['/Users/writer/Dropbox (Family)/Google Drive/x', ['dropbox', 'googleDrive']],
  ['/Users/writer/Dropbox/Dropbox', ['dropbox']],
  ['/Users/writer/Documents/Dropbox notes', []],
])('%s lies in %j', (path, providers) => {
  expect(detectCloudSyncProviders(path)).toEqual(providers)
  expect(detectCloudSyncProvider(path)).toBe(providers[0] ?? null)
})
