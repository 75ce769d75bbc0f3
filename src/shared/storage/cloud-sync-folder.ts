export type CloudSyncProvider = 'googleDrive' | 'oneDrive' | 'dropbox' | 'box' | 'icloud' | 'other'

/** The beginnings of the folder names that macOS gives to the clients in `Library/CloudStorage`. */
const MAC_CLOUD_STORAGE_PREFIXES: readonly (readonly [string, CloudSyncProvider])[] = [
  ['googledrive', 'googleDrive'],
  ['onedrive', 'oneDrive'],
  ['dropbox', 'dropbox'],
  ['box', 'box'],
]

/** The folders that the clients make for themselves, wherever they lie. */
const FOLDER_NAME_PROVIDERS: readonly (readonly [RegExp, CloudSyncProvider])[] = [
  [/^(?:google drive|my drive|shared drives|googledrive)$/i, 'googleDrive'],
  [/^icloud ?drive$/i, 'icloud'],
  [/^onedrive(?: - .+)?$/i, 'oneDrive'],
  [/^dropbox(?: \(.+\))?$/i, 'dropbox'],
]

/** The cloud-storage clients whose folders a path lies in, outermost first. */
export function detectCloudSyncProviders(path: string): CloudSyncProvider[] {
  const parts = path.split(/[/\\]+/).filter(Boolean)
  const found = parts.map((_, at) => providerAt(parts, at)).filter(provider => provider !== null)
  return [...new Set(found)]
}

export const detectCloudSyncProvider = (path: string): CloudSyncProvider | null =>
  detectCloudSyncProviders(path)[0] ?? null

function providerAt(parts: readonly string[], at: number): CloudSyncProvider | null {
  const part = parts[at]!
  const parent = parts[at - 1]
  // the client's own folder below this one is read here, never by its name alone
  if (isMacCloudStorage(parts, at - 1)) return null
  if (isMacCloudStorage(parts, at)) return macCloudStorageProvider(parts[at + 1]!)
  if (parent === 'Library' && part === 'Mobile Documents') return 'icloud'
  if (parent === 'Volumes' && part.toLowerCase().startsWith('googledrive')) return 'googleDrive'
  if (part.toLowerCase() === 'box' && parts[at - 2]?.toLowerCase() === 'users') return 'box'
  return FOLDER_NAME_PROVIDERS.find(([name]) => name.test(part))?.[1] ?? null
}

const isMacCloudStorage = (parts: readonly string[], at: number) =>
  parts[at - 1] === 'Library' && parts[at] === 'CloudStorage' && parts[at + 1] !== undefined

const macCloudStorageProvider = (folder: string): CloudSyncProvider =>
  MAC_CLOUD_STORAGE_PREFIXES.find(([prefix]) => folder.toLowerCase().startsWith(prefix))?.[1] ??
  'other'
