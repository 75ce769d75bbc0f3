/*
 * Runs duplicateProject on a real database and folder, a fresh pair for each test, and reads the
 * results back from both. One test follows ids and addresses through rich text, one the place of
 * the copy in the library and its series, one the picture files and the trash, and the last what
 * remains after a failure. The helpers below insert pictures together with their files, so a test
 * can compare the rows of the copy and the bytes its URLs lead to.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectIpcHandlers } from '@main/routes/project'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { hashString } from '@main/utils/hash'
import { conceptsTable } from '@shared/db/schemas/concept'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { imagesTable } from '@shared/db/schemas/media'
import { noteEditorAnchorsTable, notesTable } from '@shared/db/schemas/note'
import { projectsTable, seriesTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { builtInImageUrl, storedImageUrl } from '@shared/images/built-in-images'
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { duplicateProject } from './duplicate-project'

/**
 * The folder that holds the database file; picture files lie under it as
 * `<projectId>/images/<name>`.
 */
let folder: string
let projectId: number
const workspace = workspacePerTest()
beforeEach(() => {
  folder = dirname(workspace.databasePath)
  projectId = insertProject({ name: 'Atlas' }).id
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
})

/** A picture with its file; the file's bytes are its name. */
function addPicture(name: string, values: Partial<typeof imagesTable.$inferInsert> = {}) {
  // The same relative path serves for the file and for the stored URL, which is how the URL
  // resolves to what was just written. Picture and thumbnail share it unless `values` says
  // otherwise.
  const path = `${projectId}/images/${name}`
  mkdirSync(join(folder, dirname(path)), { recursive: true })
  writeFileSync(join(folder, path), name)
  const url = storedImageUrl(path)
  return insertImage(projectId, { url, thumbnail_url: url, file_name: name, ...values })
}

/**
 * The tests pick rows by index, so they count on getting them in the order of insertion.
 */
const ofProject = (id: number) => ({
  segments: getDb().select().from(segmentsTable).where(eq(segmentsTable.project_id, id)).all(),
  concepts: getDb().select().from(conceptsTable).where(eq(conceptsTable.project_id, id)).all(),
  images: getDb().select().from(imagesTable).where(eq(imagesTable.project_id, id)).all(),
})

/**
 * A URL that does not resolve becomes an empty path, on which the read throws, so a missing file
 * fails the test.
 */
const contentOf = (url: string) =>
  readFileSync(resolveStoredImagePathSync(url, folder) ?? '', 'utf8')

