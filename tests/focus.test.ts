/*
 * Drives a writing program through Playwright and checks where typed keys end up after the mouse
 * or keyboard was used beside the text. Short scenarios sit in one table: each starts from the
 * same three chapters with the paragraph "Ebb." selected, acts on the page, and is then judged by
 * the paragraphs that are left. Scenarios that need another book, another start or several texts
 * are tests of their own. Words are mostly written with a blank in them, since a blank presses a
 * button that has kept the focus, so a wrong focus shows both as lost text and as a second press.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { deleteRow } from './lib/delete-row'
import { press, write } from './lib/keyboard'
import { openBookIn } from './lib/open-book'
import { openSampleBook } from './lib/sample-book'
import { shareProgram } from './lib/start-program'

/**
 * The name must match as a whole, so a field whose name merely contains the chapter's is not
 * found. The locator stays strict: once two texts of that name are open, the caller has to choose
 * one with first() or last().
 */
const text = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()

/**
 * Clicks 13 pixels in from the right edge and 3 above the lower one: an area at 0, 40 that is 260
 * wide and 700 high is hit at 247, 737. The raw mouse does not check what lies at that point,
 * unlike a locator's click. An area that is not visible has no box, and the destructuring throws.
 */
async function clickBottomOf(page: Page, area: string) {
  const { x, y, width, height } = (await page.locator(area).first().boundingBox())!
  await page.mouse.click(x + width - 13, y + height - 3)
}

/**
 * The click brings the focus into the text, End puts the caret behind the last letter, and
 * Shift+Home selects back to the start. This covers the whole paragraph only while it fits on one
 * line. The selection is what the cases rely on: words typed straight over it would leave " Low."
 * where "Ebb. Low." is expected.
 */
async function selectParagraph(page: Page) {
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End', 'Shift+Home')
}

type Case = {
  /**
   * The result is ignored, so an action may hand back the promise of a single evaluate call as it
   * is.
   */
  readonly act: (page: Page) => Promise<unknown>
  /** What the text says afterwards; its only paragraph, "Ebb.", was selected before. */
  readonly lines: readonly string[]
}

/**
 * The key is the title of the test. An action has to wait for the effect it is about, above all
 * where the text should stay "Ebb.": the comparison afterwards passes at its first match and would
 * not notice a change that comes later.
 */
