/*
 * Tries out the tree of chapters, scenes and concepts in the sidebar, with keys, pointer and
 * menus. Each test starts the program, has `openBook` store a book through `window.api`, and then
 * finds rows by their accessible names. Results are read from what a screen reader would be told:
 * the level and name of rows, the name of the focused element, and the spoken messages of a drag.
 * A drag has to go in small steps, with a wait for its message or for the page to be drawn, since
 * the next key or move builds on the place reached before. Long books are there because only the
 * rows near the view are in the page.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { carryTo, drawn } from './lib/drawn'
import { loadAnew, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

type Chapter = { readonly name: string; readonly scenes: readonly string[] }

/**
 * A book of these chapters, open at its last scene if that is wanted, and with all its folders unfolded.
 * Nested chapters lie each in the one before.
 */
async function openBook(
  chapters: readonly Chapter[],
  { atLastScene = false, isNested = false } = {},
) {
  const program = await startProgram()
  const page = await program.mainPage()
  // The heading shows that the page has come up, so that the next step can work in it and use its
  // `window.api`.
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { uuid, lastId } = await page.evaluate(
    async ([book, isNested]) => {
      const project = await window.api.createProject(null)
      const openFolders: Record<number, boolean> = {}
      // Stays 0 in a book without scenes, so `atLastScene` needs at least one scene somewhere in
      // the chapters.
      let lastId = 0
      let parentId: number | null = null
      for (const { name, scenes } of book) {
        const { id }: { id: number } = await window.api.createFolder(project.id, parentId)
        // The folder just made becomes the parent of the next. Of three nested chapters the first
        // lies at the top, the second in the first and the third in the second. Otherwise the
        // parent stays null and all lie side by side.
        if (isNested) parentId = id
        await window.api.updateFolder({ id, name })
        openFolders[id] = true
        for (const scene of scenes) {
          const segment = await window.api.createSegment(project.id, id)
          await window.api.renameSegment(segment.id, scene)
          lastId = segment.id
        }
      }
      localStorage.setItem('currentProjectId', String(project.id))
      // The unfolded folders are kept by the uuid of the project, while the current project is
      // kept by its number. Both are written before the tabs are opened, so that the tree comes up
      // with this book and its scenes in view.
      localStorage.setItem(`openFolders:${project.uuid}`, JSON.stringify(openFolders))
      return { uuid: project.uuid, lastId }
    },
    [chapters, isNested] as const,
  )
  await openTabs(page, uuid, atLastScene ? [`/segments/${lastId}`] : [])
  await page.getByRole('tree').waitFor()
  return page
}

/**
 * The name must fit exactly, or "Scene 1" would also find "Scene 10" to "Scene 19".
 */
const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })

/**
 * Reads the label of the focused element, so it serves rows and the field for a name alike, and
 * asks again until the focus has arrived.
 */
const expectFocusOn = (page: Page, name: string) =>
  expect.poll(() => page.evaluate(() => document.activeElement?.ariaLabel)).toBe(name)

/**
 * Gives one string for each row that is in the page, from top to bottom, such as "1 Ebb" for a
 * folder and "2 Noon" for a scene in it. One list so shows both the order and the nesting.
 */
const readRows = (page: Page) =>
  page
    .getByRole('treeitem')
    .evaluateAll(rows =>
      rows.map(each => `${each.getAttribute('aria-level')} ${each.getAttribute('aria-label')}`),
    )

/** For 50 ms after a drop dnd-kit stops every click, also the one that Enter makes on a row. */
const clicksAreHeard = (page: Page) =>
  page.waitForFunction(() => {
    // A click made by script runs its listeners before the next statement, so the answer is known
    // at once. If the click was stopped, the function is called again until one comes through.
    let isHeard = false
    document.body.addEventListener('click', () => (isHeard = true), { once: true })
    document.body.click()
    return isHeard
  })

