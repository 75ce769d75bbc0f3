/*
 * Runs saving, drawing, listing and deleting of pictures against real files and a database in a
 * workspace made for the test. Each test starts with a new project in projectId. Deleting an image
 * returns before its files are dealt with, so the tests await finishOperations before they look at
 * the disk. Most deletion tests follow one pattern: something shows the picture, the image is
 * deleted, the file must stay, and it goes once nothing shows it any more.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs'
import { basename, join } from 'node:path'
import { createProjectBlock, deleteProjectBlock } from '@main/api/block/project-blocks'
import { getConceptImageUsage } from '@main/api/concept/image-usage'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { deleteProject } from '@main/api/project/delete-project'
import { deleteSegment } from '@main/api/segment/change-segment'
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { finishOperations } from '@main/storage/operation-queue'
import { getProjectDirSync } from '@main/storage/setup-record'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { librarySettingsTable } from '@shared/db/schemas/library'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import { imagesTable, mapsTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { foldersTable, segmentImagesTable } from '@shared/db/schemas/segment'
import { workspaceProfileTable } from '@shared/db/schemas/workspace'
import { storedImageUrl } from '@shared/images/built-in-images'
import { eq } from 'drizzle-orm'
import sharp, { type Sharp } from 'sharp'
import { beforeEach, describe, expect, it } from 'vitest'
import { deleteImage } from './delete-image'
import { upsertGeneratedConceptImage } from './generated-concept-image'
import { getImageSaveFilters, readImageData } from './image-bytes'
import { createImageFiles } from './image-files'
import { getProjectImages } from './list-images'
import { saveImageBytes } from './save-image-bytes'
import { saveImages } from './save-image-files'

let projectId: number
const workspace = workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

/**
 * Gives a picture that is not encoded yet; the caller picks the format with png(), jpeg() and the
 * like.
 */
const drawPicture = (width: number, height: number) =>
  sharp({ create: { width, height, channels: 3, background: '#7aa7e6' } })

/**
 * The prefix says PNG whatever the picture is, so callers must have called png() on it.
 */
const dataUrlOf = async (picture: Sharp) =>
  `data:image/png;base64,${(await picture.toBuffer()).toString('base64')}`

/**
 * Null once the file is gone, which the deletion tests rely on.
 */
const fileOf = (url: string) => resolveStoredImagePathSync(url, getProjectDirSync())

/**
 * Measures the file itself, so a wrong width or height in the row cannot hide behind it.
 */
async function sizeOf(url: string) {
  const { width, height } = await sharp(fileOf(url)!).metadata()
  return [width, height]
}

