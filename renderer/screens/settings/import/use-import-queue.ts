/*
 * Keeps the files to import in the state of a component, together with the actions on them. An
 * added file is read into a draft, which is cut into entries at the suggested heading levels; then
 * it is ready, and run sends its entries to importEntries and reports the outcome. Each step finds
 * its item by id and replaces it, so files can be read side by side. A file that cannot be read,
 * or an entry that cannot be stored, leaves its item with the status error.
 */
import {
  holdsOnlyTitle,
  type ImportedDocument,
  importDocumentFile,
  isImportableFile,
  splitImportedDocument,
} from '@pages/editor/import/import-document'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useWorkUnderWay } from '@pages/foundation/saves/work-under-way'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import type { DocumentKind } from '@shared/content/rich-content'
import { messageOf } from '@shared/utils/message-of'
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { importEntries } from './import-entries'
import { suggestedSplitLevels } from './split-levels'

/** Rendering every step would slow the import down. */
const PROGRESS_MS = 100

/**
 * A file that is ready counts as well, since nothing of it has been stored yet.
 */
const UNFINISHED: ReadonlySet<ImportQueueItem['status']> = new Set([
  'reading',
  'ready',
  'importing',
])

export type ImportQueueItem = {
  readonly id: string
  readonly file: File
  readonly status: 'reading' | 'ready' | 'importing' | 'imported' | 'error'
  readonly draft?: ImportedDocument
  readonly target: DocumentKind
  readonly headingSplitLevels: readonly number[]
  /** The draft, cut at those levels. */
  readonly entries: readonly ImportedDocument[]
  /**
   * Serves the display of progress and may lag behind what has been created; run takes the final
   * number from importEntries.
   */
  readonly createdCount: number
  readonly unreadPictureCount: number
  /** What went wrong in the writer's words, and the cause as it was reported. */
  readonly error?: { readonly summary: string; readonly cause: string }
}

const newItem = (file: File): ImportQueueItem => ({
  id: crypto.randomUUID(),
  file,
  status: 'reading',
  target: 'segment',
  headingSplitLevels: [],
  entries: [],
  createdCount: 0,
  unreadPictureCount: 0,
})

/**
 * Returns both fields together, so that the levels are not changed without the entries that belong
 * to them.
 */
const cutAt = (draft: ImportedDocument, headingSplitLevels: readonly number[]) => ({
  headingSplitLevels,
  entries: splitImportedDocument(draft, headingSplitLevels),
})

/** What the writer may want to look at. */
export function importRemarks(
  { entries, unreadPictureCount }: Pick<ImportQueueItem, 'entries' | 'unreadPictureCount'>,
  t: Translate,
): string[] {
  const titles = entries.filter(holdsOnlyTitle).length
  return [
    ...(titles > 0 ? [t('importSettings.onlyTitle', { count: titles })] : []),
    ...(unreadPictureCount > 0
      ? [t('importSettings.unreadPictures', { count: unreadPictureCount })]
      : []),
  ]
}

export type ImportQueue = ReturnType<typeof useImportQueue>

export function useImportQueue(projectId: number) {
  const client = useQueryClient()
  const [items, setItems] = useState<readonly ImportQueueItem[]>([])
  useWorkUnderWay(items.some(({ status }) => UNFINISHED.has(status)))
  // Works on the latest list, not on the one rendered last: several reads may finish before the
  // next rendering, and none may undo another.
  const change = (id: string, fields: Partial<ImportQueueItem>) =>
    setItems(items => items.map(item => (item.id === id ? { ...item, ...fields } : item)))

  // Catches its own failures, so that one bad file does not end the wait for the others in add.
  async function read({ id, file }: ImportQueueItem) {
    try {
      const draft = await importDocumentFile(file)
      change(id, { status: 'ready', draft, ...cutAt(draft, suggestedSplitLevels(draft)) })
    } catch (error) {
      const summary = translate('importSettings.errors.parse')
      change(id, { status: 'error', error: { summary, cause: messageOf(error) } })
    }
  }

  async function add(files: readonly File[]) {
    const added = files.filter(isImportableFile).map(newItem)
    if (added.length === 0)
      return void toast.error(translate('importSettings.errors.dropSupported'))
    setItems(items => [...items, ...added])
    await Promise.all(added.map(read))
    // Of 5 files with 3 that can be imported, 3 are listed and read first, and then the toast
    // tells that some were skipped.
    if (added.length < files.length) toast.error(translate('importSettings.errors.someSkipped'))
  }

  /** Continues when the section is closed, so its outcome is also shown as a toast. */
  async function run({ id, file, status, target, entries }: ImportQueueItem) {
    if (status !== 'ready') return
    change(id, { status: 'importing' })
    // Starting at 0 lets the first count through as soon as the page is older than 100 ms. With
    // entries created 0, 40, 90 and 130 ms after that, the first and the last are shown.
    let shownAt = 0
    const showProgress = (createdCount: number) => {
      if (performance.now() - shownAt < PROGRESS_MS) return
      shownAt = performance.now()
      change(id, { createdCount })
    }
    const {
      createdCount: count,
      unreadPictureCount,
      failure,
    } = await importEntries(projectId, target, entries, showProgress)
    // Needed after a failure too, because entries that were created stay in the project.
    await refreshAfter(client, 'documentsImported')
    if (!failure) {
      change(id, { status: 'imported', unreadPictureCount })
      const description = importRemarks({ entries, unreadPictureCount }, translate).join(' · ')
      return void toast.success(
        translate(`importSettings.imported.${target}`, { count, name: file.name }),
        { description },
      )
    }
    // importEntries goes on after a failure: when the fourth of 10 entries fails and the others
    // succeed, this tells of 9 out of 10.
    const summary =
      count > 0
        ? translate('importSettings.errors.partlyImported', { count, total: entries.length })
        : translate('importSettings.errors.importFailed')
    change(id, { status: 'error', error: { summary, cause: messageOf(failure.reason) } })
    toast.error(summary, { description: file.name })
  }

  return {
    items,
    add,
    run,
    setTarget: ({ id }: ImportQueueItem, target: DocumentKind) => change(id, { target }),
    // Before the file has been read there is no draft to cut, and nothing changes.
    setLevels: ({ id, draft }: ImportQueueItem, levels: readonly number[]) =>
      draft && change(id, cutAt(draft, levels)),
    // What is under way for the item goes on, but its later changes find no item with that id and
    // have no effect.
    remove: ({ id }: ImportQueueItem) => setItems(items => items.filter(item => item.id !== id)),
  }
}
