import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { pressQuickly } from './lib/keyboard'
import { openBook, PATIENTLY } from './lib/open-book'
import type { Program } from './lib/program'
import { openSampleBook } from './lib/sample-book'
import { loadAnew } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/** Nothing that the writer asks for is answered before the writer has done all of this. */
async function beforeAnyAnswer(program: Program, act: () => Promise<void>) {
  program.pause()
  try {
    await act()
  } finally {
    program.resume()
  }
}

const text = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })

const FADING_POPOVER = '[data-slot="popover-content"][data-ending-style]'

/** Nothing opens a search yet, and its word is not for the text. */
async function typeForSearch(page: Page) {
  await page.keyboard.press('Control+f')
  await page.keyboard.type('gulls')
}

/** Asks the search for a name, and returns its result. */
async function find(page: Page, name: string) {
  await page.keyboard.press('Control+p')
  await page.keyboard.type(name)
  const result = page.getByRole('option', { name }).first()
  await result.waitFor()
  return result
}

async function chooseByKeys(page: Page, menu: string, item: string) {
  await page.getByRole('button', { name: menu }).first().press('Enter')
  await page.getByRole('menuitem', { name: item }).press('Enter')
}

test('what is typed at once after making something is in it, to the letter', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  const typeInNew = (menu: string, item: string, keys: string) =>
    beforeAnyAnswer(program, async () => {
      await chooseByKeys(page, menu, item)
      await page.keyboard.type(keys)
    })
  await typeInNew('Open folder add menu', 'New segment', 'Low Tide\nThe water rose.')
  await text(page, 'Low Tide').getByText('The water rose.').waitFor()
  await page.keyboard.type(' Slowly.')
  await text(page, 'Low Tide').getByText('The water rose. Slowly.').waitFor()

  await typeInNew('Open folder add menu', 'New folder', 'Part One\n')
  await page.getByRole('treeitem', { name: 'Part One' }).waitFor()
  await typeInNew('Open type add menu', 'Create concept', 'Mara\nTall.')
  await text(page, 'Mara').getByText('Tall.').waitFor()

  await page.getByRole('treeitem', { name: 'Ebb' }).press('Enter')
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Shift+Home')
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Add note' }).click()
    await page.keyboard.type('How low?')
  })
  await text(page, 'Write a note').getByText('How low?').waitFor()
  await text(page, 'Ebb').getByText('Ebb.').waitFor()
  await page.keyboard.press('Escape')

  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Shift+Home')
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  const split = page.getByRole('menuitem', { name: 'Create segment from selection' })
  await split.focus()
  await pressQuickly(page, 'Enter', ...'Neap')
  await beforeAnyAnswer(program, () => page.keyboard.type(' Tide\n came, and '))
  await row(page, 'Neap Tide').waitFor()
  await page.keyboard.type('went.')
  await text(page, 'Ebb').getByText('Neap Tide came, and went.').waitFor()
})

test('what is typed at once after duplicating a chapter is in the copy, not in the open text', async () => {
  const { program, page } = await openBook(['Flood', 'Ebb'])
  await text(page, 'Flood').getByRole('paragraph').click()
  await row(page, 'Ebb').click({ button: 'right' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Duplicate' }).click()
    await page.keyboard.type('Low ')
  })
  await text(page, 'Ebb (copy)').getByText('Low Ebb.').waitFor()
  await row(page, 'Flood').click()
  await text(page, 'Flood').getByText('Flood.', { exact: true }).waitFor()
})

test('what is pasted at once after opening a chapter is in it, with its form and between the words around it', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap', 'Spring'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Shift+Home')
  await page.keyboard.press('Control+b')
  await page.keyboard.press('Control+x')

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await page.keyboard.press('Control+v')
    await page.keyboard.type(' and the ')
  })
  await text(page, 'Flood').getByText('Ebb. and the Flood.').waitFor()
  await text(page, 'Flood').locator('strong').getByText('Ebb.').waitFor()

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Neap').press('Enter')
    await page.keyboard.type('The ')
    await page.keyboard.press('Control+v')
    await page.keyboard.press('Control+b')
    await page.keyboard.type(' and the ')
  })
  await text(page, 'Neap').getByText('The Ebb. and the Neap.').waitFor()

  // the keys are still in the tree
  await row(page, 'Spring').click()
  await text(page, 'Spring').waitFor()
  await page.keyboard.press('Control+v')
  await page.keyboard.type(' and the ')
  await text(page, 'Spring').getByText('Ebb. and the Spring.').waitFor()
})

test('what is typed while a name beside the text is stored is in the text, from the first letter', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await chooseByKeys(page, 'Open type add menu', 'Create concept')
  await text(page, 'New Concept').waitFor()
  await page.keyboard.type('Mara\nTall')
  await text(page, 'Mara').getByText('Tall', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Add an alias' }).click()
  await beforeAnyAnswer(program, () => page.keyboard.type('Bellringer\n, grey'))
  await page.getByRole('button', { name: 'Options for alias Bellringer' }).waitFor()
  await text(page, 'Mara').getByText('Tall, grey', { exact: true }).waitFor()

  await page.getByRole('button', { name: 'Add attribute' }).click()
  await beforeAnyAnswer(program, () => page.keyboard.type('Home\nQuay\n and old'))
  await text(page, 'Mara').getByText('Tall, grey and old', { exact: true }).waitFor()
})

test('what is typed at once after making a book is its name', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  const newProject = page.getByRole('button', { name: 'New project' })
  await newProject.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newProject.click()
    await page.keyboard.type('Slack Water, ')
  })
  // the book opens under these keys
  const rest = 'or what the keeper of the northern harbour wrote while the tide was out'
  await page.keyboard.type(`${rest}\n`)
  const names = () =>
    page.evaluate(async () => (await window.api.getAllProjects()).map(({ name }) => name))
  await expect.poll(names).toEqual([`Slack Water, ${rest}`])
})

