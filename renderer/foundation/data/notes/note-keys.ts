/*
 * Builds the cache keys for notes; with all ids a key names one entry, without ids it matches
 * every entry of its kind.
 */
import type { DocumentKind } from '@shared/content/rich-content'
import { type Id, keysUnder } from '../keys-under'

type OwnerType = DocumentKind | 'folder' | 'note' | 'project'

export const noteKeys = {
  note: keysUnder<[noteId: Id]>('note'),
  notes: keysUnder<[ownerType: OwnerType, ownerId: Id]>('notes'),
  noteEditorAnchors:
    keysUnder<[projectId: Id, ownerType: OwnerType, ownerId: Id]>('noteEditorAnchors'),
  kanban: keysUnder<[projectId: Id]>('kanban'),
}
