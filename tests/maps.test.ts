/*
 * Draws on maps with mouse and keyboard, and compares the outcome with the stored state, the
 * stored pins and the colours of pictures. Each test opens a sample book of its own, so none
 * depends on another. Places on the canvas are given as fractions of its size, while stored points
 * and pictures use map units, and the helpers here convert between them. Saving happens some time
 * after an edit, so stored values are polled, or read after the program was closed and started
 * again.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { MapEditorState } from '@pages/screens/map/state/map-state'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { mapPage } from './lib/map-page'
import { PATIENTLY } from './lib/open-book'
import { openDialog } from './lib/popups'
import { openSampleBook } from './lib/sample-book'
import { loadAnew } from './lib/sample-project'

/** The template story brings map 1 along. */
const NEW_MAP = 2

const storedText = (page: Page, id: number) =>
  page.evaluate(async id => (await window.api.getMapById(id)).editor_state, id)
/**
 * Reads the map that `createMap` adds, so it must not be called before that map has a stored
 * state.
 */
const storedState = async (page: Page): Promise<MapEditorState> =>
  JSON.parse((await storedText(page, NEW_MAP))!)
const storedPins = (page: Page) => page.evaluate(id => window.api.getMapPins(id), NEW_MAP)

async function createMap(page: Page) {
  const map = mapPage(page)
  await map.button('New Map').click()
  await page.getByRole('button', { name: /^Town/ }).click()
  await map.button('Create Map').click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  await map.button('Paint land').waitFor()
  await map.ready()
  return map
}

async function switchTo(page: Page, name: string) {
  await page.getByRole('button', { name: 'Map name' }).click()
  await page.getByRole('menuitemradio', { name }).click()
}

/** Reads the colour at a map point of a picture of the whole 1000 × 1000 map. */
async function colorsOf(png: string | Buffer) {
  const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  return ({ x, y }: { x: number; y: number }) => {
    // Both coordinates are scaled by the width, so a picture that isn't square needs its y in the
    // same unit as x. In a picture 2000 pixels wide, the point (5, 5) is column 10 and row 10, and
    // its four bytes start at 4 × (10 × 2000 + 10) = 80040.
    const [column, row] = [x, y].map(place => Math.round((place * info.width) / 1000))
    const at = 4 * (row! * info.width + column!)
    return [...data.subarray(at, at + 4)] as [number, number, number, number]
  }
}

/**
 * Lists the points of a square, row by row. A `reach` of 12 gives 25 × 25 = 625 of them, starting
 * at (x − 12, y − 12).
 */
const around = ({ x, y }: { x: number; y: number }, reach: number) =>
  Array.from({ length: (2 * reach + 1) ** 2 }, (_, at) => ({
    x: x - reach + (at % (2 * reach + 1)),
    y: y - reach + Math.floor(at / (2 * reach + 1)),
  }))

/**
 * Compares red, green and blue, and leaves the opacity out: 124, 92, 255, 255 becomes "7c5cffff",
 * which starts with "7c5cff".
 */
const is = (hex: string) => (rgb: number[]) => Buffer.from(rgb).toString('hex').startsWith(hex)
const isPin = is('7c5cff')