test('what is typed at once after adding a new chapter to the manuscript is its name', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.getByRole('button', { name: 'Open manuscript view' }).click()
  await page.getByRole('button', { name: 'Create manuscript' }).click()
  await page.getByRole('textbox', { name: 'Manuscript name' }).press('Enter')
  await page.getByRole('button', { name: 'Add Body' }).click()
  await page.getByRole('menuitem', { name: 'Add segment' }).click()
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'New segment' }).click()
    await page.keyboard.type('Neap Tide\n')
  })
  await page.getByRole('list', { name: 'Body' }).getByText('Neap Tide').waitFor()
  await row(page, 'Neap Tide').waitFor()
})

test('what is typed while the dialog for a new tag still loads is its name', async () => {
  const { program, page } = await openBook(['Ebb'])
  await page.getByRole('button', { name: 'Add tag' }).first().click()
  await page.getByPlaceholder('Filter tags').fill('Night')
  const newTag = page.getByRole('menuitem', { name: 'Create "Night"' })
  await newTag.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newTag.click()
    await page.keyboard.type('fal')
  })
  const name = page.getByRole('dialog').getByRole('textbox', { name: 'Tag name' })
  await name.and(page.locator(':focus')).waitFor()
  await page.keyboard.type('l')
  await expect.poll(() => name.inputValue()).toBe('Nightfall')
  await page.keyboard.press('Enter')
  await name.waitFor({ state: 'detached' })
  await page.keyboard.type('Low ')
  await text(page, 'Ebb').getByText('Low ').waitFor()
  await page.getByRole('button', { name: 'Add tag' }).first().click()
  await page.getByPlaceholder('Filter tags').fill('Day')
  await page.getByRole('menuitem', { name: 'Create "Day"' }).click()
  await name.and(page.locator(':focus')).waitFor()
  await page.keyboard.type('break')
  await expect.poll(() => name.inputValue()).toBe('Daybreak')
})

test('a second Enter for a new tag, whose dialog still loads, creates it, and gives the next words back', async () => {
  const { program, page } = await openBook(['Ebb'])
  await page.getByRole('button', { name: 'Add tag' }).first().click()
  await page.getByPlaceholder('Filter tags').fill('Night')
  await page.getByRole('menuitem', { name: 'Create "Night"' }).waitFor()
  await beforeAnyAnswer(program, async () => {
    await page.keyboard.press('Enter')
    await page.getByPlaceholder('Filter tags').waitFor({ state: 'detached' })
    await page.keyboard.press('Enter')
    await page.keyboard.type(' Low.')
  })
  await page.locator('.toast', { hasText: 'Low.' }).waitFor()
  await page.getByRole('button', { name: 'Night' }).first().waitFor()
})

test('what is typed at once after adding a column to the board is its name, and Enter leads on to the column', async () => {
  const { program, page } = await openSampleBook('/kanban')
  const newColumn = page.getByRole('button', { name: 'New column', exact: true })
  await newColumn.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newColumn.click()
    await page.keyboard.type('Draft\n')
  })
  const column = page.getByRole('group', { name: 'Drag column Draft', exact: true })
  await column.and(page.locator(':focus')).waitFor()
})

test('what is typed at once after opening something is in it, to the letter', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('treeitem', { name: 'Flood' }).press('Enter')
    await page.keyboard.type('High ')
    // nothing was copied yet
    for (const keys of ['Shift+Home', 'Control+v', 'Control+End']) await page.keyboard.press(keys)
    await page.keyboard.type(' Tide')
  })
  await text(page, 'Flood').getByText('High Flood. Tide').waitFor()
  await page.keyboard.press('Control+p')
  await page.keyboard.type('Ebb\n')
  await text(page, 'Ebb').getByText('Ebb.', { exact: true }).waitFor()
  await page.getByRole('treeitem', { name: 'Flood' }).press('Enter')
  await text(page, 'Flood').getByText('High Flood. Tide', { exact: true }).waitFor()
  await beforeAnyAnswer(program, async () => {
    await page.keyboard.press('Control+t')
    await page.keyboard.type('ebb')
  })
  await page.getByRole('option', { name: /Ebb/ }).first().waitFor()
  await page.keyboard.press('Escape')

  await page.locator('.rail').getByRole('button', { name: 'Study', exact: true }).click()
  const link = page.getByRole('main').locator('[data-to^="/segments/"]', { hasText: 'Neap' })
  await link.first().waitFor()
  await beforeAnyAnswer(program, async () => {
    await link.first().click()
    // the link has gone with its page
    await page.locator('main:focus').waitFor()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(' tide')
  })
  const line = text(page, 'Neap').getByRole('paragraph')
  await expect.poll(() => line.textContent()).toBe('Neap. tide')
})

test('keys that lead through a chapter, cut or delete are obeyed in their order while it loads', async () => {
  const cases: readonly (readonly [keys: string, lines: readonly string[]])[] = [
    ['Control+Home ArrowDown Home Shift+End Control+x', ['', 'Rain.']],
    ['Home Shift+End Control+x Control+Home ArrowDown Home Control+v', ['Rain.Fog.', '']],
    ['ArrowUp End Backspace ! ArrowRight Delete d', ['Fog!', 'dain.']],
    ['ArrowLeft Backspace t Control+ArrowLeft B', ['Fog.', 'BRait.']],
    ['Control+Home ArrowDown Home PageDown !', ['Fog.', 'Rain.!']],
    ['ArrowLeft Control+Backspace H', ['Fog.', 'H.']],
    ['Control+a Control+x ArrowUp Home Control+v', ['Rain.Fog.', '']],
  ]
  const names = cases.map((_, at) => `Chapter${at}`)
  const { program, page } = await openBook(['Ebb', ...names])
  await text(page, 'Ebb').waitFor()
  for (const [at, [keys, lines]] of cases.entries()) {
    const name = names[at]!
    await beforeAnyAnswer(program, async () => {
      await row(page, name).click()
      for (const key of ['Control+Home', 'ArrowDown', 'Home', 'Shift+End'])
        await page.keyboard.press(key)
      await page.keyboard.type('Fog.\nRain.')
      for (const key of keys.split(' ')) await page.keyboard.press(key)
    })
    await expect
      .poll(() => page.locator('.tiptap > *').allTextContents(), { message: keys, ...PATIENTLY })
      .toEqual([name, ...lines])
  }

  // the row that opens the chapter has the focus
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Ebb').press('Enter')
    await page.keyboard.press('End')
    await page.keyboard.type(' flows')
  })
  await text(page, 'Ebb').getByText('Ebb. flows', { exact: true }).waitFor()

  // the keys are still in the tree
  await row(page, names[0]!).click()
  await text(page, names[0]!).waitFor()
  await row(page, 'Ebb').click()
  await text(page, 'Ebb').waitFor()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' tide')
  await text(page, 'Ebb').getByText('Ebb. flows tide', { exact: true }).waitFor()
})

