/*
 * Runs the library through its route handlers against a real workspace database, covering books,
 * series, shelves, pictures and the overview background. Most steps build on the state that
 * earlier steps of the same test left, so their order matters. Results are read back through the
 * handlers or straight from the tables. Uploads call uploadCanvasImages directly, with image files
 * written to the project folder.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Shell } from '@desktop-shell'
import { getProjectImages } from '@main/api/image/list-images'
import { createProject } from '@main/api/project/create-project'
import { deleteProject } from '@main/api/project/delete-project'
import {
  getWorkspaceProfile,
  getWorkspaceProfileImages,
  updateWorkspaceProfile,
} from '@main/api/workspace-profile/profile'
import { getDb } from '@main/db/database'
import { insertImage, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { createLibraryIpcHandlers } from '@main/routes/library'
import { finishOperations } from '@main/storage/operation-queue'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { asc, eq } from 'drizzle-orm'
import sharp from 'sharp'
import { describe, expect, it } from 'vitest'
import { uploadCanvasImages } from './canvas-images'

/**
 * The shell is an empty object, so no handler used here may depend on one of its members. Going
 * through the handlers also puts the parsing of arguments under test.
 */
const {
  addCanvasImage,
  bringCanvasImageToFront,
  createSeries,
  createShelf,
  deleteSeries,
  deleteShelf,
  getCanvasImages,
  getLibraryOrganization,
  getOverviewBackground,
  moveSeriesToShelf,
  placeProject,
  removeCanvasImage,
  renameDefaultShelf,
  renameShelf,
  reorderShelves,
  setProjectSeries,
  setShelfGaps,
  updateCanvasImage,
  updateOverviewBackground,
} = createLibraryIpcHandlers({} as Shell)

/**
 * The tests count on a library that starts empty: the first positions and stacking numbers are 0,
 * and ids such as 9 and 99 name nothing.
 */
const workspace = workspacePerTest()

const books = () =>
  getDb().select().from(projectsTable).orderBy(asc(projectsTable.library_position)).all()

/**
 * An unknown id gives undefined despite the assertion, and the test then fails at the property it
 * reads.
 */
const bookOf = (id: number) =>
  getDb().select().from(projectsTable).where(eq(projectsTable.id, id)).get()!

describe('books', () => {
  it('take the place that was planned, and only the placed one counts as changed', () => {
    // Time zero marks a row as untouched, so any renewed updated_at stands out.
    const old = new Date(0)
    const ids = [0, 1, 2].map(
      library_position =>
        insertProject({ library_position, updated_at: old, shelf_gap_before: 40 }).id,
    ) as [number, number, number]
    const shelf = createShelf('Tides')
    placeProject({
      projectId: ids[2],
      shelfId: null,
      target: { projectId: ids[0], side: 'before' },
    })
    expect(books().map(({ id }) => id)).toEqual([ids[2], ids[0], ids[1]])
    // The placed book loses its gap of 40, while the two books that were merely renumbered keep
    // theirs.
    expect(books().map(({ shelf_gap_before }) => shelf_gap_before)).toEqual([0, 40, 40])
    // The update of the placed book renews its time; the raw SQL that renumbers the others leaves
    // theirs at zero.
    expect(books().filter(({ updated_at }) => updated_at.getTime() === 0)).toHaveLength(2)
    placeProject({ projectId: ids[0], shelfId: shelf.id, target: null })
    expect(bookOf(ids[0]).shelf_id).toBe(shelf.id)
    // ids[1] was never moved to the new shelf, so it can't serve as a neighbour there.
    const beside = { projectId: ids[1], side: 'after' } as const
    expect(() => placeProject({ projectId: ids[0], shelfId: shelf.id, target: beside })).toThrow(
      'The book cannot be placed there.',
    )
    expect(() => placeProject({ projectId: ids[0], shelfId: 9, target: null })).toThrow(
      'Shelf 9 not found.',
    )
  })

  it('keep archived books in the reading order of their series', () => {
    const series = createSeries(' Tides ')
    const ids = [0, 1, 2].map(
      position =>
        insertProject({
          series_id: series.id,
          series_position: position,
          library_position: position,
          archived: position === 1 ? 1 : 0,
        }).id,
    ) as [number, number, number]
    // The middle book is archived and thus missing from the library order that gets planned, yet
    // its series number must follow.
    placeProject({
      projectId: ids[2],
      shelfId: null,
      target: { projectId: ids[0], side: 'before' },
    })
    // The order is now ids[2], ids[0], ids[1], which gives the numbers 1, 2 and 0 when read by id.
    expect(ids.map(id => bookOf(id).series_position)).toEqual([1, 2, 0])
    setProjectSeries(ids[2], null)
    // The two that remain close up to 0 and 1; the 0 of ids[2] is the value of a book without a
    // series.
    expect(ids.map(id => bookOf(id).series_position)).toEqual([0, 1, 0])
    setProjectSeries(ids[2], series.id)
    // Joining again puts the book behind the highest number, 1, and not back at its former place.
    expect(bookOf(ids[2]).series_position).toBe(2)
    const shelf = createShelf('Tides')
    // The gap is set on the book that leads the series, because that is the one whose gap the move
    // below must reset. 12.6 is stored rounded, as 13.
    setShelfGaps([{ projectId: ids[0], gapBefore: 12.6 }])
    expect(bookOf(ids[0]).shelf_gap_before).toBe(13)
    moveSeriesToShelf(series.id, shelf.id)
    expect(ids.map(id => bookOf(id).shelf_id)).toEqual([shelf.id, shelf.id, shelf.id])
    expect(bookOf(ids[0]).shelf_gap_before).toBe(0)
    deleteSeries(series.id)
    expect(ids.map(id => bookOf(id).series_id)).toEqual([null, null, null])
  })

  it('change their gaps together or not at all', () => {
    const { id } = insertProject()
    const missing = { projectId: 99, gapBefore: 20 }
    // The valid entry stands before the missing one, so the gap of 0 checked next shows that the
    // whole list was rolled back.
    expect(() => setShelfGaps([{ projectId: id, gapBefore: 20 }, missing])).toThrow(
      'Project 99 not found.',
    )
    expect(bookOf(id).shelf_gap_before).toBe(0)
    expect(() => setShelfGaps([])).toThrow('Shelf gaps must be a short list of book spacings.')
  })
})

