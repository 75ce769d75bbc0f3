/*
 * Drives the running program through its pages and checks how names in a text behave: they are
 * offered while typing, linked as mentions, given lines of dialogue, renamed, and shown as
 * connections. The tests share no book; each opens its own, through `openBook` or through
 * `openBookWithPeople`, which writes its people with `window.api`. Within a test the steps build
 * on each other, so sentences typed early are what the later panels count and list.
 * `expectMentions` compares the linked names in the first text after such steps.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openBook, PATIENTLY } from './lib/open-book'
import { loadAnew, makeSampleProject, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

test('the text knows its people and who speaks with whom', async () => {
  const page = await openBookWithPeople()
  const { keyboard } = page
  await text(page).locator('p').click()

  await keyboard.type('@mar')
  await option(page, /^Mara/).waitFor()
  await keyboard.press('Enter')
  await option(page, /^Concept name/).waitFor()
  // Escape has to lead one step back, from the labels of Mara to the list of people, because the
  // next click needs her in that list again.
  await keyboard.press('Escape')
  await option(page, /^Mara/).click()
  await option(page, /^Concept name/).click()
  // No @ is typed here: the name is completed from its first letters, and Tab takes the
  // suggestion, so "Tob" becomes the mention "Tobin".
  await keyboard.type(' met Tob')
  await page.getByRole('status', { name: /Tobin/ }).waitFor()
  await keyboard.press('Tab')
  await keyboard.type(', and @Ida')
  await page.getByText(/met Tobin, and @Ida/).waitFor()
  await option(page, /^Create concept/).click()
  await page.getByPlaceholder('Search type...').press('Enter')
  await expectMentions(page, ['Mara', 'Tobin', 'Ida'])
  // The line break at the end picks Mara from the list, which leads on to her labels. The new
  // alias then stands in the text as the label of the mention.
  await keyboard.type('. So said @Mara\n')
  await option(page, /^New alias/).click()
  await page.getByPlaceholder('Alias name').fill('the Bellringer')
  await keyboard.press('Enter')
  await expectMentions(page, ['Mara', 'Tobin', 'Ida', 'the Bellringer'])

  await keyboard.type('.\n"The tide is late."')
  await page.getByRole('status', { name: /^Suggested speaker/ }).waitFor()
  // The label is read before each press, so it doesn't matter at which place Mara stands among the
  // suggested speakers.
  while (!(await page.getByRole('status', { name: /speaker: Mara/ }).isVisible()))
    await keyboard.press('ArrowDown')
  await keyboard.press('Tab')
  await keyboard.type(' She waited.\n"It always is," he said.\n"Who is there?" Nobody knew.')
  // The click puts the caret inside the quotation, since the shortcut below offers speakers for
  // the line the caret is in.
  await text(page)
    .getByText('It always is')
    .click({ position: { x: 40, y: 10 } })
  await keyboard.press('ControlOrMeta+k')
  await option(page, /^Tobin/).waitFor()
  await option(page, /^Tobin/).click()
  await page.getByRole('link', { name: 'Preview speaker: Tobin' }).waitFor()

  await keyboard.press('ControlOrMeta+f')
  await page.getByPlaceholder('Search...').fill('Mara')
  await press(page, 'Show Replace')
  await page.getByPlaceholder('Replace with...').fill('Greta')
  await press(page, 'Replace all')
  await page.getByRole('alert').getByText('Linked names stay.').waitFor()
  // Replacing "Mara" by "Greta" must leave linked names alone, so the labels are the same four as
  // before.
  await expectMentions(page, ['Mara', 'Tobin', 'Ida', 'the Bellringer'])
  await keyboard.press('Escape')

  await press(page, 'Show or hide the inspector')
  await page.getByRole('tab', { name: 'Voices' }).click()
  // Three quotations were typed: one of Mara, one of Tobin and "Who is there?", which has no
  // speaker yet. That makes two speakers and three lines.
  await page.getByText('Speakers: 2 · Lines: 3').waitFor()

  await page.getByRole('button', { name: /^Open tab Mara/ }).click()
  // Three clicks select the whole heading, so that the typed name replaces the old one instead of
  // being added to it.
  await page.getByRole('textbox', { name: 'Mara' }).getByRole('heading').click({ clickCount: 3 })
  await keyboard.type('Marit')
  await page.getByRole('treeitem', { name: 'Marit' }).waitFor()
  await page.getByText(/Marit met Tobin/).waitFor()
  const findTexts = () => window.api.searchByType(1, 'Marit', 'segment')
  // The search may lag behind the renaming, so it is asked repeatedly. The optional access keeps
  // an empty result from throwing inside the page call's result.
  await expect
    .poll(async () => (await page.evaluate(findTexts))[0]?.snippet, PATIENTLY)
    .toContain('Marit')
  await page.getByRole('tab', { name: 'Voices' }).click()
  await press(page, 'Choose dialogue speaker')
  await page.getByRole('combobox', { name: 'Choose dialogue speaker' }).fill('tob')
  await option(page, /^Tobin/).waitFor()
  await keyboard.press('Enter')
  await page.getByText('Unassigned').waitFor({ state: 'detached' })
  // Following a line from the list selects exactly its words in the text, without the quotation
  // marks.
  await page.getByRole('link', { name: 'It always is,' }).click()
  await expect
    .poll(() => page.evaluate(() => String(getSelection())), PATIENTLY)
    .toBe('It always is,')
  await expectMentions(page, ['Marit', 'Tobin', 'Ida', 'the Bellringer'])
  // The line without a speaker now belongs to Tobin, who already spoke, so the count stays at two
  // speakers and three lines.
  await page.getByText('Speakers: 2 · Lines: 3').waitFor()
  await press(page, 'History')
  await page
    .locator('.history-text')
    .getByText(/Marit met Tobin/)
    .waitFor()
  await keyboard.press('Escape')

  // the open text builds on the assignment, and is saved without a conflict
  await keyboard.type(' Never,')
  await page.getByRole('treeitem', { name: 'Marit' }).click()
  // The link shows the saved line: the typed words came behind the quotation and did not replace
  // it.
  await page.getByRole('link', { name: 'It always is, Never,' }).waitFor()

  await page.getByRole('tab', { name: 'Content' }).click()
  await graphNode(page, 'Tobin').press('Enter')
  await page.getByText('Shared 1 conversation across 1 segment.').waitFor()
  // Ida is a suggested connection because she and Mara are named together, in this text and in the
  // second segment that `openBookWithPeople` wrote.
  await graphNode(page, 'Ida').getByText('Suggested connection').waitFor({ state: 'attached' })
  await graphNode(page, 'Ida').press('Enter')
  await press(page, 'View evidence')
  const details = page.locator('.connection-details')
  await details.getByRole('link', { name: 'New Segment New Folder' }).waitFor()
  await page.getByRole('button', { name: /^Writing assistants/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Suggested connections' }).click()
  await graphNode(page, 'Ida').waitFor({ state: 'detached' })
  // Tobin has to outlast the first switch. He is connected by dialogue, so he goes only with the
  // second one.
  await graphNode(page, 'Tobin').waitFor()
  await page.getByRole('menuitemcheckbox', { name: 'Dialogue' }).click()
  await graphNode(page, 'Tobin').waitFor({ state: 'detached' })
})

test('a chapter that begins with a name has its drop cap, an input method replaces that name, and another is linked where it is selected', async () => {
  const { program, page, ids, projectId } = await openBook(['Fog', 'Bells'])
  await page.evaluate(
    async ([projectId, id]) => {
      const { id: entityId } = await window.api.createConcept(projectId!, null, 'Mara')
      const mention = { type: 'entityMention', attrs: { entityType: 'concept', entityId } }
      const paragraph = { type: 'paragraph', attrs: { dropCapLines: 3 }, content: [mention] }
      await window.api.updateSegment({
        id: id!,
        description: { type: 'doc', content: [paragraph] },
      })
    },
    [projectId, ids[1]],
  )
  await page.getByRole('treeitem', { name: 'Bells' }).click()
  const name = text(page).locator('p', { hasText: 'Mara' })
  // A drop cap of three lines makes the paragraph three lines high although it holds one word.
  // With a line height of 24px and a height of 72, the result is 3.
  const countLines = () =>
    name.evaluate(p =>
      Math.round(p.clientHeight / Number.parseFloat(getComputedStyle(p).lineHeight)),
    )
  await expect.poll(countLines, PATIENTLY).toBe(3)

  // The double click selects the mention, and bold is set before the composition so that the
  // replacing word has a format to take over.
  await name.locator('.mention').dblclick()
  await page.keyboard.press('Control+b')
  const devtools = await program.devtools(page)
  // Both offsets are 3, the length of the composed text, which puts the caret behind it.
  // `Input.insertText` then commits the final word.
  const composed = { text: 'はなこ', selectionStart: 3, selectionEnd: 3 }
  await devtools.send('Input.imeSetComposition', composed)
  await devtools.send('Input.insertText', { text: '花子' })
  const lines = text(page).locator('p')
  const html = () => lines.evaluateAll(all => all.map(({ innerHTML }) => innerHTML))
  // The whole list is compared, so a leftover mention or a second paragraph would fail here.
  await expect.poll(html, PATIENTLY).toEqual(['<strong>花子</strong>'])

  await page.keyboard.type(' Mara')
  // Selects the word just typed, which is plain text until it is linked through the toolbar.
  await page.keyboard.press('Control+Shift+ArrowLeft')
  await page.getByRole('button', { name: 'Link to Mara' }).click()
  await page.getByRole('menuitem', { name: 'Link this mention' }).click()
  await expectMentions(page, ['Mara'])
  await page.getByRole('toolbar', { name: 'Formatting' }).waitFor({ state: 'detached' })
})

test('the names that are offered lie within the page, also in large text at its end', async () => {
  const { page, projectId } = await openBook(['Ebb'], { isSplit: true })
  await page.evaluate(async projectId => {
    for (const name of ['Annabel Harker of Salt Street', 'Anna Brandt'])
      await window.api.createConcept(projectId, null, name)
  }, projectId)
  await loadAnew(page)
  await press(page, 'Editor zoom: 100%')
  await press(page, '200%')
  await page.keyboard.press('Escape')
  await text(page).getByRole('paragraph').click()
  await page.keyboard.press('Control+End')
  // Twelve line breaks at 200% push the caret to the lower end of the view, where a suggestion has
  // the least room.
  await page.keyboard.type(`${'\n'.repeat(12)}Nobody saw Anna`)
  const isWithin = () =>
    page.locator('.inline-suggestion').evaluate(names => {
      const [inner, outer] = [names, names.closest('.editor-scroller')!].map(element =>
        element.getBoundingClientRect(),
      ) as [DOMRect, DOMRect]
      // The left, right and lower edges are compared; the upper one is not.
      return inner.left >= outer.left && inner.right <= outer.right && inner.bottom <= outer.bottom
    })
  await expect.poll(isWithin, PATIENTLY).toBe(true)
})

const text = (page: Page) => page.locator('main .tiptap').first()
const option = (page: Page, name: RegExp) => page.getByRole('option', { name })
/**
 * The name must match exactly, and where several buttons have it, the last one in the page is
 * pressed.
 */