test('a chapter opened by the search obeys keys that delete, select or part a line before any word is typed', async () => {
  const cases: readonly (readonly [key: string, lines: readonly string[]])[] = [
    ['Delete', ['!hapter0.']],
    ['Backspace', ['Chapter1!', 'Chapter1.']],
    ['Enter', ['', '!Chapter2.']],
    ['Control+a', ['!']],
  ]
  const { program, page } = await openBook(['Ebb', ...cases.map((_, at) => `Chapter${at}`)])
  await text(page, 'Ebb').waitFor()
  for (const [at, [key, lines]] of cases.entries()) {
    await find(page, `Chapter${at}`)
    await beforeAnyAnswer(program, async () => {
      await page.keyboard.press('Enter')
      await page.getByPlaceholder('Search segments').waitFor({ state: 'detached' })
      await page.keyboard.press(key)
      await page.keyboard.type('!')
    })
    const shown = page.locator('.tiptap > *')
    await expect
      .poll(async () => (await shown.allTextContents()).slice(-lines.length), {
        message: key,
        ...PATIENTLY,
      })
      .toEqual(lines)
  }
})

test('the first keys after a restart go on where the writer left off', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Low')
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await text(next, 'Ebb').waitFor()
  await next.keyboard.type(' water, ')
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()

  // also when they lead the caret away from there
  await program.closeWindow()
  await program.start()
  const last = await program.mainPage()
  await text(last, 'Ebb').waitFor()
  await last.keyboard.press('End')
  await last.keyboard.type(' Flood.')
  await text(last, 'Ebb').getByText('Low water, Ebb. Flood.').waitFor()
})

test('the first keys after a restart go on in the pane that the writer wrote in, both showing one chapter', async () => {
  const { program, page } = await openBook(['Ebb'], { isSplit: true })
  const writeOn = async (page: Page, pane: number, words: string) => {
    await text(page, 'Ebb').nth(pane).getByRole('paragraph').click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(words)
  }
  await writeOn(page, 1, ' One.')
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await text(next, 'Ebb').nth(1).getByText('Ebb. One.').waitFor()
  await next.keyboard.type(' Two.')
  await text(next, 'Ebb').nth(1).getByText('Ebb. One. Two.').waitFor()

  await writeOn(next, 0, ' Three.')
  await program.closeWindow()
  await program.start()
  const last = await program.mainPage()
  await text(last, 'Ebb').nth(1).getByText('Two. Three.').waitFor()
  await last.keyboard.type(' Four.')
  await text(last, 'Ebb').nth(0).getByText('Ebb. One. Two. Three. Four.').waitFor()
})

test('a text beside a page without one goes on after a restart where the writer left off', async () => {
  const { program, page } = await openBook(['Ebb'], { isSplit: true })
  await text(page, 'Ebb').nth(0).getByRole('paragraph').click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Low')
  await text(page, 'Ebb').nth(1).getByText('LowEbb.').waitFor()
  await text(page, 'Ebb').nth(1).getByRole('paragraph').click()
  await page.locator('.rail').getByRole('button', { name: 'Study', exact: true }).click()
  await text(page, 'Ebb').nth(1).waitFor({ state: 'detached' })
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await text(next, 'Ebb').waitFor()
  await next.getByRole('button', { name: 'Open tab Ebb' }).click()
  await next.keyboard.type(' water, ')
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()
})

test('what is typed while the window is still empty is in the text that comes', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await next.locator('#root > *').first().waitFor({ state: 'attached' })
  program.pause()
  await next.mouse.click(400, 300)
  await next.keyboard.type('Low water, ')
  await typeForSearch(next)
  program.resume()
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()
  await next.locator('.toast', { hasText: 'gulls' }).waitFor()
})

test('what is typed before the scripts of a page have come is in its text', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  let sendScripts = () => {}
  const isTyped = new Promise<void>(resolve => {
    sendScripts = resolve
  })
  await page.route(/\.js$/, route => isTyped.then(() => route.continue()))
  const isNew = page.waitForEvent('framenavigated')
  const isLoaded = loadAnew(page)
  await isNew
  await page.locator('#root').waitFor({ state: 'attached' })
  await page.keyboard.type('Low watr')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('er, ')
  await typeForSearch(page)
  sendScripts()
  await isLoaded
  await text(page, 'Ebb').getByText('Low water, Ebb.').waitFor()
  await page.locator('.toast', { hasText: 'gulls' }).waitFor()
})

test('the first keys after another computer wrote above them go on where the writer left off', async () => {
  const { page, ids } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Low')
  const readStored = () => page.evaluate(id => window.api.getSegmentById(id), ids[0]!)
  await expect.poll(async () => JSON.stringify(await readStored()), PATIENTLY).toContain('Ebb. Low')

  const { description } = await readStored()
  const [title, ...story] = (description as { content: object[] }).content
  const gulls = { type: 'paragraph', content: [{ type: 'text', text: 'Gulls rose.' }] }
  const changed = { id: ids[0]!, description: { type: 'doc', content: [title, gulls, ...story] } }
  await page.evaluate(patch => window.api.updateSegment(patch as never), changed)
  await loadAnew(page)
  await text(page, 'Ebb').getByText('Gulls rose.').waitFor()
  await page.keyboard.type(' water.')
  await text(page, 'Ebb').getByText('Ebb. Low water.').waitFor()
})

test('what is typed before and after a press on the grey page, or beside it, is in the chapter that comes in its place', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').press('Enter')
    await page.keyboard.type('The ')
    await page.getByRole('main').locator('.loading-place').click()
    await page.keyboard.type('high ')
    await page.locator('.status-bar').click({ position: { x: 2, y: 2 } })
    await page.keyboard.type('grey ')
  })
  await text(page, 'Flood').getByText('The high grey Flood.').waitFor()
})

