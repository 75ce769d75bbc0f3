/*
 * Builds a complete example project and returns its id. Work that must be awaited comes first: the
 * project folder, the cloud scenes and the staged pictures. A synchronous callback then writes the
 * rows through one transaction. Inside it, concepts and scenes are inserted without text, their
 * names and ids become the cast, and texts, relationships, cards, manuscripts and attributes look
 * names up in that cast. Pictures and edit times come last, because they apply to rows that must
 * already exist.
 */
import {
  upsertConceptSearchEntry,
  upsertSegmentSearchEntry,
} from '@main/api/derived-data/search-entry'
import { logProjectAction } from '@main/api/project/action-log'
import { createCloudProjectBackground, readCloudScenes } from '@main/api/project/cloud-background'
import { insertProject } from '@main/api/project/create-project'
import { createProjectWithFiles, withStagedFiles } from '@main/api/project/staged-files'
import type { Transaction } from '@main/db/database'
import { applyPrimaryDocument } from '@main/document-history/apply-primary-document'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { getProjectDir } from '@main/storage/setup-record'
import { countWordsInContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { mapPinsTable, mapsTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { blankMap } from '@shared/maps/blank-map'
import { eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { insertGallery, stageGallery } from './gallery'
import { insertAttributes } from './insert-attributes'
import { insertCalendar } from './insert-calendar'
import { insertManuscripts, insertScenes } from './insert-manuscript'
import { insertLabels, insertNotes, putCardsOnBoard } from './insert-notes-and-labels'
import { insertConcepts, insertRelationships } from './insert-world'
import { projectText, scenes } from './story/scenes'
import { conceptPageText, concepts } from './story/world'
import { type Cast, dialogueParagraph, findInCast, templateDocument } from './template-document'

/** An empty map in the proportions of its picture. */
const TEMPLATE_MAP_STATE = JSON.stringify(blankMap({ width: 1600, height: 900 }))

/** A small finished story that shows every kind of content at work. */
export function createTemplateProject(shelfId?: number | null) {
  return logProjectAction('createTemplate', { shelfId }, async () => {
    const workspaceFolder = await getProjectDir()
    const clouds = await readCloudScenes()
    return withStagedFiles(workspaceFolder, async staged => {
      // File work has to be finished here, since the callback below is synchronous and can't wait
      // for copies or thumbnails.
      const pictures = await stageGallery(staged)
      return createProjectWithFiles(staged, workspaceFolder, transaction => {
        const projectId = insertStory(transaction, shelfId)
        // The banner needs the project's id, so the project row is inserted first and completed by
        // an update.
        const banner = createCloudProjectBackground(transaction, projectId, clouds)
        transaction.update(projectsTable).set(banner).where(eq(projectsTable.id, projectId)).run()
        showPictures(transaction, projectId, insertGallery(transaction, projectId, pictures))
        // Has to follow the steps that write texts and pictures: a later write that set updated_at
        // on a scene or concept would undo the order made here.
        offerFirstScenes(transaction, projectId)
        touchProjectInDatabase(projectId, transaction)
        return projectId
      })
    })
  })
}

/**
 * Fills the project in order of dependency and returns its id. Labels and the calendar are the
 * parts that take no cast, because they refer to no concept or scene.
 */
function insertStory(transaction: Transaction, shelfId: number | null | undefined): number {
  const project = insertProject(transaction, {
    name: 'Larkspine Template Story',
    description: JSON.stringify(templateDocument(projectText, new Map())),
    shelfId,
    // its notes belong to the whole story, and are shown on the board alone
    featureFlags: { kanban: true },
  })
  const cast = insertCast(transaction, project.id)
  writeTexts(transaction, project.id, cast)
  insertRelationships(transaction, project.id, cast)
  insertLabels(transaction, project.id)
  insertNotes(transaction, project.id, cast)
  // Needs the labels and notes from the steps above: it reads both back by project and finds note
  // cards by their index.
  putCardsOnBoard(transaction, project.id, cast)
  insertManuscripts(transaction, project.id, cast)
  // The calendar is inserted first, as an argument, and hands over the function that turns a year
  // into an era's id. Dates can't be stored without it.
  insertAttributes(transaction, cast, insertCalendar(transaction, project.id))
  return project.id
}

/**
 * Creates the rows that the rest of the story refers to by name. All of them exist before the
 * first text is written, so the text of Scene 01 can link to Herald 01, and a text can mention a
 * scene that comes later.
 */
function insertCast(transaction: Transaction, projectId: number): Cast {
  const concepts = insertConcepts(transaction, projectId)
  const scenes = insertScenes(transaction, projectId)
  // a name that search doesn't know yet counts as changed, and the texts that mention it as outdated
  for (const concept of concepts) upsertConceptSearchEntry(transaction, concept, null)
  for (const { id: segmentId, name } of scenes) {
    upsertSegmentSearchEntry(transaction, { projectId, segmentId, name })
  }
  // Concepts and scenes share one set of names. Scenes are added second, so a scene named like a
  // concept would take its place in the map, and mentions of that name would lead to the scene.
  return new Map<string, DocumentOwner>([
    ...concepts.map(({ name, id }) => [name, { type: 'concept', id }] as const),
    ...scenes.map(({ name, id }) => [name, { type: 'segment', id }] as const),
  ])
}

function writeTexts(transaction: Transaction, projectId: number, cast: Cast): void {
  // The stored text, the word count and the first history entry are all derived from the same
  // document, so they agree from the start.
  const write = (name: string, document: RichContentNode) => {
    const owner = findInCast(name, cast)
    const description = JSON.stringify(document)
    const word_count = countWordsInContent(document)
    const row = { project_id: projectId, name }
    applyPrimaryDocument(transaction, owner, row, description, word_count)
    seedPrimaryHistory(transaction, owner, { name, description, word_count }, 'import')
  }
  for (const { name, text } of concepts) {
    write(name, templateDocument(`${text} ${conceptPageText}`, cast))
  }
  for (const { name, text, lines } of scenes) {
    // The dialogue is appended to the prose before anything is written, so it is part of the
    // stored scene and of its word count. The default covers a document that has no content.
    const { content = [], ...document } = templateDocument(text, cast)
    const spoken = lines.map(({ words, speaker }) => dialogueParagraph(words, speaker, cast))
    write(name, { ...document, content: [...content, ...spoken] })
  }
}

/** A project offers what was edited last. A story should be opened at its beginning. */
function offerFirstScenes(transaction: Transaction, projectId: number): void {
  // Each scene is set back by one second for every scene of the project with a lower id. Scene 01
  // gets the present time, Scene 02 one second less and Scene 10 nine seconds less, so sorting by
  // the latest edit gives the order of the story. This relies on ids that rise in the order of the
  // scene list.
  transaction.run(sql`
    UPDATE segments SET updated_at = unixepoch() - (
      SELECT count(*) FROM segments AS earlier
      WHERE earlier.project_id = ${projectId} AND earlier.id < segments.id
    )
    WHERE project_id = ${projectId}`)
  // A minute puts the concepts behind all ten scenes, the oldest of which is only nine seconds
  // back. With more than sixty scenes the last ones would no longer be ahead of the concepts.
  transaction.run(sql`
    UPDATE concepts SET updated_at = unixepoch() - 60 WHERE project_id = ${projectId}`)
}

/** The concepts share the pictures, and one of them is also the map of the country. */
function showPictures(
  transaction: Transaction,
  project_id: number,
  [, ...pictures]: ReturnType<typeof insertGallery>,
): void {
  const middle = { picture_position_x: '50', picture_position_y: '50' }
  const concepts = transaction
    .select({ id: conceptsTable.id })
    .from(conceptsTable)
    .where(eq(conceptsTable.project_id, project_id))
    .orderBy(conceptsTable.id)
    .all()
  // The parameter pattern has dropped the first gallery picture, so three of the four are dealt
  // out in turn: indexes 0, 1 and 2 get one each, and index 3 starts again with the picture of
  // index 0.
  concepts.forEach(({ id }, index) => {
    const image_id = pictures[index % pictures.length]!.id
    transaction
      .insert(conceptImagesTable)
      .values({ concept_id: id, image_id, position: 0, ...middle })
      .run()
    // The picture is recorded twice: as a linked image at position 0, and here as the one on
    // display.
    transaction
      .update(conceptsTable)
      .set({ displayed_image_id: image_id })
      .where(eq(conceptsTable.id, id))
      .run()
  })
  const description = 'A sample map that uses one of the template images.'
  const map = transaction
    .insert(mapsTable)
    .values({
      project_id,
      name: 'Template Map',
      description,
      image_id: pictures[0]!.id,
      editor_state: TEMPLATE_MAP_STATE,
    })
    .returning()
    .get()
  // The pin points to the concept with the lowest id, by type and id. It needs at least one
  // concept in the project; with an empty list, reading the id would throw.
  transaction
    .insert(mapPinsTable)
    .values({
      map_id: map.id,
      x: '0.35',
      y: '0.42',
      pin_type: 'concept',
      ref_id: concepts[0]!.id,
      label: 'Sample concept pin',
    })
    .run()
}