test('a book is arranged by keyboard alone, and by pointer', async () => {
  const page = await openBook([
    { name: 'Ebb', scenes: ['Dawn', 'Noon'] },
    { name: 'Flood', scenes: ['Dusk'] },
  ])
  await row(page, 'Ebb').focus()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('F2')
  await expectFocusOn(page, 'Name')
  // The old name is not cleared first. What is typed has to replace "Dawn" whole, since the row is
  // then looked for under exactly "Daybreak".
  await page.keyboard.type('Daybreak')
  await page.keyboard.press('Enter')
  await row(page, 'Daybreak').waitFor()

  // picked up, and past "Noon" to the end of its folder
  await page.keyboard.press('Space')
  const speech = page.locator('[id^="DndLiveRegion"]')
  await speech.getByText('Daybreak lifted.').waitFor()
  // Lets the lifted row be drawn before the arrow key comes, which is meant to move it from where
  // it now lies.
  await drawn(page)
  await page.keyboard.press('ArrowDown')
  await speech.getByText('At the end of Ebb.').waitFor()
  await page.keyboard.press('Space')
  await expect
    .poll(() => readRows(page))
    .toEqual(['1 Ebb', '2 Noon', '2 Daybreak', '1 Flood', '2 Dusk'])

  await row(page, 'Dusk').hover()
  await page.mouse.down()
  // Measured after the button went down and just before the move, so that the pointer goes where
  // the row is now.
  const target = (await row(page, 'Ebb').boundingBox())!
  // The pointer first goes to 60 pixels below the upper edge of Ebb and then up to the middle of
  // the folder's row. The middle means into the folder and not beside it, and the scene comes to
  // stand behind those already there.
  await page.mouse.move(target.x + 100, target.y + 60, { steps: 4 })
  await page.mouse.move(target.x + 100, target.y + target.height / 2, { steps: 4 })
  await speech.getByText('Into Ebb.').waitFor()
  await page.mouse.up()
  await expect
    .poll(() => readRows(page))
    .toEqual(['1 Ebb', '2 Noon', '2 Daybreak', '2 Dusk', '1 Flood'])

  // over the concepts there is no place for a scene
  await row(page, 'Noon').hover()
  await page.mouse.down()
  const concepts = (await page
    .getByRole('button', { name: 'Show or hide concepts' })
    .boundingBox())!
  await page.mouse.move(concepts.x + 20, concepts.y + 10, { steps: 4 })
  await speech.getByText('No place to put it.').waitFor()
  await page.mouse.up()
  await speech.getByText('Noon stays where it was.').waitFor()
  expect(await readRows(page)).toEqual(['1 Ebb', '2 Noon', '2 Daybreak', '2 Dusk', '1 Flood'])

  // Follows straight after a drop, and the click that Enter makes on "Noon" would otherwise be
  // swallowed, leaving the scene closed.
  await clicksAreHeard(page)
  await row(page, 'Noon').focus()
  await page.keyboard.press('Enter')
  await page.locator('main').getByText('Noon').first().waitFor()
  // `and` asks for one element that is both: the row of this name and the one marked as the open
  // page.
  await row(page, 'Noon').and(page.locator('[aria-current="page"]')).waitFor()
  await row(page, 'Noon').focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: 'Delete Noon' }).press('Enter')
  await row(page, 'Noon').waitFor({ state: 'detached' })
  expect(await findSeriousFaults(page, '.sidebar-frame')).toEqual([])
})

test('a scene lands where it is carried, also near the end of a long list', async () => {
  const scenes = Array.from({ length: 40 }, (_, at) => `Scene ${at}`)
  const page = await openBook([{ name: 'Ebb', scenes }])
  const list = (await page.locator('.sidebar-area').boundingBox())!
  // At 88 hundredths of the height, near the lower edge. In a list that begins at y 100 and is 600
  // high, this is y 628. The row found there is the one that the carried scene has to land before.
  const place = { x: list.x + 100, y: list.y + list.height * 0.88 }
  const target = await page.evaluate(
    ({ x, y }) => document.elementFromPoint(x, y)?.closest('[role="treeitem"]')?.ariaLabel ?? '',
    place,
  )
  const { y } = (await row(page, target).boundingBox())!
  await row(page, 'Scene 0').hover()
  await page.mouse.down()
  // Two pixels below the upper edge of the row is the place before it, not after it.
  await carryTo(page, { x: place.x, y: y + 2 })
  // a hand rests a moment before it lets go
  for (let rest = 0; rest < 5; rest += 1) await drawn(page)
  await page.mouse.up()
  await expect
    .poll(async () => {
      const rows = await readRows(page)
      // The row after the carried scene has to be the one it was dropped on. If "Scene 0" is not
      // in the page at that moment, `indexOf` gives -1 and the first row is read, so the poll goes
      // on.
      return rows[rows.indexOf('2 Scene 0') + 1]
    })
    .toBe(`2 ${target}`)
})