test('what is typed for a chapter that turns out to be deleted is given back at once', async () => {
  const { program, page, ids } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await page.evaluate(id => window.api.deleteSegment({ id }), ids[1]!)
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await page.keyboard.type('High water.')
  })
  // words that nothing asks for are given back after 20 s
  const notice = page.locator('.toast', { hasText: 'High water.' })
  await notice.waitFor({ timeout: 15_000 })
})

test('what is typed at once after deleting the open chapter is given back whole, as the trash takes no words', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await row(page, 'Ebb').click({ button: 'right' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: /^Delete/ }).click()
    await page.keyboard.type('High water at noon.', { delay: 50 })
  })
  await page.locator('.toast', { hasText: 'High water at noon.' }).waitFor()
  await row(page, 'Ebb').waitFor({ state: 'detached' })
})

test('what is typed during a split is given back at once when the writer leaves for a page without a text', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Shift+Home')
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  await page.getByRole('menuitem', { name: 'Create segment from selection' }).click()
  await page.getByPlaceholder('Segment name').fill('Neap')
  await beforeAnyAnswer(program, async () => {
    await page.keyboard.type('\nLow water.')
    await page.locator('.rail').getByRole('button', { name: 'Study', exact: true }).click()
  })
  const notice = page.locator('.toast', { hasText: 'Low water.' })
  await notice.waitFor({ timeout: 15_000 })
})

test('what was typed for a chapter is in it, though the writer is elsewhere by then', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await page.keyboard.type('High ')
    await page.getByRole('button', { name: 'Open folder add menu' }).first().click()
  })
  await text(page, 'Flood').getByText('High Flood.').waitFor()
  await page.keyboard.press('Escape')

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Neap').click()
    await page.keyboard.type('Low ')
    await page.keyboard.press('Control+p')
    await page.keyboard.type('flood')
  })
  await expect.poll(() => page.getByRole('combobox').inputValue()).toBe('flood')
  // the dialog hides the page from screen readers
  await page.locator('.tiptap').getByText('Low Neap.', { exact: true }).waitFor()
})

test('what is typed for a new chapter is in it, though the writer goes to a tab or the search before it is there', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New segment')
    await page.keyboard.type('Neap')
    await page.keyboard.press('Control+1')
    await page.keyboard.type('Low ')
  })
  await text(page, 'Neap').waitFor()
  await row(page, 'Ebb').click()
  await text(page, 'Ebb').getByText('Low Ebb.', { exact: true }).waitFor()

  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New segment')
    await page.keyboard.type('Spring')
    await page.keyboard.press('Control+p')
    await page.keyboard.type('ebb')
  })
  // the dialog hides the page from screen readers
  await page.locator('.tiptap').getByText('Spring', { exact: true }).waitFor()
  await page.keyboard.type(' tide')
  await expect.poll(() => page.getByRole('combobox').inputValue()).toBe('ebb tide')
})

test('what is typed after a chapter was picked up by keyboard is in the text, blanks and line breaks too', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await row(page, 'Ebb').press('Space')
  await page.locator('[id^="DndLiveRegion"]').getByText('Ebb lifted.').waitFor()
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Low\n water.')
  await text(page, 'Ebb').getByText('Ebb. Low', { exact: true }).waitFor()
  await text(page, 'Ebb').getByText('water.', { exact: true }).waitFor()

  // a click leaves the focus on the row, which a space does not pick up then
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  await page.keyboard.type(' and ebb, ')
  const line = text(page, 'Flood').getByRole('paragraph')
  await expect.poll(() => line.textContent()).toBe(' and ebb, Flood.')
})

test('letters search the rows of a tree that was entered by keyboard, and change no text', async () => {
  const { page } = await openBook(['Ebb', 'Flood', 'Fog'])
  await text(page, 'Ebb').waitFor()
  const expectFocusOn = (name: string) => row(page, name).and(page.locator(':focus')).waitFor()
  await page.getByRole('button', { name: 'More options: Segments' }).focus()
  await page.keyboard.press('Tab')
  await expectFocusOn('Ebb')
  await page.keyboard.press('x')
  await page.keyboard.press('End')
  await expectFocusOn('Fog')
  await page.keyboard.press('Home')
  await page.keyboard.type('fl')
  await expectFocusOn('Flood')

  // End leaves what was clicked
  await row(page, 'Ebb').click()
  await page.keyboard.press('End')
  await page.keyboard.press('x')
  await expectFocusOn('Fog')
  await row(page, 'Ebb').click()
  await page.keyboard.type('Low ')
  await text(page, 'Ebb').getByText('Low Ebb.', { exact: true }).waitFor()
})

test('words typed after opening a folder are given back and leave the focus in the tree, as its page takes none', async () => {
  const { page } = await openSampleBook('/kanban')
  const folder = row(page, 'Thread One')
  await folder.click()
  await folder.and(page.locator('[aria-current="page"]')).waitFor()
  await page.keyboard.type('Low water at nine.')
  await page.locator('.toast', { hasText: 'Low water at nine.' }).waitFor()
  await folder.and(page.locator(':focus')).waitFor()
})

test('words typed where no text is open are given back after the next start, if the window closes at once', async () => {
  const { program, page } = await openSampleBook('/kanban')
  await row(page, 'Thread One').click()
  await row(page, 'Thread One').and(page.locator('[aria-current="page"]')).waitFor()
  await page.keyboard.type('Low water at nine.')
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await next.locator('.toast', { hasText: 'Low water at nine.' }).waitFor()
})

test('who clicks a chapter in the tree and presses Enter begins a paragraph in it', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  const writeParagraph = async () => {
    await page.keyboard.press('Enter')
    await page.keyboard.type('Low ')
  }
  const paragraphs = (name: string) => text(page, name).getByRole('paragraph')
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  await writeParagraph()
  await expect.poll(() => paragraphs('Flood').allInnerTexts()).toContain('Low Flood.')
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Neap').click()
    await writeParagraph()
  })
  await expect.poll(() => paragraphs('Neap').allInnerTexts()).toContain('Low Neap.')
  expect(await paragraphs('Neap').count()).toBe(2)
})

