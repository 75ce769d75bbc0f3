/*
 * Routes note requests to the functions that create, read, change, order, link and anchor notes.
 * Content is checked as an editor document before it gets further. Updates split in two: those
 * with content are saved through `saveEditorContentWithRecovery`, the rest are written directly.
 * Deleting a note or an anchor passes `undoable`, unlinking a note does not.
 */
import { saveEditorContentWithRecovery } from '@main/api/editor-save/save-editor-content'
import {
  createNote,
  deleteNote,
  linkNoteToEntity,
  reorderNotes,
  unlinkNoteFromEntity,
} from '@main/api/note/change-notes'
import {
  getArchivedNotes,
  getNoteById,
  getNotesByEntity,
  getNotesByProject,
  getNotesBySegment,
} from '@main/api/note/get-notes'
import {
  createNoteEditorAnchor,
  deleteNoteEditorAnchor,
  getNoteEditorAnchors,
} from '@main/api/note/note-anchors'
import { updateNote } from '@main/api/note/update-note'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { editorDocumentSchema, positiveIdSchema } from './arguments'
import { undoable } from './undoable'

const contentSchema = editorDocumentSchema('note content')
const ownerTypeSchema = z.enum(['segment', 'concept'])

/**
 * Each field may be left out. A null colour passes and differs from a missing one, but `content`
 * cannot be null, unlike in `createNote`.
 */
const updateSchema = z.object({
  content: contentSchema.optional(),
  completed: z.boolean().optional(),
  color: z.string().nullish(),
})

/**
 * An owner here is a segment or a concept, while linking a note accepts any text as the entity
 * type.
 */
const anchorSchema = z.object({
  projectId: positiveIdSchema,
  ownerType: ownerTypeSchema,
  ownerId: positiveIdSchema,
  noteId: positiveIdSchema,
  anchorType: z.string(),
  blockId: z.string(),
  selectedText: z.string().nullish(),
})

export const noteIpcHandlers = {
  createNote: checked(
    [positiveIdSchema, contentSchema.nullish(), z.boolean().optional()],
    createNote,
  ),
  getNoteById: checked([positiveIdSchema], getNoteById),
  getNotesBySegment: checked([positiveIdSchema], getNotesBySegment),
  getNotesByProject: checked([positiveIdSchema], getNotesByProject),
  updateNote: checked([positiveIdSchema, updateSchema], (id, update) => {
    const { content } = update
    // Wrapped in a function so that `saveEditorContentWithRecovery` can run the write itself. It
    // stores the whole update, so colour and completion travel with the content.
    const write = () => updateNote(id, update)
    // A change of colour or completion alone has no document to recover, so it skips that step and
    // returns the result of `updateNote` as is.
    if (!content) return write()
    return saveEditorContentWithRecovery({ entityType: 'note', entityId: id, content, write })
  }),
  reorderNotes: checked([positiveIdSchema, z.array(positiveIdSchema).readonly()], reorderNotes),
  deleteNote: checked([positiveIdSchema], deleteNote, undoable),
  linkNoteToEntity: checked([positiveIdSchema, z.string(), z.int()], linkNoteToEntity),
  unlinkNoteFromEntity: checked([positiveIdSchema, z.string(), z.int()], unlinkNoteFromEntity),
  getNotesByEntity: checked([z.string(), z.int()], getNotesByEntity),
  createNoteEditorAnchor: checked([anchorSchema], createNoteEditorAnchor),
  getNoteEditorAnchors: checked(
    [positiveIdSchema, ownerTypeSchema, positiveIdSchema],
    getNoteEditorAnchors,
  ),
  deleteNoteEditorAnchor: checked([positiveIdSchema], deleteNoteEditorAnchor, undoable),
  getArchivedNotes: checked([positiveIdSchema], getArchivedNotes),
}