test('the keyboard goes on when the last row, or the page of a link, takes the focus along', async () => {
  const page = await openBook([{ name: 'Ebb', scenes: [] }])
  const focused = page.locator(':focus')
  await row(page, 'Ebb').focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: 'Delete folder' }).press('Enter')
  // The folder was the only row, so no neighbour can take the focus when it is deleted. It has to
  // go to this button and not be lost to the body of the page.
  await page.getByRole('button', { name: 'New segment' }).and(focused).waitFor()
  await page.getByRole('main').getByRole('link', { name: 'Library' }).press('Enter')
  // The link that was pressed goes away with its page, and the focus must move on to the main area
  // of the new one.
  await page.getByRole('main', { name: 'Library' }).and(focused).waitFor()
})

test('the keys, the open page and the way to it keep up with the tree', async () => {
  const scenes = Array.from({ length: 40 }, (_, at) => `Scene ${at}`)
  const page = await openBook(
    [
      { name: 'Ebb', scenes },
      { name: 'Flood', scenes: ['Noon', 'Dusk'] },
    ],
    { atLastScene: true },
  )
  const { keyboard, mouse } = page
  // folded, the tree is short enough to be drawn whole
  await row(page, 'Ebb').press('ArrowLeft')
  await row(page, 'Scene 0').waitFor({ state: 'detached' })
  await expectFocusOn(page, 'Ebb')

  // at the end of the tree a key has nowhere to go, and must not call the focus back later
  await keyboard.press('ArrowUp')
  await keyboard.press('Home')

  // a click that slips is a drag that ends where it began
  await row(page, 'Noon').hover()
  await mouse.down()
  const noon = (await row(page, 'Noon').boundingBox())!
  // Goes 80 pixels to the side within the same row, enough to start a drag but not to reach
  // another place.
  await mouse.move(noon.x + 80, noon.y + noon.height / 2, { steps: 4 })
  await page.locator('.sidebar-drag-ghost').waitFor()
  await mouse.up()
  await page.locator('.sidebar-drag-ghost').waitFor({ state: 'detached' })
  // Dusk is the row below Noon. That the key leads there shows that the focus was on Noon after
  // the slipped click.
  await keyboard.press('ArrowDown')
  await expectFocusOn(page, 'Dusk')

  // also one that slips only as it is let go, which the browser reports at once
  await row(page, 'Noon').evaluate(element => {
    for (const type of ['pointerdown', 'pointermove', 'pointerup']) {
      const clientX = type === 'pointerdown' ? 0 : 9
      element.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientX }))
    }
  })
  await row(page, 'Noon').press('ArrowDown')
  await expectFocusOn(page, 'Dusk')

  await keyboard.press('Space')
  const speech = page.locator('[id^="DndLiveRegion"]')
  await speech.getByText('Dusk lifted.').waitFor()
  await drawn(page)
  // Four keys lead from the last row up to Ebb, and each message is awaited before the next key.
  // The folder Flood is passed in two steps, once into it and once before it.
  for (const place of ['Before Noon.', 'Into Flood.', 'Before Flood.', 'Into Ebb.']) {
    await keyboard.press('ArrowUp')
    await speech.getByText(place).waitFor()
  }
  await keyboard.press('Space')
  // Dusk is the open page, so the links above its text must name Ebb now that it lies there.
  await page.locator('main').getByRole('link', { name: /Ebb/ }).waitFor({ state: 'attached' })
  // Ebb is folded, so the dropped scene has no row of its own to hold the focus. It goes to Noon,
  // which is still in the tree.
  await expectFocusOn(page, 'Noon')

  // The pointer is laid on the row first, to bring out the button for adding before it is clicked.
  await row(page, 'Flood').hover()
  await row(page, 'Flood').getByLabel('Open folder add menu').click()
  await page.getByRole('menuitem', { name: 'New folder' }).click()
  await expectFocusOn(page, 'Name')
  await keyboard.type('Neap')
  await keyboard.press('Enter')
  await expectFocusOn(page, 'Neap')

  const study = page.locator('.rail').getByRole('button', { name: 'Study' })
  await study.press('Enter')
  await expect.poll(() => study.getAttribute('aria-current')).toBe('page')
})