test('what was typed for a chapter that gave way to another one can be copied', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap', 'Eddy'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await page.keyboard.type('High ')
    await row(page, 'Neap').click()
    await page.keyboard.type('Low ')
  })
  await text(page, 'Neap').getByText('Low Neap.').waitFor()
  const notice = page.locator('.toast', { hasText: 'High' })
  await notice.getByText('Copy', { exact: true }).click()
  await text(page, 'Neap').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.press('Control+v')
  await text(page, 'Neap').getByText('Low Neap.High').waitFor()

  // a page without a text takes none of the words, and no later ones for the chapter either
  await page.keyboard.press('Control+t')
  await page.locator('.rail').getByRole('button', { name: 'Gallery' }).click()
  await page.getByRole('button', { name: 'Open tab Gallery' }).waitFor()
  await page.keyboard.press('Control+1')
  await text(page, 'Neap').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Eddy').click()
    await page.keyboard.type('Slack water.')
    await page.keyboard.press('Control+2')
    await page.keyboard.type('Spring tide.')
  })
  for (const words of ['Slack water.', 'Spring tide.'])
    await page.locator('.toast').getByText(words, { exact: true }).waitFor()
})

test('what is typed while the chapter before still shows is in the new one, whichever way led there', async () => {
  const ways: Record<string, (page: Page, name: string) => Promise<readonly (() => unknown)[]>> = {
    'a click in the tree': async (page, name) => {
      await row(page, name).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'a click in the tree, and one into the text': async (page, name) => {
      const { x, y } = (await page.getByRole('main').getByRole('paragraph').last().boundingBox())!
      await row(page, name).hover()
      const click = [() => page.mouse.down(), () => page.mouse.up()]
      return [...click, () => page.mouse.move(x + 9, y + 9), ...click]
    },
    'Enter in the tree': async (page, name) => {
      await row(page, name).focus()
      return [() => page.keyboard.press('Enter')]
    },
    'Enter in the search': async (page, name) => {
      await find(page, name)
      return [() => page.keyboard.press('Enter')]
    },
    'Enter in the search before it has found anything': async (page, name) => {
      await page.keyboard.press('Control+p')
      await page.getByRole('dialog').getByRole('combobox').waitFor()
      return [() => page.keyboard.type(`${name}\n`)]
    },
    'the whole search in one breath': async (page, name) => [
      () => page.keyboard.down('Control'),
      () => page.keyboard.press('p'),
      () => page.keyboard.up('Control'),
      ...[...name, 'Enter'].map(key => () => page.keyboard.press(key)),
    ],
    'a click in the search': async (page, name) => {
      await (await find(page, name)).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'a click on a tab': async (page, name) => {
      await row(page, name).click({ modifiers: ['Control'] })
      await page.getByRole('button', { name: `Open tab ${name}` }).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'the keys of a tab': async (page, name) => {
      await row(page, name).click({ modifiers: ['Control'] })
      await page.getByRole('button', { name: `Open tab ${name}` }).waitFor()
      await page.getByRole('main').getByRole('paragraph').last().click()
      return [() => page.keyboard.press('Control+3')]
    },
  }
  const names = Object.keys(ways).map((_, at) => `Chapter${at}`)
  const { program, page } = await openBook(['Ebb', ...names])
  await text(page, 'Ebb').waitFor()
  for (const [at, [way, prepare]] of Object.entries(ways).entries()) {
    const name = names[at]!
    await page.getByRole('main').getByRole('paragraph').last().click()
    const steps = await prepare(page, name)
    await beforeAnyAnswer(program, async () => {
      // none waits for the one before: the page has no time to change between them
      await Promise.all(steps.map(step => step()))
      await page.keyboard.type(`Word${at}`)
    })
    await text(page, name)
      .getByText(`Word${at}`)
      .waitFor()
      .catch(async error => {
        const shown = await page.locator('body').innerText()
        throw new Error(`after ${way}, where the page shows: ${shown}`, { cause: error })
      })
  }
})

test('what is typed for the open chapter is in it, when the writer comes back before another one has loaded', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  const places = await Promise.all(
    ['Flood', 'Ebb'].map(async name => (await row(page, name).boundingBox())!),
  )
  await beforeAnyAnswer(program, async () => {
    // quickly, or the chapter gives way to a grey page, and is opened anew
    await Promise.all(places.map(({ x, y }) => page.mouse.click(x + 60, y + 9)))
    await page.keyboard.type('Low ')
  })
  await text(page, 'Ebb').getByText('Low Ebb.').waitFor()
})

test('what is typed while an older text is restored or another branch opened is in the text that comes', async () => {
  const { program, page, ids } = await openBook(['Ebb'])
  await page.evaluate(
    id => window.api.createDocumentBranch({ type: 'segment', id: id! }, 'Darker'),
    ids[0],
  )
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Late.')
  await page.getByRole('button', { name: 'History', exact: true }).click()
  const history = page.locator('.history-dialog')
  await history.locator('input[type=range]:focus').press('Home')
  const restore = history.getByRole('button', { name: 'Restore this text', disabled: false })
  await restore.waitFor()
  await beforeAnyAnswer(program, async () => {
    await restore.click()
    await page.keyboard.type(' Then the water rose.')
  })
  await text(page, 'Ebb').getByText('Ebb. Then the water rose.', { exact: true }).waitFor()
  await page.keyboard.type(' Slowly.')
  await text(page, 'Ebb').getByText('Ebb. Then the water rose. Slowly.', { exact: true }).waitFor()

  await page.getByRole('button', { name: /^Branch/ }).click()
  const branch = page.getByRole('menuitemradio', { name: 'Darker' })
  await branch.waitFor()
  await beforeAnyAnswer(program, async () => {
    await branch.click()
    await page.keyboard.type('Night came.')
  })
  await text(page, 'Ebb').getByText('Ebb.Night came.', { exact: true }).waitFor()

  // both are there at once now, while the menu still fades
  const ends = {
    Primary: 'Ebb. Then the water rose. Slowly.At once.',
    Darker: 'Ebb.Night came.At once.',
  }
  for (const [name, end] of Object.entries(ends)) {
    await page.getByRole('button', { name: /^Branch/ }).click()
    await page.getByRole('menuitemradio', { name }).click()
    await page.keyboard.type('At once.')
    await text(page, 'Ebb').getByText(end, { exact: true }).waitFor()
  }

  // its row in the tree has the focus, and would open it again
  const darker = page.getByRole('treeitem', { name: 'Darker' }).getByRole('link')
  for (const [key, end] of [
    [' ', 'Ebb.Night came.At once. Rain.'],
    ['Enter', 'Rain.'],
  ] as const) {
    await darker.click()
    await page.keyboard.press(key)
    await page.keyboard.type('Rain.')
    await text(page, 'Ebb').getByText(end, { exact: true }).waitFor()
  }
})

test('who finds a chapter by its name goes on where they left it, not behind the first such word', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' The tide was late.')
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  await (await find(page, 'Ebb')).click()
  await text(page, 'Ebb').waitFor()
  await page.keyboard.type(' Mara was not.')
  await text(page, 'Ebb').getByText('Ebb. The tide was late. Mara was not.').waitFor()
})

