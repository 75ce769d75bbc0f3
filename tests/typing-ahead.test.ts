/*
 * Checks that keys pressed while the program is still busy end up in the text, name or search that
 * the writer meant. Many tests hold back the answers with beforeAnyAnswer, act and type at once,
 * then let the answers come and look for the words in a textbox found by its name. Others make the
 * gap by a restart, a reload or scripts that come late. write and press are given no target, so
 * the words go wherever the page leads them, and a wrong focus shows as missing or misplaced
 * words.
 */
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { press, write } from './lib/keyboard'
import { openBook, PATIENTLY } from './lib/open-book'
import { card } from './lib/planning'
import type { Program } from './lib/program'
import { openSampleBook } from './lib/sample-book'
import { loadAnew } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/** Nothing that the writer asks for is answered before the writer has done all of this, as with a slow disk. */
async function beforeAnyAnswer(program: Program, act: () => Promise<void>) {
  // What act does must not wait for an answer of the program: resume() comes after act has ended,
  // so such a wait would run until its timeout. Waiting for something that the page does by itself
  // is fine.
  program.pause()
  try {
    await act()
  } finally {
    // Also runs when act fails, so that a failed step doesn't leave the program paused.
    program.resume()
  }
}

/**
 * The textbox bears the name of its chapter or concept, so finding it under a new name also checks
 * the title. With two panes on one chapter it matches both, and the caller has to choose with nth.
 */
const text = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

/**
 * Exact, so that Neap doesn't also match Neap Tide.
 */
const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })

/**
 * Matches a popover only while it closes: the attribute is there during the closing animation.
 */
const FADING_POPOVER = '[data-slot="popover-content"][data-ending-style]'

/** Asks the search for a name, and returns its result. */
async function find(page: Page, name: string) {
  // The search stays open with the name in it. The caller decides how the result is taken: by a
  // click, by Enter, or by a mouse button that is only pressed later.
  await press(page, 'Control+p')
  await write(page, name)
  const result = page.getByRole('option', { name }).first()
  await result.waitFor()
  return result
}

async function chooseByKeys(page: Page, menu: string, item: string) {
  // Sending Enter to an element focuses it first, so the mouse stays out of it and the focus is in
  // the menu when the item is chosen.
  await page.getByRole('button', { name: menu }).first().press('Enter')
  await page.getByRole('menuitem', { name: item }).press('Enter')
}

test('what is typed at once after making something is in it, to the letter', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  // In keys, what comes before the line break is the name and the rest is the text: “Low Tide\nThe
  // water rose.” makes a segment Low Tide with one sentence.
  const typeInNew = (menu: string, item: string, keys: string) =>
    beforeAnyAnswer(program, async () => {
      await chooseByKeys(page, menu, item)
      await write(page, keys)
    })
  await typeInNew('Open folder add menu', 'New segment', 'Low Tide\nThe water rose.')
  await text(page, 'Low Tide').getByText('The water rose.').waitFor()
  // Sent after the answers have come and without a click in between, so the caret must have passed
  // on to the real text, behind the first sentence.
  await write(page, ' Slowly.')
  await text(page, 'Low Tide').getByText('The water rose. Slowly.').waitFor()

  await typeInNew('Open folder add menu', 'New folder', 'Part One\n')
  await page.getByRole('treeitem', { name: 'Part One' }).waitFor()
  await typeInNew('Open type add menu', 'Create concept', 'Mara\nTall.')
  await text(page, 'Mara').getByText('Tall.').waitFor()

  await page.getByRole('treeitem', { name: 'Ebb' }).press('Enter')
  await text(page, 'Ebb').getByRole('paragraph').click()
  // Selects the line up to the caret, so that the note belongs to a selection. The words of the
  // note must not replace it, which the check for “Ebb.” below makes sure of.
  await press(page, 'Shift+Home')
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Add note' }).click()
    await write(page, 'How low?')
  })
  await text(page, 'Write a note').getByText('How low?').waitFor()
  await text(page, 'Ebb').getByText('Ebb.').waitFor()
  await press(page, 'Escape')

  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'Shift+Home')
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  const split = page.getByRole('menuitem', { name: 'Create segment from selection' })
  await split.focus()
  // The spread sends N, e, a and p one by one right behind Enter, before the program is paused.
  // The name is thus typed partly before and partly during the pause.
  await press(page, 'Enter', ...'Neap')
  // The line break ends the name Neap Tide. What follows belongs in the open chapter, where
  // “went.” is added after the answers.
  await beforeAnyAnswer(program, () => write(page, ' Tide\n came, and '))
  await row(page, 'Neap Tide').waitFor()
  await write(page, 'went.')
  await text(page, 'Ebb').getByText('came, and went.').waitFor()
})

