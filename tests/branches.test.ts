import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openBook, PATIENTLY } from './lib/open-book'

/** Goes on at the end of a text, once the pane shows it, and leaves no time for a save. */
async function writeOn(pane: Locator, shown: string, words: string) {
  await pane.getByText(shown, { exact: true }).click()
  await pane.page().keyboard.press('Control+End')
  await pane.page().keyboard.type(` ${words}`)
}

async function chooseInMenu(pane: Locator, name: string) {
  await pane.getByRole('button', { name: /^Branch/ }).click()
  await pane.page().getByRole('menu').getByText(name, { exact: true }).click()
}

/** Twice, as some hands do. */
async function confirm(page: Page, name: string) {
  const button = page.getByRole('button', { name, exact: true })
  await button.evaluate(async (element: HTMLElement) => {
    element.click()
    await Promise.resolve()
    element.click()
  })
  await button.waitFor({ state: 'detached' })
}

/** The first paragraph of each branch as it is stored, the main text first. */
const storedBranches = (page: Page, id: number) =>
  page.evaluate(async id => {
    const branches = await window.api.listDocumentBranches({ type: 'segment', id })
    const texts = branches.map(async ({ id: branchId, name }) => {
      const { description } = await window.api.getSegmentById(id, branchId)
      return `${name}: ${/"([^"]*Ebb\..*?)"/.exec(JSON.stringify(description))?.[1]}`
    })
    return Promise.all(texts)
  }, id)

test('a click on the row of a chapter leads from its branch to the main text, for words typed at once, too', async () => {
  const { page, ids } = await openBook(['Ebb', 'Flood'])
  const pane = page.locator('main')
  const row = (name: string) => page.getByRole('treeitem', { name, exact: true })
  await chooseInMenu(pane, 'New branch')
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await page.keyboard.press('Enter')
  await pane.getByRole('button', { name: 'Branch “Darker” is open.' }).waitFor()
  await writeOn(pane, 'Ebb.', 'Dark.')
  await row('Ebb').click()
  await page.keyboard.type('Main. ')
  await pane.getByText('Main. Ebb.', { exact: true }).waitFor()

  await row('Darker').click()
  await pane.getByText('Ebb. Dark.', { exact: true }).waitFor()
  await row('Flood').click()
  await pane.getByText('Flood.', { exact: true }).waitFor()
  await row('Ebb').click()
  await page.keyboard.type('Still. ')
  await expect
    .poll(() => storedBranches(page, ids[0]!), PATIENTLY)
    .toEqual(['Primary: Main. Still. Ebb.', 'Darker: Ebb. Dark.'])
})

test('a chapter that is searched for opens with its main text; the way back leads to the branch that was left, or deleted', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  const pane = page.locator('main')
  const darker = pane.getByRole('button', { name: 'Branch “Darker” is open.' })
  await chooseInMenu(pane, 'New branch')
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await page.keyboard.press('Enter')
  await darker.waitFor()

  const search = async (name: string) => {
    await page.keyboard.press('Control+p')
    await page.getByRole('dialog').getByRole('combobox').waitFor()
    await page.keyboard.type(name, { delay: 60 })
    await page.getByRole('option', { name }).first().waitFor()
    await page.keyboard.press('Enter')
    await pane.getByText(`${name}.`, { exact: true }).waitFor()
  }
  await search('Flood')
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await darker.waitFor()

  await chooseInMenu(pane, 'Delete branch')
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await darker.waitFor({ state: 'detached' })
  await page.locator('.toast').getByRole('button', { name: 'Undo' }).click()
  await darker.waitFor()
  await search('Flood')
  await search('Ebb')
  await expect.poll(() => darker.count()).toBe(0)
})

test('whatever one pane does with branches, the words just typed in the other stay in theirs', async () => {
  const { page, ids } = await openBook(['Ebb'], { isSplit: true })
  const left = page.locator('section.pane').first()
  const right = page.locator('section.pane').last()

  await writeOn(left, 'Ebb.', 'Both.')
  await chooseInMenu(right, 'New branch')
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await page.keyboard.press('Enter')
  await right.getByRole('button', { name: 'Branch “Darker” is open.' }).waitFor()
  // the caret was on the left, and a space would press the button
  await right.locator('[contenteditable="true"]:focus').waitFor()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' Dark.')
  await right.getByText('Ebb. Both. Dark.').waitFor()
  await writeOn(left, 'Ebb. Both.', 'Light.')
  await chooseInMenu(right, 'Make this the main text')
  await confirm(page, 'Make main text')
  await left.getByText('Ebb. Both. Dark.').waitFor()
  // what was typed here belongs to another branch now
  await left.getByRole('button', { name: 'Undo', disabled: true }).waitFor()

  await writeOn(left, 'Ebb. Both. Dark.', 'Main.')
  await chooseInMenu(left, 'Original')
  await left.getByText('Ebb. Both. Light.').waitFor()
  await chooseInMenu(right, 'Original')
  await writeOn(right, 'Ebb. Both. Light.', 'Last.')
  await chooseInMenu(left, 'Delete branch')
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await left.locator('[contenteditable="true"]:focus').waitFor()
  await page.keyboard.type(' On.')
  await right.getByText('Ebb. Both. Dark. Main. On.').waitFor()
  expect(await page.getByText('Could not delete the branch.').count()).toBe(0)

  await chooseInMenu(left, 'Deleted branches')
  await page.getByRole('menuitem', { name: 'Restore branch “Original”' }).click()
  // its menu gives the focus back to the button while the text already takes it
  await page.getByRole('menu').first().waitFor({ state: 'detached' })
  await page.keyboard.type(' And on.')
  await expect
    .poll(() => storedBranches(page, ids[0]!), PATIENTLY)
    .toEqual(['Darker: Ebb. Both. Dark. Main. On. And on.', 'Original: Ebb. Both. Light. Last.'])
  expect(await page.getByText('Could not restore the branch.').count()).toBe(0)
})
