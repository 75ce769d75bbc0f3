import type { RichContentNode } from '@shared/content/rich-content'
import type { segmentsTable } from '@shared/db/schemas/segment'
import type { EditorAppearancePatch } from '@shared/preferences/editor-appearance'

export type SegmentRow = typeof segmentsTable.$inferSelect

/**
 * What may be changed of a segment. The name follows the title; hash, excerpt and identity are nobody's
 * to set.
 */
export type SegmentPatch = EditorAppearancePatch &
  Partial<
    Pick<
      SegmentRow,
      | 'word_count'
      | 'folder_id'
      | 'position'
      | 'exclude_from_word_count'
      | 'exclude_from_outline'
      | 'sidebar_section_order'
      | 'readonly'
      | 'deleted_at'
    >
  > & { readonly id: number; readonly description?: RichContentNode | null }