test('a map is drawn, undone, closed at once, opened again and exported with all on it', async () => {
  const { program, page, savedFiles } = await openSampleBook('/map')
  const map = await createMap(page)
  await map.drag([0.3, 0.5], [0.7, 0.5])

  await map.button('Sprites').click()
  await page.getByRole('region', { name: 'Sprite library' }).getByRole('button').first().click()
  await map.click([0.35, 0.3], [0.5, 0.3], [0.65, 0.3])
  // Takes back the third sprite. The two others have to be there after the restart.
  await page.keyboard.press('Control+z')

  // the first point of a road is taken back, and not the sprite before it
  await page.keyboard.press('r')
  await map.click([0.9, 0.9])
  await page.keyboard.press('Control+z')
  // While a road is being drawn, undo removes one point at a time. Three points less the last, and
  // one more after that, make the three that are checked below.
  await map.click([0.3, 0.65], [0.5, 0.7], [0.5, 0.8])
  await page.keyboard.press('Control+z')
  await map.click([0.7, 0.65])
  await page.keyboard.press('Enter')

  await page.keyboard.press('t')
  await map.click([0.5, 0.18])
  await page.locator('textarea:focus').waitFor()
  await page.keyboard.type('The Narrow Seas')
  // In the text field, Backspace must delete a letter and not something on the map. What remains
  // is "The Narrow Sea".
  await page.keyboard.press('Backspace')

  await map.button('Interactive').click()
  await map.button('Regions').click()
  await map.click([0.25, 0.4], [0.45, 0.4], [0.9, 0.9])
  await page.keyboard.press('Control+z')
  // The last click falls on the first point again and closes the region. Two points are left from
  // before the undo and two are new, so it has four corners.
  await map.click([0.45, 0.6], [0.25, 0.6], [0.25, 0.4])
  await page.getByRole('combobox', { name: 'Concept' }).fill('Westmarch')
  await page.keyboard.press('Enter')
  await map.button('Save Region').click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  const pictureOfRegion = () =>
    page.evaluate(async () => {
      const rows = await window.api.getConceptsByProject(1)
      return rows.find(row => row.concepts.name === 'Westmarch')?.concept_image?.name
    })
  await expect.poll(pictureOfRegion, PATIENTLY).toBe('Map 2 - Westmarch')
  // the map still shows through the new colour
  await map.button('Colour').first().click()
  await page.locator('.react-colorful__saturation').click()
  await page.keyboard.press('Enter')

  await map.button('Concept pins').click()
  await map.button('Westmarch').click()
  await map.click([0.6, 0.5])
  await page.keyboard.press('Control+z')
  await map.button('Redo').click()
  // A disabled button means that nothing is left to redo. After that, exactly one pin may be
  // stored.
  await map.button('Redo').and(page.locator('[aria-disabled=true]')).waitFor()
  await expect.poll(() => storedPins(page)).toMatchObject([{ id: 3 }])
  const box = (await map.canvas.boundingBox())!
  const showsPin = async () => {
    const colorAt = await colorsOf(await map.canvas.screenshot())
    // `colorsOf` counts the width as 1000, so half the height has to be given in that unit. For a
    // canvas of 1200 × 900 this is 375, which comes out as pixel row 450, the middle.
    return around({ x: 600, y: (500 * box.height) / box.width }, 12).some(near =>
      isPin(colorAt(near)),
    )
  }
  await expect.poll(showsPin).toBe(true)
  await map.click([0.6, 0.5])
  await page.getByRole('link', { name: 'Go to concept' }).waitFor()

  await map.button('Drawing').click()
  await map.button('Terrain').click()
  await map.drag([0.3, 0.8], [0.32, 0.8])
  await page.keyboard.press('Control+z')
  // This stroke comes right before the window closes, so it shows whether the last edit still gets
  // saved.
  await map.drag([0.68, 0.8], [0.7, 0.8])
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await mapPage(again).ready()
  const { layers, view } = await storedState(again)
  // Turns a fraction of the canvas into a map point by undoing the pan and then the zoom. With a
  // width of 1200, a `panX` of 100 and a zoom of 2, the fraction 0.5 gives (600 − 100) / 2 = 250.
  // The size is that of the canvas the strokes were drawn on.
  const onMap = (x: number, y: number) => ({
    x: (x * box.width - view.panX) / view.zoom,
    y: (y * box.height - view.panY) / view.zoom,
  })
  expect(layers.icons).toHaveLength(2)
  expect(layers.paths.map(({ points }) => points.length)).toEqual([3])
  expect(layers.text).toMatchObject([{ text: 'The Narrow Sea' }])
  expect(
    layers.regions.map(({ label, points, opacity }) => [label, points.length, opacity]),
  ).toEqual([['Westmarch', 4, 0.28]])
  // The mask is stored as a data URL, and the picture is the part after the comma.
  const maskAt = await colorsOf(Buffer.from(layers.landMask!.split(',')[1]!, 'base64'))
  const strokes = [onMap(0.5, 0.5), onMap(0.31, 0.8), onMap(0.69, 0.8)]
  // Index 3 is the opacity: full where land was painted, and none where the stroke was undone.
  expect(strokes.map(point => maskAt(point)[3])).toEqual([255, 0, 255])

  await mapPage(again).button('Export map').click()
  await again.getByText('Map exported').waitFor()
  expect(readdirSync(savedFiles)).toEqual(['Map-2-map.png'])
  const colorAt = await colorsOf(join(savedFiles, 'Map-2-map.png'))
  // Looks for the ink in the neighbourhood, since a thin line, a letter or the outline of a sprite
  // needn't cover the exact point.
  const shows = (point: { x: number; y: number }, isInk: (rgb: number[]) => boolean) =>
    around(point, 12).some(near => isInk(colorAt(near)))
  const isDark = (rgb: number[]) => Math.max(...rgb.slice(0, 3)) < 110
  // Near the corner nothing was drawn, so this is the bare background that land and region must
  // differ from.
  const sea = colorAt({ x: 5, y: 5 })
  expect({
    land: colorAt(onMap(0.69, 0.8))[0] > sea[0] + 30,
    sprite: shows(layers.icons[0]!, isDark),
    road: shows(layers.paths[0]!.points[1]!, is('9f8159')),
    label: shows(onMap(0.5, 0.17), is('2b241c')),
    region: String(colorAt(onMap(0.27, 0.41))) !== String(sea),
    pin: shows(onMap(0.6, 0.5), isPin),
  }).toEqual({ land: true, sprite: true, road: true, label: true, region: true, pin: true })
})