test('what is typed while an answered dialog stores and fades is in the text that the writer comes back to', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menuitem', { name: 'New branch' }).click()
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await beforeAnyAnswer(program, async () => {
    await page.keyboard.press('Enter')
    await page.keyboard.type(' Night came.')
  })
  await text(page, 'Ebb').getByText('Ebb. Night came.', { exact: true }).waitFor()
  await page.getByRole('button', { name: /^Branch.*Darker/ }).waitFor()

  await row(page, 'Flood').click({ button: 'right' })
  await page.getByRole('menuitem', { name: /^Delete/ }).click()
  await row(page, 'Flood').waitFor({ state: 'detached' })
  // as on a slow computer, where the list of deleted items goes only after the answer
  await page.addStyleTag({
    content: `@keyframes slow { to { rotate: 0deg } } ${FADING_POPOVER} { animation: slow 1s }`,
  })
  await page.getByRole('button', { name: 'Deleted', exact: true }).click()
  await page.getByRole('button', { name: 'Delete all' }).click()
  const question = page.getByRole('alertdialog')
  const confirm = question.getByRole('button', { name: 'Delete all' })
  await beforeAnyAnswer(program, async () => {
    await confirm.click()
    await page.locator(FADING_POPOVER).waitFor({ state: 'detached' })
    await page.keyboard.type(' No stars.')
  })
  await text(page, 'Ebb').getByText('Ebb. Night came. No stars.', { exact: true }).waitFor()
})

test('what is typed while a dialog stores is given back at once when that fails', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menuitem', { name: 'New branch' }).click()
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: /^Branch.*Darker/ }).click()
  await page.getByRole('menuitem', { name: 'Delete branch' }).click()
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  database.exec(
    "CREATE TRIGGER refuse BEFORE UPDATE ON document_branches BEGIN SELECT RAISE(ABORT, 'no'); END",
  )
  database.close()
  const question = page.getByRole('alertdialog')
  await beforeAnyAnswer(program, async () => {
    await question.getByRole('button', { name: 'Delete' }).click()
    await page.keyboard.type('No stars.')
  })
  const notices = page.getByRole('region', { name: 'Notifications' })
  await notices.getByText('No stars.', { exact: true }).waitFor()
  expect(await question.count()).toBe(1)
})

test.for(['High ', ' '])(
  '“%s”, typed for a long chapter that still loads when the window is closed, is in it after the next start',
  async words => {
    const { program, page, ids } = await openBook(['Ebb', 'Flood'])
    await text(page, 'Ebb').waitFor()
    await page.evaluate(async id => {
      const { description } = await window.api.getSegmentById(id)
      const [title, line] = (description as { content: object[] }).content
      const content = [title, ...Array.from({ length: 3000 }, () => line)]
      await window.api.updateSegment({ id, description: { type: 'doc', content } } as never)
    }, ids[1]!)
    let closed: Promise<unknown> | undefined
    await beforeAnyAnswer(program, async () => {
      await row(page, 'Flood').click()
      await page.keyboard.type(words)
      closed = program.closeWindow()
    })
    await closed
    await program.start()
    const line = text(await program.mainPage(), 'Flood')
      .getByRole('paragraph')
      .first()
    await expect.poll(() => line.textContent(), PATIENTLY).toBe(`${words}Flood.`)
  },
)

test('Escape cancels a search that is still on its way', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  // none waits for the one before: the page has no time to open the search
  await Promise.all([
    page.keyboard.down('Control'),
    page.keyboard.press('p'),
    page.keyboard.up('Control'),
    ...['Escape', ...'Low'].map(key => page.keyboard.press(key)),
  ])
  await text(page, 'Ebb').getByText('Low').waitFor()
})

test('Escape cancels a dialog that is still on its way, and the next words go into the text', async () => {
  const { program, page } = await openBook(['Ebb'])
  const place = text(page, 'Ebb')
  await place.getByRole('paragraph').click()
  await page.keyboard.press('End')
  const cancel = (button: string, words: string) =>
    beforeAnyAnswer(program, async () => {
      await page.getByRole('button', { name: button }).click()
      await page.keyboard.press('Escape')
      await page.keyboard.type(words)
    })
  await cancel('History', ' Low')
  await cancel('Calendar system', ' water')
  // stored first, the words keep the history waiting
  await cancel('History', ' came.')
  await place.getByText('Ebb. Low water came.', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Calendar system' }).click()
  await page.getByTestId('time-system-editor').waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'History' }).click()
  await page.getByRole('dialog', { name: /^History/ }).waitFor()
})

test('who leaves a dialog that the palette has opened writes on in the text', async () => {
  const { page } = await openBook(['Ebb'])
  const place = text(page, 'Ebb')
  await place.getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.press('Control+p')
  await page.getByPlaceholder('type > for commands').fill('>calendar system')
  await page.keyboard.press('Enter')
  await page.getByTestId('time-system-editor').locator(':focus').waitFor()
  await page.keyboard.press('Escape')
  await place.and(page.locator(':focus')).waitFor({ timeout: 5000 })
  await page.keyboard.type(' Low water.')
  await place.getByText('Ebb. Low water.', { exact: true }).waitFor()
})

