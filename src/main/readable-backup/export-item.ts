import { dirname, join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { hashFile } from '@main/storage/media-files'
import { createFolderBelow, pathExists } from '@main/storage/paths'
import { hashString } from '@main/utils/hash'
import { recordLeftCopy } from './computer-record'
import { readDocumentUuid } from './documents'
import {
  buildExportDocument,
  type ExportDocument,
  renderDocx,
  renderMarkdown,
} from './export-document'
import { isRecordedFile, resolveFilename, sanitizeReadableBackupPathPart } from './file-names'
import type { CopyFormat, ManifestEntry } from './manifest'
import type { ProjectFolder } from './project-folder'
import { entityKey, type QueueItem } from './queue'
import { findRecordedCopy, hasHadCopiedText, readNewestRevision } from './recorded-copy'

const FORMATS = [
  { name: 'markdown', extension: 'md', render: renderMarkdown },
  { name: 'docx', extension: 'docx', render: renderDocx },
] as const

/** Writes the files that are out of date, and notes them in the manifest, which the caller saves. */
export async function exportQueueItem(folder: ProjectFolder, item: QueueItem): Promise<void> {
  if (!folder.settings.enabled && item.priority !== 'manual') return
  const { entities, deletedEntities } = folder.manifest
  const { entityType, entityId } = item
  const updatedAt = new Date().toISOString()
  const document = buildExportDocument(folder, item)
  if (!document) {
    // Its files stay: they may be all that is left of it.
    delete entities[readDocumentUuid(item) ?? entityKey(item)]
    deletedEntities.push({ entityType, entityId, removedAt: updatedAt })
    return
  }
  const copy = findRecordedCopy(folder.manifest, item, document)
  const isOwnText = copy && !copy.isNewer && hasHadCopiedText(copy, document)
  const revision = readNewestRevision({ type: entityType, id: entityId })
  const { editedAt } = document
  const files: Partial<Record<CopyFormat, string>> = {}
  const fileHashes: Partial<Record<CopyFormat, string>> = {}
  const state = { revision, editedAt, updatedAt, error: null }
  const entry = { entityType, entityId, ...state, files, fileHashes }
  const planned = await planFiles(folder, document, copy)
  for (const { format, recorded, recordedHash } of planned) {
    files[format.name] = recorded
    fileHashes[format.name] = recordedHash
  }
  if (copy === entities[entityKey(item)]) delete entities[entityKey(item)]
  // After a failure, the next try still knows which files are the document's own, and what they held.
  const former = { ...(copy ?? entry), files, fileHashes }
  entities[document.uuid] = { ...former, contentHash: '', metadataHash: '' }
  for (const file of planned.filter(({ isStale }) => isStale)) {
    const content = await file.format.render(document, folder, dirname(file.path))
    const path = await choosePath(folder, file, content, isOwnText)
    await createFolderBelow(folder.destination, dirname(path))
    await writeFileAtomic(path, content)
    files[file.format.name] = path
    fileHashes[file.format.name] = hashString(content)
  }
  const { contentHash, metadataHash } = document
  entities[document.uuid] = { ...entry, contentHash, metadataHash }
}

/** A copy is `newer` when this workspace has never had its text. */
export async function compareCopy(
  folder: ProjectFolder,
  item: QueueItem,
): Promise<'current' | 'stale' | { readonly newer: string }> {
  const document = buildExportDocument(folder, item)
  if (!document) return 'stale'
  const copy = findRecordedCopy(folder.manifest, item, document)
  const stale = (await planFiles(folder, document, copy)).filter(({ isStale }) => isStale)
  if (stale.length === 0) return 'current'
  const left = copy && !hasHadCopiedText(copy, document) && stale.find(({ exists }) => exists)
  return left ? { newer: left.path } : 'stale'
}

type PlannedFile = Awaited<ReturnType<typeof planFiles>>[number]

function planFiles(
  { root, destination, settings }: ProjectFolder,
  document: ExportDocument,
  copy: ManifestEntry | undefined,
) {
  const isChanged =
    copy?.contentHash !== document.contentHash || copy.metadataHash !== document.metadataHash
  const folder = join(root, ...document.folders.map(sanitizeReadableBackupPathPart))
  const formats = FORMATS.filter(({ name }) => settings.formats[name])
  return Promise.all(
    formats.map(async format => {
      const recorded = copy?.files[format.name]
      const recordedHash = copy?.fileHashes?.[format.name]
      const nameFile = (isOwn: (path: string) => boolean) =>
        resolveFilename(folder, document.title, format.extension, isOwn)
      const path = await nameFile(path => isRecordedFile(destination, path, recorded))
      const exists = await pathExists(path)
      return {
        format,
        recorded,
        recordedHash,
        nameFile,
        path,
        exists,
        isStale: isChanged || !exists,
      }
    }),
  )
}

/**
 * Nothing is written over but what this program wrote last, of a text that this workspace has had. The
 * new copy goes beside any other file, and the writer hears of it.
 */
async function choosePath(
  folder: ProjectFolder,
  { path, exists, recordedHash, nameFile }: PlannedFile,
  content: string | Uint8Array,
  isOwnText: boolean | undefined,
): Promise<string> {
  if (!exists) return path
  const hash = await hashFile(path)
  const isUntouched = !recordedHash || hash === recordedHash
  // The program may have ended between the file and the manifest.
  if ((isUntouched && isOwnText) || hash === hashString(content)) return path
  recordLeftCopy(folder, path)
  return nameFile(() => false)
}