const cases: Readonly<Record<string, Case>> = {
  'A middle click that opens another chapter pastes nothing into the text': {
    act: async page => {
      await press(page, 'End')
      await row(page, 'Flood').click({ button: 'middle' })
      // The tab shows that the click has been dealt with. As paragraphs of every open text are
      // compared, the expected line also demands that "Ebb" is still the text on show.
      await page.getByRole('button', { name: /^Open tab Flood/ }).waitFor()
    },
    lines: ['Ebb.'],
  },
  'A middle click pastes under the pointer, and not over what was selected, however quick it is': {
    act: page =>
      text(page, 'Ebb')
        .getByRole('paragraph')
        .evaluate(paragraph => {
          // Offset 1 lies behind the first child of the paragraph, here behind "Ebb.". All events
          // are sent within one evaluate call, so the paste arrives before the browser has
          // reported the new selection with its selectionchange event. A paste that used the
          // earlier selection would leave only " Low water.".
          getSelection()?.collapse(paragraph, 1)
          paragraph.dispatchEvent(new MouseEvent('mouseup', { button: 1, bubbles: true }))
          const clipboardData = new DataTransfer()
          clipboardData.setData('text/plain', ' Low water.')
          paragraph.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
        }),
    lines: ['Ebb. Low water.'],
  },
  'words go on in the text after a press in a popover or menu that stays open, and press nothing there':
    {
      act: async page => {
        await button(page, 'Editor settings').click()
        // the second one shows a slider
        for (const [mode, words] of [
          ['Dim mode', ' Low'],
          ['Typewriter blur', ' and'],
        ] as const) {
          await page.getByText(mode).click()
          // Waited for before and after the words: the blank that begins them would turn the
          // switch off again if it still had the focus.
          const isOn = page.getByRole('switch', { name: mode, checked: true })
          await isOn.waitFor()
          await write(page, words)
          await isOn.waitFor()
        }
        // Forced, so Playwright does not first check that the slider itself would receive the
        // click.
        await page.getByRole('slider', { name: 'Blur strength' }).click({ force: true })
        await write(page, ' clear')
        // only what is typed for its number is not for the text, also right after a press on a switch
        await page.getByText('Show scrollbar').click()
        await page.getByText('px', { exact: true }).click()
        // This digit belongs to the number field, which is why it is missing from the expected
        // line. The wait behind it makes sure that the field really has the focus.
        await write(page, '0')
        await page
          .getByRole('spinbutton', { name: 'Blur strength' })
          .and(page.locator(':focus'))
          .waitFor()
        // The name contains the present zoom, so the button is found only while that is 100%.
        await button(page, 'Editor zoom: 100%').click()
        await button(page, '110%').click()
        await write(page, ' cold')
        await press(page, 'Escape')
        await button(page, 'Change theme').click()
        await page.getByRole('menuitemradio', { name: 'Sakura' }).click()
        // the pointer goes back to the text over other themes
        await page.getByRole('menuitemradio', { name: 'Lilac' }).hover()
        await page.mouse.move(400, 400)
        await write(page, ' water.')
        // The blank before "water." could have chosen another theme if an entry of the menu had
        // taken it, so the check mark is looked at once more.
        await page.getByRole('menuitemradio', { name: 'Sakura', checked: true }).waitFor()
      },
      lines: ['Ebb. Low and clear cold water.'],
    },
  'words go on in the text after a folder was folded, left with its name, and deleted': {
    act: async page => {
      await button(page, 'Open folder add menu').click()
      await page.getByRole('menuitem', { name: 'New folder' }).click()
      await page.locator('.row-name-field:focus').waitFor()
      // Accepts the name that the field offers, which the later steps rely on as "New Folder".
      await press(page, 'Enter')
      // The name field had taken the focus, so the starting selection is made again. From here
      // each step adds one word, and the word missing from the result tells which step lost the
      // focus.
      await selectParagraph(page)
      await button(page, 'Toggle New Folder section').click()
      await write(page, ' Low')
      await button(page, 'Show or hide concepts').click()
      await write(page, ' water')
      await row(page, 'New Folder').click({ button: 'right' })
      await page.getByRole('menuitem', { name: 'Rename' }).click()
      await press(page, 'Enter')
      await write(page, ' came')
      await row(page, 'New Folder').click({ button: 'right' })
      await page.getByRole('menuitem', { name: 'Delete folder' }).click()
      // The row must be gone before the last words are typed, since its removal is what could take
      // the focus along.
      await row(page, 'New Folder').waitFor({ state: 'detached' })
      await write(page, ' again.')
    },
    lines: ['Ebb. Low water came again.'],
  },
  'Space presses "Next" in the search again': {
    act: async page => {
      await press(page, 'Control+f')
      await write(page, 'Ebb')
      const search = page.getByRole('search')
      await search.getByText('2/2').waitFor()
      await button(page, 'Next').click()
      await press(page, 'Space')
      await search.getByText('1/2').waitFor()
    },
    lines: ['Ebb.'],
  },
  'words go behind the selection after a click on an empty place of the sidebar': {
    act: async page => {
      await clickBottomOf(page, '.project-scroll')
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'words go on in the text after a click beside its tags': {
    act: async page => {
      await press(page, 'End')
      // A point near the upper left corner is used so that the click meets the strip around the
      // tags and not the middle of it.
      await page.locator('.entity-heading-actions').click({ position: { x: 5, y: 5 } })
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'words go behind the selection after a press on a button of the page or of its inspector': {
    act: async page => {
      await button(page, 'Show or hide the inspector').click()
      await write(page, ' Low')
      await page.getByRole('tab', { name: 'Words' }).click()
      await write(page, ' water')
      await page.getByRole('tab', { name: 'Details' }).click()
      await button(page, 'Toggle Connections section').click()
      await write(page, ' again')
      await button(page, 'Add Relationship').click()
      // Escape goes to whatever has the focus, so it may be pressed only once something in the
      // dialog has it. The wait for the dialog to go, two lines on, keeps the next words from
      // being typed into it.
      await page.getByRole('dialog').locator(':focus').waitFor()
      await press(page, 'Escape')
      await page.getByRole('dialog').first().waitFor({ state: 'detached' })
      await write(page, ' today.')
    },
    lines: ['Ebb. Low water again today.'],
  },
  'words go on in the text after a look at their number, the notices or a running timer': {
    act: async page => {
      await page.getByRole('button', { name: /Show text stats/ }).click()
      await page.getByRole('dialog', { name: 'Text Stats' }).waitFor()
      await write(page, ' Low')
      // a blank would press the first button in there
      await page.getByRole('button', { name: /^Notices/ }).click()
      await page.getByRole('dialog', { name: /^Notices/ }).waitFor()
      await write(page, ' water')
      const timer = page.getByRole('button', { name: /^Timer/ })
      await timer.click()
      // End leads to the last entry of the list, whatever durations it offers.
      await page.getByRole('listbox').press('End')
      await button(page, 'Start timer').click()
      await timer.click()
      await button(page, 'Pause').waitFor()
      // The window with "Pause" is open at this moment, so the blank would reach that button if
      // the focus had moved into the window.
      await write(page, ' again.')
      await button(page, 'Pause').click()
    },
    lines: ['Ebb. Low water again.'],
  },
  'Enter closes a small window beside the text, and cuts no paragraph': {
    act: async page => {
      // The caret now stands between "E" and "bb.". An Enter that reached the text would split it
      // into these two paragraphs, and the "x" at the end shows that the caret has not moved:
      // "Exbb.".
      await press(page, 'Home', 'ArrowRight')
      // Each pair holds the button that opens a window and something to press inside it first.
      // With null, Enter follows directly on the opening.
      const controls = [
        [/^Editor zoom/, button(page, '125%')],
        [/^Editor settings/, page.getByText('Dim mode')],
        [/^Notices/, null],
      ] as const
      for (const [name, control] of controls) {
        await page.getByRole('button', { name }).first().click()
        const popup = page.locator('.popup')
        await popup.waitFor()
        await control?.click()
        await press(page, 'Enter')
        // The next round opens another window under the same class, and the strict locator would
        // fail on two of them.
        await popup.waitFor({ state: 'detached' })
      }
      await write(page, 'x')
    },
    lines: ['Exbb.'],
  },
  'words go on in the text after a press on a notice that lies over it': {
    act: async page => {
      await press(page, 'End')
      await deleteRow(page, 'Flood')
      await page.locator('.toast').getByText('Flood').click()
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'a word for the search is not in the text after a look at the number of words': {
    act: async page => {
      await press(page, 'ControlOrMeta+f')
      const search = page.getByPlaceholder('Search...')
      // The shortcut has to have moved the focus into the field first, so that the click on the
      // paragraph really takes it away again.
      await search.and(page.locator(':focus')).waitFor()
      await text(page, 'Ebb').getByRole('paragraph').click()
      await page.getByRole('button', { name: /Show text stats/ }).click()
      await page.getByRole('dialog', { name: 'Text Stats' }).waitFor()
      await search.click()
      await write(page, 'Low')
      // Read once, without polling. The exact value also shows that the field was empty before and
      // that no letter was lost on the way.
      expect(await search.inputValue()).toBe('Low')
    },
    lines: ['Ebb.'],
  },
  'words go behind the selection after the menu of a tab was closed': {
    act: async page => {
      await button(page, 'Open tab Ebb').click({ button: 'right' })
      await page.getByRole('menuitem', { name: 'Move left' }).waitFor()
      await press(page, 'Escape')
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'Enter begins a paragraph behind the selection after a click on the open chapter': {
    act: async page => {
      await row(page, 'Ebb').click()
      // Enter has to act behind the selection: had it replaced the selected words, "Ebb." would be
      // missing from the two expected lines.
      await press(page, 'Enter')
      await write(page, 'Low.')
    },
    lines: ['Ebb.', 'Low.'],
  },
  'words go behind the selection after a chapter was dragged to another place': {
    act: async page => {
      const { x, y } = (await row(page, 'The Marsh').boundingBox())!
      await row(page, 'Ebb').hover()
      await page.mouse.down()
      // Goes to a point 90 pixels right of and 20 below the upper left corner of the row "The
      // Marsh". The eight steps send moves in between, as a hand would, instead of one jump.
      await page.mouse.move(x + 90, y + 20, { steps: 8 })
      // The ghost shows that a drag is under way. Letting go before that would be a plain click on
      // the row.
      await page.locator('.sidebar-drag-ghost').waitFor()
      await page.mouse.up()
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'Space presses "Restore" in the list of deleted items': {
    act: async page => {
      await deleteRow(page, 'Flood')
      await button(page, 'Deleted').click()
      // Focused without a click, so that the row can come back only through the Space that
      // follows.
      await button(page, 'Restore: Flood').focus()
      await press(page, 'Space')
      await row(page, 'Flood').waitFor()
    },
    lines: ['Ebb.'],
  },
  'a letter on a button of the toolbar writes nothing': {
    act: async page => {
      await press(page, 'Alt+F10')
      await page.getByRole('toolbar').locator(':focus').waitFor()
      // The "x" meets a button of the toolbar, Escape leaves the toolbar, and End lets go of the
      // selection. An "x" in the result would mean that the letter had gone through to the text.
      await press(page, 'x', 'Escape', 'End')
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'Ctrl+End leads to the end of the text after a click below the references': {
    act: async page => {
      await press(page, 'End')
      await write(page, ' @Flood')
      await page.getByRole('option', { name: 'Flood' }).first().waitFor()
      // Enter takes the offered chapter, which leaves "Flood" without its "@". Home then moves the
      // caret to the start, so only a working Control+End can bring " Low." behind "Flood".
      await press(page, 'Enter', 'Home')
      await page.locator('.references-pane').click({ position: { x: 5, y: 5 } })
      await press(page, 'Control+End')
      await write(page, ' Low.')
    },
    lines: ['Ebb. Flood Low.'],
  },
  'words go on in the text after others beside it were selected': {
    act: async page => {
      await press(page, 'End')
      await write(page, ' @Flood')
      await page.getByRole('option', { name: 'Flood' }).first().waitFor()
      await press(page, 'Enter')
      const beside = page.locator('.references-pane').getByText('References')
      const { x, y, height } = (await beside.boundingBox())!
      // Selects a few letters of the heading by dragging through the middle of its height, from 1
      // to 40 pixels in.
      await page.mouse.move(x + 1, y + height / 2)
      await page.mouse.down()
      await page.mouse.move(x + 40, y + height / 2, { steps: 4 })
      await page.mouse.up()
      await press(page, 'Shift+ArrowRight')
      // Confirms that the selection lies outside the text before anything is typed. How many
      // letters 40 pixels cover depends on the font, so only the beginning is compared.
      expect(await page.evaluate(() => String(getSelection()))).toMatch(/^Ref/)
      await write(page, ' Low.')
    },
    lines: ['Ebb. Flood Low.'],
  },
  'a click or a double click on the empty page below a short text leads to its end': {
    act: async page => {
      const sheet = page.locator('.editor-scroller')
      const { height } = (await sheet.boundingBox())!
      for (const clicks of ['click', 'dblclick'] as const) {
        // Takes the caret away from the end in each round, so that the click alone can bring it
        // back. The first round leaves "Ebb. After click.", and the second writes behind that.
        await press(page, 'Home')
        // a hand takes its time between the two
        await sheet[clicks]({ position: { x: 5, y: height - 5 }, delay: 60 })
        await write(page, ` After ${clicks}.`)
      }
    },
    lines: ['Ebb. After click. After dblclick.'],
  },
  'Escape closes the question, then the list behind it, and the next words are in the text': {
    act: async page => {
      await press(page, 'End')
      await deleteRow(page, 'Flood')
      await button(page, 'Deleted').click()
      await button(page, 'Delete all').click()
      await page.getByRole('alertdialog').waitFor()
      // The first Escape answers the question, the second closes the list. The focus is awaited
      // before writing, as both have to be gone by then.
      await press(page, 'Escape', 'Escape')
      await text(page, 'Ebb').and(page.locator(':focus')).waitFor()
      await write(page, ' Low.')
    },
    lines: ['Ebb. Low.'],
  },
  'a name with a space leads through the tree, and Enter opens its chapter': {
    act: async page => {
      await row(page, 'Ebb').focus()
      // The small letters match "The Marsh", and the blank counts as part of the name although
      // Space alone picks up a row.
      await write(page, 'the marsh')
      await press(page, 'Enter')
      await text(page, 'The Marsh').waitFor()
      // The caret of the chapter just opened stands at its start, so the words come before "The
      // Marsh.".
      await write(page, 'Wet: ')
    },
    lines: ['Wet: The Marsh.'],
  },
  'Space picks up a row of the tree at once after a letter that finds nothing': {
    act: async page => {
      await row(page, 'Flood').focus()
      // As "x" fits no row, the Space right behind it must not be taken for the next letter of a
      // search.
      await press(page, 'x', 'Space')
      await page.locator('[id^="DndLiveRegion"]').getByText('Flood lifted.').waitFor()
      await press(page, 'Escape')
    },
    lines: ['Ebb.'],
  },
}

const program = shareProgram()

// The title fills %s and is not needed again, hence the underscore.
test.each(Object.entries(cases))('%s', async (_, { act, lines }) => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood', 'The Marsh'])
  await selectParagraph(page)
  await act(page)
  const paragraphs = page.locator('.tiptap p')
  // Compares number, order and wording of the paragraphs in all open texts, and repeats this until
  // they match or the time is up, since the page may lag behind the keys.
  await expect.poll(() => paragraphs.allTextContents()).toEqual(lines)
})

test('what is typed after a chapter was picked up by keyboard is in the text, spaces and line breaks too', async () => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  // The row stays picked up while the focus moves on: no Escape is pressed before the click into
  // the text.
  await row(page, 'Ebb').press('Space')
  await page.locator('[id^="DndLiveRegion"]').getByText('Ebb lifted.').waitFor()
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  // Both blanks and the line break are keys that a picked-up row could take as an order. In the
  // text they make two paragraphs; the blank before "water." is no obstacle below, because
  // Playwright trims white space even in exact matches.
  await write(page, ' Low\n water.')
  await text(page, 'Ebb').getByText('Ebb. Low', { exact: true }).waitFor()
  await text(page, 'Ebb').getByText('water.', { exact: true }).waitFor()
})

test('letters search the rows of a tree that was entered by keyboard, and change no text', async () => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood', 'Fog'])
  await text(page, 'Ebb').waitFor()
  const expectFocusOn = (name: string) => row(page, name).and(page.locator(':focus')).waitFor()
  // Starts on the button before the tree, so that a single Tab enters it at the row of the open
  // chapter.
  await page.getByRole('button', { name: 'More options: Segments' }).focus()
  await press(page, 'Tab')
  await expectFocusOn('Ebb')
  await press(page, 'x')
  await press(page, 'End')
  await expectFocusOn('Fog')
  await press(page, 'Home')
  // "Flood" and "Fog" share their first letter, and only "fl" settles on the former.
  await write(page, 'fl')
  await expectFocusOn('Flood')

  // After a click, unlike after Tab, letters belong to the text. The exact "Low Ebb." also shows
  // that "x" and "fl" have left nothing there.
  await row(page, 'Ebb').click()
  await write(page, 'Low ')
  await text(page, 'Ebb').getByText('Low Ebb.', { exact: true }).waitFor()
})

test('the Tab key leads on from the row of a chapter and its menu', async () => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood'])
  await text(page, 'Ebb').waitFor()
  await row(page, 'Ebb').focus()
  // One Tab for each name, so the order of the list is the order in which the focus has to travel.
  for (const name of ['More actions: Ebb', 'Show or hide concepts']) {
    await press(page, 'Tab')
    await button(page, name).and(page.locator(':focus')).waitFor({ timeout: 5000 })
  }
})

test('the key that shows the chronology in full screen also ends that', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  await button(page, 'Chronology').click()
  const focused = page.locator('button:focus')
  await button(page, 'Open in full screen').focus()
  await press(page, 'Enter')
  // The button must have the focus under its new label, or the second Enter would press nothing.
  await focused.and(page.getByLabel('Exit fullscreen')).waitFor()
  await press(page, 'Enter')
  await focused.and(page.getByLabel('Open in full screen')).waitFor()
})

test('who leaves a dialog that the palette has opened writes on in the text', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  const place = text(page, 'Ebb')
  await place.getByRole('paragraph').click()
  await press(page, 'End')
  await press(page, 'Control+p')
  // The leading ">" turns the palette from chapters to commands, and Enter then runs the entry it
  // offers.
  await page.getByPlaceholder('type > for commands').fill('>calendar system')
  await press(page, 'Enter')
  await page.getByTestId('time-system-editor').locator(':focus').waitFor()
  await press(page, 'Escape')
  // The palette that had the focus before the dialog no longer exists, so the focus has to find
  // its way to the text itself.
  await place.and(page.locator(':focus')).waitFor({ timeout: 5000 })
  await write(page, ' Low water.')
  await place.getByText('Ebb. Low water.', { exact: true }).waitFor()
})

test('keys stay in the palette while it is open, wherever in it the focus is', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  const place = text(page, 'Ebb')
  await place.getByRole('paragraph').click()
  await press(page, 'Control+p')
  const palette = page.getByRole('dialog')
  const field = palette.getByRole('combobox')
  await field.and(page.locator(':focus')).waitFor()
  await clickBottomOf(page, '.command-dialog')
  await write(page, 'zzz')
  expect(await field.inputValue()).toBe('zzz')
  // as a screen reader does it when it reads on from the field
  await palette.locator('.search-menu').focus()
  await write(page, 'x')
  await press(page, 'Escape')
  await place.and(page.locator(':focus')).waitFor()
  // Neither the "zzz" nor the "x" may have reached the text behind the palette.
  expect(await place.getByRole('paragraph').innerText()).toBe('Ebb.')
})

test('who clicks an empty place of the window writes on in the text', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  await button(page, 'Open manuscript view').click()
  await button(page, 'Create manuscript').waitFor()
  const bars = ['.tab-strip', '.status-bar', '.rail', '.document-top-bar']
  const places = [...bars, '.project-scroll', '.manuscript-panel']
  for (const place of places) {
    // Every round leaves one more paragraph, so the last one has to be picked. After the first
    // round the text reads "Ebb." and "After .tab-strip", and the next words go below these.
    await text(page, 'Ebb').getByRole('paragraph').last().click()
    await press(page, 'End')
    await clickBottomOf(page, place)
    await write(page, `\nAfter ${place}`)
    await text(page, 'Ebb').getByText(`After ${place}`, { exact: true }).waitFor()
  }
  await button(page, 'Close manuscript view').click()
})

test('who presses a button of the window, after opening a chapter in the tree, writes on in the text', async () => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood'])
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  const buttons = ['Open manuscript view', 'Expand all folders', 'Show or hide the sidebar']
  for (const name of buttons) {
    await page.getByRole('button', { name, exact: true }).click()
    // The blanks within the sentence would press the button again if it had kept the focus.
    await write(page, `Low, ${name}. `)
    await text(page, 'Flood').getByText(`Low, ${name}. `).waitFor()
  }
  // its own button goes with the panel, and leaves the focus to that of the sidebar
  await page.getByRole('button', { name: 'Show or hide the sidebar' }).click()
  await page.getByRole('button', { name: 'Close manuscript', exact: true }).click()
  await write(page, 'Ebbing fast. ')
  await text(page, 'Flood').getByText('Ebbing fast. ').waitFor()
})

test('what is written after a press on a control beside the text is in the text, and only the keyboard presses it again', async () => {
  const { page } = await openSampleBook('/segments/1')
  const place = text(page, 'Scene 01')
  await place.getByRole('paragraph').last().click()
  await press(page, 'End')
  await button(page, 'Show or hide the inspector').click()
  const threads = page.getByRole('switch', { name: 'Threads' })
  // Each key becomes part of what is written, so a failure names the kind of control. They differ
  // in how they treat a press: parts of a drawing, a switch and its label, a heading, a tab and a
  // plain button.
  const controls = {
    node: button(page, 'Show connections for God 01').locator('rect').first(),
    drawing: page.getByRole('group', { name: 'Graph of connections' }),
    switch: threads,
    label: page.getByText('Threads', { exact: true }),
    section: page.getByRole('heading', { name: 'Connections', exact: true }),
    tab: page.getByRole('tab', { name: 'Voices' }),
    button: button(page, 'Fit'),
  }
  for (const [kind, control] of Object.entries(controls)) {
    // beside the nodes of the drawing
    await control.click({ position: { x: 4, y: 4 } })
    await write(page, ` After\nthe ${kind}`)
    // Each round continues the paragraph of the one before: "the node" becomes "the node After",
    // with "the drawing" below it. Several paragraphs therefore end in "After", and the newest is
    // the last.
    await place
      .getByText(/ After$/)
      .last()
      .waitFor()
    await place.getByText(`the ${kind}`, { exact: true }).waitFor()
  }
  await page.getByRole('tab', { name: 'Details' }).click()
  // Read only now, because the presses on the switch and on its label above have changed it.
  const isOn = await threads.getAttribute('aria-checked')
  await threads.focus()
  // The "x" must leave the focus on the switch, or the Space behind it would go into the text as
  // well.
  await press(page, 'x', 'Space')
  await threads.and(page.locator(`:not([aria-checked=${isOn}])`)).waitFor()
})

/** What has the focus and waits for an answer, beside the text. */
const ASKS =
  ':is(input:not([aria-hidden="true"]), textarea, aside [contenteditable="true"], [role="menu"], [role="menu"] *, .dialog, .dialog *):focus'

test('whatever is pressed beside a text, the next words are in it, unless a field, a menu or a dialog waits for them', async () => {
  const { page } = await openSampleBook('/segments/1')
  const place = text(page, 'Scene 01')
  await button(page, 'Show or hide the inspector').click()
  await page.getByRole('heading', { name: 'Connections', exact: true }).waitFor()
  // Handles keep to the elements found now. A locator would search again after each press and
  // could skip or repeat controls as sections fold.
  const controls = await page
    .locator(':is(aside, .status-bar) :is(button, h3, label)')
    // it covers the panel until it is pressed again
    .filter({ hasNotText: 'Hide sections' })
    .elementHandles()
  const lost: (string | null)[] = []
  // from the last on, since a title folds what is below it
  for (const control of controls.reverse()) {
    // Presses on other controls may have hidden or disabled this one since the list was made.
    if (!(await control.isVisible()) || !(await control.isEnabled())) continue
    await place.getByRole('paragraph').last().click()
    const before = await place.innerText()
    await control.click()
    await write(page, ' x')
    if (await page.locator(ASKS).count()) await press(page, 'Escape', 'Escape')
    else if ((await place.innerText()).length !== before.length + 2)
      lost.push(await control.evaluate(node => (node as Element).ariaLabel ?? node.textContent))
  }
  expect(lost).toEqual([])
})

test('what is written after a relationship was renamed and taken off, and a portrait, is in the text', async () => {
  const { page } = await openSampleBook('/concepts/2')
  const god = text(page, 'God 02')
  await god.getByRole('paragraph').last().click()
  await press(page, 'ControlOrMeta+End')
  const relationship = page.getByRole('button', { name: /^Delete relationship with/ })
  const portrait = button(page, 'Remove this image')
  await page.getByTitle('Click to edit this relationship type').first().click()
  await page.getByLabel('Type name').and(page.locator(':focus')).waitFor()
  await write(page, 'Serves\n')
  await page.getByRole('dialog').first().waitFor({ state: 'detached' })
  await write(page, ' He served.')
  await relationship.click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  // it may still be open when its row has gone
  await page.getByRole('alertdialog').first().waitFor({ state: 'detached' })
  // The next words are typed only when the pressed button has left the page, as that is when the
  // focus could get lost. The portrait below is treated the same way.
  await relationship.waitFor({ state: 'detached' })
  await write(page, ' He was old.')
  await portrait.click()
  await portrait.waitFor({ state: 'detached' })
  await write(page, ' And poor.')
  await god.getByText(/ He served\. He was old\. And poor\.$/).waitFor()
})

test('who moves a tab, or opens it beside the text, by its menu writes on in the text', async () => {
  const { page } = await openBookIn(program(), ['Ebb', 'Flood'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  const choose = async (tab: string, item: string) => {
    // The same chapter can have a tab in both panes; the last one in the document is taken.
    const header = page.getByRole('button', { name: `Open tab ${tab}` }).last()
    await header.click({ button: 'right' })
    await page.getByRole('menuitem', { name: item }).click()
  }
  await press(page, 'Control+t')
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  await choose('Flood', 'Move left')
  await write(page, ' High')
  await text(page, 'Flood').getByText(' High').waitFor()
  await choose('Ebb', 'Open on the right')
  await write(page, ' Low')
  // where it was left, in the other pane
  await text(page, 'Ebb').getByText('Ebb. Low').waitFor()
  await write(page, '\nNobody')
  await choose('Ebb', 'Open on the left')
  await write(page, ' came')
  await text(page, 'Ebb').first().getByText('Nobody came').waitFor()
  // also if that pane has shown it before
  await row(page, 'Flood').click()
  await text(page, 'Flood').waitFor()
  // The caret leaves the second paragraph, where the left pane had it before. " again" must
  // therefore follow " tide" here, and not the place that pane last showed.
  await text(page, 'Ebb').getByText('Ebb. Low').click()
  await press(page, 'End')
  await write(page, ' tide')
  await choose('Ebb', 'Open on the left')
  await write(page, ' again')
  await text(page, 'Ebb').first().getByText('Ebb. Low tide again').waitFor()
})

test('a size typed into the list of sizes takes no selected words away', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  // A double click near the start selects the word "Ebb" without its full stop. A "24" that went
  // into the text would replace it, while "Flood" typed later should, which gives "Flood.".
  await text(page, 'Ebb')
    .getByRole('paragraph')
    .dblclick({ position: { x: 5, y: 10 } })
  await page.getByRole('button', { name: /^Font size/ }).click()
  await page.getByRole('button', { name: '24', exact: true }).waitFor()
  await write(page, '24')
  await press(page, 'Escape')
  await write(page, 'Flood')
  await text(page, 'Ebb').getByText('Flood.', { exact: true }).waitFor()
})

test('who leaves words with End after giving them a size writes behind them', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  await text(page, 'Ebb')
    .getByRole('paragraph')
    .dblclick({ position: { x: 5, y: 10 } })
  await page.getByRole('button', { name: /^Font size/ }).click()
  await page.getByRole('button', { name: '24', exact: true }).click()
  // End has to let go of the word that was given its size, or " Flood." would take its place.
  await press(page, 'End')
  await write(page, ' Flood.')
  await text(page, 'Ebb').getByText('Ebb. Flood.').waitFor()
})

test('who presses a button beside the text and leads the caret elsewhere writes there', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  const inspector = page.getByRole('button', { name: 'Show or hide the inspector' })
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'Home')
  await inspector.click()
  // The caret stood at the start when the button was pressed. If it were put back there, the line
  // break and "Low." would land before "Ebb.".
  await press(page, 'Control+End')
  await write(page, '\nLow.')
  await text(page, 'Ebb').getByText('Low.', { exact: true }).waitFor()
  await inspector.click()
  await press(page, 'Home')
  await write(page, 'Too ')
  await text(page, 'Ebb').getByText('Too Low.', { exact: true }).waitFor()
})

test('who presses a button until it has nothing left to do writes on in the text', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await press(page, 'End')
  await write(page, ' Low.')
  await page.getByRole('button', { name: 'Undo' }).click()
  await page.getByRole('button', { name: 'Redo' }).click()
  // These words have to follow " Low.", so Redo must bring back the caret's place along with the
  // text.
  await write(page, ' Lower.')
  await text(page, 'Ebb').getByText('Ebb. Low. Lower.').waitFor()
})

test('who leaves a menu of the text with Escape writes on in it at once, though the tree had the focus before', async () => {
  const { page } = await openBookIn(program(), ['Ebb'])
  await text(page, 'Ebb').waitFor()
  await row(page, 'Ebb').focus()
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menuitem', { name: 'New branch' }).waitFor()
  await press(page, 'Escape')
  // If Escape gave the focus back to the tree, these letters would search its rows. The caret has
  // not been moved since the opening, so they come before "Ebb.".
  await write(page, 'Low ')
  await text(page, 'Ebb').getByText('Low Ebb.').waitFor()
})