test('what is typed at once after duplicating a chapter is in the copy, not in the open text', async () => {
  const { program, page } = await openBook(['Flood', 'Ebb'])
  await text(page, 'Flood').getByRole('paragraph').click()
  // Flood stays the open text while the menu belongs to Ebb, so words that go astray would show up
  // in Flood.
  await row(page, 'Ebb').click({ button: 'right' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Duplicate' }).click()
    await write(page, 'Low ')
  })
  // The words stand before the copied sentence, so the caret of a copy is at the start of its
  // text.
  await text(page, 'Ebb (copy)').getByText('Low Ebb.').waitFor()
  await row(page, 'Flood').click()
  // Exact, so that a single letter too many in the open text fails the test.
  await text(page, 'Flood').getByText('Flood.', { exact: true }).waitFor()
})

test('what is pasted at once after opening a chapter is in it, with its form and between the words around it', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap', 'Spring'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'Shift+Home')
  // Makes the sentence bold before it is cut, so that the clipboard holds a form that can be
  // checked after pasting.
  await press(page, 'Control+b')
  await press(page, 'Control+x')

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    // The paste has to keep its place among the keys. “Ebb.”, then “ and the ”, then the chapter's
    // own “Flood.” give “Ebb. and the Flood.”
    await press(page, 'Control+v')
    await write(page, ' and the ')
  })
  await text(page, 'Flood').getByText('Ebb. and the Flood.').waitFor()
  await text(page, 'Flood').locator('strong').getByText('Ebb.').waitFor()

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Neap').press('Enter')
    await write(page, 'The ')
    // Here the paste has words on both sides, and Ctrl+B comes between it and the next words. The
    // check is on the order of the words, not on what is bold.
    await press(page, 'Control+v')
    await press(page, 'Control+b')
    await write(page, ' and the ')
  })
  await text(page, 'Neap').getByText('The Ebb. and the Neap.').waitFor()

  // the keys are still in the tree
  await row(page, 'Spring').click()
  // No answers are held back this time: the text is already showing when the keys come.
  await text(page, 'Spring').waitFor()
  await press(page, 'Control+v')
  await write(page, ' and the ')
  await text(page, 'Spring').getByText('Ebb. and the Spring.').waitFor()
})

test('what is typed while a name beside the text is stored is in the text, from the first letter', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await chooseByKeys(page, 'Open type add menu', 'Create concept')
  await text(page, 'New Concept').waitFor()
  await write(page, 'Mara\nTall')
  await text(page, 'Mara').getByText('Tall', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Add an alias' }).click()
  // Enter ends the alias, and the rest goes on in the text where the writer stopped: “Tall”
  // becomes “Tall, grey”.
  await beforeAnyAnswer(program, () => write(page, 'Bellringer\n, grey'))
  await page.getByRole('button', { name: 'Options for alias Bellringer' }).waitFor()
  await text(page, 'Mara').getByText('Tall, grey', { exact: true }).waitFor()

  await page.getByRole('button', { name: 'Add attribute' }).click()
  // Two line breaks for two fields: Home is the name of the attribute, Quay its value, and “ and
  // old” is for the text again.
  await beforeAnyAnswer(program, () => write(page, 'Home\nQuay\n and old'))
  await text(page, 'Mara').getByText('Tall, grey and old', { exact: true }).waitFor()

  const type = page.getByRole('combobox', { name: 'Type', exact: true })
  await type.click()
  // No type has this name yet, so Enter leads to a dialog with the name filled in, and a second
  // Enter accepts it.
  await write(page, 'People\n')
  await page.getByLabel('Type name').press('Enter')
  await row(page, 'People').waitFor()
  await write(page, ', but kind')
  await text(page, 'Mara').getByText('Tall, grey and old, but kind', { exact: true }).waitFor()
  await type.click()
  // The type exists now, so choosing it needs no dialog. The full stop must still find its way
  // back to the end of the text.
  await page.getByRole('option', { name: 'People' }).click()
  await write(page, '.')
  await text(page, 'Mara').getByText('Tall, grey and old, but kind.', { exact: true }).waitFor()
})

test('what is typed at once after making a book is its name', async () => {
  // Starts without openBook, because the list of books must be empty for the last check.
  const program = await startProgram()
  const page = await program.mainPage()
  const newProject = page.getByRole('button', { name: 'New project' })
  await newProject.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newProject.click()
    await write(page, 'Slack Water, ')
  })
  // the book opens under these keys
  const rest = 'or what the keeper of the northern harbour wrote while the tide was out'
  // Continues the name with the answers under way. The name is cut in two on purpose, and the
  // stored one must show no seam.
  await write(page, `${rest}\n`)
  const names = () =>
    page.evaluate(async () => (await window.api.getAllProjects()).map(({ name }) => name))
  // Compares the whole list, so a second book made by a stray Enter would fail as well.
  await expect.poll(names).toEqual([`Slack Water, ${rest}`])
})

test('what is typed at once after adding a new chapter to the manuscript is its name', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.getByRole('button', { name: 'Open manuscript view' }).click()
  await page.getByRole('button', { name: 'Create manuscript' }).click()
  // Accepts the suggested name of the manuscript; the test is about the chapter.
  await page.getByRole('textbox', { name: 'Manuscript name' }).press('Enter')
  await page.getByRole('button', { name: 'Add Body' }).click()
  await page.getByRole('menuitem', { name: 'Add segment' }).click()
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'New segment' }).click()
    await write(page, 'Neap Tide\n')
  })
  // The name must have reached both places: the list in the manuscript, and the tree.
  await page.getByRole('list', { name: 'Body' }).getByText('Neap Tide').waitFor()
  await row(page, 'Neap Tide').waitFor()
})