test('opening writes nothing, and what cannot be read is shown as such and kept', async () => {
  const { program, page } = await openSampleBook('/gallery')
  const untouched = await storedText(page, 1)
  // The first text breaks off and isn't valid JSON. The second can be parsed, but its land can't
  // be read as a picture. The two get the ids 2 and 3, after the map of the template.
  const texts = {
    Damaged: '{"version":1,"layers":{"icons":[{"id":',
    'Bad land': '{"version":1,"layers":{"landMask":"data:image/png;base64,AAAA"}}',
  }
  await page.evaluate(async texts => {
    for (const [name, editor_state] of Object.entries(texts)) {
      await window.api.createMap({ project_id: 1, name, editor_state })
    }
  }, texts)
  await page.locator('[data-tutorial=map-nav]').click()
  const map = mapPage(page)
  await map.ready()

  await switchTo(page, 'Damaged')
  await page.getByRole('alert').getByText('This map can’t be read').waitFor()
  // With no canvas there is nothing to draw on, and so no edit that could replace the damaged
  // text.
  expect(await map.canvas.count()).toBe(0)

  await switchTo(page, 'Bad land')
  await page.getByRole('alert').getByText('The land of this map can’t be read').waitFor()
  await map.button('Terrain').click()
  // The stroke and the closing right after it give the program an occasion to save. The stored
  // text must stay as it was nevertheless.
  await map.drag([0.4, 0.5], [0.6, 0.5])
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await mapPage(again).ready()
  const stored = await Promise.all([1, 2, 3].map(id => storedText(again, id)))
  // Compares the raw texts, so that even a rewrite with the same meaning would show.
  expect(stored).toEqual([untouched, ...Object.values(texts)])
})

