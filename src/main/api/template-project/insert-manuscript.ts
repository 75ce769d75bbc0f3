/*
 * Inserts the folders and scenes of the story and, in a separate later call, the manuscripts that
 * arrange those scenes for reading. The first call returns scene rows whose names and ids go into
 * the cast. The second takes that cast to turn scene titles into ids, so it can only run after the
 * first.
 */
import { insertManuscriptSections } from '@main/api/manuscript/sections'
import type { Transaction } from '@main/db/database'
import { manuscriptEntriesTable, manuscriptsTable } from '@shared/db/schemas/manuscript'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { folders, folderText, manuscripts, manuscriptText, scenes } from './story/scenes'
import { type Cast, findInCast, templateDocument } from './template-document'

/** The scenes in their folders, still without text. */
export function insertScenes(transaction: Transaction, project_id: number) {
  // Filled while the folders are inserted, so a parent has to come before its children. One listed
  // later would not be found, and no error would say that the link is missing.
  const folderIds = new Map<string, number>()
  const description = JSON.stringify(templateDocument(folderText, new Map()))
  for (const { parent, ...folder } of folders) {
    const { id } = transaction
      .insert(foldersTable)
      .values({
        ...folder,
        project_id,
        parent_folder_id: parent ? folderIds.get(parent) : null,
        description,
        icon: 'Folder',
        folder_type: 'segment',
      })
      .returning()
      .get()
    folderIds.set(folder.name, id)
  }
  // Scenes go in as one statement in list order. One without a folder, such as Scene 10, gets null
  // and stands beside the top folders.
  const rows = scenes.map(({ name, folder, position }) => ({
    project_id,
    name,
    folder_id: folder ? folderIds.get(folder) : null,
    position,
    editor_background_image_mode: 'studio' as const,
  }))
  return transaction.insert(segmentsTable).values(rows).returning().all()
}

export function insertManuscripts(transaction: Transaction, project_id: number, cast: Cast): void {
  // Here scenes is the manuscript's own list of titles, not the imported scene list.
  manuscripts.forEach(({ name, scenes }, index) => {
    const manuscript = transaction
      .insert(manuscriptsTable)
      .values({ project_id, name, description: manuscriptText, position: index + 1 })
      .returning()
      .get()
    const bodyId = insertManuscriptSections(transaction, manuscript.id)
    // Entries are numbered from 1 in the order of the titles. Only the id is taken from the cast,
    // so a title that named a concept would put a concept's id in the segment column.
    const entries = scenes.map((title, place) => ({
      manuscript_id: manuscript.id,
      section_id: bodyId,
      entry_type: 'segment' as const,
      segment_id: findInCast(title, cast).id,
      title,
      position: place + 1,
    }))
    transaction.insert(manuscriptEntriesTable).values(entries).run()
  })
}
