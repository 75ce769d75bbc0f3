/*
 * Writes into a running program with the keyboard and works its search and replace, with attention
 * to where the focus is after each step. The first test is one long session whose counts and undo
 * steps build on each other, and it ends with a restart that shows what was stored. The other two
 * use small books to pin down "Replace all": that it acts once, and that the whole-word setting
 * goes along to the next chapter.
 */
import { expect, test } from 'vitest'
import { press, pressByKeyboard } from './lib/keyboard'
import { openBook } from './lib/open-book'
import { openSampleSegment } from './lib/sample-project'
import { startProgram } from './lib/start-program'

test('a page is written, formatted, searched and corrected, and all of it is stored', async () => {
  const program = await startProgram()
  const { page } = await openSampleSegment(program)
  const { keyboard } = page
  const text = page.locator('.tiptap')
  await text.locator('p').last().click()
  await keyboard.type('/hea')
  await page.getByRole('option', { name: 'Heading 2' }).waitFor()
  // One step down from the first entry reaches "Heading 2"; the heading of level 2 awaited below
  // confirms it.
  await keyboard.press('ArrowDown')
  await keyboard.press('Enter')
  await keyboard.type('The tower')
  await keyboard.press('Enter')
  await keyboard.type('The bell rang. Another bell answered, and a third bell.')
  await text.getByRole('heading', { name: 'The tower', level: 2 }).waitFor()

  // by the keyboard alone: from the text to its toolbar, and back
  await keyboard.press('Home')
  // One key press for each character, so 8 presses select "The bell" from the start of the line.
  for (const _ of 'The bell') await keyboard.press('Shift+ArrowRight')
  const controls = page.getByRole('toolbar', { name: 'Formatting' }).getByRole('button')
  const bold = controls.and(page.getByRole('button', { name: 'Bold' }))
  await bold.waitFor()
  await keyboard.press('Alt+F10')
  await keyboard.press('End')
  await controls.last().and(page.locator(':focus')).waitFor()
  await keyboard.press('Home')
  await controls.first().and(page.locator(':focus')).waitFor()
  // Ends when Bold has the focus, so the arrow key must be able to reach it from the first button.
  while (!(await bold.evaluate(button => button === document.activeElement))) {
    await keyboard.press('ArrowRight')
  }
  await keyboard.press('Enter')
  await text.locator('strong', { hasText: 'The bell' }).waitFor()
  // Pressing the button by keyboard must hand the focus back to the text.
  await expect.poll(() => text.evaluate(element => element === document.activeElement)).toBe(true)

  await keyboard.press('Control+f')
  const search = page.getByRole('search')
  await search.getByPlaceholder('Search...').fill('bell')
  // The sentence holds "bell" three times. An added "s" makes the search "bells", which occurs
  // nowhere, so the counter tells whether a typed letter reached the search field.
  await search.getByText('1/3').waitFor()
  await search.getByRole('button', { name: 'Match Whole Word' }).click()
  await keyboard.type('s') // goes on with what is searched for, not with the text
  await search.getByText('0/0').waitFor()
  await keyboard.press('Backspace')
  await search.getByText('1/3').waitFor()
  await pressByKeyboard(page, 'Show Replace')
  const replacement = search.getByPlaceholder('Replace with...').and(page.locator(':focus'))
  await replacement.waitFor()
  await keyboard.press('Tab') // to a button, which has no use for letters: they must not go into the text
  await keyboard.type('s')
  await search.getByText('0/0').waitFor()
  await keyboard.press('Backspace')
  await search.getByText('1/3').waitFor()
  await keyboard.press('Tab')
  await replacement.waitFor()
  await keyboard.type('Bell')
  const replace = search.getByRole('button', { name: 'Replace', exact: true })
  const match = text.locator('.find-and-replace-result-current')
  const isInSight = () => match.evaluate(element => element.getBoundingClientRect().top > 0)
  // The padding gives a short text room to scroll. Two screens further down, the current match
  // lies above the window and its top is negative, which the next check makes sure of.
  await text.evaluate(element => {
    element.style.paddingBottom = '300vh'
    element.closest('[data-typewriter-scroll-container]')?.scrollBy(0, 2 * innerHeight)
  })
  expect(await isInSight()).toBe(false)
  await replace.click() // shows what it is about to change
  await expect.poll(isInSight).toBe(true)
  await replace.click()
  // Still three matches, as the search ignores case and the new "Bell" counts as well; the current
  // one has moved on to the second.
  await search.getByText('2/3').waitFor()
  await search.getByRole('button', { name: 'Replace all' }).click()
  await text.getByText('a third Bell.').waitFor()
  await keyboard.press('Control+z') // on the button
  await text.getByText('a third bell.').waitFor()
  await keyboard.press('Control+Shift+z')
  await text.getByText('a third Bell.').waitFor()
  await search.getByPlaceholder('Search...').press('Escape')
  await search.waitFor({ state: 'detached' })

  // Takes back "Replace all" as one step, now from the text. The single replacement before it
  // stays, so one "Bell" and two "bell" are expected after the restart.
  await keyboard.press('Control+z')
  await text.getByText('a third bell.').waitFor()
  // Nothing waits for the text to be stored, so closing the window must not lose the last change.
  await program.closeWindow()
  await program.start()
  const stored = (await program.mainPage()).locator('.tiptap')
  await stored.getByRole('heading', { name: 'The tower', level: 2 }).waitFor()
  const sentences = stored.locator('p', { hasText: 'rang' })
  expect(await sentences.innerText()).toBe(
    'The Bell rang. Another bell answered, and a third bell.',
  )
  // The replaced word has kept the bold of the one it took the place of.
  expect(await sentences.locator('strong').innerText()).toBe('The Bell')
})