describe('shelves', () => {
  it('are named, ordered and removed; their books and pictures find another place', () => {
    const [top, middle, bottom] = ['Top', 'Middle', 'Bottom'].map(createShelf) as [
      ReturnType<typeof createShelf>,
      ReturnType<typeof createShelf>,
      ReturnType<typeof createShelf>,
    ]
    expect(bottom.position).toBe(2)
    const project = insertProject({ shelf_id: bottom.id })
    const image = insertImage(project.id)
    const place = (id: number) => ({
      anchor: 'shelf' as const,
      anchorShelfId: id,
      x: 0,
      y: 0,
      width: 240,
    })
    // Hung on the lowest shelf, so that its removal has to find the picture a new anchor.
    const hung = addCanvasImage(image.id, place(bottom.id))
    deleteShelf(bottom.id)
    expect(bookOf(project.id).shelf_id).toBeNull()
    // The book falls back to the default shelf, but the picture moves to the shelf above the
    // deleted one.
    expect(getCanvasImages()).toMatchObject([{ id: hung.id, anchorShelfId: middle.id }])
    reorderShelves([middle.id, top.id])
    renameShelf(top.id, ' Best ')
    renameDefaultShelf('Stories')
    // Created against the alphabet, so that the expected list can't come from the order of ids.
    createSeries('beta')
    createSeries('Alpha')
    expect(getLibraryOrganization()).toMatchObject({
      shelves: [{ name: 'Middle' }, { name: 'Best' }],
      series: [{ name: 'Alpha' }, { name: 'beta' }],
      defaultShelfName: 'Stories',
    })
    // One id of two is an incomplete order; the same id twice has the right length but fails as a
    // duplicate.
    expect(() => reorderShelves([top.id])).toThrow('Shelf order must contain every shelf.')
    expect(() => reorderShelves([top.id, top.id])).toThrow('Shelf order must contain unique IDs.')
    expect(() => renameShelf(top.id, ' ')).toThrow('Shelf name must contain 1 to 120 characters.')
    expect(() => renameShelf(99, 'Lost')).toThrow('Shelf 99 not found.')
    // Null would mean the default shelf. A missing argument must be refused, or a faulty call
    // would move the series there.
    expect(() => moveSeriesToShelf(1, undefined as never)).toThrow(
      'Shelf must be a positive integer.',
    )
  })
})