const press = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).last().click()
const graphNode = (page: Page, name: string) =>
  page.getByRole('button', { name: `Show connections for ${name}` })
const expectMentions = (page: Page, labels: readonly string[]) =>
  expect
    .poll(() => text(page).locator('[data-entity-mention]').allTextContents(), PATIENTLY)
    .toEqual(labels)

/** An empty segment, Mara and Tobin, and another segment that names Mara with whoever is created next. */
async function openBookWithPeople(): Promise<Page> {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { uuid, projectId, segmentId } = await makeSampleProject(page)
  await page.evaluate(async projectId => {
    await window.api.createConcept(projectId, null, 'Mara')
    await window.api.createConcept(projectId, null, 'Tobin')
    const { id } = await window.api.createSegment(projectId)
    // Mara is concept 1 and Tobin 2, so 3 belongs to nobody until the test creates Ida, who then
    // is named here beside Mara.
    const content = [1, 3].map(entityId => ({
      type: 'entityMention',
      attrs: { entityType: 'concept', entityId },
    }))
    await window.api.updateSegment({
      id,
      description: { type: 'doc', content: [{ type: 'paragraph', content }] },
    })
  }, projectId)
  // Mara's tab is opened beforehand because the first test switches to it by its button.
  await openTabs(page, uuid, [`/segments/${segmentId}`, '/concepts/1'])
  return page
}
