import {
  holdsOnlyTitle,
  type ImportedDocument,
  type ImportedFile,
  importDocumentFile,
  selectImportableFiles,
  splitImportedDocument,
} from '@pages/editor/import/import-document'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { finishBeforeClosing, setWorkUnderWay } from '@pages/foundation/saves/work-under-way'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import type { DocumentKind } from '@shared/content/rich-content'
import { messageOf } from '@shared/utils/message-of'
import type { QueryClient } from '@tanstack/react-query'
import { atom, getDefaultStore, useAtomValue } from 'jotai'
import type { ChosenFile } from './chosen-files'
import { importEntries } from './import-entries'
import { findPictureIn, withPictures } from './pictures-beside'
import { availableSplitLevels, suggestedSplitLevels } from './split-levels'

/** Rendering every step would slow the import down. */
const PROGRESS_MS = 100
/** The same for reading the project again, which takes longer with every file that has come in. */
const REFRESH_MS = 2_000

const UNFINISHED: ReadonlySet<ImportQueueItem['status']> = new Set([
  'reading',
  'ready',
  'waiting',
  'importing',
])

export type ImportQueueItem = {
  readonly id: string
  readonly projectId: number
  readonly file: File
  /** Among the files that came along. */
  readonly findPicture: (source: string) => File | undefined
  readonly status: 'reading' | 'ready' | 'waiting' | 'importing' | 'imported' | 'error'
  readonly draft?: ImportedFile
  readonly target: DocumentKind
  /** The levels of the headings in the draft. */
  readonly levels: readonly number[]
  readonly headingSplitLevels: readonly number[]
  /** The draft, cut at those levels. */
  readonly entries: readonly ImportedDocument[]
  readonly createdCount: number
  readonly unreadPictureCount: number
  /** What went wrong in the writer's words, and the cause as it was reported. */
  readonly error?: { readonly summary: string; readonly cause: string }
}

/** Kept beside the page: whoever looks at what came in finds the list again. */
const queueAtom = atom<readonly ImportQueueItem[]>([])
const store = getDefaultStore()
const importWork = Symbol('import')

const isUnfinished = ({ status }: ImportQueueItem) => UNFINISHED.has(status)

/** Until its import begins, the writer can choose what becomes of it. */
export const isOpen = ({ status }: ImportQueueItem) => status === 'reading' || status === 'ready'

const hasFailed = ({ status }: ImportQueueItem) => status === 'error'

function changeQueue(update: (items: readonly ImportQueueItem[]) => readonly ImportQueueItem[]) {
  store.set(queueAtom, update)
  setWorkUnderWay(importWork, store.get(queueAtom).some(isUnfinished))
}

const change = (id: string, fields: Partial<ImportQueueItem>) =>
  changeQueue(items => items.map(item => (item.id === id ? { ...item, ...fields } : item)))

const cutAt = (draft: ImportedFile, headingSplitLevels: readonly number[]) => ({
  headingSplitLevels,
  entries: splitImportedDocument(draft, headingSplitLevels),
})

/** A person is one concept, whatever headings the note about them has. */
const cutAsSuggested = (draft: ImportedFile, target: DocumentKind) =>
  cutAt(draft, target === 'concept' ? [] : suggestedSplitLevels(draft))

/** What the writer may want to look at. */
export function importRemarks(
  { entries, unreadPictureCount }: Pick<ImportQueueItem, 'entries' | 'unreadPictureCount'>,
  t: Translate,
): string[] {
  const titles = entries.filter(holdsOnlyTitle).length
  return [
    ...(entries.some(({ isDamaged }) => isDamaged) ? [t('importSettings.damaged')] : []),
    ...(titles > 0 ? [t('importSettings.onlyTitle', { count: titles })] : []),
    ...(unreadPictureCount > 0
      ? [t('importSettings.unreadPictures', { count: unreadPictureCount })]
      : []),
  ]
}

async function read(item: ImportQueueItem) {
  const { id, file, target, findPicture } = item
  try {
    const text = await importDocumentFile(file, target === 'segment')
    const draft = { ...text, description: withPictures(text.description, findPicture) }
    const levels = availableSplitLevels(draft)
    change(id, { status: 'ready', target, draft, levels, ...cutAsSuggested(draft, target) })
  } catch (error) {
    const summary = translate('importSettings.errors.parse')
    change(id, { status: 'error', error: { summary, cause: messageOf(error) } })
  }
}

