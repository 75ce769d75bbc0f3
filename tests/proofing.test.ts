/*
 * Drives the running program through a browser page and follows what its checkers mark in a
 * chapter. Each test makes its data through window.api, opens the chapter in a tab and then polls,
 * since marks appear some time after an edit. Spelling marks are read from the CSS highlight
 * registry, grammar and insight marks from elements in the text. Steps within a test build on each
 * other: the text that one leaves is what the next expects.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, onTestFinished, test } from 'vitest'
import { leaveTabsOpen, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/** The checkers take seconds to start. */
const PATIENTLY = { timeout: 300_000 }

/**
 * The results expected further down come from these lines: two unknown words, recieve and
 * Velkorin; a wrong "a" before apple and before onion; two passives, was opened and was taken; and
 * lantern three times, once at the top and twice near the end.
 */
const PARAGRAPHS = [
  'We recieve the lantern from Velkorin.',
  // more than fits into the window, so that the rest has to be scrolled to
  ...Array.from({ length: 80 }, () => 'The wind blew over the harbour.'),
  'The keeper ate a apple under the lantern. The door was opened, and the lantern was taken.',
  'She had a onion.',
]

/**
 * Starts the program, makes a project with one chapter of PARAGRAPHS and opens it. The picture is
 * saved into a fresh temporary folder, which is removed when the calling test finishes.
 */
async function openChapter() {
  const saved = join(mkdtempSync(join(tmpdir(), 'larkspine-saved-')), 'snippet.png')
  onTestFinished(() => rmSync(dirname(saved), { recursive: true, force: true }))
  const program = await startProgram({ environment: { LARKSPINE_E2E_SAVE_DIALOG_PATH: saved } })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  // This function runs in the page and cannot see variables of the test, so the paragraphs are
  // passed in as an argument.
  const { uuid, id } = await page.evaluate(async paragraphs => {
    const { id: projectId, uuid } = await window.api.createProject(null)
    await window.api.updateProject({ id: projectId, feature_flags: { harper: true } })
    localStorage.setItem('currentProjectId', String(projectId))
    localStorage.setItem('segment-sidebar-open', 'true')
    const content = paragraphs.map(text => ({
      type: 'paragraph',
      content: [{ type: 'text', text }],
    }))
    const description = { type: 'doc', content } as const
    const { id } = await window.api.importSegment({ projectId, name: 'Night', description })
    return { uuid, id }
  }, PARAGRAPHS)
  await openTabs(page, uuid, [`/segments/${id}`])
  return { program, page, saved }
}

/**
 * Returns a function, so that expect.poll can call it repeatedly. A range turned into a string is
 * its text. As long as no highlight is registered the list is empty, so an empty result proves
 * something only after words have been marked.
 */
const underlined = (page: Page) => () =>
  page.evaluate(() => [...(CSS.highlights.get('misspelled') ?? [])].map(String))

/**
 * An underline is no element that a locator could find, so the word is looked up among the ranges
 * and clicked by coordinates, just inside its upper left corner. It has to be marked already and
 * within the window; of several equal words the first is taken.
 */
async function rightClickUnderline(page: Page, word: string) {
  const { x, y } = await page.evaluate(word => {
    const range = [...CSS.highlights.get('misspelled')!].find(each => String(each) === word)
    return (range as Range).getBoundingClientRect().toJSON()
  }, word)
  await page.mouse.click(x + 12, y + 8, { button: 'right' })
}

/** As a browser does it: with the picture comes its address, which no chapter can load. */
const copyPicture = (page: Page) =>
  page.evaluate(async () => {
    const canvas = new OffscreenCanvas(8, 8)
    // Nothing is drawn: asking for the context gives the canvas a bitmap to convert.
    canvas.getContext('2d')
    const html = '<img src="https://example.com/bell.png">'
    await navigator.clipboard.write([
      new ClipboardItem({ 'image/png': canvas.convertToBlob(), 'text/html': html }),
    ])
  })