describe('pictures on the library page', () => {
  // Names no shelf; the handler's schema turns that into a null anchor_shelf_id.
  const drop = { anchor: 'top', x: 100, y: 50, width: 240 } as const

  it('keep their proportions, stack up and step aside when uploaded together', async () => {
    const project = insertProject()
    const path = join(workspace.projectPath, 'gull.png')
    await sharp({ create: { width: 40, height: 10, channels: 3, background: '#fff' } }).toFile(path)
    // This call passes by the handler and its schema, so the start has to carry the column name
    // anchor_shelf_id itself.
    const placed = await uploadCanvasImages(project.id, [path, path], {
      ...drop,
      anchor_shelf_id: null,
    })
    // Four times as wide as high, the image gets a height of 240 / 4 = 60. The second one stands
    // 24 further right and down, and one number higher.
    expect(placed).toMatchObject([
      { x: 100, y: 50, height: 60, z: 0, frame: 'none', anchorShelfId: null },
      { x: 124, y: 74, height: 60, z: 1 },
    ])
    // 0 and 1 are taken, so the first picture gets 2 and comes last in the list from back to
    // front.
    expect(bringCanvasImageToFront(placed[0]!.id).z).toBe(2)
    expect(getCanvasImages().map(({ id }) => id)).toEqual([placed[1]!.id, placed[0]!.id])
    // Without a where clause this puts all images in the trash.
    getDb().update(imagesTable).set({ deleted_at: new Date() }).run()
    expect(getCanvasImages()).toEqual([])
    expect(() => addCanvasImage(placed[0]!.imageId, drop)).toThrow(
      `Image ${placed[0]!.imageId} not found.`,
    )
    // The placement row is still there although its image is in the trash, so the first removal
    // succeeds and the second finds nothing.
    removeCanvasImage(placed[0]!.id)
    expect(() => removeCanvasImage(placed[0]!.id)).toThrow('not found.')
  })

  it('are placed although a file chosen with them is broken', async () => {
    // The broken file comes first, so the good one is placed only if work goes on after the
    // failure.
    const [broken, good] = ['broken.png', 'gull.png'].map(name => join(workspace.projectPath, name))
    writeFileSync(broken!, 'no picture')
    await sharp({ create: { width: 4, height: 4, channels: 3, background: '#fff' } }).toFile(good!)
    await expect(
      uploadCanvasImages(insertProject().id, [broken!, good!], { ...drop, anchor_shelf_id: null }),
    ).rejects.toThrow('“broken.png” can')
    // The good picture stands at the start itself: the broken file before it caused no step.
    expect(getCanvasImages()).toMatchObject([{ x: 100, y: 50 }])
  })

  it('outlast the book whose gallery they are in', async () => {
    const [first, second] = [await createProject(), await createProject()]
    const clouds = getWorkspaceProfileImages()
    expect(new Set(clouds.map(({ url }) => url)).size).toBe(clouds.length)
    const gull = insertImage(first.id, { url: 'uploaded-image://gull' })
    // The first book's images are now used in three places: as background, on the canvas and as
    // avatar. Deleting that book must not disturb any of them.
    updateOverviewBackground({ mode: 'image', imageId: clouds[0]!.id })
    for (const { id } of [clouds[1]!, gull]) addCanvasImage(id, drop)
    updateWorkspaceProfile({ avatarImageId: gull.id })
    const shown = () => [
      getOverviewBackground().image?.url,
      getCanvasImages().map(({ url }) => url),
      getWorkspaceProfile().avatarImage?.url,
    ]
    const before = shown()
    await deleteProject(first.id)
    expect(shown()).toEqual(before)
    // Deleting can leave storage work in the queue, so the pictures are compared again once it is
    // done.
    await finishOperations()
    expect(shown()).toEqual(before)
    // Without this check, lists that were empty both before and after would pass as equal.
    expect(before).toEqual([clouds[0]!.url, [clouds[1]!.url, gull.url], gull.url])
    // the second book has its own clouds, and takes the gull over
    expect(getProjectImages(second.id)).toHaveLength(clouds.length + 1)
  })

  it('stay within limits and refuse what makes no sense', () => {
    const image = insertImage(insertProject().id)
    // A ratio of 3 / 2 turns the width 240 into a height of 160.
    const { id, height } = addCanvasImage(image.id, drop)
    expect(height).toBe(160)
    // Numbers beyond a limit are moved to it, 25000.5 to 20000 and 10 to 48, while the wrong types
    // and names below are refused.
    expect(updateCanvasImage(id, { x: 25000.5, width: 10, frame: 'mount' })).toMatchObject({
      x: 20000,
      width: 48,
      frame: 'mount',
    })
    // Shelf 9 is a valid id in form, so that change passes the schema and fails at the lookup in
    // the database.
    const refused: [object, string][] = [
      [{ x: '1' }, 'Canvas image x must be a finite number.'],
      [{ anchorShelfId: 1 }, 'Canvas image anchor shelf needs an anchor.'],
      [{ anchor: 'shelf', anchorShelfId: 0 }, 'Canvas image anchor shelf must be a positive id.'],
      [{ anchor: 'shelf', anchorShelfId: 9 }, 'Shelf 9 not found.'],
      [{ anchor: 'left' }, 'Canvas image anchor is not supported.'],
      [{ frame: 'gold' }, 'Canvas image frame is not supported.'],
    ]
    for (const [change, message] of refused)
      expect(() => updateCanvasImage(id, change)).toThrow(message)
    // The width may be missing from a change, but a new picture can't do without it.
    expect(() => addCanvasImage(image.id, { anchor: 'top', x: 1, y: 1 } as never)).toThrow(
      'Canvas image placement is incomplete.',
    )
  })
})

it('keeps the background that was chosen, field by field', () => {
  // No settings row exists yet, so these values come from the constants in the code.
  expect(getOverviewBackground()).toMatchObject({
    mode: null,
    image: null,
    settings: { opacity: 0.25, size: 'cover' },
  })
  const image = insertImage(insertProject().id)
  updateOverviewBackground({ mode: 'image', imageId: image.id })
  // Sends the opacity alone; mode and image must survive from the call before.
  expect(updateOverviewBackground({ opacity: 0.5 })).toMatchObject({
    mode: 'image',
    image: { id: image.id },
    settings: { opacity: 0.5, zoom: 1 },
  })
  expect(() => updateOverviewBackground({ imageId: 99 })).toThrow('Image 99 not found.')
})