test('what is typed while the dialog for a new tag still loads is its name, and in the text while it is stored', async () => {
  const { program, page } = await openBook(['Ebb'])
  await page.getByRole('button', { name: 'Add tag' }).first().click()
  await page.getByPlaceholder('Filter tags').fill('Night')
  const newTag = page.getByRole('menuitem', { name: 'Create "Night"' })
  await newTag.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newTag.click()
    // The name field isn't there yet. Its first five letters come from the filter, these three are
    // kept for it, and the last one is typed into the field itself: Night, fal, l.
    await write(page, 'fal')
  })
  const name = page.getByRole('dialog').getByRole('textbox', { name: 'Tag name' })
  // Waits for the field with the focus in it, not just for the field, since the next letter is
  // sent without a target.
  await name.and(page.locator(':focus')).waitFor()
  await write(page, 'l')
  await expect.poll(() => name.inputValue()).toBe('Nightfall')
  await beforeAnyAnswer(program, async () => {
    // Stores the tag. The dialog has done its part then, so the next words are for the chapter
    // behind it.
    await press(page, 'Enter')
    await write(page, 'Low ')
  })
  await text(page, 'Ebb').getByText('Low ').waitFor()
  await page.getByRole('button', { name: 'Add tag' }).first().click()
  await page.getByPlaceholder('Filter tags').fill('Day')
  await page.getByRole('menuitem', { name: 'Create "Day"' }).click()
  await name.and(page.locator(':focus')).waitFor()
  // The same way without a pause, for a dialog that was opened before: Day and break must join as
  // well.
  await write(page, 'break')
  await expect.poll(() => name.inputValue()).toBe('Daybreak')
})

test('what is typed at once after adding a column to the board is its name, and Enter leads on to the column', async () => {
  const { program, page } = await openSampleBook('/kanban')
  const newColumn = page.getByRole('button', { name: 'New column', exact: true })
  await newColumn.waitFor()
  await beforeAnyAnswer(program, async () => {
    await newColumn.click()
    await write(page, 'Draft\n')
  })
  const column = page.getByRole('group', { name: 'Drag column Draft', exact: true })
  // Enter must end the naming and put the focus on the handle of the new column, not leave it on
  // the button that made it.
  await column.and(page.locator(':focus')).waitFor()
})

test('what is typed at once after adding to the outline is its name, and what follows adds nothing', async () => {
  const { program, page } = await openSampleBook('/outline')
  // Reads the names from the store, sorted, so that the comparison doesn't depend on where in the
  // outline an item was added.
  const names = () =>
    page.evaluate(async () => {
      const { segments, folders } = await window.api.getProjectFiles(1)
      return [...segments, ...folders].map(({ name }) => name).sort()
    })
  // The sample book has items of its own, so the test starts from these and adds the two new names
  // to them.
  const expected = await names()
  for (const [button, name] of [
    ['Add segment to Thread Two', 'Low Tide at Dawn'],
    ['Add folder to Thread Two', 'Part of the Sea'],
  ] as const) {
    await card(page, 'Thread Two').hover()
    await beforeAnyAnswer(program, async () => {
      await page.getByRole('button', { name: button }).click()
      await write(page, `${name}\n`)
    })
    expected.push(name)
    // push puts the new name at the end, while names() is sorted, hence toSorted. A name that was
    // added twice would fail here too.
    await expect.poll(names, PATIENTLY).toEqual(expected.toSorted())
    // Stray keys after the name is finished. A space can press a focused button, so these would
    // add an item if the focus had stayed on one.
    await write(page, 'or a b ')
  }
  // Reads once more, since the stray keys of the second round have no later round that would
  // notice them.
  expect(await names()).toEqual(expected.toSorted())
})

test('what is typed for the search of a new tab, or for a chapter opened from the Study, is in it', async () => {
  const { program, page } = await openBook(['Ebb', 'Neap'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await press(page, 'Control+t')
    // Meant for the search field of the new tab, which must find the chapter by these letters
    // although they came before any answer.
    await write(page, 'ebb')
  })
  await page.getByRole('option', { name: /Ebb/ }).first().waitFor()
  await press(page, 'Escape')

  await page.locator('.rail').getByRole('button', { name: 'Study', exact: true }).click()
  // The links of the Study are found by the address they lead to, so that other places with the
  // word Neap on that page don't count.
  const link = page.getByRole('main').locator('[data-to^="/segments/"]', { hasText: 'Neap' })
  await link.first().waitFor()
  await beforeAnyAnswer(program, async () => {
    await link.first().click()
    await write(page, 'High ')
  })
  await text(page, 'Neap').getByText('High Neap.', { exact: true }).waitFor()
})