test('a word that an input method still composes is finished before the new chapter takes it', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  const devtools = await program.devtools(page)
  const composed = { text: 'とう', selectionStart: 2, selectionEnd: 2 }
  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New segment')
    await page.locator('textarea:focus').waitFor()
    await devtools.send('Input.imeSetComposition', composed)
  })
  await text(page, 'New Segment').waitFor()
  await devtools.send('Input.insertText', { text: '東京' })
  await text(page, '東京').waitFor()
})

test('a text that was opened by a click takes what is typed next, wherever the click was', async () => {
  const { page } = await openSampleBook('/kanban')
  const rail = (name: string) =>
    page.locator('.rail').getByRole('button', { name, exact: true }).click()
  await page.getByRole('button', { name: 'Expand all folders' }).click()
  const ways: [string, () => Promise<void>][] = [
    ['Scene 03', () => page.getByRole('group', { name: 'Scene 03', exact: true }).click()],
    ['Scene 04', () => page.getByRole('treeitem', { name: 'Scene 04' }).click()],
    [
      'Scene 04',
      async () => {
        await rail('Study')
        await page.getByRole('main').locator('[data-to^="/segments/"]').first().click()
      },
    ],
    [
      'God 01',
      async () => {
        await rail('Chronology')
        await page.locator('[data-anchor-x]').first().click()
        await page.getByTestId('timeline-event-preview-edit').click()
      },
    ],
    ['Scene 01', () => page.locator('.reference-link', { hasText: 'Scene 01' }).first().click()],
    [
      'Scene 01',
      async () => {
        await page.keyboard.press('Control+t')
        await page.getByRole('button', { name: 'Open tab Scene 01' }).click()
      },
    ],
    [
      'Scene 01',
      async () => {
        await page.keyboard.press('Control+t')
        await page.getByRole('button', { name: 'Open tab Scene 01' }).hover()
        await page.mouse.down()
        await page.mouse.move(600, 300, { steps: 5 })
        await page.getByText('Open on the right').hover()
        await page.mouse.up()
      },
    ],
  ]
  for (const [at, [name, open]] of ways.entries()) {
    await open()
    await text(page, name).waitFor()
    await page.keyboard.type(` Word${at}`)
    await text(page, name).getByText(` Word${at}`).waitFor()
  }
})

test('who clicks an empty place of the window writes on in the text', async () => {
  const { page } = await openBook(['Ebb'])
  const places = ['.tab-strip', '.status-bar', '.rail', '.document-top-bar', '.project-scroll']
  for (const place of places) {
    await text(page, 'Ebb').getByRole('paragraph').last().click()
    await page.keyboard.press('End')
    const { x, y, width, height } = (await page.locator(place).first().boundingBox())!
    await page.mouse.click(x + width - 3, y + height - 3)
    await page.keyboard.type(`\nAfter ${place}`)
    await text(page, 'Ebb').getByText(`After ${place}`, { exact: true }).waitFor()
  }
})

test('who closes a type in the tree writes on in the open text', async () => {
  const { page } = await openSampleBook('/kanban')
  await row(page, 'Scene 10').click()
  await text(page, 'Scene 10').waitFor()
  await row(page, 'Locations').click()
  await page.keyboard.type('Low ')
  await text(page, 'Scene 10').getByText('Low ').waitFor()
})

test('who presses a button of the window, after opening a chapter in the tree, writes on in the text', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  const buttons = ['Open manuscript view', 'Expand all folders', 'Show or hide the sidebar']
  for (const name of buttons) {
    await page.getByRole('button', { name, exact: true }).click()
    await page.keyboard.type(`Low, ${name}. `)
    await text(page, 'Flood').getByText(`Low, ${name}. `).waitFor()
  }
  // its own button goes with the panel, and leaves the focus to that of the sidebar
  await page.getByRole('button', { name: 'Show or hide the sidebar' }).click()
  await page.getByRole('button', { name: 'Close manuscript', exact: true }).click()
  await page.keyboard.type('Ebbing fast. ')
  await text(page, 'Flood').getByText('Ebbing fast. ').waitFor()
})

test('who presses a button that leaves the page as it is, while a chapter still loads, writes on in that chapter', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  const ways = [
    ['Flood', 'Expand all folders'],
    ['Neap', 'Show or hide the sidebar'],
  ] as const
  for (const [name, button] of ways) {
    await row(page, name).waitFor()
    await beforeAnyAnswer(program, async () => {
      await row(page, name).click()
      await page.getByRole('button', { name: button, exact: true }).click()
      await page.keyboard.type(' Low ')
    })
    await text(page, name).getByText(` Low ${name}.`).waitFor()
  }
})

test('who moves a tab, or opens it beside the text, by its menu writes on in the text', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  const choose = async (tab: string, item: string) => {
    await page.getByRole('button', { name: `Open tab ${tab}` }).click({ button: 'right' })
    await page.getByRole('menuitem', { name: item }).click()
  }
  await page.keyboard.press('Control+t')
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  await choose('Flood', 'Move left')
  await page.keyboard.type(' High')
  await text(page, 'Flood').getByText(' High').waitFor()
  await choose('Ebb', 'Open on the right')
  await page.keyboard.type(' Low')
  // where it was left, in the other pane
  await text(page, 'Ebb').getByText('Ebb. Low').waitFor()
})

test('who opens a chapter beside a new page writes in the chapter, not in the search of that page', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await page.keyboard.press('Control+t')
  const search = page.getByPlaceholder('Search segments or concepts, or type > for commands')
  await search.waitFor()
  // the chapter has not been read then
  await loadAnew(page)
  await search.waitFor()
  await page.getByRole('button', { name: 'Open tab Ebb' }).click({ button: 'right' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Open on the right' }).click()
    await page.keyboard.type(' The water rose.')
  })
  await text(page, 'Ebb').getByText('The water rose.').waitFor()
})

test('who presses something in a popover that stays open writes on in the text', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.getByRole('button', { name: 'Editor settings' }).click()
  await page.getByText('Highlight dialogue').click()
  await page.keyboard.type(' Low.')
  await page.getByRole('button', { name: 'Export as Markdown (.md)' }).click()
  await page.keyboard.type(' Lower.')
  await text(page, 'Ebb').getByText('Ebb. Low. Lower.').waitFor()
  expect(await page.getByRole('switch', { name: 'Highlight dialogue' }).isChecked()).toBe(true)
})