test('spelling, grammar and the insights help with a chapter', async () => {
  const { program, page, saved } = await openChapter()
  const text = page.locator('.tiptap')
  // The name matches as a part of the entry's text, in upper or lower case, hence the first.
  const pick = (name: string) => page.getByRole('menuitem', { name }).first().click()

  await expect.poll(underlined(page), PATIENTLY).toEqual(['recieve', 'Velkorin'])
  await rightClickUnderline(page, 'recieve')
  await pick('receive')
  await text.getByText('We receive the lantern').waitFor()
  await expect.poll(underlined(page), PATIENTLY).toEqual(['Velkorin'])
  await rightClickUnderline(page, 'Velkorin')
  await pick('Add to Dictionary')
  await expect.poll(underlined(page), PATIENTLY).toEqual([])

  const hints = text.locator('.harper-issue')
  // Both faults stand in the last two paragraphs, far below the window until it is scrolled.
  await text.locator('p').last().scrollIntoViewIfNeeded()
  await expect.poll(() => hints.allTextContents(), PATIENTLY).toEqual(['a', 'a'])
  await hints.first().click()
  await page.getByRole('button', { name: 'an', exact: true }).click()
  await text.getByText('ate an apple').waitFor()
  // The next click needs exactly one match, so the corrected hint has to be gone first.
  await expect.poll(() => hints.count(), PATIENTLY).toBe(1)
  await hints.click()
  await page.getByRole('button', { name: 'Disable “An A” for this project' }).click()
  await hints.waitFor({ state: 'detached' })
  // A hint could come back with the next run of the checker, so they are counted once it reports
  // that it is ready.
  await page.locator('[data-harper-state="ready"]').waitFor()
  expect(await hints.count()).toBe(0)

  await text.getByText('She had a onion.').click({ clickCount: 3 })
  await text.getByText('She had a onion.').click({ button: 'right', position: { x: 20, y: 10 } })
  await pick('Cut')
  await text.getByText('onion').waitFor({ state: 'detached' })
  await text.locator('p').last().click({ button: 'right' })
  await pick('Paste')
  await text.getByText('She had a onion.').waitFor()
  await page.keyboard.type(' Nobody knew.')
  // A single undo has to take back the typing and leave the pasted paragraph before it.
  await page.keyboard.press('Control+z')
  await text.getByText('Nobody').waitFor({ state: 'detached' })
  await text.getByText('She had a onion.').waitFor()

  await copyPicture(page)
  await text.locator('p').last().click({ button: 'right' })
  await pick('Paste')
  // The picture has to be embedded as data, not linked by the address that the HTML part carries.
  await text.locator('img[src^="data:"]').waitFor()
  await page.keyboard.press('Control+z')
  await text.locator('img').waitFor({ state: 'detached' })

  await text.getByText('The keeper').click({ clickCount: 3 })
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await pick('Share Snippet')
  await page.getByText('Portrait').click()
  await page.getByRole('button', { name: 'Download' }).click()
  await page.getByText('Snippet image saved').first().waitFor()
  // what is typed next goes on behind the passage
  await page.getByRole('dialog').first().waitFor({ state: 'detached' })
  await page.keyboard.type(' Aye.')
  await text.getByText('was taken. Aye.').waitFor()
  expect(await sharp(saved).metadata()).toMatchObject({ format: 'png', width: 1080, height: 1620 })
  // pale letters in the middle of the dark ground
  const middle = await sharp(saved)
    .extract({ left: 170, top: 700, width: 740, height: 220 })
    .toBuffer()
  // sharp takes statistics from its input and ignores pending operations, so the cut-out was
  // written to a buffer first. In its red channel the lowest value has to be 110 and the highest
  // 245; an empty ground would give the same value for both.
  expect((await sharp(middle).stats()).channels[0]).toMatchObject({ min: 0x6e, max: 0xf5 })

  const marked = () => text.locator('.prose-highlight').allTextContents()
  await page.getByRole('tab', { name: 'Words' }).click()
  await page.getByRole('button', { name: 'Passive voice 2' }).click()
  await expect.poll(marked).toEqual(['was opened', 'was taken'])
  // only what is near the window is marked, wherever that goes
  await page.getByRole('button', { name: 'lantern (3)' }).click()
  // One mark means the first paragraph, as the one near the end holds two. After scrolling down it
  // is the other way round: those two are marked and the first is not.
  await expect.poll(marked).toEqual(['lantern'])
  await text.getByText('We receive the lantern').hover()
  await text.locator('p').last().scrollIntoViewIfNeeded()
  await expect.poll(marked).toEqual(['lantern', 'lantern'])

  await text.getByText('We receive the lantern').click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' Velkorin’s qzxv lantern.')
  // The count rises from 3 to 4 once the typed sentence is analysed, so the window is not closed
  // before that.
  await page.getByRole('button', { name: 'lantern (4)' }).waitFor()
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await next.locator('.tiptap p').last().scrollIntoViewIfNeeded()
  // Velkorin’s is not underlined, so the dictionary entry has outlived the restart and covers the
  // possessive too.
  await expect.poll(underlined(next), PATIENTLY).toEqual(['qzxv'])
})

