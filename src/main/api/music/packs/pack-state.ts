import { rename } from 'node:fs/promises'
import { join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { readOptionalFile } from '@main/storage/folder-access'
import { debugLogger } from '@main/utils/logger'
import type { PackCollection, PackTrack } from '@shared/music/music-records'
import { z } from 'zod'
import { isFile, musicFolder } from '../music-folder'
import { readJournal } from './cleanup-journal'
import { type PackManifest, validateMusicPackManifest } from './pack-manifest'

/** `manifest` is the catalog at the last install, plus what installed collections still need. */
export type PackState = {
  readonly manifest: PackManifest
  readonly installedIds: readonly string[]
}

export const DAMAGED_STATE_MESSAGE = 'The list of downloaded collections is damaged.'

export const packPath = (relative: string) => join(musicFolder('collections'), relative)
const statePath = () => packPath('installed.json')

export async function readInstalled(): Promise<PackState | 'damaged' | null> {
  const text = await readOptionalFile(statePath())
  if (text === null) return null
  const state = parseState(text)
  return state ? withUnlisted(state) : 'damaged'
}

function parseState(text: string): PackState | null {
  try {
    const { manifest, installedIds } = JSON.parse(text)
    return {
      manifest: validateMusicPackManifest(manifest),
      installedIds: z.array(z.string()).parse(installedIds),
    }
  } catch {
    return null
  }
}

/**
 * Of two computers that each download a collection while they are apart, one loses its list to the other's.
 * Its songs arrive all the same, and tell that the collection is installed.
 */
async function withUnlisted(state: PackState): Promise<PackState> {
  const listed = new Set(requiredTracks(state).map(({ id }) => id))
  const leaving = new Set((await readJournal()).map(({ file }) => file))
  const present = new Set<number>()
  for (const { id, file } of state.manifest.tracks) {
    if (listed.has(id) || (!leaving.has(file) && (await isFile(packPath(file))))) present.add(id)
  }
  const isUnlisted = ({ tracks }: PackCollection) =>
    tracks.every(id => present.has(id)) && !tracks.every(id => listed.has(id))
  const unlisted = state.manifest.collections.filter(isUnlisted).map(({ id }) => id)
  return { ...state, installedIds: [...state.installedIds, ...unlisted] }
}

/** Sets a damaged file aside, so that an install doesn't overwrite what could still be recovered. */
export async function readInstalledForInstall(): Promise<PackState | null> {
  const state = await readInstalled()
  if (state !== 'damaged') return state
  const keptAs = `${statePath()}.damaged-${Date.now()}`
  await rename(statePath(), keptAs)
  debugLogger.system('warn', `${DAMAGED_STATE_MESSAGE} It has been set aside.`, { keptAs })
  return null
}

export const saveInstalled = (state: PackState) =>
  writeFileAtomic(statePath(), JSON.stringify(state))

export const installedCollections = ({ manifest, installedIds }: PackState) =>
  manifest.collections.filter(collection => installedIds.includes(collection.id))

/** The tracks of all installed collections, in manifest order. */
export function requiredTracks(state: PackState): PackTrack[] {
  const needed = new Set(installedCollections(state).flatMap(collection => collection.tracks))
  return state.manifest.tracks.filter(track => needed.has(track.id))
}

/** What the catalog has withdrawn stays for as long as its collection stays installed. */
export function nextInstalledState(
  catalog: PackManifest,
  previous: PackState | null,
  id: string,
): PackState {
  const installedIds = [...new Set([...(previous?.installedIds ?? []), id])]
  if (!previous) return { manifest: catalog, installedIds }
  const known = { ...previous, installedIds }
  const knownCollections = installedCollections(known)
  const collections = catalog.collections.map(fresh => {
    const earlier = knownCollections.find(collection => collection.id === fresh.id)?.tracks ?? []
    return { ...fresh, tracks: [...new Set([...earlier, ...fresh.tracks])] }
  })
  const manifest = validateMusicPackManifest({
    ...catalog,
    collections: withMissing(collections, knownCollections),
    tracks: withMissing(catalog.tracks, requiredTracks(known)),
  })
  return { manifest, installedIds }
}

const withMissing = <Item extends { id: unknown }>(
  items: readonly Item[],
  others: readonly Item[],
) => [...items, ...others.filter(other => !items.some(item => item.id === other.id))]