export async function addFiles(projectId: number, files: readonly ChosenFile[]) {
  const findPicture = findPictureIn(files)
  const taken = new Set<File | undefined>()
  const added = selectImportableFiles(files).map(
    ({ file, path }): ImportQueueItem => ({
      id: crypto.randomUUID(),
      projectId,
      file,
      findPicture: source => {
        const picture = findPicture(path, source)
        taken.add(picture)
        return picture
      },
      status: 'reading',
      target: 'segment',
      levels: [],
      headingSplitLevels: [],
      entries: [],
      createdCount: 0,
      unreadPictureCount: 0,
    }),
  )
  // below a folder of chapters that are imported already, nobody would see them
  changeQueue(items => [
    ...items.filter(isUnfinished),
    ...added,
    ...items.filter(item => !isUnfinished(item)),
  ])
  await Promise.all(added.map(read))
  for (const { file } of added) taken.add(file)
  if (files.every(({ file }) => taken.has(file))) return
  const isOtherText = files.some(({ path }) => /\.(doc|odt|rtf|pages|html?)$/i.test(path))
  toast.error(
    translate(
      added.length === 0
        ? 'importSettings.errors.dropSupported'
        : 'importSettings.errors.someSkipped',
    ),
    isOtherText ? { description: translate('importSettings.errors.saveAsWord') } : {},
  )
}

let isImporting = false

/**
 * Imports one file after the other, in the order of the list: chapters would else stand as they happened to be ready.
 * Continues when the section is closed, so the outcome is also shown as a toast.
 */
export async function importFiles(client: QueryClient, items: readonly ImportQueueItem[]) {
  for (const { id, status } of items) if (status === 'ready') change(id, { status: 'waiting' })
  if (isImporting) return
  isImporting = true
  const work = importWaiting(client)
  finishBeforeClosing(work)
  const imported = await work
  isImporting = false
  reportImported(imported)
}

async function importWaiting(client: QueryClient): Promise<readonly ImportQueueItem[]> {
  const imported: ImportQueueItem[] = []
  let refreshedAt = performance.now()
  for (let next = findWaiting(); next; next = findWaiting()) {
    const done = await importItem(next)
    if (done) imported.push(done)
    if (findWaiting() && performance.now() - refreshedAt < REFRESH_MS) continue
    await refreshAfter(client, 'documentsImported')
    refreshedAt = performance.now()
  }
  return imported
}

const findWaiting = () => store.get(queueAtom).find(({ status }) => status === 'waiting')

/** Returns the item when all of it was imported. */
async function importItem(item: ImportQueueItem) {
  const { id, file, projectId, target, entries } = item
  change(id, { status: 'importing' })
  let shownAt = performance.now()
  const showProgress = (createdCount: number) => {
    if (performance.now() - shownAt < PROGRESS_MS) return
    shownAt = performance.now()
    change(id, { createdCount })
  }
  const { createdCount, unreadPictureCount, failure } = await importEntries(
    projectId,
    target,
    entries,
    showProgress,
  )
  if (!failure) {
    change(id, { status: 'imported', unreadPictureCount })
    return { ...item, unreadPictureCount }
  }
  const summary =
    createdCount > 0
      ? translate('importSettings.errors.partlyImported', {
          count: createdCount,
          total: entries.length,
        })
      : translate('importSettings.errors.importFailed')
  change(id, { status: 'error', error: { summary, cause: messageOf(failure.reason) } })
  toast.error(summary, { description: file.name })
  return undefined
}

function reportImported(items: readonly ImportQueueItem[]) {
  const [first] = items
  if (!first) return
  const entries = items.flatMap(item => item.entries)
  const unreadPictureCount = items.reduce((sum, item) => sum + item.unreadPictureCount, 0)
  const summary =
    items.length > 1
      ? translate('importSettings.importedFiles', { count: items.length })
      : translate(`importSettings.imported.${first.target}`, {
          count: entries.length,
          name: first.file.name,
        })
  toast.success(summary, {
    description: importRemarks({ entries, unreadPictureCount }, translate).join(' · '),
  })
}

/** Lists with dashes are speeches in a story alone, so that the files have to be read again. */
export function setTarget(items: readonly ImportQueueItem[], target: DocumentKind): void {
  for (const item of items) {
    change(item.id, { status: 'reading', target })
    void read({ ...item, target })
  }
}

export function cutAtLevel(items: readonly ImportQueueItem[], level: number, isCut: boolean): void {
  for (const { id, draft, headingSplitLevels } of items) {
    const others = headingSplitLevels.filter(other => other !== level)
    if (draft) change(id, cutAt(draft, isCut ? [...others, level] : others))
  }
}

export const removeFile = ({ id }: ImportQueueItem) =>
  changeQueue(items => items.filter(item => item.id !== id))

/** Among the other chapters of a folder, nobody would see which one is missing: those that failed come first. */
export function useImportQueue(projectId: number): readonly ImportQueueItem[] {
  const items = useAtomValue(queueAtom).filter(item => item.projectId === projectId)
  return [...items.filter(hasFailed), ...items.filter(item => !hasFailed(item))]
}