test('the first keys after a restart go on where the writer left off', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  // Puts the caret at the start, so the text reads “LowEbb.” when the window closes. Only a caret
  // restored behind “Low” makes it “Low water, Ebb.” afterwards.
  await press(page, 'Home')
  await write(page, 'Low')
  await program.closeWindow()
  await program.start()
  // The page of the closed window is gone, so each start needs a new one from mainPage().
  const next = await program.mainPage()
  await text(next, 'Ebb').waitFor()
  await write(next, ' water, ')
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()

  // also when they lead the caret away from there
  await program.closeWindow()
  await program.start()
  const last = await program.mainPage()
  await text(last, 'Ebb').waitFor()
  // Sent as the first key after the restart: the words behind it must go to the end, not to the
  // restored place.
  await press(last, 'End')
  await write(last, ' Flood.')
  await text(last, 'Ebb').getByText('Low water, Ebb. Flood.').waitFor()
})

test('the first keys after a restart go on in the pane that the writer wrote in, both showing one chapter', async () => {
  const { program, page } = await openBook(['Ebb'], { isSplit: true })
  const writeOn = async (page: Page, pane: number, words: string) => {
    // Both panes show the same chapter, so the textbox is chosen by its place, and the caret is
    // then sent to the end of the text.
    await text(page, 'Ebb').nth(pane).getByRole('paragraph').click()
    await press(page, 'Control+End')
    await write(page, words)
  }
  await writeOn(page, 1, ' One.')
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await text(next, 'Ebb').nth(1).getByText('Ebb. One.').waitFor()
  // Both panes would show these words, so their position is what counts: they must follow “One.”,
  // where the pane last written in had its caret.
  await write(next, ' Two.')
  await text(next, 'Ebb').nth(1).getByText('Ebb. One. Two.').waitFor()

  // Now the other pane is the last one written in, so a focus that goes to the second pane by
  // habit can't pass both halves.
  await writeOn(next, 0, ' Three.')
  await program.closeWindow()
  await program.start()
  const last = await program.mainPage()
  await text(last, 'Ebb').nth(1).getByText('Two. Three.').waitFor()
  await write(last, ' Four.')
  await text(last, 'Ebb').nth(0).getByText('Ebb. One. Two. Three. Four.').waitFor()
})

test('a text beside a page without one goes on after a restart where the writer left off', async () => {
  const { program, page } = await openBook(['Ebb'], { isSplit: true })
  await text(page, 'Ebb').nth(0).getByRole('paragraph').click()
  await press(page, 'Home')
  await write(page, 'Low')
  // The other pane must have taken over the change before it leaves for the Study.
  await text(page, 'Ebb').nth(1).getByText('LowEbb.').waitFor()
  await text(page, 'Ebb').nth(1).getByRole('paragraph').click()
  await page.locator('.rail').getByRole('button', { name: 'Study', exact: true }).click()
  await text(page, 'Ebb').nth(1).waitFor({ state: 'detached' })
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await text(next, 'Ebb').waitFor()
  // The pane with the Study was used last and has no text. A click on the tab goes back to the
  // chapter, where the caret must still be behind “Low”.
  await next.getByRole('button', { name: 'Open tab Ebb' }).click()
  await write(next, ' water, ')
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()
})

test('what is typed while the window is still empty is in the text that comes', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  // Something has been put into the root by then, but the chapter has not been waited for. The
  // pause must come before the text does.
  await next.locator('#root > *').first().waitFor({ state: 'attached' })
  program.pause()
  // A press on the window with no text in it yet. The words typed next must still be kept for the
  // chapter.
  await next.mouse.click(400, 300)
  await write(next, 'Low water, ')
  program.resume()
  await text(next, 'Ebb').getByText('Low water, Ebb.').waitFor()
})

test('what is typed before the scripts of a page have come is in its text', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  // Only a placeholder for the type. The function given to the promise runs at once, so the real
  // one is in place before any script is asked for.
  let sendScripts = () => {}
  const isTyped = new Promise<void>(resolve => {
    sendScripts = resolve
  })
  await page.route(/\.js$/, route => isTyped.then(() => route.continue()))
  // Set up before the reload starts, so that the navigation can't be missed.
  const isNew = page.waitForEvent('framenavigated')
  // Not awaited here: the page can't finish loading until the scripts come, and they are held back
  // until the typing is done.
  const isLoaded = loadAnew(page)
  await isNew
  await page.locator('#root').waitFor({ state: 'attached' })
  await write(page, 'Low watr')
  // Editing keys have to be kept too, in their order: “Low watr” loses its r, and “er, ” makes it
  // “Low water, ”.
  await press(page, 'Backspace')
  await write(page, 'er, ')
  sendScripts()
  await isLoaded
  await text(page, 'Ebb').getByText('Low water, Ebb.').waitFor()
})