test('a folder that is added below a long tree is named in sight', async () => {
  const scenes = Array.from({ length: 40 }, (_, at) => `Scene ${at}`)
  const page = await openBook([{ name: 'Ebb', scenes }])
  await page.getByLabel('Open folder add menu').first().click()
  await page.getByRole('menuitem', { name: 'New folder' }).click()
  await expectFocusOn(page, 'Name')
  const isInSight = () =>
    page.evaluate(() => document.activeElement!.getBoundingClientRect().bottom <= innerHeight)
  // Having the focus is not enough, as the field could stand below the lower edge of the window.
  // The tree may still be scrolling, so its place is measured until it fits.
  await expect.poll(isInSight).toBe(true)
})

test('a double click leaves open what its first click has opened', async () => {
  const page = await openBook([{ name: 'Ebb', scenes: ['Dawn'] }])
  await page.evaluate(async () => {
    const projectId = Number(localStorage.getItem('currentProjectId'))
    const { id } = await window.api.createConceptType(projectId, 'People')
    await window.api.createConcept(projectId, id, 'Ada')
  })
  // The concept was made directly through `window.api`, so the page is loaded again to show it.
  await loadAnew(page)
  await row(page, 'Ebb').press('ArrowLeft')
  const section = page.getByRole('button', { name: 'Show or hide segments' })
  await section.click()
  const menu = page.getByRole('button', { name: 'More options: Segments' })
  const sidebar = page.getByRole('button', { name: 'Show or hide the sidebar' })
  await sidebar.click()
  // The order matters: the sidebar was hidden last and has to come back first, since the other
  // controls are in it, and the section has to be open before the row of Ebb can be reached. If
  // both clicks of a double click counted, the second would close again what the first opened, and
  // the state would end as "false".
  for (const control of [sidebar, section, row(page, 'Ebb'), row(page, 'People'), menu]) {
    await expect.poll(() => control.getAttribute('aria-expanded')).toBe('false')
    await control.dblclick()
    await expect.poll(() => control.getAttribute('aria-expanded')).toBe('true')
  }
})

test('each of several quick clicks loads more icons, from the first one on', async () => {
  const page = await openBook([{ name: 'Ebb', scenes: [] }])
  await row(page, 'Ebb').click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Change folder icon' }).click()
  const more = page.getByRole('button', { name: 'Load More' })
  // Takes the number out of the button's text, which goes down as icons are loaded.
  const count = async () => Number(/\d+/.exec(await more.innerText()))
  const before = await count()
  await more.click({ clickCount: 3, delay: 60 })
  const after = await count()
  await more.click()
  const ofOneClick = after - (await count())
  // If 300 were left and a click loaded 60, three clicks would leave 120 and one more 60. Then 300
  // - 120 is 180, three times the 60 of the single click. Were a quick click passed over, the left
  // side would be smaller.
  expect(before - after).toBe(3 * ofOneClick)
})

test('a row that comes to lie under the pointer shows its actions', async () => {
  const page = await openBook([
    { name: 'Ebb', scenes: ['Dawn'] },
    { name: 'Flood', scenes: [] },
  ])
  await row(page, 'Ebb').focus()
  await row(page, 'Dawn').hover()
  // Folding Ebb removes Dawn, and Flood moves up under a pointer that has not stirred. The button
  // must appear without a movement of the mouse, because Playwright waits until it can be seen
  // before going there.
  await page.keyboard.press('ArrowLeft')
  await row(page, 'Flood').getByLabel('Open folder add menu').click()
  await page.getByRole('menuitem', { name: 'New folder' }).waitFor()
})