test('what is typed while a word goes into the dictionary is behind it, from the first letter', async () => {
  const { program, page } = await openChapter()
  await expect.poll(underlined(page), PATIENTLY).toContain('Velkorin')
  await rightClickUnderline(page, 'Velkorin')
  const add = page.getByRole('menuitem', { name: 'Add to Dictionary' })
  await add.waitFor()
  // Held from before the click until the last letter, so that the answer to it can only come after
  // the typing. The finally block lets the program go on even if a step fails.
  program.pause()
  try {
    await add.click()
    // letters that entries of the menu begin with, too
    await page.keyboard.type(' some bells rang ')
  } finally {
    program.resume()
  }
  // The full stop of the paragraph comes after the last typed space: the caret stood between the
  // word and the stop.
  await expect
    .poll(() => page.locator('.tiptap').textContent())
    .toContain('Velkorin some bells rang .')
})

test('the names and aliases of a book are known words in it, and in no other', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const [tide, salt] = await page.evaluate(async () => {
    const { api } = window
    // Both books get the same text and differ only in their hero, so a difference in the marks
    // comes from the names.
    const makeBook = async (name: string, hero: string) => {
      const { id, uuid } = await api.createProject(null)
      await api.updateProject({ id, name })
      const text = 'Thalwynd’s dog sought Quorra Thalwynd in Mirrenfold, and Quorrik.'
      const content = [{ type: 'paragraph', content: [{ type: 'text', text }] }]
      const description = { type: 'doc', content } as const
      const chapter = await api.importSegment({ projectId: id, name: 'Night', description })
      const { id: heroId } = await api.createConcept(id, null, hero)
      localStorage.setItem('currentProjectId', String(id))
      return { uuid, heroId, chapterId: chapter.id }
    }
    // One after the other, so that currentProjectId ends as that of Salt, the book opened below.
    return [await makeBook('Tide', 'Quorrik'), await makeBook('Salt', 'Quorra Thalwynd')] as const
  })
  await leaveTabsOpen(page, tide.uuid, [`/segments/${tide.chapterId}`, '/overview'])
  await openTabs(page, salt.uuid, [
    `/segments/${salt.chapterId}`,
    `/concepts/${salt.heroId}`,
    '/overview',
  ])
  const marked = () => expect.poll(underlined(page), PATIENTLY)
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Salt knows Quorra and Thalwynd from its hero, the possessive included, which leaves the place
  // and the other hero.
  await marked().toEqual(['Mirrenfold', 'Quorrik'])

  await page.evaluate(id => window.api.addConceptAlias(id, 'Lady of Mirrenfold'), salt.heroId)
  await press('Open tab Quorra Thalwynd')
  await page.locator('.tiptap h1').getByText('Quorra Thalwynd').click()
  await page.keyboard.press('End')
  await page.keyboard.type('e Orrowin', { delay: 80 })
  await page.locator('.tiptap > p').first().click()
  await page.keyboard.type('Thalwynd, Thalwynde of Mirrenfold. ', { delay: 80 })
  // The alias has made Mirrenfold known, and the new title, Quorra Thalwynde Orrowin, has made
  // Thalwynde known. The old spelling is no longer part of a name, so it alone is marked.
  await marked().toEqual(['Thalwynd'])

  const openBook = async (name: string) => {
    await press('Open tab Library')
    await press(`Open ${name}`)
    await page.getByRole('treeitem', { name: 'Night' }).click({ button: 'middle' })
    // Both books have a chapter Night, and a tab of that name may be open from before, hence the
    // last.
    await page.getByRole('button', { name: 'Open tab Night' }).last().click()
  }
  await openBook('Tide')
  await marked().toEqual(['Thalwynd’s', 'Quorra', 'Thalwynd', 'Mirrenfold'])
  await openBook('Salt')
  await marked().toEqual(['Thalwynd’s', 'Thalwynd', 'Quorrik'])
})
