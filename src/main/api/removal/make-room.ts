/*
 * Fits a stored row to what exists by now, just before an undo writes it back. Depending on the
 * table, either the returning row takes a free name or slug, or what was made since gives way: a
 * month's number is freed, a newer link is folded into the old one. Tables without a case pass
 * through unchanged.
 */
import type { StoredRow } from '@main/db/row-changes'
import { freeBranchName } from '@main/document-history/change-branches'
import { freeThemeSlug } from '../custom-themes/custom-themes'
import { replaceNewerLink } from '../external-link/external-links'
import { freeLabelName } from '../label/label-records'
import { freeRelationshipTypeName } from '../relationship/relationship-types'
import { freeMonthNumber } from '../timeline/months'

/** Something made since may have the name, the number or the address of what comes back. */
export function makeRoom(table: string, row: StoredRow): StoredRow {
  const place = { id: Number(row.id), project_id: Number(row.project_id) }
  const named = { ...place, name: String(row.name) }
  switch (table) {
    case 'labels':
      return row.deleted_at ? row : { ...row, name: freeLabelName(named) }
    case 'relationship_types':
      return { ...row, name: freeRelationshipTypeName(named) }
    case 'document_branches': {
      // A branch that returns still marked as deleted keeps its name, like a label above.
      if (row.deleted_at) return row
      // A null segment_id means that a concept owns the branch; the type then picks the column
      // with the owner's id, segment_id or concept_id.
      const type = row.segment_id === null ? 'concept' : 'segment'
      const owner = { type, id: Number(row[`${type}_id`]) } as const
      return { ...row, name: freeBranchName(owner, named) }
    }
    case 'custom_themes':
      return { ...row, slug: freeThemeSlug(place.id, String(row.slug)) }
    case 'months':
      freeMonthNumber({ ...place, number: Number(row.number) })
      return row
    case 'project_external_links': {
      const note = replaceNewerLink({ ...place, normalized_url: String(row.normalized_url) })
      // Empty notes are dropped before the join, and two empty ones give null rather than an empty
      // string.
      return { ...row, note: [row.note, note].filter(Boolean).join('\n') || null }
    }
    default:
      return row
  }
}