test('the first keys after another computer wrote above them go on where the writer left off', async () => {
  const { page, ids } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  await write(page, ' Low')
  const readStored = () => page.evaluate(id => window.api.getSegmentById(id), ids[0]!)
  // The change below is built from the stored text, so the words must have been saved first, or it
  // would overwrite them.
  await expect.poll(async () => JSON.stringify(await readStored()), PATIENTLY).toContain('Ebb. Low')

  const { description } = await readStored()
  // The first node is the title. The new paragraph goes between it and the story, which pushes the
  // writer's line down, so a caret remembered as a mere count from the start would be wrong.
  const [title, ...story] = (description as { content: object[] }).content
  const gulls = { type: 'paragraph', content: [{ type: 'text', text: 'Gulls rose.' }] }
  const changed = { id: ids[0]!, description: { type: 'doc', content: [title, gulls, ...story] } }
  // Writes past the open page, straight to the store, as a change from elsewhere would. The page
  // learns of it by the reload.
  await page.evaluate(patch => window.api.updateSegment(patch as never), changed)
  await loadAnew(page)
  await text(page, 'Ebb').getByText('Gulls rose.').waitFor()
  await write(page, ' water.')
  await text(page, 'Ebb').getByText('Ebb. Low water.').waitFor()
})

test('what is typed before and after a press on the grey page, or beside it, is in the chapter that comes in its place', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').press('Enter')
    await write(page, 'The ')
    // A press on the placeholder that stands where the chapter will be. Words from before and
    // after it must stay together.
    await page.getByRole('main').locator('.loading-place').click()
    await write(page, 'high ')
    await page.locator('.status-bar').click({ position: { x: 2, y: 2 } })
    await write(page, 'grey ')
  })
  // The three pieces are joined in the order of typing and stand before the chapter's own
  // sentence.
  await text(page, 'Flood').getByText('The high grey Flood.').waitFor()
})

test('what was typed for a chapter is in it, though the writer is elsewhere by then', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await write(page, 'High ')
    // The menu takes the focus before Flood is there, but “High ” was typed earlier and belongs to
    // the chapter.
    await page.getByRole('button', { name: 'Open folder add menu' }).first().click()
  })
  await text(page, 'Flood').getByText('High Flood.').waitFor()
  await press(page, 'Escape')

  await beforeAnyAnswer(program, async () => {
    await row(page, 'Neap').click()
    await write(page, 'Low ')
    // Divides the keys: “Low ” is for the chapter that was just opened, “flood” for the search.
    await press(page, 'Control+p')
    await write(page, 'flood')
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
    await write(page, 'Neap')
    // Goes back to the first tab, which shows Ebb. “Neap” must become the name of the new chapter
    // and “Low ” must go into Ebb.
    await press(page, 'Control+1')
    await write(page, 'Low ')
  })
  await text(page, 'Neap').waitFor()
  await row(page, 'Ebb').click()
  await text(page, 'Ebb').getByText('Low Ebb.', { exact: true }).waitFor()

  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New segment')
    await write(page, 'Spring')
    await press(page, 'Control+p')
    await write(page, 'ebb')
  })
  // the dialog hides the page from screen readers
  await page.locator('.tiptap').getByText('Spring', { exact: true }).waitFor()
  // The new chapter has arrived under the search by now and must not take the focus: these letters
  // still belong to the search.
  await write(page, ' tide')
  await expect.poll(() => page.getByRole('combobox').inputValue()).toBe('ebb tide')
})

