/*
 * Changes the columns of a folder that its page may edit, and returns the updated row. The changes
 * are first mapped to columns; the update and the touch of the project then share a transaction,
 * and a new name queues readable backups once that has finished. An unknown id throws, which
 * leaves the project untouched and queues nothing.
 */
import { inTransaction } from '@main/db/database'
import { queueReadableBackupsForSegmentFolder } from '@main/readable-backup/queue-documents'
import { editTimeAfter } from '@shared/db/ownership'
import { foldersTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import type { FolderRow } from './create-folder'
import { folderNotFound } from './get-folder'

/** What a page may change. Parent, type and position change by a move only. */
type Changeable = Pick<
  FolderRow,
  | 'name'
  | 'icon'
  | 'color'
  | 'banner_image_id'
  | 'banner_position_x'
  | 'banner_position_y'
  | 'exclude_from_word_count'
  | 'exclude_from_outline'
  | 'sidebar_section_order'
>

/**
 * These columns are kept apart because a change may give null for them, which `toColumns`
 * translates instead of storing.
 */
type BannerLook = Pick<
  FolderRow,
  | 'banner_mode'
  | 'banner_image_opacity'
  | 'banner_image_size'
  | 'banner_image_blur'
  | 'banner_image_zoom'
>

/**
 * `undefined` means no change. For the fields of `Changeable`, null is accepted only where the
 * column itself allows it.
 */
export type FolderChanges = { readonly id: number; readonly description?: unknown } & {
  readonly [Column in keyof Changeable]?: Changeable[Column]
} & { readonly [Column in keyof BannerLook]?: BannerLook[Column] | null }

export function updateFolder(changes: FolderChanges): FolderRow {
  const columns = toColumns(changes)
  const updated = inTransaction(transaction => {
    const folder = transaction
      .update(foldersTable)
      .set({ ...columns, ...editTimeAfter(foldersTable, columns) })
      .where(eq(foldersTable.id, changes.id))
      .returning()
      .get()
    // Throwing inside the callback ends the transaction before the project is touched.
    if (!folder) throw folderNotFound(changes.id)
    touchProjectInDatabase(folder.project_id, transaction)
    return folder
  })
  // Only a given name matters here, even if it equals the old one; a change of colour or banner
  // queues nothing.
  if (changes.name !== undefined) queueReadableBackupsForSegmentFolder(changes.id)
  return updated
}

/** A column that is `undefined` keeps its value. */
function toColumns(changes: FolderChanges) {
  // Null has three outcomes: `icon: null` is passed on as null, `banner_mode: null` becomes
  // 'project', and `banner_image_blur: null` becomes `undefined`, so the stored blur stays. A
  // `description` of null is stored as the JSON text `null`.
  return {
    name: changes.name,
    icon: changes.icon,
    color: changes.color,
    banner_image_id: changes.banner_image_id,
    banner_position_x: changes.banner_position_x,
    banner_position_y: changes.banner_position_y,
    exclude_from_word_count: changes.exclude_from_word_count,
    exclude_from_outline: changes.exclude_from_outline,
    sidebar_section_order: changes.sidebar_section_order,
    banner_mode: changes.banner_mode === null ? 'project' : changes.banner_mode,
    banner_image_opacity: changes.banner_image_opacity ?? undefined,
    banner_image_size: changes.banner_image_size ?? undefined,
    banner_image_blur: changes.banner_image_blur ?? undefined,
    banner_image_zoom: changes.banner_image_zoom ?? undefined,
    description:
      changes.description === undefined ? undefined : JSON.stringify(changes.description),
  } as const
}
