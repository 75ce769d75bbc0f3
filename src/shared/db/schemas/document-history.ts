/*
 * Keeps the branching history of segments and concepts, next to the older flat versions. A branch
 * belongs to exactly one document, and its revisions link back through their parents. Branches and
 * revisions refer to each other, hence the lazy references with an explicit type. Since
 * `branch_id` is required, a new branch goes in first with a null `head_id`, then its revision,
 * then an update of the head. A document has at most one primary branch, so a switch must clear
 * the old flag before setting the new one; the new primary may hold neither a description nor a
 * deletion time.
 */
import { desc, sql } from 'drizzle-orm'
import {
  type AnySQLiteColumn,
  blob,
  check,
  index,
  integer,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, timestamp } from '../columns'
import { workTable } from '../ownership'
import { conceptsTable } from './concept'
import { projectId } from './project'
import { segmentsTable } from './segment'

/** The primary branch has no text of its own: its text is the document's. */
export const documentBranchesTable = workTable(
  'document_branches',
  {
    id: rowId(),
    uuid: text().notNull().unique(),
    segment_id: integer().references(() => segmentsTable.id, { onDelete: 'cascade' }),
    concept_id: integer().references(() => conceptsTable.id, { onDelete: 'cascade' }),
    name: text().notNull(),
    is_primary: integer({ mode: 'boolean' }).notNull(),
    was_primary: integer({ mode: 'boolean' }).notNull().default(false),
    deleted_at: timestamp(),
    description: text(),
    word_count: integer().notNull(),
    head_id: integer().references((): AnySQLiteColumn => documentRevisionsTable.id),
    fork_id: integer().references((): AnySQLiteColumn => documentRevisionsTable.id),
    imported_from_device: text(),
  },
  table => [
    uniqueIndex('document_branch_primary_segment').on(table.segment_id).where(sql`is_primary = 1`),
    uniqueIndex('document_branch_primary_concept').on(table.concept_id).where(sql`is_primary = 1`),
    check('document_branch_owner', sql`(segment_id IS NULL) <> (concept_id IS NULL)`),
    check(
      'document_branch_primary_storage',
      sql`NOT is_primary OR (description IS NULL AND deleted_at IS NULL)`,
    ),
  ],
)

/**
 * `parent_id` is null where a chain begins, and `merge_parent_id` adds a second parent. Parent,
 * head and fork references have no delete action, so with foreign keys enforced SQLite refuses to
 * delete a revision that a remaining row still names; deleting a branch fails likewise if another
 * branch forks from its revisions. `encoding` and both version numbers are stored per row, so a
 * reader must consult them before it decodes `payload`. `legacy_version_id` may be null on many
 * rows, but a given number occurs once. The index ends in `id` to settle equal times: ids 11 and
 * 12 saved together still have a fixed order.
 */
export const documentRevisionsTable = workTable(
  'document_revisions',
  {
    id: rowId(),
    uuid: text().notNull().unique(),
    branch_id: integer()
      .notNull()
      .references(() => documentBranchesTable.id, { onDelete: 'cascade' }),
    parent_id: integer().references((): AnySQLiteColumn => documentRevisionsTable.id),
    merge_parent_id: integer().references((): AnySQLiteColumn => documentRevisionsTable.id),
    legacy_version_id: integer().unique(),
    created_at: timestamp().notNull(),
    title: text().notNull(),
    word_count: integer().notNull(),
    milestone: integer({ mode: 'boolean' }).notNull().default(false),
    origin: text({
      enum: ['create', 'edit', 'restore', 'merge', 'import', 'migration', 'repair'],
    }).notNull(),
    schema_version: integer().notNull(),
    encoding_version: integer().notNull(),
    encoding: text({ enum: ['checkpoint', 'delta'] }).notNull(),
    payload: blob({ mode: 'buffer' }).notNull(),
    content_hash: text().notNull(),
  },
  table => [index('document_revision_branch').on(table.branch_id, table.created_at, table.id)],
)

/** Keeps a picture in use as long as any revision shows it. */
export const documentRevisionImagesTable = workTable(
  'document_revision_images',
  {
    revision_id: integer()
      .notNull()
      .references(() => documentRevisionsTable.id, { onDelete: 'cascade' }),
    reference: text().notNull(),
  },
  table => [
    uniqueIndex('document_revision_image_reference').on(table.reference, table.revision_id),
  ],
)

/** Saved versions from before there were branches. */
export const versionsTable = workTable(
  'versions',
  {
    id: rowId(),
    name: text().notNull().default('untitled'),
    project_id: projectId(),
    segment_id: integer().references(() => segmentsTable.id, { onDelete: 'cascade' }),
    concept_id: integer().references(() => conceptsTable.id, { onDelete: 'cascade' }),
    description: text().notNull(),
    content_hash: text(),
    word_count: integer().notNull(),
    is_major_version: integer().default(0),
    created_at: createdAt(),
  },
  table => [
    index('versions_segment_created_id_idx').on(
      table.segment_id,
      desc(table.created_at),
      desc(table.id),
    ),
    index('versions_concept_created_id_idx').on(
      table.concept_id,
      desc(table.created_at),
      desc(table.id),
    ),
    check('versions_exactly_one_owner_check', sql`(segment_id IS NULL) <> (concept_id IS NULL)`),
  ],
)
