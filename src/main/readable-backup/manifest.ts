import { dirname, join } from 'node:path'
import { getBackupCopyDeviceFolder } from '@main/backup/copies/copy-preferences'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { readOptionalFile } from '@main/storage/folder-access'
import { createFolderBelow } from '@main/storage/paths'
import { getSetupStore } from '@main/storage/setup-record'
import { getAppVersion } from '@main/utils/app-version'
import type { LinkSource } from '@shared/documents/link-source'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'

const MANIFEST_FILE = '_manifest.json'

export type CopyFormat = 'markdown' | 'docx'

type Entity = { readonly entityType: LinkSource['type']; readonly entityId: number }

export type ManifestEntry = Entity & {
  readonly contentHash: string
  readonly metadataHash: string
  readonly files: Readonly<Partial<Record<CopyFormat, string>>>
  /** Of each file as it was written. Earlier releases kept none. */
  readonly fileHashes?: Readonly<Partial<Record<CopyFormat, string>>>
  /** The newest revision of the text. A workspace that doesn't know it is an older or another one. */
  readonly revision?: string | null
  /** When the text of a note was last changed. Notes have no revisions. */
  readonly editedAt?: number | undefined
  /** It was newer than the note in the workspace that was opened last, and stays so after that note is edited. */
  readonly isNewer?: boolean
  readonly updatedAt: string
  readonly error: null
}

export type Manifest = {
  readonly version: number
  readonly appVersion: string
  /** Whose copies they are. Earlier releases didn't say. */
  readonly computer?: string
  readonly projectId: number
  readonly projectName: string
  readonly exportedAt: string | null
  readonly formats: Readonly<Record<CopyFormat, boolean>>
  /** By the document's uuid. Earlier releases named it by row, which is another one in another workspace. */
  readonly entities: Record<string, ManifestEntry | undefined>
  readonly deletedEntities: (Entity & { readonly removedAt: string })[]
}

type Project = Pick<Manifest, 'projectId' | 'projectName'>

/**
 * A folder in the cloud may be that of several computers. The one on which it was chosen last has the project's
 * folder, and each other one a folder in it: what one computer writes would pass for changes by hand on the rest.
 */
export async function openOwnManifest(root: string, project: Project) {
  const computer = getOwnName()
  const manifest = await loadManifest(root, project)
  if ((manifest.computer ?? computer) === computer)
    return { root, manifest: { ...manifest, computer } }
  const own = join(root, computer)
  return { root: own, manifest: { ...(await loadManifest(own, project)), computer } }
}

/** Goes on with the copies of another computer, such as the one before this. */
export async function takeOverManifest(
  root: string,
  project: Project,
  isOwnBook: (entities: Manifest['entities']) => boolean,
): Promise<void> {
  const computer = getOwnName()
  const manifest = await loadManifest(root, project)
  if ((manifest.computer ?? computer) !== computer && isOwnBook(manifest.entities))
    await saveManifest(root, { ...manifest, computer })
}

function getOwnName(): string {
  const known = getSetupStore().get('readableCopiesComputer')
  if (known) return known
  const name = getBackupCopyDeviceFolder()
  getSetupStore().set('readableCopiesComputer', name)
  return name
}

/** A missing or damaged manifest starts anew. One that cannot be read right now is an error. */
async function loadManifest(root: string, project: Project): Promise<Manifest> {
  const text = await readOptionalFile(join(root, MANIFEST_FILE))
  const stored = parseJson(text)
  if (isRecord(stored) && isRecord(stored.entities) && Array.isArray(stored.deletedEntities))
    return stored as Manifest
  return {
    version: 1,
    appVersion: getAppVersion(),
    ...project,
    exportedAt: null,
    formats: { markdown: true, docx: false },
    entities: {},
    deletedEntities: [],
  }
}

export async function saveManifest(root: string, manifest: Manifest): Promise<void> {
  const saved = { ...manifest, appVersion: getAppVersion(), exportedAt: new Date().toISOString() }
  await createFolderBelow(dirname(root), root)
  await writeFileAtomic(join(root, MANIFEST_FILE), JSON.stringify(saved, null, 2))
}