test('a secondary click opens the menu of a row that is wider than the sidebar', async () => {
  const depth = 20
  const parts = Array.from({ length: depth }, (_, at) => ({ name: `Part ${at}`, scenes: [] }))
  // Each part lies in the one before: Part 0 on level 1, Part 19 on level 20, and Dawn on level
  // 22. So far in, a row reaches beyond the width of the sidebar.
  const page = await openBook([...parts, { name: 'Cellar', scenes: ['Dawn'] }], { isNested: true })
  await row(page, 'Dawn').scrollIntoViewIfNeeded()
  // The position is counted from the corner of the row itself, so this click falls 400 pixels
  // along it, far from where the row begins.
  await row(page, 'Part 19').click({ button: 'right', position: { x: 400, y: 10 } })
  await page.getByRole('menuitem', { name: 'Delete folder' }).click()
  await row(page, 'Part 19').waitFor({ state: 'detached' })
})

test('a name in Hebrew that is cut off shows its beginning, in the tree, its tab and the way to it', async () => {
  const name = 'הסיפור הארוך על שומר המגדלור שאיבד את המטרייה שלו על חומת הים בסערה הגדולה'
  const page = await openBook([{ name: 'Part', scenes: [name] }], { atLastScene: true })
  const beginnings = () =>
    page.locator('.sidebar-name, .tab-title, .crumb > span').evaluateAll(boxes =>
      boxes
        .filter(box => box.scrollWidth > box.clientWidth)
        .map(box => {
          const letter = document.createRange()
          // The text may lie in an element within the box, so the first piece of text is looked
          // for at any depth. A range over its first letter then gives the place of that letter
          // alone.
          const text = document.createTreeWalker(box, NodeFilter.SHOW_TEXT).nextNode()!
          letter.setStart(text, 0)
          letter.setEnd(text, 1)
          const { left, right } = letter.getBoundingClientRect()
          const place = box.getBoundingClientRect()
          // Hebrew begins at the right, so a box that is cut as if for English would push this
          // first letter out of sight.
          return left >= place.left && right <= place.right
        }),
    )
  await expect.poll(beginnings).toEqual([true, true, true])
})

test('of a long book only what is in view is in the page', async () => {
  const scenes = Array.from({ length: 20 }, (_, at) => `Scene ${at}`)
  // Twenty chapters with twenty scenes each make 420 rows. Fewer than 80 in the page shows that
  // the rest are left out, both at the start and after the jump to the end.
  const page = await openBook(
    Array.from({ length: 20 }, (_, at) => ({ name: `Chapter ${at}`, scenes })),
    { atLastScene: true },
  )
  const mounted = () => page.getByRole('treeitem').count()
  const openRow = page.locator('[role="treeitem"][aria-current]')
  const isInView = (each: Element) => each.getBoundingClientRect().bottom < window.innerHeight
  await expect.poll(() => openRow.evaluate(isInView)).toBe(true)
  await expect.poll(mounted).toBeLessThan(80)
  await page.getByRole('treeitem').first().focus()
  await page.keyboard.press('End')
  // Every chapter has a "Scene 19", so the name of the focused row does not tell which one it is.
  // The row of the last chapter shows that the end of the tree has been reached.
  await row(page, 'Chapter 19').waitFor()
  await expectFocusOn(page, 'Scene 19')
  await row(page, 'Chapter 10').waitFor({ state: 'detached' })
  await expect.poll(mounted).toBeLessThan(80)
})

test('concepts are drawn where they come to stand when the chapters above them are hidden', async () => {
  const scenes = Array.from({ length: 40 }, (_, at) => `Scene ${at}`)
  const page = await openBook([{ name: 'Ebb', scenes }])
  await page.evaluate(async () => {
    const projectId = Number(localStorage.getItem('currentProjectId'))
    // Made one after another, so the concepts are stored in the order of their numbers.
    for (let at = 0; at < 60; at += 1) await window.api.createConcept(projectId, null, `Rook ${at}`)
    // the chapters come after the concepts then, as in a grown book
    const description = 'word '.repeat(30_000)
    await window.api.createLabel({ projectId, name: 'Plot', description })
  })
  await loadAnew(page)
  await row(page, 'Scene 0').waitFor()
  // Takes the folder and its forty scenes away from above the concepts, which move up by as many
  // rows. "Rook 12" has to be drawn without any scrolling, so the choice of rows must follow the
  // new place of the list.
  await page.getByRole('button', { name: 'Show or hide segments' }).click()
  await row(page, 'Rook 12').waitFor()
})