describe('a duplicated project', () => {
  it('leads every reference in its texts into itself, and leaves what lies outside', async () => {
    // A concept of another project. It is not among the copied rows, so its id has to come out of
    // the copy unchanged.
    const foreign = insertConcept(insertProject().id).id
    const mara = insertConcept(projectId).id
    const tide = insertSegment(projectId).id
    const note = getDb().insert(notesTable).values({ project_id: projectId }).returning().get().id
    const anchor = getDb()
      .insert(noteEditorAnchorsTable)
      .values({
        project_id: projectId,
        owner_type: 'segment',
        owner_id: tide,
        note_id: note,
        anchor_type: 'text',
        block_id: 'b',
      })
      .returning()
      .get().id
    const picture = addPicture('map.png')
    // Builds the same document for the source and for the expected copy, with nothing but the ids
    // in `at` exchanged. The second node keeps the foreign concept in both. The last one holds
    // bait: an address in running text, a `blockId` of '7' and a level of 1 look like ids but must
    // stay as they are.
    const textWith = (
      at: Record<'mara' | 'tide' | 'note' | 'anchor' | 'picture' | 'url', unknown>,
    ) =>
      JSON.stringify({
        type: 'doc',
        content: [
          { attrs: { entityType: 'concept', entityId: at.mara, href: `/concepts/${at.mara}` } },
          { attrs: { entityType: 'concept', entityId: foreign, href: `/concepts/${foreign}` } },
          { marks: [{ type: 'link', attrs: { href: `/chapters/${at.tide}` } }], text: 'id' },
          { marks: [{ type: 'noteAnchor', attrs: { anchorId: at.anchor, noteId: at.note } }] },
          { marks: [{ attrs: { dialogueId: 'd-1', speakerConceptId: at.mara } }] },
          { type: 'image', attrs: { src: at.url, imageId: at.picture } },
          { text: 'See /segments/1 and the year 1450', attrs: { blockId: '7', level: 1 } },
        ],
      })
    const description = textWith({
      mara,
      tide,
      note,
      anchor,
      picture: picture.id,
      url: picture.url,
    })
    // There is no condition because the project has a single segment. The hash has to be set here:
    // a copy gets a new one only where its source has one.
    getDb()
      .update(segmentsTable)
      .set({ description, content_hash: hashString(description), planning_excerpt: 'See the tide' })
      .run()

    const copy = await duplicateProject(projectId)
    const { segments, concepts, images } = ofProject(copy.id)
    const anchors = getDb()
      .select()
      .from(noteEditorAnchorsTable)
      .where(eq(noteEditorAnchorsTable.project_id, copy.id))
      .all()
    // The ids come from the rows of the copy, the note's by way of the copied anchor. The
    // comparison is one of whole strings, so a single reference left on the source would fail it.
    const expected = textWith({
      mara: concepts[0]!.id,
      tide: segments[0]!.id,
      note: anchors[0]!.note_id,
      anchor: anchors[0]!.id,
      picture: images[0]!.id,
      url: images[0]!.url,
    })
    expect(segments[0]).toMatchObject({
      description: expected,
      content_hash: hashString(expected),
      // Left empty, it would be stored when a plan is first looked at, which sync takes for writing.
      planning_excerpt: 'See the tide',
    })
    expect(anchors[0]).toMatchObject({ owner_id: segments[0]!.id })
    expect(contentOf(images[0]!.url)).toBe('map.png')
    // This reads the whole table: one revision for the copied segment and one for the copied
    // concept. The source rows were inserted directly and have none.
    expect(getDb().select().from(documentRevisionsTable).all()).toMatchObject([
      { origin: 'import' },
      { origin: 'import' },
    ])
  })

  it('stands last in the library and in its series, out of the archive', async () => {
    const series = getDb().insert(seriesTable).values({ name: 'Isles' }).returning().get().id
    // The copy is expected to lose the archived state but to keep `archive_position` 3, which has
    // no effect on its place in the library.
    const place = { archived: 1, archive_position: 3, series_id: series, series_position: 2 }
    getDb().update(projectsTable).set(place).where(eq(projectsTable.id, projectId)).run()
    // This neighbour holds the last places, 8 in the library and 4 in the series, so the copy has
    // to get 9 and 5. Counting on from the source's own series position 2 would give 3.
    insertProject({ library_position: 8, series_id: series, series_position: 4 })
    const copy = await duplicateProject(projectId)
    expect(copy).toMatchObject({
      name: 'Atlas (copy)',
      archived: 0,
      archive_position: 3,
      library_position: 9,
      series_position: 5,
    })
    expect((await duplicateProject(copy.id)).name).toBe('Atlas (copy) (copy)')
  })

  it('has files of its own, shares the shipped ones, and takes the trash along', async () => {
    const deleted_at = new Date(1_700_000_000_000)
    addPicture('kept.webp')
    // Stands for a staging folder that an earlier run left. The last expectation of this test
    // wants it gone, along with the one of this run.
    mkdirSync(join(folder, '.copy-of-a-crash'))
    const url = builtInImageUrl('cloud-rose.webp')
    insertImage(projectId, { url, thumbnail_url: url })
    // No file exists for this picture. As it is in the trash, the copy goes on without the file,
    // and the row keeps the old URL.
    insertImage(projectId, { url: storedImageUrl('1/images/lost.png'), deleted_at })
    insertSegment(projectId, { deleted_at })
    const { id } = await duplicateProject(projectId)
    const { images, segments } = ofProject(id)
    // The new address is made of the id of the copy, the images folder and a random name, with the
    // slashes encoded. The extension comes from `file_name`, here `.webp`.
    expect(images[0]!.url).toMatch(/^uploaded-image:\/\/\d+%2Fimages%2F[\da-f-]{36}\.webp$/)
    // One file in the source stays one file in the copy: a URL is staged once, under the place of
    // the picture and not that of the thumbnail.
    expect(images[0]!.thumbnail_url).toBe(images[0]!.url)
    expect(images[1]!.url).toBe(url)
    expect(images[2]!.url).toBe(storedImageUrl('1/images/lost.png'))
    expect(segments).toMatchObject([{ deleted_at }])
    expect(readdirSync(folder).filter(name => name.startsWith('.copy'))).toEqual([])
  })

  it('leaves nothing behind when a picture is missing', async () => {
    addPicture('there.png')
    // Unlike the lost picture in the trash, this one is in use, so its missing file stops the copy
    // while files are being staged, before any row is written.
    insertImage(projectId, { url: storedImageUrl(`${projectId}/images/gone.png`) })
    await expect(duplicateProject(projectId)).rejects.toThrow('Could not resolve image file path')
    expect(getDb().select().from(projectsTable).all()).toHaveLength(1)
    // Names that start with `.copy` or a digit are staging and project folders; the source's own
    // must be the only one left.
    expect(readdirSync(folder).filter(name => /^(\.copy|\d)/.test(name))).toEqual([`${projectId}`])
    await expect(duplicateProject(99)).rejects.toThrow('Project not found')
    // The handler checks the id before it returns a promise, so the error is thrown at once and
    // the call needs a wrapping function instead of `rejects`.
    expect(() => projectIpcHandlers.duplicateProject(1.5)).toThrow('Invalid project ID')
    // Clearing up after the failures must not touch the files of the source.
    expect(existsSync(join(folder, `${projectId}/images/there.png`))).toBe(true)
  })
})