test('what is typed while the chapter before still shows is in the new one, whichever way led there', async () => {
  // A way first does what may wait, such as hovering or finding a tab, and returns the steps that
  // really open the chapter. These run during the pause, so nothing slow may be left in them.
  const ways: Record<string, (page: Page, name: string) => Promise<readonly (() => unknown)[]>> = {
    'a click in the tree': async (page, name) => {
      await row(page, name).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'a click in the tree, and one into the text': async (page, name) => {
      // Measured beforehand, because the second click has to hit the old text at once, with no
      // time to look for it.
      const { x, y } = (await page.getByRole('main').getByRole('paragraph').last().boundingBox())!
      await row(page, name).hover()
      const click = [() => page.mouse.down(), () => page.mouse.up()]
      // The second click lands in the chapter that still shows. Even so, the words are for the one
      // that was opened first.
      return [...click, () => page.mouse.move(x + 9, y + 9), ...click]
    },
    'Enter in the tree': async (page, name) => {
      await row(page, name).focus()
      return [() => press(page, 'Enter')]
    },
    'Enter in the search': async (page, name) => {
      await find(page, name)
      return [() => press(page, 'Enter')]
    },
    'Enter in the search before it has found anything': async (page, name) => {
      await press(page, 'Control+p')
      await page.getByRole('dialog').getByRole('combobox').waitFor()
      // The name and Enter come in one go, so Enter is pressed before the search can show a
      // result.
      return [() => write(page, `${name}\n`)]
    },
    'a click in the search': async (page, name) => {
      await (await find(page, name)).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'a click on a tab': async (page, name) => {
      // Opens the chapter in a tab of its own, so that the tab can be the thing that is pressed.
      await row(page, name).click({ modifiers: ['Control'] })
      await page.getByRole('button', { name: `Open tab ${name}` }).hover()
      return [() => page.mouse.down(), () => page.mouse.up()]
    },
    'the keys of a tab': async (page, name) => {
      await row(page, name).click({ modifiers: ['Control'] })
      await page.getByRole('button', { name: `Open tab ${name}` }).waitFor()
      await page.getByRole('main').getByRole('paragraph').last().click()
      // Counts on the tabs that are open by then: the way before this one has opened one too. A
      // way that opens a tab can't be added or moved above it without changing the number.
      return [() => press(page, 'Control+3')]
    },
  }
  // A chapter of its own for each way, so that none has been opened by an earlier one.
  const names = Object.keys(ways).map((_, at) => `Chapter${at}`)
  const { program, page } = await openBook(['Ebb', ...names])
  await text(page, 'Ebb').waitFor()
  for (const [at, [way, prepare]] of Object.entries(ways).entries()) {
    const name = names[at]!
    // Puts the focus into the text that the round before has left open, so that the words would
    // land there if the new chapter didn't claim them.
    await page.getByRole('main').getByRole('paragraph').last().click()
    const steps = await prepare(page, name)
    await beforeAnyAnswer(program, async () => {
      // none waits for the one before: the page has no time to change between them
      await Promise.all(steps.map(step => step()))
      await write(page, `Word${at}`)
    })
    await text(page, name)
      .getByText(`Word${at}`)
      .waitFor()
      .catch(async error => {
        const shown = await page.locator('body').innerText()
        // A timeout alone wouldn't tell which of the ways failed, so the message names it and adds
        // what the page shows. The first error is kept as the cause.
        throw new Error(`after ${way}, where the page shows: ${shown}`, { cause: error })
      })
  }
})

// Both controls take the writer away from the note that is still being made: one by showing
// another tab, the other by closing the panel.
test.for([
  ['another tab of the panel', (page: Page) => page.getByRole('tab', { name: 'Words' })],
  [
    'the button that closes the panel',
    (page: Page) => page.getByRole('button', { name: 'Show or hide the inspector' }),
  ],
] as const)(
  'who presses %s before a new note is there writes on in the text',
  async ([, findControl]) => {
    const { program, page } = await openBook(['Ebb'])
    await text(page, 'Ebb').getByRole('paragraph').click()
    await press(page, 'End')
    await page.getByRole('button', { name: 'Show or hide the inspector' }).click()
    const newNote = page.getByRole('button', { name: 'Create note' })
    await newNote.waitFor()
    await beforeAnyAnswer(program, async () => {
      await newNote.click()
      // Typed for the note. It must not turn up in the chapter, where the exact check below would
      // find it.
      await write(page, 'Low')
      await findControl(page).click()
      // Follows the press on the control, so it belongs in the chapter, behind “Ebb.”, where the
      // caret was before the panel was opened.
      await write(page, ' The night')
    })
    await write(page, ' was long.')
    await text(page, 'Ebb').getByText('Ebb. The night was long.', { exact: true }).waitFor()
  },
)

test('what is typed while an older text is restored or another branch opened is in the text that comes', async () => {
  const { program, page, ids } = await openBook(['Ebb'])
  // The branch is made before anything is typed, so Darker holds just “Ebb.”, while the sentences
  // that follow go to the first branch.
  await page.evaluate(
    id => window.api.createDocumentBranch({ type: 'segment', id: id! }, 'Darker'),
    ids[0],
  )
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  await write(page, ' Late.')
  await page.getByRole('button', { name: 'History', exact: true }).click()
  const history = page.locator('.history-dialog')
  // Moves the slider to its first position, the oldest text, which is the one without “ Late.”
  await history.locator('input[type=range]:focus').press('Home')
  // The button counts only once it can be pressed, so the chosen text is ready when the pause
  // begins.
  const restore = history.getByRole('button', { name: 'Restore this text', disabled: false })
  await restore.waitFor()
  await beforeAnyAnswer(program, async () => {
    await restore.click()
    await write(page, ' Then the water rose.')
  })
  await text(page, 'Ebb').getByText('Ebb. Then the water rose.', { exact: true }).waitFor()
  await write(page, ' Slowly.')
  await text(page, 'Ebb').getByText('Ebb. Then the water rose. Slowly.', { exact: true }).waitFor()

  await page.getByRole('button', { name: /^Branch/ }).click()
  const branch = page.getByRole('menuitemradio', { name: 'Darker' })
  await branch.waitFor()
  await beforeAnyAnswer(program, async () => {
    await branch.click()
    // Has no space in front, so the result “Ebb.Night came.” shows that the caret stands right at
    // the end of the other branch.
    await write(page, 'Night came.')
  })
  await text(page, 'Ebb').getByText('Ebb.Night came.', { exact: true }).waitFor()

  // both are there at once now, while the menu still fades
  const ends = {
    Primary: 'Ebb. Then the water rose. Slowly.At once.',
    Darker: 'Ebb.Night came.At once.',
  }
  // Darker is the open branch here, so starting with Primary makes both rounds a real change of
  // branch.
  for (const [name, end] of Object.entries(ends)) {
    await page.getByRole('button', { name: /^Branch/ }).click()
    await page.getByRole('menuitemradio', { name }).click()
    await write(page, 'At once.')
    await text(page, 'Ebb').getByText(end, { exact: true }).waitFor()
  }

  // its row in the tree has the focus, and would open it again
  const darker = page.getByRole('treeitem', { name: 'Darker' }).getByRole('link')
  // Both keys must act in the text and not on the focused row. The space becomes part of the line,
  // while Enter starts a new paragraph that holds “Rain.” alone.
  for (const [key, end] of [
    [' ', 'Ebb.Night came.At once. Rain.'],
    ['Enter', 'Rain.'],
  ] as const) {
    await darker.click()
    await press(page, key)
    await write(page, 'Rain.')
    await text(page, 'Ebb').getByText(end, { exact: true }).waitFor()
  }
})

test('who finds a chapter by its name goes on where they left it, not behind the first such word', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  await write(page, ' The tide was late.')
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  // The name is also the first word of the text. Going behind that match would put the new
  // sentence in the middle, while the writer had stopped at the end.
  await (await find(page, 'Ebb')).click()
  await text(page, 'Ebb').waitFor()
  await write(page, ' Mara was not.')
  await text(page, 'Ebb').getByText('Ebb. The tide was late. Mara was not.').waitFor()
})

test('what is typed while an answered dialog stores and fades is in the text that the writer comes back to', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menuitem', { name: 'New branch' }).click()
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await beforeAnyAnswer(program, async () => {
    // Answers the dialog. The branch isn't stored yet when the next words come, and they must wait
    // for the text behind the dialog.
    await press(page, 'Enter')
    await write(page, ' Night came.')
  })
  await text(page, 'Ebb').getByText('Ebb. Night came.', { exact: true }).waitFor()
  await page.getByRole('button', { name: /^Branch.*Darker/ }).waitFor()

  await row(page, 'Flood').click({ button: 'right' })
  await page.getByRole('menuitem', { name: /^Delete/ }).click()
  // Flood must be in the trash before the list is opened, or there would be nothing to delete.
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
    // Can be waited for during the pause, as the fading is done by the page and needs no answer.
    await page.locator(FADING_POPOVER).waitFor({ state: 'detached' })
    await write(page, ' No stars.')
  })
  await text(page, 'Ebb').getByText('Ebb. Night came. No stars.', { exact: true }).waitFor()
})