describe('saving pictures', () => {
  // The third name is 83 characters of three bytes each plus .png, 253 bytes, which still fits the
  // usual limit of 255. Its stem is cut to 180 bytes, so 60 characters remain before the random
  // suffix.
  it.each([
    ['what? a:b*.png', /^what-a-b-[\da-f]{8}\.png$/],
    ['a\\b.png', /^a-b-[\da-f]{8}\.png$/],
    [`${'海'.repeat(83)}.png`, /^海{60}-[\da-f]{8}\.png$/],
  ])('stores the chosen file %s under a name that every system takes', async (name, stored) => {
    const path = join(workspace.projectPath, name)
    await drawPicture(4, 4).png().toFile(path)
    const [saved] = await saveImages([path], projectId)
    expect(basename(fileOf(saved!.image)!)).toMatch(stored)
  })

  it('does not create a workspace folder again that was renamed', async () => {
    const bytes = await drawPicture(4, 4).png().toBuffer()
    renameSync(workspace.projectPath, `${workspace.projectPath} renamed`)
    await expect(saveImageBytes({ projectId, bytes })).rejects.toThrow('is not available')
    // The save must fail without making the old path again, or the writer would end up with two
    // workspaces, one of them almost empty.
    expect(existsSync(workspace.projectPath)).toBe(false)
  })

  it('keeps a pasted photo as it is, under a name of its own', async () => {
    // The bytes are JPEG although the name below ends in .PNG; the stored extension and MIME type
    // must follow the bytes.
    const bytes = await drawPicture(3000, 1000).jpeg().toBuffer()
    const image = await saveImageBytes({
      projectId,
      bytes,
      fileName: 'Sketch.PNG',
      name: 'Old map',
    })
    expect(image.file_name).toMatch(/^Sketch-[\da-f]{8}\.jpg$/)
    expect(image).toMatchObject({
      name: 'Old-map',
      mime_type: 'image/jpeg',
      width: 3000,
      height: 1000,
    })
    expect(await sizeOf(image.url)).toEqual([3000, 1000])
    // The thumbnail is scaled by 0.32, from 3000 by 1000 to 960 by 320, so the proportions hold.
    expect(await sizeOf(image.thumbnail_url)).toEqual([960, 320])
    // Equal byte for byte: a format that can be shown is stored without encoding it again.
    expect(await readImageData(image.id)).toEqual(bytes)
  })

  it('stores a picture once that comes again, unless it was deleted', async () => {
    const save = async (background: string, project = projectId) => {
      const create = { width: 9, height: 9, channels: 3, background } as const
      // Without compression the length depends on the dimensions and not on the colour. Red and
      // blue therefore have files of equal size, and a comparison by size alone would take them
      // for the same picture.
      const bytes = await sharp({ create }).png({ compressionLevel: 0 }).toBuffer()
      return (await saveImageBytes({ projectId: project, bytes })).id
    }
    const red = await save('red')
    // as large as the red one
    const blue = await save('blue')
    // Three different ids: another project gets an image of its own even for the same bytes.
    expect(new Set([red, blue, await save('red', insertProject().id)]).size).toBe(3)
    // Saving the same bytes again gives back the ids of the first time.
    expect([await save('red'), await save('blue')]).toEqual([red, blue])
    await deleteImage(red)
    // A deleted row is not revived; the picture comes in as a new image.
    expect(await save('red')).not.toBe(red)
  })

  it('converts a picture that browsers do not show', async () => {
    const bytes = await drawPicture(9, 9).tiff().toBuffer()
    expect(await saveImageBytes({ projectId, bytes, fileName: 'Scan.tif' })).toMatchObject({
      file_name: expect.stringMatching(/^Scan-[\da-f]{8}\.png$/),
      mime_type: 'image/png',
    })
  })

  it('refuses a drawing that calls itself a photo', async () => {
    const path = join(workspace.projectPath, 'photo.png')
    // An SVG under a .png name, so a check of the extension alone would let it through.
    writeFileSync(path, '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
    const bytes = readFileSync(path)
    await expect(saveImageBytes({ projectId, bytes })).rejects.toThrow('Only PNG, JPEG')
    // Chosen files are reported by name, since several can be picked at once; pasted bytes get the
    // general message above.
    await expect(saveImages([path], projectId)).rejects.toThrow('“photo.png” can')
  })

  it('leaves no half of a picture on a full disk', async () => {
    // The error carries no EEXIST code, so createImageFiles must pass it on instead of trying
    // another name.
    const writeHalf = async (path: string) => {
      writeFileSync(path, 'half')
      throw new Error('ENOSPC: no space left on device')
    }
    const writeWhole = async (path: string) => writeFileSync(path, 'whole')
    const files = {
      projectId,
      fileName: 'a.png',
      writeImage: writeWhole,
      writeThumbnail: writeHalf,
    }
    // Here the picture is complete and its thumbnail breaks off, so both have to be removed.
    await expect(createImageFiles(files)).rejects.toThrow('ENOSPC')
    // Now the picture itself breaks off, before the thumbnail is begun.
    await expect(createImageFiles({ ...files, writeImage: writeHalf })).rejects.toThrow('ENOSPC')
    const folder = join(getProjectDirSync(), `${projectId}`, 'images')
    // The listing is recursive, so this also proves that the thumbnails folder is empty.
    expect(readdirSync(folder, { recursive: true })).toEqual(['thumbnails'])
  })

  it('refuses what is no picture or no project, and leaves no file behind', async () => {
    const bytes = await drawPicture(9, 9).png().toBuffer()
    await expect(saveImageBytes({ projectId: 99, bytes })).rejects.toThrow('Project 99 not found.')
    // The first 20 bytes of a PNG hold the signature, the header of the first chunk and the width,
    // and end before the height.
    await expect(saveImageBytes({ projectId, bytes: bytes.subarray(0, 20) })).rejects.toThrow()
    // Not even the project's folder may be there, so both calls have to fail before
    // createImageFiles prepares it.
    expect(existsSync(join(getProjectDirSync(), `${projectId}`))).toBe(false)
  })

  it('takes the good files beside a broken one, and names the broken one', async () => {
    const [good, broken] = ['good.png', 'broken.jpg'].map(name => join(workspace.projectPath, name))
    await drawPicture(9, 9).png().toFile(good!)
    // Cut off after 300 bytes, the file still begins like a JPEG but has no complete picture in
    // it.
    writeFileSync(broken!, (await drawPicture(90, 90).jpeg().toBuffer()).subarray(0, 300))
    // The broken file comes first, so the good one is stored even though an earlier one failed.
    // The call still rejects, with the name of the broken file.
    await expect(saveImages([broken!, good!], projectId)).rejects.toThrow('“broken.jpg” can')
    expect(getProjectImages(projectId)).toMatchObject([{ name: 'good' }])
  })

  it('copies chosen files, upright ones and animations included', async () => {
    const folder = workspace.projectPath
    const photo = join(folder, 'photo.jpg')
    // Orientation 6 means that the stored 60 by 20 pixels are shown turned by a quarter, as 20 by
    // 60. Row and thumbnail must both give the upright size.
    await drawPicture(60, 20).jpeg().withMetadata({ orientation: 6 }).toFile(photo)
    const animation = join(folder, 'wave.gif')
    await drawPicture(10, 10).gif().toFile(animation)
    const [first, again, moving] = await saveImages([photo, photo, animation], projectId)
    // The same file chosen twice makes two images, unlike the same bytes pasted twice.
    expect(first?.image).not.toBe(again?.image)
    // The thumbnail of a GIF is a PNG, and its name keeps the full name of the picture before the
    // added ending.
    expect(fileOf(moving!.thumbnail)).toMatch(/wave-[\da-f]{8}\.gif\.thumbnail\.png$/)
    expect(await sizeOf(first!.thumbnail)).toEqual([20, 60])
    const images = getProjectImages(projectId)
    // The list runs from the newest to the oldest: the photo that was saved first is at 2, the
    // animation that was saved last at 0.
    expect(images[2]).toMatchObject({
      name: 'photo',
      mime_type: 'image/jpeg',
      width: 20,
      height: 60,
    })
    expect(images[0]).toMatchObject({ mime_type: 'image/gif', labels: [] })
  })

  it('replaces the picture that was drawn for a concept, and never a file that is kept', async () => {
    const concept = insertConcept(projectId)
    const other = insertConcept(projectId)
    // The file name and title stay the same in every call; the width tells the drawings apart.
    const draw = async (conceptId: number, width: number) =>
      upsertGeneratedConceptImage({
        projectId,
        conceptId,
        dataUrl: await dataUrlOf(drawPicture(width, 9).png()),
        fileName: 'harbour',
        name: 'Harbour',
      })
    const first = await draw(concept.id, 10)
    const second = await draw(concept.id, 20)
    // Same concept and same name, so the row is updated in place and the id stays.
    expect(second).toMatchObject({ id: first.id, file_name: 'harbour.png', width: 20 })
    expect(await sizeOf(second.url)).toEqual([20, 9])
    // harbour.png belongs to the first concept, so the other one gets its own id as a suffix.
    expect((await draw(other.id, 30)).file_name).toBe(`harbour-${other.id}.png`)
    // Marks the rows by hand and not through deleteImage, so the files stay on the disk and the
    // concept keeps its displayed image.
    getDb().update(imagesTable).set({ deleted_at: new Date() }).run()
    // No live row has harbour.png now, but its file is still there, and that alone rules the name
    // out.
    expect((await draw(concept.id, 40)).file_name).toBe(`harbour-${concept.id}.png`)
    // The url is shared by the first two drawings; a width of 20 shows that the third did not
    // write over the second.
    expect(await sizeOf(first.url)).toEqual([20, 9])
    const folder = join(getProjectDirSync(), `${projectId}`, 'images')
    expect(readdirSync(folder).filter(name => name.includes('.tmp'))).toEqual([])
    const shown = getDb().select().from(conceptsTable).where(eq(conceptsTable.id, concept.id)).get()
    // The concept still had a displayed image when the later pictures were attached, so none of
    // them took its place.
    expect(shown?.displayed_image_id).toBe(first.id)
  })
})

describe('deleting an image', () => {
  // The file holds its own name as text and is no real picture, which is enough where just its
  // presence matters. Picture and thumbnail share one url, so there is a single file to look for.
  function addImage(name: string) {
    const folder = join(getProjectDirSync(), `${projectId}`, 'images')
    mkdirSync(folder, { recursive: true })
    writeFileSync(join(folder, name), name)
    const url = storedImageUrl(`${projectId}/images/${name}`)
    return insertImage(projectId, { url, thumbnail_url: url, file_name: name })
  }

  it('lets go of it everywhere and shows the next picture of a concept', async () => {
    const [image, next] = [addImage('a.png'), addImage('b.png')] as const
    // The banner is the other picture, to show that clearing goes by the id and not by the row.
    const concept = insertConcept(projectId, {
      displayed_image_id: image.id,
      banner_image_id: next.id,
    })
    const links = [image, next].map(({ id }) => ({ concept_id: concept.id, image_id: id }))
    getDb().insert(conceptImagesTable).values(links).run()
    getDb()
      .update(projectsTable)
      .set({ banner_image_id: image.id, chronology_image_id: image.id, graph_image_id: next.id })
      .run()
    expect((await deleteImage(image.id)).deleted_at).not.toBeNull()
    expect(getDb().select().from(projectsTable).get()).toMatchObject({
      banner_image_id: null,
      chronology_image_id: null,
      graph_image_id: next.id,
    })
    // The displayed image moves on to the remaining link, where a plain clearing would have left
    // null.
    expect(getDb().select().from(conceptsTable).get()).toMatchObject({
      displayed_image_id: next.id,
      banner_image_id: next.id,
    })
    await finishOperations()
    expect(fileOf(image.url)).toBeNull()
    expect(fileOf(next.url)).not.toBeNull()
    // Deleting twice is no error, because the row stays and is found again; an id without a row is
    // one.
    await deleteImage(image.id)
    await expect(deleteImage(99)).rejects.toThrow('Image not found')
  })

  it('is preceded by a list of the places that would lose it', () => {
    const { id: image } = addImage('a.png')
    const { id: segment } = insertSegment(projectId, { editor_background_image_id: image })
    // Two columns of the project hold the image, yet the list below has one entry for it, project
    // background.
    getDb().update(projectsTable).set({ graph_image_id: image, chronology_image_id: image }).run()
    const named = { project_id: projectId, name: 'Coast' }
    getDb()
      .insert(manuscriptsTable)
      .values({ ...named, position: 0, cover_image_id: image })
      .run()
    getDb()
      .insert(mapsTable)
      .values({ ...named, image_id: image })
      .run()
    getDb()
      .insert(segmentImagesTable)
      .values({ segment_id: segment, image_id: image, position: 0 })
      .run()
    getDb().insert(librarySettingsTable).values({ id: 1, background_image_id: image }).run()
    getDb().insert(workspaceProfileTable).values({ avatar_image_id: image }).run()
    const uses = getConceptImageUsage(projectId, image)
    // Sorted, so the test does not depend on the order in which the places are searched.
    expect(uses.map(use => `${use.sourceType} ${use.usageType}`).toSorted()).toEqual([
      'library background',
      'manuscript cover',
      'map background',
      'profile avatar',
      'project background',
      'segment attached',
      'segment background',
    ])
    expect(getConceptImageUsage(projectId, addImage('b.png').id)).toEqual([])
  })

  it('keeps the file that a folder or a saved block shows until that has gone for good', async () => {
    const [inFolder, inBlock] = [addImage('a.png'), addImage('b.png')]
    // The smallest document that shows a picture, referring to it by id and not by url.
    const showing = ({ id }: { readonly id: number }) => ({
      type: 'doc',
      content: [{ type: 'image', attrs: { imageId: id } }],
    })
    const folder = getDb()
      .insert(foldersTable)
      .values({
        project_id: projectId,
        name: 'Part one',
        folder_type: 'segment',
        description: JSON.stringify(showing(inFolder)),
      })
      .returning()
      .get()
    const block = createProjectBlock({ projectId, name: 'Crest', contentJson: showing(inBlock) })
    const usesOf = ({ id }: { readonly id: number }) =>
      getConceptImageUsage(projectId, id).map(use => `${use.sourceType} ${use.sourceName}`)
    expect([...usesOf(inFolder), ...usesOf(inBlock)]).toEqual(['folder Part one', 'block Crest'])
    for (const { id, url } of [inFolder, inBlock]) {
      await deleteImage(id)
      await finishOperations()
      // The rows are marked deleted, but the texts still name the images, so the files have to
      // stay.
      expect(fileOf(url)).not.toBeNull()
    }
    // The folder goes to the trash and could come back, so its picture is kept; the block is gone
    // at once and lets go of its file. Hence true and false below.
    deleteFolder(folder.id)
    await deleteProjectBlock(block.id)
    await finishOperations()
    expect([inFolder, inBlock].map(({ url }) => fileOf(url) !== null)).toEqual([true, false])
    // Removing the folder from the trash takes away the last text that shows the picture.
    await permanentlyDeleteItem({ entityType: 'folder', id: folder.id })
    await finishOperations()
    expect(fileOf(inFolder.url)).toBeNull()
  })

  it('keeps the file as long as a revision, a note or a live image shows it', async () => {
    const [revised, noted, shared] = ['a.png', 'b.png', 'c.png'].map(addImage) as [
      typeof imagesTable.$inferSelect,
      typeof imagesTable.$inferSelect,
      typeof imagesTable.$inferSelect,
    ]
    const showing = (attrs: object) =>
      JSON.stringify({ type: 'doc', content: [{ type: 'image', attrs }] })
    // This text refers by url, while the note below refers by id; both kinds must hold on to a
    // file.
    const segment = insertSegment(projectId, { description: showing({ src: revised.url }) })
    // Records the segment's first revision, which holds the same description and thus the same
    // url.
    getDb().transaction(transaction =>
      seedPrimaryHistory(
        transaction as never,
        { type: 'segment', id: segment.id },
        segment,
        'create',
      ),
    )
    const note = getDb()
      .insert(notesTable)
      .values({
        project_id: projectId,
        content: showing({ imageId: noted.id }),
        deleted_at: new Date(),
      })
      .returning()
      .get()
    // A second live row with the same url: deleting one of the two must not take the file from the
    // other.
    insertImage(projectId, { url: shared.url })
    for (const { id, url } of [revised, noted, shared]) {
      await deleteImage(id)
      await finishOperations()
      expect(fileOf(url)).not.toBeNull()
    }
    await permanentlyDeleteItem({ entityType: 'note', id: note.id })
    await finishOperations()
    // The note is gone for good and frees its file, while the segment and its history still hold
    // the other.
    expect([revised, noted].map(({ url }) => fileOf(url) !== null)).toEqual([true, false])
    deleteSegment(segment.id)
    // Removing the segment for good takes its revisions along, so nothing shows the url any more.
    await permanentlyDeleteItem({ entityType: 'segment', id: segment.id })
    await finishOperations()
    expect(fileOf(revised.url)).toBeNull()
  })

  it('goes with its book, unless another one shows the picture', async () => {
    const [own, shared] = [addImage('a.png'), addImage('b.png')]
    insertSegment(projectId, { editor_background_image_id: own.id })
    const content = JSON.stringify({
      type: 'doc',
      content: [{ type: 'image', attrs: { src: shared.url } }],
    })
    // The same text goes into a note of this project and into one of a second project, which
    // outlives the first.
    getDb()
      .insert(notesTable)
      .values([projectId, insertProject().id].map(project_id => ({ project_id, content })))
      .run()
    await deleteProject(projectId)
    await finishOperations()
    // The picture lies in the folder of the deleted project, yet its file stays for the other
    // project's note.
    expect([own, shared].map(({ url }) => fileOf(url) !== null)).toEqual([false, true])
  })
})

// Covers the three ways to a filter: the MIME type when the name has no extension, the extension
// when there is one, and the general list when neither helps. Singular Image and plural Images
// tell the last two apart.
it.each([
  ['image/jpeg', '', 'JPEG'],
  [null, 'a.webp', 'Image'],
  [null, '', 'Images'],
])('offers to save %s, named %j, as %s', (mimeType, fileName, name) => {
  expect(getImageSaveFilters(mimeType, fileName)[0]?.name).toBe(name)
})
