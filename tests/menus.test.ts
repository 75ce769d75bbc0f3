/*
 * Exercises the menus, toolbars, forms and drags of the text editor and checks that the writer can
 * go on typing in the right place afterwards. One program and one project serve most of the tests;
 * `openChapter` gives each a fresh chapter in them and returns ways to read it, `lines` from the
 * page and `stored` from the saved segment. Since the program is shared, a test that changes a
 * setting or holds the program up has to undo that. `typeBeforeAnyAnswer` types while the program
 * is paused, which shows where words land before a result is stored.
 */
import { fileURLToPath } from 'node:url'
import type { RichContentNode } from '@shared/content/rich-content'
import { paragraph } from '@shared/content/testing/documents'
import type { Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { beforeAll, describe, expect, test } from 'vitest'
import { press, write } from './lib/keyboard'
import { openBook, PATIENTLY } from './lib/open-book'
import { openDialog } from './lib/popups'
import { openSampleSegment } from './lib/sample-project'
import { dropFiles } from './lib/settings'
import { shareProgram } from './lib/start-program'

const program = shareProgram()

const node = (type: string, ...content: RichContentNode[]): RichContentNode => ({ type, content })
const words = (text: string): RichContentNode => ({ type: 'text', text })
const linked = (text: string, href: string): RichContentNode => ({
  ...words(text),
  marks: [{ type: 'link', attrs: { href } }],
})
/**
 * One row with one cell, so the table appears in `lines` as the single entry "Cell".
 */
const table = node('table', node('tableRow', node('tableCell', paragraph('Cell'))))

/**
 * The picture is embedded in the document as a data URL and not kept by the project, which is the
 * state that the saving tests start from.
 */
const PIXEL =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

let projectId: number
/**
 * Counts the chapters over the whole run, which keeps their names apart in the shared project.
 */
let chapters = 0

// Must run before `openChapter`, which needs the project number for its import.
beforeAll(async () => {
  const book = await openSampleSegment(program())
  projectId = book.projectId
  await book.page.locator('.tiptap').waitFor()
})

/** Opens a new chapter of these blocks. Notices of the test before would lie over its toolbar. */
async function openChapter(...content: RichContentNode[]) {
  const page = await program().mainPage()
  await page
    .locator('.toast')
    .getByRole('button', { name: 'Close', includeHidden: true })
    .evaluateAll(buttons => {
      // Clicked from within the page, so that hidden buttons work too and no notice at all is fine
      // as well.
      for (const button of buttons as HTMLElement[]) button.click()
    })
  chapters += 1
  const name = `Chapter ${chapters}`
  const chapter = { projectId, name, description: { type: 'doc', content } as const }
  // The chapter is written through the interface of the program and then opened by its name as a
  // user would do it.
  const { id } = await page.evaluate(chapter => window.api.importSegment(chapter), chapter)
  await page.keyboard.press('Control+p')
  await page.getByRole('dialog').getByRole('combobox').fill(name)
  // The name may be just a part of an option's text, so several options can fit. The text box
  // below is matched exactly, and another chapter would not pass there.
  await page.getByRole('option', { name }).first().click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  const text = page.getByRole('textbox', { name, exact: true })
  await text.waitFor()
  // The handles have their own layer. Waiting for it here lets the tests hover a block straight
  // away.
  await page.locator('.block-handle-layer').waitFor({ state: 'attached' })
  // Reads what was saved, not what is shown. Saving follows the typing with a delay, so callers
  // poll it.
  const stored = () =>
    page.evaluate(async id => JSON.stringify((await window.api.getSegmentById(id)).description), id)
  // Takes the direct children of the text. The title is the first of them, which is why expected
  // lists begin with `name`.
  const lines = () => text.locator(':scope > *').allTextContents()
  return { page, text, name, lines, stored, keyboard: page.keyboard }
}

const focusIsOn = (element: Locator) =>
  expect.poll(() => element.evaluate(it => it === document.activeElement), PATIENTLY).toBe(true)

/** Types into a field, and goes on as an input method does, which sends no keys. */
async function typeBeforeAnyAnswer({ keyboard }: Page, keys: string, words: string, last?: string) {
  // While the program is paused, the keys and words are sent without waiting for the result of
  // what the keys started.
  program().pause()
  try {
    await keyboard.type(keys)
    await keyboard.insertText(words)
    if (last) await keyboard.press(last)
  } finally {
    // Resumed even when typing fails, as the following tests use the same program.
    program().resume()
  }
}

const grip = (page: Page) => page.getByRole('button', { name: 'Click for options, drag to move' })

describe('the handle of a block', () => {
  test('carries a whole table, and never above the title', async () => {
    const { page, text, name, lines, stored } = await openChapter(paragraph('One'), table)
    // The grip belongs to the block under the pointer, so each drag starts with a hover over that
    // block.
    await text.getByText('Cell').hover()
    await grip(page).dragTo(text.getByRole('heading'), { targetPosition: { x: 4, y: 4 } })
    // The drop was aimed at the top of the title, yet the table comes to stand directly below it.
    await expect.poll(lines).toEqual([name, 'Cell', 'One'])

    await text.getByText('Cell').hover()
    // The target point lies low in the paragraph, which puts the table behind it and not before
    // it.
    await grip(page).dragTo(text.getByText('One'), { targetPosition: { x: 200, y: 20 } })
    await expect.poll(lines).toEqual([name, 'One', 'Cell'])
    await expect.poll(stored, PATIENTLY).toMatch(/One.*Cell/)
  })

  test('lets the writer go on in their place, and replaces nothing, whatever it was used for', async () => {
    const { page, text, name, lines, keyboard } = await openChapter(
      paragraph('One'),
      paragraph('Two'),
    )
    await text.getByText('Two').click()
    await keyboard.press('End')
    await text.getByText('One').hover()
    await grip(page).click()
    await page.getByRole('menuitem', { name: 'Copy to clipboard' }).click()
    // The menu was used on "One" while the caret stood at the end of "Two", and that is where the
    // words have to go.
    await keyboard.type(' three')
    await expect.poll(lines).toEqual([name, 'One', 'Two three'])

    await text.getByText('One').hover()
    await grip(page).dragTo(text.getByText('Two'), { targetPosition: { x: 200, y: 20 } })
    await expect.poll(lines).toEqual([name, 'Two three', 'One'])
    // After the drag the caret is in the block that was moved, at its end. Were the block still
    // selected, these words would replace it.
    await keyboard.type(' more')
    await expect.poll(lines).toEqual([name, 'Two three', 'One more'])
    await keyboard.press('ControlOrMeta+z')
    // One undo takes back the typing alone; the move before it is a step of its own.
    await expect.poll(lines).toEqual([name, 'Two three', 'One'])

    await text.getByText('Two three').hover()
    await grip(page).click()
    await page.getByRole('menuitem', { name: 'Delete' }).click()
    await keyboard.type(' left')
    // With its block deleted, the caret passes to the end of the one that remains.
    await expect.poll(lines).toEqual([name, 'One left'])
  })

  test('shows on a zoomed page, too, where the block will stand', async () => {
    const { page, text, name, lines, keyboard } = await openChapter(
      paragraph('One'),
      paragraph('Two'),
      paragraph('Three'),
    )
    const zoom = async (from: string, to: string) => {
      await page.getByRole('button', { name: from }).click()
      await page.getByRole('button', { name: to, exact: true }).click()
      await keyboard.press('Escape')
    }
    await zoom('100%', '150%')
    await text.getByText('Three').hover()
    await grip(page).hover()
    // The drag is done by hand because the marker must be measured before the button is released.
    // The move in steps sends several events on the way.
    await page.mouse.down()
    const goal = (await text.getByText('Two').boundingBox())!
    await page.mouse.move(goal.x + 4, goal.y + 3, { steps: 8 })
    const marker = (await page.locator('.prosemirror-dropcursor-block').boundingBox())!
    await page.mouse.up()
    // With zero digits, `toBeCloseTo` allows a difference of less than half a pixel.
    expect(marker.x).toBeCloseTo(goal.x, 0)
    expect(marker.width).toBeCloseTo(goal.width, 0)
    // The marker must be nearer to the upper edge than half the height: for a paragraph 40 pixels
    // high, less than 20 away from it.
    expect(Math.abs(marker.y - goal.y)).toBeLessThan(goal.height / 2)
    await expect.poll(lines).toEqual([name, 'One', 'Three', 'Two'])
    // The zoom would otherwise still be set for the tests that follow in the same program.
    await zoom('150%', 'Back to 100%')
  })

  test('is not needed by the keyboard, which has all of it in the menu', async () => {
    const { page, text, name, lines, keyboard } = await openChapter(paragraph('One'), table)
    await text.getByText('Cell').click()
    await page.getByRole('toolbar', { name: 'Table' }).waitFor()
    await keyboard.press('Alt+Enter')
    const menu = page.getByRole('menu', { name: 'Block options' })
    // The menu entry is used with Enter and no pointer, and the table moves above "One" just as by
    // a drag.
    await menu.getByRole('menuitem', { name: 'Move up' }).press('Enter')
    await expect.poll(lines).toEqual([name, 'Cell', 'One'])

    // a toolbar that was sent away comes when it is asked for
    await focusIsOn(text)
    await page.getByRole('menu').first().waitFor({ state: 'detached' })
    await page.getByRole('toolbar', { name: 'Table' }).waitFor()
    // Escape sends the toolbar away, although the caret stays in the table; Alt+F10 brings it back
    // with the focus on its first button.
    await keyboard.press('Escape')
    await page.getByRole('toolbar', { name: 'Table' }).waitFor({ state: 'detached' })
    await keyboard.press('Alt+F10')
    await focusIsOn(page.getByRole('button', { name: 'Add column before' }))

    // and a second time
    await keyboard.press('Enter')
    // Using the button gives the focus back to the text, so the same shortcut can be pressed
    // again.
    await focusIsOn(text)
    await keyboard.press('Alt+F10')
    await focusIsOn(page.getByRole('button', { name: 'Add column before' }))

    // Tab leads back as Escape does
    await keyboard.press('Tab')
    await focusIsOn(text)

    // or with the next click into the table
    await keyboard.press('Escape')
    await page.getByRole('toolbar', { name: 'Table' }).waitFor({ state: 'detached' })
    await text.getByText('Cell').click()
    await page.getByRole('toolbar', { name: 'Table' }).waitFor()
  })
})

test('the plus beside a written paragraph opens the menu of commands, and a list can be quoted from an item', async () => {
  const { page, text, name, lines, keyboard } = await openChapter(
    paragraph('The bell rang.'),
    node('bulletList', node('listItem', paragraph('Bring a lamp.'))),
  )
  await text.getByText('The bell rang.').hover()
  await page.getByRole('button', { name: 'Insert block' }).click()
  await page.getByRole('option', { name: /^Heading 2/ }).waitFor()
  // Typed without a slash, since the plus has already opened the menu. The pause between the keys
  // lets the menu follow.
  await keyboard.type('heading 2', { delay: 60 })
  await keyboard.press('Enter')
  await keyboard.type('Dusk', { delay: 60 })
  // The heading comes directly below the hovered paragraph and above the list, and none of the
  // letters used for the search stay in it.
  await expect.poll(lines).toEqual([name, 'The bell rang.', 'Dusk', 'Bring a lamp.'])
  expect(await text.getByRole('heading', { level: 2 }).textContent()).toBe('Dusk')

  await text.getByText('Bring a lamp.').click()
  await keyboard.press('End')
  await keyboard.type(' /quote', { delay: 60 })
  await keyboard.press('Enter')
  // The quotation must hold the list item with its list, not just the paragraph inside the item.
  await text.locator('blockquote li').getByText('Bring a lamp.').waitFor()
})

test('links to a mail address and to a file can be removed, and the first one followed', async () => {
  const { page, text, stored, keyboard } = await openChapter(
    node('paragraph', words('Ask '), linked('Ida', 'mailto:ida@tides.invalid'), words(' or')),
    node('paragraph', words('see '), linked('Mara', 'Mara.md'), words(' there')),
  )
  // The mail address is shown without its "mailto:" and can be followed; the file name is shown as
  // it is and has no button for that.
  for (const [name, address, isFollowed] of [
    ['Ida', 'ida@tides.invalid', true],
    ['Mara', 'Mara.md', false],
  ] as const) {
    await text.getByText(name).click()
    await keyboard.press('Alt+Enter')
    const card = page.getByRole('dialog', { name })
    await card.getByText(address).waitFor()
    expect(await card.getByRole('button', { name: 'Go to' }).count()).toBe(isFollowed ? 1 : 0)
    await card.getByRole('button', { name: 'Remove' }).click()
    await card.waitFor({ state: 'detached' })
  }
  // In the stored document "link" in quotation marks is the type of the mark, so its absence means
  // that both links are gone.
  await expect.poll(stored, PATIENTLY).not.toContain('"link"')
  // Removing a link takes the mark away and leaves the words, with the spaces around them.
  expect(await text.getByRole('paragraph').allTextContents()).toEqual([
    'Ask Ida or',
    'see Mara there',
  ])
})

test('a link to the web is changed between two keys, everywhere and without a conflict', async () => {
  const old = 'https://tides.invalid/'
  // Both links have the same address, and only the second is edited, which shows that the first is
  // changed with it.
  const { page, text, stored, keyboard } = await openChapter(
    node('paragraph', linked('Tides', old)),
    node('paragraph', words('See '), linked('them', old), words(' again')),
  )
  await text.locator('p').last().click()
  // Typed right before the link is edited, so the text may still have changes to save when the new
  // address is stored.
  await keyboard.type(', before')
  await text.getByText('them').click()
  await keyboard.press('Alt+Enter')
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  const address = page.getByRole('textbox', { name: /example\.com/ })
  await address.fill('https://moon.invalid/')
  // neither does a pointer that strays take the form away
  await text.getByText('Tides').hover()
  await page.mouse.move(0, 0)
  await address.press('Enter')
  // Keys pressed before the focus is back would go to the form instead of the text.
  await page.waitForFunction(() => document.activeElement?.matches('.tiptap'))
  await keyboard.press('End')
  await keyboard.type(' and after')

  await expect.poll(stored, PATIENTLY).toContain('again, before and after')
  // Each match runs from "https:" up to the closing quotation mark, so the result lists all such
  // addresses in order: twice the new one, never the old.
  expect((await stored()).match(/https:[^"]+/g)).toEqual(Array(2).fill('https://moon.invalid/'))
})

// The flag tells whether the new address appears among the external links of the project: the one
// with "https" does, the one with "http" does not.
test.each([
  ['http://star.invalid/', false],
  ['https://star.invalid/', true],
])(
  'a link that the project does not list can be changed to %s, and what is typed meanwhile is in the text',
  async (address, isListed) => {
    const { page, text, stored, keyboard } = await openChapter(
      node('paragraph', words('See '), linked('them', 'http://tides.invalid/')),
    )
    await text.getByText('them').click()
    await keyboard.press('Alt+Enter')
    await page.getByRole('button', { name: 'Edit', exact: true }).click()
    const field = page.getByRole('textbox', { name: /example\.com/ })
    await field.fill(address)
    // The line break submits the form, and the exclamation mark arrives before the program can
    // answer.
    await typeBeforeAnyAnswer(page, '\n', '!')
    await expect.poll(stored, PATIENTLY).toContain(address)
    // The mark may stand before, in or behind the word, as in "See them!"; it just must not be
    // lost.
    await expect.poll(() => text.getByRole('paragraph').textContent()).toMatch(/See \w*!\w*/)
    const links = await page.evaluate(() => window.api.getProjectExternalLinks(1))
    expect(links.some(({ url }) => url === address)).toBe(isListed)
  },
)

test('a pasted picture is resized and kept by the keyboard, and one undo takes a resizing back', async () => {
  const picture = { type: 'image', attrs: { src: PIXEL, width: '50%', alignment: 'left' } }
  const { page, text, stored, keyboard } = await openChapter(picture, paragraph('Beside it'))
  const widthOf = (element: Locator) => element.evaluate(it => it.clientWidth)
  const width = () => widthOf(text.locator('img'))
  const half = await width()
  // At a width of 50%, twice the picture equals the width of a paragraph, with less than two
  // pixels left for rounding.
  expect(Math.abs(2 * half - (await widthOf(text.locator('p'))))).toBeLessThan(2)

  await text.locator('img').click()
  await page.getByRole('slider').waitFor()
  await keyboard.press('Tab')
  for (const key of ['ArrowLeft', 'ArrowLeft', 'Escape']) await keyboard.press(key)
  // Each arrow press takes ten pixels off. A picture of 300 pixels goes to 280 after both, and
  // Escape keeps that width.
  await expect.poll(width).toBe(half - 20)
  await keyboard.press('Control+z')
  // A single undo has to cover both presses, not just the last one.
  await expect.poll(width).toBe(half)

  await keyboard.press('Tab')
  await keyboard.press('Tab')
  await page.getByRole('button', { name: 'Save it' }).focus()
  // The line break presses the button that saves the picture, and the word is sent while the
  // storing is still held up.
  await typeBeforeAnyAnswer(page, '\n', 'Below')
  await expect.poll(stored, PATIENTLY).toContain('uploaded-image:')
  await focusIsOn(text)
  await keyboard.type(' it')
  // The typed words got a paragraph of their own between the picture and "Beside it", and typing
  // went on there after the storing.
  expect(await text.locator('p').allTextContents()).toEqual(['Below it', 'Beside it'])

  // its toolbar goes with the selection, also while the pointer rests on a button
  await text.locator('img').click()
  await page.getByRole('button', { name: 'Delete image' }).hover()
  await page.getByText('Delete image', { exact: true }).waitFor()
  await keyboard.press('ArrowDown')
  await page.getByRole('button', { name: 'Delete image' }).waitFor({ state: 'detached' })
})

test('words stand beside a picture where they have room, and else below it', async () => {
  const background = 'red'
  // This picture has no `width` attribute below, so its own 600 pixels decide how much room is
  // left.
  const plate = sharp({ create: { width: 600, height: 60, channels: 3, background } }).png()
  const plateUrl = `data:image/png;base64,${(await plate.toBuffer()).toString('base64')}`
  const pictures = [
    { src: PIXEL, width: '50%' },
    { src: PIXEL, width: '85%' },
    { src: plateUrl },
  ].flatMap(picture => [
    { type: 'image', attrs: { ...picture, alignment: 'left' } },
    paragraph('Ebb'),
  ])
  const { text } = await openChapter(...pictures)
  // The words are measured and not the paragraph, whose box can reach behind a picture that floats
  // at the left. Words that start further right than their box are standing beside it.
  const areBeside = () =>
    text.locator('p').evaluateAll(lines =>
      lines.map(line => {
        const words = document.createRange()
        words.selectNodeContents(line)
        return words.getBoundingClientRect().left > line.getBoundingClientRect().left
      }),
    )
  // Half the width leaves room for the word; 85% and the wide plate do not.
  await expect.poll(areBeside).toEqual([true, false, false])
})

test('a picture that is dropped onto words goes beside their paragraph, and once when it came from a text', async () => {
  const { page, text, name, lines, keyboard } = await openChapter(paragraph('One two'))
  const devtools = await program().devtools(page)
  const banner = '../resources/template-banners/clouds/cloud-light.webp'
  // the browser adds such a file to each picture that is dragged out of a page
  const files = [fileURLToPath(new URL(banner, import.meta.url))]
  // Sends the three events of a drag from outside the page. The files go along with every drop,
  // even when no items are given.
  const drop = async (...items: { mimeType: string; data: string }[]) => {
    const { x, y } = (await text.getByText('One two').boundingBox())!
    const data = { items, files, dragOperationsMask: 1 }
    for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
      await devtools.send('Input.dispatchDragEvent', { type, x: x + 20, y: y + 8, data })
  }
  // `data-pm-slice` is the mark that ProseMirror puts on content copied from an editor, so this
  // stands for a picture dragged out of a text.
  const moved = `<img data-pm-slice="0 0 []" src="${PIXEL}" alt="Moved">`
  await drop({ mimeType: 'text/html', data: moved })
  await text.getByAltText('Moved').waitFor()
  // Without items the file is all there is, and now it has to be inserted.
  await drop()
  await text.getByAltText('cloud-light').waitFor()
  // Two empty entries are the two pictures, which have no text. A third would mean that the first
  // drop had also inserted its file.
  expect(await lines()).toEqual([name, '', '', 'One two'])

  // whoever asks what its sign means writes on
  await text
    .getByRole('button', { name: /^Image is not saved/ })
    .last()
    .click()
  await keyboard.type('Zero ')
  // The caret was put at the start of the paragraph beside the picture, so the word comes before
  // "One".
  await text.getByText('Zero One two').waitFor()
})

test('a document that is dropped on a text, or pasted, is not lost in silence: a notice leads to the import', async () => {
  const { page, text, name, lines } = await openChapter(paragraph('One two'))
  const { x, y } = (await text.getByText('One two').boundingBox())!
  // The dropped document is this test's own source file, which exists wherever the test runs.
  await dropFiles(program(), page, { x: x + 20, y: y + 8 }, [fileURLToPath(import.meta.url)])
  const notice = page.locator('.toast', { hasText: 'A file can’t be added here' })
  await notice.waitFor()
  expect(await lines()).toEqual([name, 'One two'])
  await notice.getByRole('button', { name: 'Close', includeHidden: true }).click()
  await notice.waitFor({ state: 'detached' })
  // Builds the paste event by hand. It must bubble, since it is sent to a paragraph inside the
  // editor. The content stays the same, so the name alone tells the files apart.
  const paste = (name: string) =>
    text.evaluate((element, name) => {
      const clipboardData = new DataTransfer()
      clipboardData.items.add(new File(['Rain'], name))
      const paste = { clipboardData, bubbles: true, cancelable: true }
      element.querySelector('p')!.dispatchEvent(new ClipboardEvent('paste', paste))
    }, name)
  await paste('IMG_2041.HEIC')
  await page.getByText('Only PNG, JPEG, WebP, GIF and TIFF pictures can be used.').first().waitFor()
  // A picture in a format that can't be used gets its own message, not the one that leads to the
  // import.
  expect(await notice.count()).toBe(0)
  await paste('rain.docx')
  await notice.getByText('Open settings').click()
  await page.getByText('Drop Word, Markdown or text files here').waitFor()
})

test('code is offered no formats, and nothing that would take its words out', async () => {
  const { page, text } = await openChapter(node('codeBlock', words('sudo')), paragraph('Home'))
  // Selects the word and returns whether bold and making a concept are possible, in this order.
  // The menu is closed again so that the next call can select another word.
  const state = async (word: string) => {
    await text.getByText(word).dblclick()
    const bold = page.getByRole('button', { name: 'Bold', exact: true })
    const isBold = await bold.isEnabled()
    await page.getByRole('button', { name: 'Create', exact: true }).click()
    const concept = page.getByRole('menuitem', { name: 'Create concept from selection' })
    const isConcept = await concept.isEnabled()
    await page.keyboard.press('Escape')
    return [isBold, isConcept]
  }
  expect([await state('sudo'), await state('Home')]).toEqual([
    [false, false],
    [true, true],
  ])
})

test('a concept can be made of the words of a cell after three clicks', async () => {
  const { page, text } = await openChapter(table)
  await text.getByText('Cell').click({ clickCount: 3 })
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Create concept from selection' }).click()
  // Three clicks can select more than the words of the cell; the form must still offer just "Cell"
  // as the name.
  await expect.poll(() => page.getByLabel('Concept name').inputValue()).toBe('Cell')
  await page.keyboard.press('Escape')
})

test('words that are linked to a chapter stay as they are, and a form gives back what was typed when others are chosen', async () => {
  // Opened first so that there is a chapter to link to. The second call then shows the chapter in
  // which the words are selected.
  const { name } = await openChapter(paragraph('Target'))
  const { page, text, stored, keyboard } = await openChapter(paragraph('Away'), paragraph('Home'))
  const begin = async (entry: string) => {
    await text.getByText('Home').dblclick()
    await page.getByRole('button', { name: 'Create', exact: true }).click()
    await page.getByRole('menuitem', { name: entry }).click()
  }
  await begin('Create concept from selection')
  await focusIsOn(page.getByLabel('Concept name'))
  await page.getByLabel('Concept name').fill('The old quay')
  // Selecting other words closes the form, and the name typed in it must come back in a notice
  // instead of being lost.
  await text.getByText('Away').dblclick()
  await page.getByLabel('Concept name').waitFor({ state: 'detached' })
  await page.locator('.toast', { hasText: 'The old quay' }).waitFor()

  await begin('Create external link')
  await page.getByPlaceholder('Optional research note').fill('See page nine')
  await text.getByText('Away').dblclick()
  await page.locator('.toast', { hasText: 'See page nine' }).getByText('Copy').waitFor()

  await begin('Create Link')
  await page.getByRole('combobox').fill(name)
  await page.getByRole('option', { name }).first().waitFor()
  await keyboard.press('Enter')
  await text.getByRole('link', { name: 'Home' }).waitFor()
  // The linked words keep their own text and don't take the name of the chapter, which appears
  // just in the address.
  await expect.poll(stored, PATIENTLY).toContain('"text":"Home"')
  await expect.poll(stored, PATIENTLY).toContain('"href":"/segments/')
})

test('the fixed toolbar makes a concept of selected words, too', async () => {
  const { page, text, keyboard } = await openChapter(paragraph('Home'))
  // Switches the setting over, so the second call at the end puts it back for the other tests.
  const switchToolbar = async () => {
    await page.getByRole('button', { name: 'Editor settings' }).click()
    await page.getByText('Fixed editor toolbar', { exact: true }).click()
    await keyboard.press('Escape')
  }
  await switchToolbar()
  await text.getByText('Home').dblclick()
  await page.locator('.editor-fixed-toolbar').getByRole('button', { name: 'Create' }).click()
  await page.getByRole('menuitem', { name: 'Create concept from selection' }).click()
  await focusIsOn(page.getByLabel('Concept name'))
  await keyboard.press('Escape')
  await switchToolbar()
})

test.each([
  ['Create block', 'Name', 'Refrain\n'],
  ['Create external link', 'https', 'https://example.org\n'],
  ['Create concept from selection', 'Search type', '\n'],
])('%s: what is typed while it is stored stands behind the words', async (entry, field, keys) => {
  // The word already carries the anchor of a note, which has to survive whatever is made of the
  // word.
  const home = { ...words('Home'), marks: [{ type: 'noteAnchor', attrs: { noteId: 1 } }] }
  const { page, text, stored, keyboard } = await openChapter(node('paragraph', home))
  await text.getByText('Home').dblclick()
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: entry }).click()
  // A concept is made in two steps: Enter accepts the name, and then comes the field for the type.
  if (field === 'Search type') await page.getByLabel('Concept name').press('Enter')
  await focusIsOn(page.getByPlaceholder(field))
  // The keys finish the form, and the words follow before the result is stored. They belong behind
  // "Home" and neither in the form nor in its place.
  await typeBeforeAnyAnswer(page, keys, ' is')
  await text.getByText('Home is').waitFor()
  await focusIsOn(text)
  await keyboard.type(' far')
  await expect.poll(() => text.getByRole('paragraph').textContent()).toBe('Home is far')
  await expect.poll(stored, PATIENTLY).toMatch(/noteAnchor.* is far/)
  // The new link ends with the selected word and must not grow over what is typed behind it.
  expect(await text.getByRole('link').allTextContents()).not.toContain('Home is far')
  // The address was stored, so no notice may offer it back as if the form had been abandoned.
  expect(await page.locator('.toast', { hasText: 'example.org' }).allInnerTexts()).toEqual([])
})

test.each([
  ['@Ida', 'Create concept', 'Search type', '\n', 'Home Ida is'],
  ['/external', 'External link', 'https', 'https://example.org\n', 'Home Map is'],
])(
  '%s: what is typed while it is stored stands behind it',
  async (command, name, field, keys, line) => {
    const { page, text, keyboard } = await openChapter(paragraph('Home '))
    await text.locator('p').click()
    await keyboard.press('End')
    await keyboard.type(command)
    await page.getByRole('option', { name }).click()
    if (field === 'https') await page.getByPlaceholder('Link title').fill('Map')
    // Filling in the title moved the focus, and the keys below go to whatever has it.
    await page.getByPlaceholder(field).focus()
    await typeBeforeAnyAnswer(page, keys, ' is')
    await expect.poll(() => text.getByRole('paragraph').textContent(), PATIENTLY).toBe(line)
    await focusIsOn(text)
  },
)

test('a sentence typed on after the name of a new concept can be copied after Escape', async () => {
  const { page, text, keyboard } = await openChapter(paragraph('Home'))
  await text.getByText('Home').dblclick()
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Create concept from selection' }).click()
  await page.getByLabel('Concept name').press('Enter')
  await focusIsOn(page.getByPlaceholder('Search type'))
  await keyboard.type('was near')
  // The words landed in the search for a type, where nothing matches them, so Escape must not
  // throw them away.
  await page.getByText('No matching types').waitFor()
  await keyboard.press('Escape')
  const notice = page.locator('.toast', { hasText: 'was near' })
  await notice.getByText('Copy', { exact: true }).waitFor()

  // whoever comes with the keys and closes it goes on from where they were
  await notice.getByLabel('Close').focus()
  await keyboard.press('Enter')
  await notice.waitFor({ state: 'detached' })
  // The body does not match `:focus`, so a count of one means that the focus went to an element
  // and was not lost with the notice.
  await expect.poll(() => page.locator(':focus').count()).toBe(1)
})

test('a picture that is inserted is not replaced by the next word', async () => {
  const { page, text, keyboard } = await openChapter(paragraph('One'))
  await text.locator('p').click()
  await keyboard.press('Enter')
  await keyboard.type('/image')
  await page.getByRole('option', { name: 'Image' }).click()
  await page.locator('.image-tile').first().press('ArrowRight')
  await keyboard.press('Space')
  await page.getByRole('button', { name: 'Confirm' }).press('Enter')
  await focusIsOn(text)
  await keyboard.type('Two')
  // The paragraph must follow the picture directly. Were the picture still selected after the
  // insertion, the typed word would replace it.
  await text.locator('.node-image + p', { hasText: 'Two' }).waitFor()

  // nor by a word of an input method, which would otherwise go above it
  await text.locator('img').click()
  const devtools = await program().devtools(page)
  const composed = { text: 'とう', selectionStart: 2, selectionEnd: 2 }
  await devtools.send('Input.imeSetComposition', composed)
  await devtools.send('Input.insertText', { text: '東京' })
  await text.locator('.node-image + p', { hasText: /^東京$/ }).waitFor()
})

// Each row names the edge of the view to scroll to, how far the line is then moved from it, and
// the size of the letters. Both edges matter, since the toolbar may lie above or below the word.
test.each([
  ['start', 0, '16px'],
  ['start', 35, '16px'],
  ['start', 0, '60px'],
  ['end', 0, '16px'],
] as const)(
  'a double click near the %s of the page, %i px from it, selects its word of %s, and the toolbar lies neither on that nor off the page',
  async (block, distance, fontSize) => {
    const marks = [{ type: 'textStyle', attrs: { fontSize } }]
    const lines = Array.from({ length: 80 }, (_, at) =>
      node('paragraph', { ...words(`Line${at} of the tale.`), marks }),
    )
    const { page, text } = await openChapter(...lines)
    const line = text.getByText('Line40 ')
    const scroller = page.locator('.editor-scroller')
    await line.evaluate((element, block) => element.scrollIntoView({ block }), block)
    // Scrolling by a negative distance moves the line down: with 35 it stands 35 pixels below the
    // upper edge, with room above it that may be too small for the toolbar.
    await scroller.evaluate((element, distance) => element.scrollBy(0, -distance), distance)
    await line.dblclick({ position: { x: 20, y: 12 } })
    expect(await page.evaluate(() => String(getSelection()))).toBe('Line40')
    const edgesOf = async (part: Locator) => {
      const { y, height } = (await part.boundingBox())!
      return { top: y, bottom: y + height }
    }
    const [onPage, word] = [await edgesOf(scroller), await edgesOf(line)]
    // it is in the page a moment before it is in its place
    await expect
      .poll(async () => {
        const { top, bottom } = await edgesOf(page.getByRole('toolbar', { name: 'Formatting' }))
        // The toolbar must start within the page and clear the word on one side. For a line from
        // 100 to 124, it ends at 100 or above, or starts at 124 or below.
        return top >= onPage.top && (bottom <= word.top || top >= word.bottom)
      })
      .toBe(true)
  },
)

test('a colour is for the cells that were selected, also when a press in another cell applies it', async () => {
  const cells = ['Ebb', 'Flood', 'Neap'].map(name => node('tableCell', paragraph(name)))
  const { page, text } = await openChapter(node('table', node('tableRow', ...cells)))
  // Dragging across the border between two cells selects both cells, not the words in them.
  await text.getByText('Flood').dragTo(text.getByText('Neap'))
  await page.getByRole('button', { name: 'Cell background colour' }).click()
  // the toolbar of the selected words is at the same height
  await page.locator('.color-field .react-colorful__saturation').click()
  // This press applies the colour and also moves the selection to "Ebb", which nevertheless must
  // stay uncoloured.
  await text.getByText('Ebb').click()
  await expect
    .poll(() => text.locator('td[style*="color"]').allTextContents())
    .toEqual(['Flood', 'Neap'])
})

test('a press on a text while a menu is open closes the menu and goes on in the text', async () => {
  const { page, text, keyboard, lines } = await openChapter(paragraph('One'), paragraph('Two'))
  // A point two pixels inside the right edge at half height, where a click puts the caret at the
  // end of the line.
  const endOf = async (words: string) => {
    const { x, y, width, height } = (await text.getByText(words).boundingBox())!
    return [x + width - 2, y + height / 2] as const
  }
  // Neither can be found while a menu covers the page.
  const [one, two] = [await endOf('One'), await endOf('Two')]
  const menu = page.getByRole('menu')
  await page.getByRole('button', { name: 'More options: Segments' }).click()
  await menu.waitFor()
  // Clicked by coordinates, because the menu still covers the text and a click on the element
  // would wait for it to be free.
  await page.mouse.click(...one)
  await keyboard.type(' bell')
  await menu.waitFor({ state: 'detached' })

  const tab = page.getByRole('button', { name: /^Open tab/ })
  await tab.first().click({ button: 'right' })
  await menu.waitFor()
  await page.mouse.click(...two)
  await keyboard.type(' bells')
  // The title is among the lines too, so the list is checked for containing both paragraphs and
  // not for being equal.
  await expect.poll(lines, PATIENTLY).toEqual(expect.arrayContaining(['One bell', 'Two bells']))

  // the selected word would be replaced instead, and by what is typed for a colour
  await text.getByText('One bell').dblclick({ position: { x: 8, y: 9 } })
  await page.getByRole('button', { name: 'Text colour' }).click()
  await page.getByRole('button', { name: 'More colours: Text colour' }).click()
  await page.getByRole('textbox', { name: 'Hex colour' }).click()
  await keyboard.type('36a')
  // The end of the line is measured anew, as it has moved since " bells" was added.
  await page.mouse.click(...(await endOf('Two bells')))
  await keyboard.type(' rang')
  await expect
    .poll(lines, PATIENTLY)
    .toEqual(expect.arrayContaining(['One bell', 'Two bells rang']))

  await page.getByRole('button', { name: 'Editor appearance' }).click()
  await openDialog(page).getByRole('combobox').first().click()
  await page.getByRole('listbox').waitFor()
  await page.mouse.click(...(await endOf('One bell')))
  await keyboard.type(' rang')
  await expect.poll(lines, PATIENTLY).toEqual(expect.arrayContaining(['One bell rang']))
})

test('a press on the text of the other pane while a menu is open goes on where it was pressed', async () => {
  const { page } = await openBook(['Ebb', 'Flood'], { isSplit: true })
  const line = (pane: number) => page.locator('.tiptap').nth(pane).getByRole('paragraph')
  // The place is measured before the menu opens. The caret is then put into the other pane, so the
  // later press has to move it across.
  const { x, y, width, height } = (await line(1).boundingBox())!
  await line(0).click()
  await page.getByRole('button', { name: /^Spellcheck language/ }).click()
  await page.getByRole('menu').waitFor()
  await page.mouse.click(x + width - 2, y + height / 2)
  await page.getByRole('menu').first().waitFor({ state: 'detached' })
  await page.keyboard.type(' Low.')
  await expect.poll(() => line(1).allTextContents(), PATIENTLY).toEqual(['Ebb. Low.'])
})

test('what is typed after a menu, a dialog or a press beside the text is in the text', async () => {
  const { page, text, name, lines } = await openChapter(paragraph('Bell'))
  const button = (name: string | RegExp) => page.getByRole('button', { name }).first()
  await text.getByText('Bell').click()
  await press(page, 'End')
  // Opened and closed twice, by a menu and by a dialog, each time adding " rang" at the end of the
  // line.
  for (const name of ['More options: Segments', 'Calendar system']) {
    await button(name).click()
    await page.locator('[role="menu"], [role="dialog"]').waitFor()
    await press(page, 'Escape')
    await focusIsOn(text)
    await write(page, ' rang')
  }
  // nor does the menu or popover take any of it while it fades
  for (const name of ['More options: Segments', 'Deleted']) {
    const { x, y, width, height } = (await button(name).boundingBox())!
    // Both clicks go to the same point: the first opens, the second closes. Typing starts at once,
    // while the popup may still be there.
    const click = () => page.mouse.click(x + width / 2, y + height / 2)
    await click()
    await page.locator('[role="menu"], [role="dialog"]').waitFor()
    await click()
    await focusIsOn(text)
    await write(page, ' on')
    await page.locator('[role="menu"], [role="dialog"]').first().waitFor({ state: 'detached' })
  }

  const sheet = (await page.locator('.editor-scroller').boundingBox())!
  // Eight pixels from the left edge at half height lies beside the text, within the sheet that
  // scrolls.
  const pressBeside = () => page.mouse.click(sheet.x + 8, sheet.y + sheet.height / 2)
  await pressBeside()
  await write(page, ' margin')
  const menu = page.getByRole('menu')
  // The menu of the block is left in two ways, by Escape and by a press beside the text, and each
  // adds one " off".
  for (const leave of [() => press(page, 'Escape'), pressBeside]) {
    await press(page, 'Alt+Enter')
    await menu.waitFor()
    await leave()
    await focusIsOn(text)
    await write(page, ' off')
    await menu.waitFor({ state: 'detached' })
  }

  await button('Branches').click()
  await page.getByRole('menuitem', { name: 'New branch' }).click()
  await write(page, 'Dark')
  await press(page, 'Enter')
  await page.getByRole('textbox', { name: 'Branch name' }).waitFor({ state: 'detached' })
  const branches = page.getByRole('button', { name: /Branch “Dark” is open/ })
  // The name in this button shows that the new branch is open, so the next words are typed after
  // the change of branch.
  await branches.waitFor()
  await write(page, ' again')
  // The line collects what each step typed: two of " rang", two of " on", " margin", two of " off"
  // and " again". A word that went into a menu would be missing here.
  await expect.poll(lines, PATIENTLY).toEqual([name, 'Bell rang rang on on margin off off again'])

  await branches.press('Space')
  await page.getByRole('menu').waitFor()
})