// The single space is a case of its own: it must be kept like any other key, though it looks like
// nothing.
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
      await write(page, words)
      // Starts closing but doesn't wait for it. The promise is kept and awaited after resume(),
      // since waiting here would hold back the very answers that may be needed.
      closed = program.closeWindow()
    })
    await closed
    await program.start()
    const line = text(await program.mainPage(), 'Flood')
      .getByRole('paragraph')
      .first()
    // Compares the raw textContent, because getByText evens out white space and would not notice a
    // lost space at the start.
    await expect.poll(() => line.textContent(), PATIENTLY).toBe(`${words}Flood.`)
  },
)

test('Escape cancels a history that waits for a save, and the next words go into the text', async () => {
  const { program, page } = await openBook(['Ebb'])
  const place = text(page, 'Ebb')
  const history = page.getByRole('button', { name: 'History' })
  await place.getByRole('paragraph').click()
  await press(page, 'End')
  await write(page, ' Low')
  await beforeAnyAnswer(program, async () => {
    // “ Low” was typed just before and the program is paused, so the history can't open yet.
    // Escape must call it off, and not open it later over the text.
    await history.click()
    await press(page, 'Escape')
    await write(page, ' water.')
  })
  await place.getByText('Ebb. Low water.', { exact: true }).waitFor()
  // The cancelled request must not stand in the way of a later one.
  await history.click()
  await page.getByRole('dialog', { name: /^History/ }).waitFor()
})

test('a word that an input method still composes is finished before the new chapter takes it', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  const devtools = await program.devtools(page)
  // Two characters with the caret behind the second. They are only being composed and are not yet
  // text.
  const composed = { text: 'とう', selectionStart: 2, selectionEnd: 2 }
  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New segment')
    // The new chapter isn't there, yet some field has to take the keys. The input method needs it
    // focused before the composition starts.
    await page.locator('textarea:focus').waitFor()
    await devtools.send('Input.imeSetComposition', composed)
  })
  // The chapter comes under its default name while the word is still being composed, so the
  // unfinished word has not been taken for its name.
  await text(page, 'New Segment').waitFor()
  // Finishes the composition: the chosen word replaces the characters composed so far, and becomes
  // the name.
  await devtools.send('Input.insertText', { text: '東京' })
  await text(page, '東京').waitFor()
})

