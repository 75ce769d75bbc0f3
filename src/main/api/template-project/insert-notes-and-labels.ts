/*
 * Adds the project's notes and labels and then arranges some of the content as cards on the board.
 * Notes and labels don't depend on each other, but the board needs both, because it reads them
 * back from the project. The board's columns are matched to labels by name, and its cards to notes
 * by index or to the cast by name.
 */
import { updateEntityLinks } from '@main/api/entity-links/update-entity-links'
import { applyCardOrder } from '@main/api/kanban/board-order'
import { attachLabel } from '@main/api/label/assign-labels'
import { getProjectLabels } from '@main/api/label/label-records'
import { getNotesByProject } from '@main/api/note/get-notes'
import type { Transaction } from '@main/db/database'
import { mergeNoteTitleIntoContent } from '@shared/content/note-title'
import { labelScopesJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { notesTable } from '@shared/db/schemas/note'
import { board, labels, labelText, notes } from './story/notes-and-labels'
import { type Cast, findInCast, templateDocument } from './template-document'

export function insertNotes(transaction: Transaction, project_id: number, cast: Cast): void {
  notes.forEach(({ text, ...note }, position) => {
    // Only some notes have a title, and the others lack the property altogether, so it is tested
    // before it is read.
    const title = 'title' in note ? note.title : null
    const content = mergeNoteTitleIntoContent(templateDocument(text, cast), title)
    const { id } = transaction
      .insert(notesTable)
      .values({
        project_id,
        content: JSON.stringify(content),
        position,
        pinned_to_project: position === 0 ? 1 : 0,
      })
      .returning()
      .get()
    // Links are recorded once the row exists, since they start from the note's id. They are taken
    // from the same content that was stored, title included.
    updateEntityLinks(transaction, project_id, { type: 'note', id }, content)
  })
}

export function insertLabels(transaction: Transaction, project_id: number): void {
  for (const { scopes = [], ...label } of labels) {
    const { id } = transaction
      .insert(labelsTable)
      .values({ ...label, project_id, description: labelText(label.name) })
      .returning()
      .get()
    // A label without scopes gets no rows here, while 'Consideration' gets five.
    for (const scope of scopes) {
      transaction.insert(labelScopesJunctionTable).values({ label_id: id, scope }).run()
    }
  }
}

export function putCardsOnBoard(transaction: Transaction, projectId: number, cast: Cast): void {
  const notes = getNotesByProject(projectId)
  for (const label of getProjectLabels(projectId)) {
    // Labels without an entry on the board end up with an empty list. The match is by exact name:
    // if a label is renamed in the story but not on the board, its cards are silently left out.
    const cards = (board[label.name] ?? []).map(card => {
      // A number is an index into the project's notes, counted from 0, so this needs them in the
      // order in which they were inserted: card 1 is 'Research questions'. A string is the name of
      // a scene or concept.
      const { type, id } =
        typeof card === 'number'
          ? { type: 'note' as const, id: notes[card]!.id }
          : findInCast(card, cast)
      return { entityType: type, entityId: id }
    })
    for (const card of cards) attachLabel(transaction, card.entityType, card.entityId, label.id)
    // The cards first get their label and are then put in the order of the story's list.
    applyCardOrder(transaction, projectId, label.id, cards)
  }
}
