import { desc, sql } from 'drizzle-orm'
import {
  type AnySQLiteColumn,
  blob,
  check,
  index,
  integer,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, timestamp } from '../columns'
import { conceptsTable } from './concept'
import { projectsTable } from './project'
import { segmentsTable } from './segment'

export const documentBranchesTable = sqliteTable(
  'document_branches',
  {
    id: rowId(),
    uuid: text('uuid').notNull(),
    segment_id: integer('segment_id').references(() => segmentsTable.id, { onDelete: 'cascade' }),
    concept_id: integer('concept_id').references(() => conceptsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    is_primary: integer('is_primary', { mode: 'boolean' }).notNull(),
    was_primary: integer('was_primary', { mode: 'boolean' }).notNull().default(false),
    deleted_at: timestamp('deleted_at'),
    description: text('description'),
    word_count: integer('word_count').notNull(),
    head_id: integer('head_id').references((): AnySQLiteColumn => documentRevisionsTable.id),
    fork_id: integer('fork_id').references((): AnySQLiteColumn => documentRevisionsTable.id),
    imported_from_device: text('imported_from_device'),
  },
  table => [
    uniqueIndex('document_branches_uuid_unique').on(table.uuid),
    uniqueIndex('document_branch_primary_segment').on(table.segment_id).where(sql`is_primary = 1`),
    uniqueIndex('document_branch_primary_concept').on(table.concept_id).where(sql`is_primary = 1`),
    index('document_branch_segment').on(table.segment_id),
    index('document_branch_concept').on(table.concept_id),
    index('document_branch_head').on(table.head_id),
    index('document_branch_fork').on(table.fork_id),
    check('document_branch_owner', sql`(segment_id IS NULL) <> (concept_id IS NULL)`),
    check(
      'document_branch_primary_storage',
      sql`NOT is_primary OR (description IS NULL AND deleted_at IS NULL)`,
    ),
  ],
)

export const documentRevisionsTable = sqliteTable(
  'document_revisions',
  {
    id: rowId(),
    uuid: text('uuid').notNull(),
    branch_id: integer('branch_id')
      .notNull()
      .references(() => documentBranchesTable.id, { onDelete: 'cascade' }),
    parent_id: integer('parent_id').references((): AnySQLiteColumn => documentRevisionsTable.id),
    merge_parent_id: integer('merge_parent_id').references(
      (): AnySQLiteColumn => documentRevisionsTable.id,
    ),
    legacy_version_id: integer('legacy_version_id'),
    created_at: timestamp('created_at').notNull(),
    title: text('title').notNull(),
    word_count: integer('word_count').notNull(),
    milestone: integer('milestone', { mode: 'boolean' }).notNull().default(false),
    origin: text('origin').notNull(),
    schema_version: integer('schema_version').notNull(),
    encoding_version: integer('encoding_version').notNull(),
    encoding: text('encoding', { enum: ['checkpoint', 'delta'] }).notNull(),
    payload: blob('payload', { mode: 'buffer' }).notNull(),
    content_hash: text('content_hash').notNull(),
  },
  table => [
    uniqueIndex('document_revisions_uuid_unique').on(table.uuid),
    uniqueIndex('document_revisions_legacy_version_id_unique').on(table.legacy_version_id),
    index('document_revision_branch').on(table.branch_id, table.created_at, table.id),
    index('document_revision_parent').on(table.parent_id),
    index('document_revision_merge_parent').on(table.merge_parent_id),
  ],
)

export const documentRevisionImagesTable = sqliteTable(
  'document_revision_images',
  {
    revision_id: integer('revision_id')
      .notNull()
      .references(() => documentRevisionsTable.id, { onDelete: 'cascade' }),
    reference: text('reference').notNull(),
  },
  table => [
    uniqueIndex('document_revision_image_reference').on(table.reference, table.revision_id),
    index('document_revision_image_revision').on(table.revision_id),
  ],
)

export const versionsTable = sqliteTable(
  'versions',
  {
    id: rowId(),
    name: text('name').notNull().default('untitled'),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    segment_id: integer('segment_id').references(() => segmentsTable.id, { onDelete: 'cascade' }),
    concept_id: integer('concept_id').references(() => conceptsTable.id, { onDelete: 'cascade' }),
    description: text('description').notNull(),
    content_hash: text('content_hash'),
    word_count: integer('word_count').notNull(),
    is_major_version: integer('is_major_version').default(0),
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