test('a stroke lands in its own map when another is opened at once, and pans draw nothing', async () => {
  const { page } = await openSampleBook('/map')
  const untouched = await storedText(page, 1)
  const map = await createMap(page)
  await map.drag([0.4, 0.5], [0.6, 0.5])
  // Switches without waiting for the stroke to be saved. It has to end up in the map it was drawn
  // on, while the text of map 1 stays the same.
  await switchTo(page, 'Template Map')
  await expect.poll(async () => (await storedState(page)).layers.landMask, PATIENTLY).not.toBeNull()
  expect(await storedText(page, 1)).toBe(untouched)

  await map.button('Pan').click()
  const clears = await page.evaluateHandle(() => {
    const counter = { count: 0 }
    const { clearRect } = CanvasRenderingContext2D.prototype
    // Counts the calls on all canvases of the page and passes them on, so that drawing goes on as
    // before. The handle keeps the counter within reach of later calls.
    CanvasRenderingContext2D.prototype.clearRect = function (...area) {
      counter.count += 1
      clearRect.apply(this, area)
    }
    return counter
  })
  const clearsDuring = async (act: () => Promise<void>) => {
    const before = await clears.evaluate(({ count }) => count)
    await act()
    // A redraw may be put off until the next frame. Waiting for one lets it be counted with the
    // act that caused it.
    await page.evaluate(() => new Promise(requestAnimationFrame))
    return (await clears.evaluate(({ count }) => count)) - before
  }
  // Polled, because the pin's icon and font may still arrive and redraw.
  const panThereAndBack = () => map.drag([0.8, 0.2], [0.6, 0.3], [0.8, 0.2])
  await expect.poll(() => clearsDuring(panThereAndBack), PATIENTLY).toBe(0)
  // The counterpart to the check above: a pan over most of the width has to redraw, which also
  // proves that the counter works.
  await expect.poll(() => clearsDuring(() => map.drag([0.9, 0.2], [0.1, 0.2]))).toBeGreaterThan(0)
})

test('a size typed beside the map counts from the next press on, for what was selected', async () => {
  const { page } = await openSampleBook('/map')
  const { button, click } = await createMap(page)
  const type = async (field: string, size: string) => {
    await page.getByRole('spinbutton', { name: field, exact: true }).click()
    await page.keyboard.press('Control+a')
    await page.keyboard.type(size)
  }
  await button('Sprites').click()
  await page.getByRole('region', { name: 'Sprite library' }).getByRole('button').first().click()
  await type('Map sprite size', '3')
  await click([0.3, 0.3], [0.7, 0.3])

  await button('Adjust stamps').click()
  await click([0.3, 0.3])
  // No Enter follows. The next click selects the other sprite, and the typed size must still go to
  // the first, hence 2 and 3 at the end.
  await type('Size', '2')
  await click([0.7, 0.3])
  const scales = async () => (await storedState(page)).layers.icons.map(({ scale }) => scale)
  await expect.poll(scales, PATIENTLY).toEqual([2, 3])
})

test('the text of a label that was never placed is given back', async () => {
  const { page } = await openSampleBook('/map')
  const { ready, click, button } = mapPage(page)
  const text = page.getByRole('textbox', { name: 'Text', exact: true })
  const notice = page.locator('.toast', { hasText: 'not in any text' })
  const write = async (label: string) => {
    await ready()
    await button('Drawing').click()
    await button('Text').click()
    await text.fill(label)
  }
  await write('Harbour of bells')
  await click([0.5, 0.5])
  // The button appears once the label is placed. Leaving the map now must not bring up the notice,
  // which is checked at the end.
  await button('Delete').waitFor()
  await page.keyboard.press('Control+t')
  await button('Drawing').waitFor({ state: 'detached' })

  await page.keyboard.press('Control+1')
  await write('The drowned road')
  // Leaves the map while the text is still only in the field. The notice has to give back this
  // text and not the one that was placed.
  await page.keyboard.press('Control+2')
  await notice.getByText('The drowned road').waitFor()
  expect(await notice.getByText('Harbour').count()).toBe(0)
})

test('a pin is placed, moved, opened and deleted without a pointer', async () => {
  const { page } = await openSampleBook('/map')
  const { button, ready } = mapPage(page)
  await ready()
  const pins = () => page.evaluate(() => window.api.getMapPins(1))
  const [sample] = await pins()

  await button('Interactive').press('Enter')
  await button('Concept pins').press('Enter')
  await button('Relics 01').press('Enter')
  const pin = page.getByRole('application', { name: 'Map' }).getByRole('button', {
    name: 'Relics 01',
  })
  // The pin must take the focus when it is placed, or the arrow keys below would not reach it.
  await pin.and(page.locator(':focus')).waitFor()
  const [, placed] = await pins()
  for (let step = 0; step < 3; step++) await page.keyboard.press('ArrowRight')
  // Polled, since the move is stored after the key press. Three steps to the right may change x,
  // but not y.
  await expect.poll(async () => Number((await pins())[1]!.x)).toBeGreaterThan(Number(placed!.x))
  expect((await pins())[1]!.y).toBe(placed!.y)

  await page.keyboard.press('Enter')
  await page.getByRole('dialog').getByRole('link', { name: 'Go to concept' }).waitFor()
  await page.keyboard.press('Escape')
  await pin.and(page.locator(':focus')).waitFor()
  await page.keyboard.press('Delete')
  await expect.poll(pins).toEqual([sample])
  // With the pin gone the focus goes to the map, so that the keyboard has a place to go on from.
  await page.getByRole('application', { name: 'Map' }).and(page.locator(':focus')).waitFor()
})