test('“Replace all” replaces once, also by a double click or before Enter: the new words may hold the old ones', async () => {
  const { page } = await openBook(['Tom'])
  const sentence = page.getByRole('textbox', { name: 'Tom' }).getByRole('paragraph')
  await sentence.click()
  await page.keyboard.press('ControlOrMeta+f')
  const search = page.getByRole('search')
  await search.getByPlaceholder('Search...').fill('Tom')
  await search.getByRole('button', { name: 'Show Replace' }).click()
  await search.getByPlaceholder('Replace with...').fill('Tommy')
  // A second run would find "Tom" inside "Tommy" and make "Tommymy". The button keeps the focus
  // after the double click, so Enter and Space try to press it once more.
  await search.getByRole('button', { name: 'Replace all' }).dblclick()
  await press(page, 'Enter', 'Space')
  expect(await sentence.innerText()).toBe('Tommy.')
})

test('who replaces whole words goes on so in the next chapter', async () => {
  const { page } = await openBook(['Sam', 'The same Sam'])
  const search = page.getByRole('search')
  for (const chapter of ['Sam', 'The same Sam']) {
    await page.getByRole('treeitem', { name: chapter, exact: true }).click()
    await page.getByRole('textbox', { name: chapter, exact: true }).getByRole('paragraph').click()
    await page.keyboard.press('ControlOrMeta+f')
    await search.getByPlaceholder('Search...').fill('Sam')
    // Clicked in the first chapter alone, as a second click would switch it off again. In the
    // other chapter the setting must still hold: "same" contains "sam", so without it the title
    // and the text would give 4 matches instead of 2.
    if (chapter === 'Sam') await search.getByRole('button', { name: 'Match Whole Word' }).click()
    // an empty field that nobody has opened would replace Sam by nothing
    await search.getByRole('button', { name: 'Show Replace', expanded: false }).click()
    await search.getByPlaceholder('Replace with...').fill('Tom')
    await search.getByText('1/2').waitFor() // in the title, too
    await search.getByRole('button', { name: 'Replace all' }).click()
  }
  await page.getByText('The same Tom.').waitFor()
  await search.getByPlaceholder('Search...').press('Escape')
  await page.keyboard.press('ControlOrMeta+f')
  await search.getByRole('button', { name: 'Show Replace', expanded: false }).waitFor()
})
