/*
 * Drives the running program through its two graph pages, the outline and the story graph, and
 * checks what survives a drag, a restart, a zoom or a save. A card's place is compared as the
 * style text of the element around it, so a test reads it before a drag, after it, and again once
 * the page or the program has been reopened. Drags begun with carry end at a separate mouse.up.
 * Results that arrive late are polled, since the style or the file may lag behind the click.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { openBook, PATIENTLY } from './lib/open-book'
import { card, carry, noteField, unfoldOutline } from './lib/planning'
import { openDialog } from './lib/popups'
import { openSampleBook } from './lib/sample-book'

test('a card of the outline stays where it was put, until the graph is arranged again', async () => {
  const { program, page } = await openSampleBook('/outline')
  // Compares the whole inline style of the card's parent, so "same place" means the same text to
  // the last character. The page is a parameter because the program is started twice here, and a
  // card must be looked up in the page that is now open.
  const placeOf = (shown: Page) =>
    card(shown, 'Scene 05').evaluate(({ parentElement }) => parentElement?.style.cssText)
  await unfoldOutline(page)
  const computed = await placeOf(page)
  expect(await findSeriousFaults(page, '.segment-graph')).toEqual([])
  const { x, y } = (await card(page, 'Scene 05').boundingBox())!
  await carry(page, card(page, 'Scene 05'), { x: x + 40, y: y + 150 })
  await page.mouse.up()
  const put = await placeOf(page)
  expect(put).not.toBe(computed)

  // the way from the card's corner to the button leads past its lower edge
  await card(page, 'Scene 04').getByRole('button', { name: /tag/i }).last().hover()
  const addNote = page.getByRole('button', { name: 'Add note to Scene 04' })
  const button = (await addNote.boundingBox())!
  // Ten steps make the pointer pass over the points in between, as a hand would; a single jump
  // would not notice if the button went away on the way to it.
  await page.mouse.move(button.x + button.width / 2, button.y + button.height / 2, { steps: 10 })
  await page.mouse.down()
  await page.mouse.up()
  // Typed keys go to whatever has the focus, so the text waits until the new note's field has it.
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  await page.keyboard.type('Dig deeper')
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await unfoldOutline(again)
  // The style comes from a new start of the program, so the place was stored and not merely kept
  // in the page.
  expect(await placeOf(again)).toBe(put)
  await again.locator('[data-slot="note"]').getByText('Dig deeper').waitFor()
  await again.getByRole('textbox', { name: 'Search graph' }).fill('scene 0')
  // "scene 0" fits names such as Scene 05 but not Scene 10, which has a 1 after the space; nine
  // matches are expected.
  await again.getByRole('status').getByText('9', { exact: true }).waitFor()
  await again.getByRole('button', { name: 'Auto-arrange' }).click()
  // The computed place was read before the drag, so arranging has to lead back to exactly that.
  // Undo then returns to the dragged place, and arranging once more shows that the undo did not
  // use the button up.
  await expect.poll(() => placeOf(again), PATIENTLY).toBe(computed)
  await again.getByRole('button', { name: 'Undo' }).click()
  await expect.poll(() => placeOf(again), PATIENTLY).toBe(put)
  await again.getByRole('button', { name: 'Auto-arrange' }).click()
  await expect.poll(() => placeOf(again), PATIENTLY).toBe(computed)
  // A click on the thread folds its scenes away. The search that follows must bring the hidden
  // card back without unfolding by hand.
  await card(again, 'Thread Two').getByText('Thread Two').click()
  await card(again, 'Scene 05').waitFor({ state: 'detached' })
  await again.getByRole('textbox', { name: 'Search graph' }).fill('scene 05')
  await card(again, 'Scene 05').waitFor()
})

test('the outline of a long book opens at its parts, and a moved chapter is in its part where it was put', async () => {
  const { page, projectId } = await openBook(['Prologue'])
  // Creates three folders with twelve scenes each, 36 in all, named from Scene 1.1 to Scene 3.12.
  // Each call is awaited before the next, so the order of creation is fixed.
  await page.evaluate(async projectId => {
    for (const part of [1, 2, 3]) {
      const { id } = await window.api.createFolder(projectId)
      await window.api.updateFolder({ id, name: `Part ${part}` })
      for (let at = 1; at <= 12; at += 1) {
        const scene = await window.api.createSegment(projectId, id)
        await window.api.renameSegment(scene.id, `Scene ${part}.${at}`)
      }
    }
  }, projectId)
  const rail = (name: string) => page.locator('.rail').getByRole('button', { name })
  const scene = card(page, 'Scene 2.6')
  const placeOf = () => scene.evaluate(({ parentElement }) => parentElement?.style.cssText)
  // Checks on each visit that the scene is absent until its part is opened, then returns its
  // place. The second visit thus shows both that the outline opens at its parts again and that the
  // moved scene is where it was put.
  const openPart = async () => {
    await rail('Outline').click()
    await card(page, 'Part 2').waitFor()
    expect(await scene.count()).toBe(0)
    await card(page, 'Part 2').dblclick()
    await scene.waitFor()
    return placeOf()
  }
  const computed = await openPart()
  const { x, y } = (await scene.boundingBox())!
  await carry(page, scene, { x: x + 160, y: y + 220 })
  await page.mouse.up()
  // The new style is awaited before it is read as the expected place; reading at once could catch
  // the old one, and the last comparison would then prove nothing.
  await expect.poll(placeOf).not.toBe(computed)
  const put = await placeOf()
  await rail('Study').click()
  await page.getByRole('tab', { name: 'Overview' }).waitFor()
  expect(await openPart()).toBe(put)
})

test('an outline that is too wide begins at its first chapter, also when it is fitted', async () => {
  const { page } = await openBook(Array.from({ length: 30 }, (_, at) => `Chapter ${at + 1}`))
  await page.locator('.rail').getByRole('button', { name: 'Outline' }).click()
  const outline = page.getByRole('main')
  for (const name of ['Reset view', 'Fit graph']) {
    await page.getByRole('button', { name }).click()
    // Only starts the two measurements; each entry is a promise that the next line awaits.
    const [view, first] = [outline, card(page, 'Chapter 1')].map(each => each.boundingBox())
    // The distance from the left edge of the view to the card must lie between 0 and 100. With the
    // view at 60 and the card at 100 it is 40 and passes; a card cut off at the left gives a
    // negative number. The name tells which button failed.
    expect((await first)!.x - (await view)!.x, name).toSatisfy((x: number) => x > 0 && x < 100)
  }
})

test('no line on a card of the outline loses its top where the browser draws a new tile', async () => {
  const { page } = await openSampleBook('/outline')
  await page.setViewportSize({ width: 1438, height: 875 })
  for (const name of ['Collapse all', 'Reset view', 'Pan graph']) {
    await page.getByRole('button', { name }).click()
  }
  const { x, y } = (await card(page, 'Scene 10').boundingBox())!
  const textOfCard = async (down: number) => {
    // The clip moves down by as much as the drag, so it frames the same part of the card each
    // time. Rounding up keeps its corner on whole pixels, and the 8 px inset leaves out the card's
    // edge.
    const clip = { x: Math.ceil(x) + 8, y: Math.ceil(y) + 8 + down, width: 180, height: 120 }
    return sharp(await page.screenshot({ clip }))
      .greyscale()
      .raw()
      .toBuffer()
  }
  const opened = await textOfCard(0)
  // The press lands 12 px left of the card, so the graph is panned and the card itself is not
  // picked up.
  await page.mouse.move(x - 12, y + 60)
  await page.mouse.down()
  for (const down of [20, 36, 64]) {
    await page.mouse.move(x - 12, y + 60 + down)
    const dragged = await textOfCard(down)
    // Greyscale raw data is compared value by value over 180 × 120 = 21600 pixels. A change from
    // 200 to 150 counts, one from 200 to 170 does not, and fewer than 20 counted changes are let
    // through as noise of drawing.
    const changed = dragged.filter((grey, at) => Math.abs(grey - opened[at]!) > 40)
    expect(changed.length, `${down} px further down`).toBeLessThan(20)
  }
})

test('a relationship made on a card of the outline hangs beside it', async () => {
  const { page } = await openSampleBook('/outline')
  await unfoldOutline(page)
  const openForm = async () => {
    await card(page, 'Scene 05').hover()
    await page.getByRole('button', { name: 'Add relationship to Scene 05' }).click()
    await page.getByRole('dialog').getByRole('combobox').and(page.locator(':focus')).waitFor()
  }
  await openForm()
  await page.keyboard.press('Escape')
  // The form is opened twice, and the first one has to be gone before the second is asked for, or
  // the wait in openForm could be met by the dialog that is closing.
  await openDialog(page).first().waitFor({ state: 'detached' })

  await openForm()
  await page.getByRole('combobox', { name: 'Relationship type' }).click()
  await page.getByRole('option').first().click()
  await page.getByRole('combobox', { name: 'Concept or segment to link' }).fill('Herald 01')
  await page.getByRole('option', { name: 'Herald 01' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await page.locator('.graph-relationship').getByText('Herald 01', { exact: true }).waitFor()
})

test('the story graph is saved as a PNG of what it shows, with its pictures', async () => {
  const { page, savedFiles } = await openSampleBook('/dashboard')
  const graph = page.getByRole('region', { name: 'Story Graph' })
  // Returns a poll that still lacks its matcher, hence the double await at the calls. Polling also
  // bridges the time in which the file does not exist yet, because a failed read is tried again.
  const savedPicture = async () => {
    const path = join(savedFiles, 'story-graph.png')
    await graph.locator('canvas[aria-busy="false"]').waitFor()
    await graph.getByRole('button', { name: 'Save as PNG' }).click()
    return expect.poll(async () => (await sharp(readFileSync(path)).stats()).entropy, PATIENTLY)
  }
  await graph.getByRole('button', { name: 'Display' }).click()
  await page.getByRole('switch', { name: 'Images' }).click()
  await page.keyboard.press('Escape')
  await (await savedPicture()).toBeGreaterThan(0.1)

  await graph.getByRole('button', { name: 'Filters' }).click()
  await page.getByRole('textbox', { name: 'Search' }).fill('name:nobody')
  await graph.getByText('Nothing is left').waitFor()
  await page.keyboard.press('Escape')
  // The file of the first save is still there under the same name, so the poll goes on until the
  // new one replaces it. A picture of a single colour has an entropy of 0.
  await (await savedPicture()).toBeLessThan(0.001)
})

test('Enter on an item of the story graph opens its text, and writes nothing into it', async () => {
  const { page } = await openSampleBook('/dashboard')
  const graph = page.getByRole('region', { name: 'Story Graph' })
  // Takes the name from the link that the arrow key brings up, and demands a focused text box of
  // exactly that name, so opening some other item would not pass.
  const openFirstItem = async () => {
    await graph.locator('canvas[aria-busy="false"]').focus()
    await page.keyboard.press('ArrowRight')
    const name = await graph.getByRole('link').innerText()
    await page.keyboard.press('Enter')
    const text = page.getByRole('textbox', { name, exact: true })
    await text.and(page.locator(':focus')).waitFor()
    return text
  }
  const before = await (await openFirstItem()).innerText()
  // the second time everything is loaded, and the text has the focus while the key is still down
  await page.keyboard.press('Control+[')
  const text = await openFirstItem()
  await page.keyboard.type('Bell')
  await text.getByText('Bell').waitFor()
  // Without the typed word the text must equal the one read at the first opening. A line break
  // left by the Enter key would make the two differ.
  expect((await text.innerText()).replace('Bell', '')).toBe(before)
})