test('a size typed into the list of sizes takes no selected words away', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb')
    .getByRole('paragraph')
    .dblclick({ position: { x: 5, y: 10 } })
  await page.getByRole('button', { name: /^Font size/ }).click()
  await page.getByRole('button', { name: '24', exact: true }).waitFor()
  await page.keyboard.type('24')
  await page.keyboard.press('Escape')
  await page.keyboard.type('Flood')
  await text(page, 'Ebb').getByText('Flood.', { exact: true }).waitFor()
})

test('who leaves words with End after giving them a size writes behind them', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb')
    .getByRole('paragraph')
    .dblclick({ position: { x: 5, y: 10 } })
  await page.getByRole('button', { name: /^Font size/ }).click()
  await page.getByRole('button', { name: '24', exact: true }).click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Flood.')
  await text(page, 'Ebb').getByText('Ebb. Flood.').waitFor()
})

test('who presses a button beside the text and leads the caret elsewhere writes there', async () => {
  const { page } = await openBook(['Ebb'])
  const inspector = page.getByRole('button', { name: 'Show or hide the inspector' })
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Home')
  await inspector.click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type('\nLow.')
  await text(page, 'Ebb').getByText('Low.', { exact: true }).waitFor()
  await inspector.click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Too ')
  await text(page, 'Ebb').getByText('Too Low.', { exact: true }).waitFor()
})

test('who presses a button until it has nothing left to do writes on in the text', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Low.')
  await page.getByRole('button', { name: 'Undo' }).click()
  await page.getByRole('button', { name: 'Redo' }).click()
  await page.keyboard.type(' Lower.')
  await text(page, 'Ebb').getByText('Ebb. Low. Lower.').waitFor()
})

test('who leaves a menu of the text with Escape writes on in it at once, though the tree had the focus before', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await row(page, 'Ebb').focus()
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menuitem', { name: 'New branch' }).waitFor()
  await page.keyboard.press('Escape')
  await page.keyboard.type('Low ')
  await text(page, 'Ebb').getByText('Low Ebb.').waitFor()
})

test('words typed where nothing takes them are given back, and their blanks press nothing', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await row(page, 'Flood').click({ button: 'right' })
  await page.getByRole('menuitem', { name: /^Delete/ }).click()
  await row(page, 'Flood').waitFor({ state: 'detached' })
  const notices = page.getByRole('region', { name: 'Notifications' })
  const isGivenBack = async (words: string) => {
    await page.keyboard.type(words)
    await notices.getByText(words).waitFor()
  }

  await page.getByRole('button', { name: 'Deleted', exact: true }).click()
  await page.getByRole('button', { name: 'Delete all' }).click()
  const question = page.getByRole('alertdialog')
  await question.getByRole('button', { name: 'Delete all' }).focus()
  await isGivenBack('The harbour slept.')
  await question.getByRole('button', { name: 'Cancel' }).click()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Open folder add menu' }).click()
  const newSegment = page.getByRole('menuitem', { name: 'New segment' })
  await newSegment.waitFor()
  await isGivenBack('Nets hung over the wall.')
  // a search among the entries is none of these words
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Open folder add menu' }).press('Enter')
  await page.keyboard.type('new f')
  await page.getByRole('menuitem', { name: 'New folder' }).and(page.locator(':focus')).waitFor()
  await page.keyboard.press('Escape')

  await page.locator('.rail').getByRole('button', { name: 'Gallery' }).click()
  await isGivenBack('Rain came in from the sea.')
  expect(await notices.getByText('new f').count()).toBe(0)
  expect(await page.getByRole('treeitem', { name: /New|hung/ }).count()).toBe(0)

  // however many notices there are, the entries of a menu stay within reach
  await page.getByRole('button', { name: 'Open manuscript view' }).click()
  await page.getByRole('button', { name: 'Create manuscript' }).click()
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Export as Word' }).hover({ timeout: 10_000 })
})

test('a sentence typed at once after an answer beside the text is in it to the letter, or given back', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  const answers: Readonly<Record<string, () => Promise<unknown>>> = {
    'in text: a new name in the tree': async () => {
      await row(page, 'Flood').click({ button: 'right' })
      await page.getByRole('menuitem', { name: 'Rename' }).click()
      await page.locator('input:focus').fill('Spring')
      await page.keyboard.press('Enter')
    },
    'in text: the minutes of the timer': async () => {
      await press('Timer')
      await press(/^Minutes/)
      await page.locator('input:focus').fill('25')
      await page.keyboard.press('Enter')
    },
    'given back: a colour that is none': async () => {
      await press('Editor settings')
      await press('Background colour')
      await page.getByRole('textbox', { name: 'Hex colour' }).fill('GREEN')
      await page.keyboard.press('Enter')
    },
  }
  const line = text(page, 'Ebb').getByRole('paragraph')
  for (const [at, [answer, give]] of Object.entries(answers).entries()) {
    const words = ` Wind ${at} rose over town.`
    await line.click()
    await page.keyboard.press('End')
    await give()
    await page.keyboard.type(words, { delay: 100 })
    if (answer.startsWith('in text')) {
      await expect.poll(() => line.textContent(), { message: answer }).toContain(words)
    } else await page.locator('.toast', { hasText: words.trim() }).waitFor()
  }
})

test('words typed while a dialog loads, or once the text is read only, are given back to the letter', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  const notices = page.getByRole('region', { name: 'Notifications' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('button', { name: 'Calendar system' }).click()
    await page.keyboard.type(' Low water at nine.')
  })
  await page.getByTestId('time-system-editor').waitFor()
  await page.keyboard.press('Escape')
  await notices.getByText('Low water at nine.', { exact: true }).waitFor()

  await page.getByRole('button', { name: 'Editor settings' }).click()
  await beforeAnyAnswer(program, async () => {
    await page.getByText('Read only').click()
    await page.keyboard.press('Escape')
    await page.keyboard.type(' High water at noon.')
  })
  await notices.getByText('High water at noon.', { exact: true }).waitFor()
  expect(await text(page, 'Ebb').getByRole('paragraph').textContent()).toBe('Ebb.')
})