test('a text that was opened by a click takes what is typed next, wherever the click was', async () => {
  const { page } = await openSampleBook('/kanban')
  const rail = (name: string) =>
    page.locator('.rail').getByRole('button', { name, exact: true }).click()
  await page.getByRole('button', { name: 'Expand all folders' }).click()
  // Each entry has the name of the text that must take the words, and the way to it. They run in
  // this order on one page, and an entry can rely on what the one before has left open.
  const ways: [string, () => Promise<void>][] = [
    ['Scene 03', () => page.getByRole('group', { name: 'Scene 03', exact: true }).click()],
    ['Scene 04', () => page.getByRole('treeitem', { name: 'Scene 04' }).click()],
    // unfolded to look up a name
    ['Scene 04', () => page.getByRole('treeitem', { name: 'Locations', exact: true }).click()],
    [
      'Scene 04',
      async () => {
        await rail('Study')
        const links = page.getByRole('main').locator('[data-to^="/segments/"]')
        await links.filter({ hasText: 'Scene 04' }).first().click()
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
        // Leads to a new tab first, so that the click on the tab really changes the page.
        await press(page, 'Control+t')
        await page.getByRole('button', { name: 'Open tab Scene 01' }).click()
      },
    ],
    [
      'Scene 01',
      async () => {
        await press(page, 'Control+t')
        await page.getByRole('button', { name: 'Open tab Scene 01' }).hover()
        await page.mouse.down()
        // Moves in several steps with the button held down, as a drag. The place to drop the tab
        // is looked for only after that.
        await page.mouse.move(600, 300, { steps: 5 })
        await page.getByText('Open on the right').hover()
        await page.mouse.up()
      },
    ],
  ]
  for (const [at, [name, open]] of ways.entries()) {
    await open()
    await text(page, name).waitFor()
    // The number differs in each round, so words left in Scene 04 or Scene 01 by an earlier round
    // can't pass for the new ones.
    await write(page, ` Word${at}`)
    await text(page, name).getByText(` Word${at}`).waitFor()
  }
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
      // The press gives the focus to a button that has nothing to do with the text. The words
      // start with a space, which would press that button again if it kept them.
      await page.getByRole('button', { name: button, exact: true }).click()
      await write(page, ' Low ')
    })
    await text(page, name).getByText(` Low ${name}.`).waitFor()
  }
})

test('who opens a second chapter before the first is there writes on in the second, also after other presses', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood', 'Neap'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await write(page, 'High ')
    // The first chapter has not come when the second is opened. Each must get its own words: “High
    // ” goes into Flood and “Low ” into Neap.
    await row(page, 'Neap').click()
    await write(page, 'Low ')
  })
  await text(page, 'Neap').waitFor()
  await page.getByRole('button', { name: 'Expand all folders', exact: true }).click()
  // Neap is there by now, and a button was pressed in between. The words must still go on behind
  // “Low ”.
  await write(page, 'water, ')
  await text(page, 'Neap').getByText('Low water, Neap.', { exact: true }).waitFor()
  await row(page, 'Flood').click()
  await text(page, 'Flood').getByText('High Flood.', { exact: true }).waitFor()
})

test('who names a folder and opens a chapter before the folder is there writes on in the chapter', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await chooseByKeys(page, 'Open folder add menu', 'New folder')
    // No Enter follows: the click on the chapter ends the name. The folder must still get it,
    // though it didn't exist yet.
    await write(page, 'Part One')
    await row(page, 'Flood').click()
    await write(page, 'High ')
  })
  await row(page, 'Part One').waitFor()
  // The folder's arrival must not pull the focus back to its name in the tree.
  await write(page, 'water, ')
  await text(page, 'Flood').getByText('High water, Flood.', { exact: true }).waitFor()
})

test('who opens a chapter beside a new page writes in the chapter, not in the search of that page', async () => {
  const { program, page } = await openBook(['Ebb'])
  await text(page, 'Ebb').waitFor()
  await press(page, 'Control+t')
  const search = page.getByPlaceholder('Search segments or concepts, or type > for commands')
  await search.waitFor()
  // the chapter has not been read then
  await loadAnew(page)
  await search.waitFor()
  // Opens the menu of the tab, so that the chapter can be put beside the new page instead of in
  // its place.
  await page.getByRole('button', { name: 'Open tab Ebb' }).click({ button: 'right' })
  await beforeAnyAnswer(program, async () => {
    await page.getByRole('menuitem', { name: 'Open on the right' }).click()
    // The search of the new page is still on the screen and would take the words gladly; they are
    // meant for the chapter on the right.
    await write(page, ' The water rose.')
  })
  await text(page, 'Ebb').getByText('The water rose.').waitFor()
})

test('what was typed for a chapter that had not loaded is in it after the program started itself again', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  // a program that has started itself again is no child of the test, and can't be killed as one
  onTestFinished(async () => void (await program.closeWindow()))
  await text(page, 'Ebb').waitFor()
  await beforeAnyAnswer(program, async () => {
    await row(page, 'Flood').click()
    await write(page, 'High water, ')
    // Leaves for another page before the chapter is there, so “High water, ” has not been seen in
    // any text yet.
    await page.getByRole('link', { name: 'Settings' }).first().click()
  })
  await page.getByRole('link', { name: 'Backups' }).first().click()
  await page.getByTestId('workspace-folder-menu').click()
  await page.getByTestId('workspace-route-rename-button').click()
  await page.getByTestId('workspace-route-name-input').fill('Tides')
  // Gets the button itself, since pressing it is what makes the program start again. The old page
  // can't be used after that.
  await program.followRelaunch(page.getByTestId('workspace-route-confirm-rename-button'))
  const next = await program.mainPage()
  // The new name of the folder shows that the restart is over and the change was made.
  await next.getByTestId('workspace-folder-path').getByText('Tides').waitFor()
  await (await find(next, 'Flood')).click()
  // Opening the chapter again must bring the words that were waiting for it before the restart.
  await text(next, 'Flood').getByText('High water, Flood.').waitFor()
})