test('a place that is pinned in a region can be said to lie in it, and not only the other way round', async () => {
  const { page } = await openSampleBook('/map')
  await page.evaluate(async () => {
    await window.api.createConcept(1, null, 'Saltwick')
    await window.api.createRelationshipType(1, 'Location', null, null, null, 'lies in', 'contains')
  })
  // The concept and the relationship type were made behind the back of the page, which reads them
  // when it loads.
  await loadAnew(page)
  const { button, click } = await createMap(page)
  await button('Interactive').click()
  await button('Regions').click()
  await click([0.3, 0.3], [0.7, 0.3], [0.7, 0.7], [0.3, 0.7], [0.3, 0.3])
  await page.getByRole('combobox', { name: 'Concept' }).fill('Westmarch')
  await page.keyboard.press('Enter')
  await button('Save Region').click()
  await button('Concept pins').click()
  await button('Saltwick').click()
  // This point lies inside the region, whose sides run from 0.3 to 0.7, and that is what brings up
  // the dialog.
  await click([0.5, 0.6])

  const dialog = openDialog(page)
  await dialog.getByRole('combobox', { name: 'Relationship type' }).fill('Location')
  await page.keyboard.press('Enter')
  // The region comes first at the start: Westmarch lies in Saltwick. Flipping swaps source and
  // target, so that the stored relationship starts from the place.
  await dialog.getByText('lies in Saltwick').waitFor()
  await button('Flip source and target').click()
  await dialog.getByText('lies in Westmarch').waitFor()
  await button('Add relationship').click()
  await dialog.waitFor({ state: 'detached' })
  const added = await page.evaluate(async () =>
    (await window.api.getProjectRelationships(1)).at(-1),
  )
  expect(added).toMatchObject({ source: { name: 'Saltwick' }, target: { name: 'Westmarch' } })

  // a second pin of the place asks no more
  await click([0.4, 0.4])
  await expect.poll(async () => (await storedPins(page)).length).toBe(2)
  // The same point again, now that the pin is stored there: the click opens the pin and doesn't
  // set a third.
  await click([0.4, 0.4])
  await page.getByRole('link', { name: 'Go to concept' }).waitFor()
})

test('a pin stands for the name that was searched last, which is marked', async () => {
  const { page } = await openSampleBook('/map')
  const { button, ready, click } = mapPage(page)
  await page.evaluate(async () => {
    // "Rook" is also part of "Brook" and "The Brook Inn", which were created earlier. A search
    // that took the first partial match would choose the wrong one.
    for (const name of ['Brook', 'The Brook Inn', 'Rook', 'Anna']) {
      await window.api.createConcept(1, null, name)
    }
  })
  await loadAnew(page)
  await ready()
  await button('Interactive').click()
  await button('Concept pins').click()
  await button('Anna').click()
  await page.getByRole('textbox', { name: 'Search concepts and notes' }).click()
  // Typed letter by letter, so that the results change on the way. The choice has to follow them
  // from "Anna" to the full name.
  await page.keyboard.type('Rook', { delay: 80 })
  await button('Rook').and(page.locator('[aria-pressed=true]')).waitFor()
  await page.keyboard.press('Enter')
  await click([0.6, 0.5])
  const names = () =>
    page.evaluate(async () => {
      const rows = await window.api.getConceptsByProject(1)
      const pins = await window.api.getMapPins(1)
      // Leaves out the pin that the sample book already has on map 1.
      return pins
        .slice(1)
        .map(pin => rows.find(row => row.concepts.id === pin.ref_id)?.concepts.name)
    })
  await expect.poll(names).toEqual(['Rook'])
})
