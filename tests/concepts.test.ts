/*
 * Follows concepts through the running program: making them, giving them aliases, pictures,
 * attributes and relationships, deleting and restoring them, and finding them intact. Some tests
 * work by hand from an empty project, others put their data in through window.api and then open
 * tabs on it. The helpers lean on where the focus lands after a step, since much is typed with the
 * bare keyboard, so their order matters. What is saved with a delay is polled for, in the page or
 * in the database.
 */
import { resolve } from 'node:path'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { drawn } from './lib/drawn'
import { PATIENTLY } from './lib/open-book'
import { openDialog } from './lib/popups'
import type { Program } from './lib/program'
import { openSampleBook } from './lib/sample-book'
import { openSampleSegment, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/**
 * Resolved from the working directory, so the tests have to be run from the folder that contains
 * resources.
 */
const PICTURE = resolve('resources/template-banners/clouds/cloud-blue.webp')

test('two characters, from their first words to the trash and back', async () => {
  // The picture's path is handed over when the program starts. addPicture later presses the upload
  // button and chooses no file itself.
  const program = await startProgram({ environment: { LARKSPINE_E2E_IMAGE_DIALOG_PATHS: PICTURE } })
  const { page } = await openSampleSegment(program)
  await addType(page, 'People')
  await addCharacter(page, 'Mara')
  // Naming the character has left the cursor in its text, so the sentence goes there. It has to
  // end with Tobin, because the next step selects backwards from the cursor.
  await page.keyboard.type('She rings the bells for Tobin')
  await makeCharacterOfLastWord(page, 'Tobin')

  await press(page, 'Add an alias')
  await page.keyboard.type('Bellringer\n')
  await addPicture(page)
  await addAttribute(page, 'Home', 'Ebb')
  await addAttribute(page, 'Trade', 'Ropes')
  await page.getByLabel('Attribute name').first().click()
  // Starting at the first name, one Tab leads to the value of Home and the next to the value of
  // Trade. "Ebb" and "Ropes" are replaced, which the values checked later confirm.
  for (const value of ['Slack Water', 'Bells']) {
    await page.keyboard.press('Tab')
    await page.keyboard.type(value)
  }
  await addAttribute(page, 'Age', '37', 'Number')
  // "Tall" is no number, so changing the kind has to ask before it drops the value.
  await addAttribute(page, 'Height', 'Tall')
  await changeLastKind(page, 'Number', '180')
  await relate(page, 'Sister of', 'Brother of', 'Tobin')
  await expectMaraWhole(page)

  await row(page, 'Tobin').click()
  await text(page, 'Tobin').waitFor()
  await page.getByRole('region', { name: 'Referenced by' }).getByText('Mara').waitFor()
  // The relationship was made on Mara's side as "Sister of". Seen from Tobin, the same one must
  // read "Brother of".
  await page.locator('main').getByText('Brother of').first().waitFor()
  await graphNode(page, 'Mara').press('Enter')
  await page.getByRole('button', { name: 'Close connections' }).press('Enter')
  // Closing the connections has to give the focus back to the node that opened them.
  await graphNode(page, 'Mara').and(page.locator(':focus')).waitFor()
  await press(page.getByRole('navigation', { name: 'Tabs' }), 'Search')
  // The alias shares nothing with the name Mara, so the concept can be found here by its alias
  // alone.
  await page.getByRole('dialog').getByRole('combobox').fill('Bellringer')
  await page.getByRole('option', { name: 'Mara' }).click()
  await text(page, 'Mara').waitFor()

  await row(page, 'People').click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Delete type' }).click()
  // Deleting the type takes its concepts along. Restoring it must bring them back with all that
  // belonged to them, which is why the full check runs a second time.
  await row(page, 'Tobin').waitFor({ state: 'detached' })
  await press(page, 'Deleted')
  await press(page, 'Restore: People')
  await row(page, 'Tobin').waitFor()
  await page.keyboard.press('Escape')
  await row(page, 'Mara').click()
  await expectMaraWhole(page)

  // the colours lie over the text: a press on it applies one, and goes on there
  await text(page, 'Mara').getByRole('heading').click()
  // Measured before the colours open, because the press has to go to this point of the screen
  // whatever lies over it. The mouse is used for it directly, since a locator's click would wait
  // for the text to be uncovered.
  const { x, y } = (await text(page, 'Mara').getByText('She rings').boundingBox())!
  await press(page, 'Concept colour')
  await page.locator('.react-colorful__saturation').click()
  await page.mouse.click(x + 5, y + 5)
  await page.keyboard.press('End')
  await page.keyboard.type('The tide is late.')
  const nextDay = await startAgain(program)
  // Read in the restarted program, so the sentence has come from storage. The pattern allows any
  // white space or none between the two sentences.
  await expect
    .poll(() => text(nextDay, 'Mara').textContent(), PATIENTLY)
    .toMatch(/She rings the bells for Tobin\s*The tide is late\./)
})

test('every concept of the sample book opens with all that it has', async () => {
  const { page, concepts } = await openSampleConcepts()
  // Without concepts the loop below would check nothing and pass. The next line likewise demands
  // at least one dated attribute; a count of 0 is turned into an empty list and drops out.
  expect(concepts.length).toBeGreaterThan(5)
  expect(concepts.flatMap(({ dateCount }) => dateCount || [])).not.toEqual([])
  for (const [index, { name, keys, dateCount, partners }] of concepts.entries()) {
    // The tabs stand in the order in which the concepts were handed over, so the place finds the
    // right one even where names are alike or empty.
    await page
      .getByRole('button', { name: /^Open tab / })
      .nth(index)
      .click()
    await text(page, name).waitFor()
    await expect.poll(() => valuesOf(page, 'Attribute name'), PATIENTLY).toEqual(keys)
    const dates = page.locator('.attribute-row').getByRole('button', { name: /\d/ })
    // At least as many, not exactly: the pattern takes in a button with a digit in its name, and a
    // row may have others besides its date.
    await expect.poll(() => dates.count(), PATIENTLY).toBeGreaterThanOrEqual(dateCount)
    for (const partner of partners) await graphNode(page, partner).waitFor()
    // The name is passed along as the message, so a failure tells which concept showed an alert.
    expect(await page.locator('main').getByRole('alert').count(), name).toBe(0)
  }
})

test('a date counts from another, which then cannot count from it', async () => {
  const program = await startProgram()
  const { page, uuid, projectId } = await openSampleSegment(program)
  const id = await page.evaluate(async projectId => {
    const { id } = await window.api.createConcept(projectId, null, 'Mara')
    const date = { attribute_type: 'date', start_month: 3, start_day: 4 } as const
    await window.api.addAttribute('concept', id, 'Born', '', { ...date, start_year: 1401 })
    await window.api.addAttribute('concept', id, 'Named', '', { ...date, start_year: 1420 })
    return id
  }, projectId)
  await openTabs(page, uuid, [`/concepts/${id}`])
  // Finds the row by the title of its name and then the button showing a year from 1400 to 1499.
  // Both years used here, 1401 and 1420, fit, and so does a date after it has been moved.
  const dateIn = (key: string) =>
    page
      .locator('.attribute-row', { has: page.getByTitle(key, { exact: true }) })
      .getByRole('button', { name: /14\d\d/ })
  const countFrom = async (key: string, anchor: string) => {
    await dateIn(key).click()
    await page.getByText('Relative to another date').click()
    await page.getByRole('button', { name: 'Choose an anchor' }).click()
    await page.getByRole('menuitem', { name: anchor }).click()
  }
  await countFrom('Named', 'Born')
  // Named gives up its own year and takes its place from Born: one day after the 4th is the 5th,
  // in 1401 instead of 1420.
  await expect.poll(() => dateIn('Named').textContent(), PATIENTLY).toMatch(/5.*1401/)
  await page.getByRole('heading', { name: 'Mara' }).first().click()
  // Any dialog still open could cover the row that is pressed next, so they must all be gone.
  await openDialog(page).first().waitFor({ state: 'detached' })
  await countFrom('Born', 'Named')
  // Named already counts from Born. The other way round as well would make a circle with no fixed
  // day in it, so the choice is refused with a reason.
  await page.getByRole('alert').getByText('That date counts from this one.').waitFor()
})

test('dates that mean one day change together, and attributes are put in order', async () => {
  const program = await startProgram()
  const { page, uuid, projectId } = await openSampleSegment(program)
  const [id, otherId] = await page.evaluate(async projectId => {
    const { api } = window
    const mara = await api.createConcept(projectId, null, 'Mara')
    const tobin = await api.createConcept(projectId, null, 'Tobin')
    // One value for both concepts: a date is offered for linking when it means the same day, so
    // year, month and day have to agree.
    const day = { attribute_type: 'date', start_year: 1401, start_month: 3, start_day: 4 } as const
    await api.addAttribute('concept', mara.id, 'Met Tobin', '', day)
    await api.addAttribute('concept', mara.id, 'Home', 'Slack Water')
    await api.addAttribute('concept', tobin.id, 'Met Mara', '', day)
    return [mara.id, tobin.id] as const
  }, projectId)
  await openTabs(page, uuid, [`/concepts/${id}`])
  // Asks the database for the other concept, whose page is not open. It has a single attribute, so
  // the first is the date.
  const yearOfOther = () =>
    page.evaluate(
      async id => (await window.api.getAttributes('concept', id))[0]?.start_year,
      otherId,
    )

  await press(page, '1 matching date available')
  await page.getByText('Tobin · Met Mara').click()
  await press(page, 'Link selected')
  await page.getByRole('button', { name: /^Shared date with 1/ }).waitFor()
  await page.getByRole('button', { name: /1401/ }).click()
  await page.getByRole('textbox', { name: 'Jump to year' }).fill('1405')
  await page.keyboard.press('Enter')
  await press(page, 'Set start')
  await page.getByRole('heading', { name: 'Mara' }).first().click()
  // Only Mara's date was edited. That Tobin's moves from 1401 to 1405 shows that the link was
  // stored and not merely displayed.
  await expect.poll(yearOfOther, PATIENTLY).toBe(1405)

  // A hand that moves sideways selects words, and one that slips up or down leaves the focus in the row: in both cases
  // what was typed next went into the concept's text.
  const pressAndMove = async (label: string, x: number, y: number) => {
    const field = page.getByLabel(label, { exact: true }).last()
    const { x: left, y: top, width } = (await field.boundingBox())!
    await page.mouse.move(left + width - 4, top + 10)
    await page.mouse.down()
    await page.mouse.move(left + x, top + 10 + y, { steps: 8 })
    await drawn(page)
    await page.mouse.up()
  }
  // Moving from the right end to the left edge selects the whole value, so the typing replaces
  // "Slack Water" rather than adding to it.
  await pressAndMove('Attribute value', 0, 2)
  await page.keyboard.type('Low Water\n')
  await expect.poll(() => valuesOf(page, 'Attribute value')).toEqual(['Low Water'])
  // Home is the last name, below the date. After the slip the row itself must take the keys: Space
  // picks it up, the arrow moves it one place, Space puts it down. In the name field they would
  // type blanks.
  await pressAndMove('Attribute name', 40, 8)
  for (const key of ['Space', 'ArrowUp', 'Space']) {
    await page.keyboard.press(key)
    // The next key should meet the list as it stands after the last one.
    await drawn(page)
  }
  await expect
    .poll(() => valuesOf(page, 'Attribute name'), PATIENTLY)
    .toEqual(['Home', 'Met Tobin'])
})

test('a new type below many concepts is in view', async () => {
  const program = await startProgram()
  const { page, uuid, projectId } = await openSampleSegment(program)
  const id = await page.evaluate(async projectId => {
    const { id } = await window.api.createConcept(projectId, null, 'Mara')
    // Sixty concepts without name or type fill the list beyond the height of the window.
    for (let count = 0; count < 60; count++) await window.api.createConcept(projectId, null)
    return id
  }, projectId)
  await openTabs(page, uuid, [`/concepts/${id}`])
  await row(page, 'Mara').waitFor()
  await addType(page, 'People')
  await expect
    .poll(() =>
      row(page, 'People').evaluate(each => each.getBoundingClientRect().bottom < innerHeight),
    )
    .toBe(true)
})

test('a name of ten thousand letters makes nothing wider', async () => {
  // Four letters 2500 times over, without a space where a line could break.
  const name = 'Long'.repeat(2500)
  const program = await startProgram()
  const { page, uuid, projectId } = await openSampleSegment(program)
  const id = await page.evaluate(
    async ({ projectId, name }) => {
      const { api } = window
      const type = await api.createConceptType(projectId, name)
      const { id } = await api.createConcept(projectId, type.id, name)
      // Same beginning and two letters more, so the two names differ at the very end alone.
      const other = await api.createConcept(projectId, type.id, `${name}er`)
      const tie = await api.createRelationshipType(projectId, name)
      await api.addConceptAlias(id, name)
      await api.addAttribute('concept', id, name, name, {})
      await api.addRelationship('concept', id, 'concept', other.id, tie.id)
      return id
    },
    { projectId, name },
  )
  await openTabs(page, uuid, [`/concepts/${id}`])
  // The graph comes up with the rest of the page. Measuring before it is there could miss a box
  // that it makes too wide.
  await page.locator('.graph-node').first().waitFor()
  // A box counts when its content is wider than the window. One that ends in an ellipsis is let
  // off: its text is cut off visibly, while scrollWidth still measures the hidden rest. The class
  // names are returned so that a failure shows which boxes to look at.
  const scrollingSideways = await page.evaluate(() =>
    [...document.querySelectorAll('html, body, div, main, nav, section, aside')]
      .filter(box => box.scrollWidth > window.innerWidth)
      .filter(box => getComputedStyle(box).textOverflow !== 'ellipsis')
      .map(box => box.className),
  )
  expect(scrollingSideways).toEqual([])
})

/**
 * These constants stand below the tests that use them. That works because the test bodies run
 * after the whole module has been evaluated; used at the top level further up, they would throw.
 */
const text = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })
const graphNode = (page: Page, name: string) =>
  page.getByRole('button', { name: `Show connections for ${name}`, exact: true })
const press = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).click()
/**
 * Reads what the fields hold now, in the order of the page. Only those inside main are taken, so
 * fields in dialogs outside it do not count.
 */
const valuesOf = (page: Page, label: string) =>
  page
    .locator(`main :is(input, textarea)[aria-label="${label}"]`)
    .evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))

/**
 * The page from before is closed for good. Callers have to go on with the one returned, and
 * locators made from the old page no longer work.
 */
async function startAgain(program: Program): Promise<Page> {
  await program.closeWindow()
  await program.start()
  return program.mainPage()
}

/**
 * The button is looked for in the whole page, so a single one may match. A type's row offers a
 * button of the same name, as addCharacter shows, so call this while no such row is exposing its
 * own.
 */
async function addType(page: Page, name: string) {
  await press(page, 'Open type add menu')
  await page.getByRole('menuitem', { name: 'Create type' }).click()
  await page.getByLabel('Type name').fill(name)
  await page.keyboard.press('Enter')
}

/**
 * Needs the type People to exist already, and looks for the add button inside its row.
 */
async function addCharacter(page: Page, name: string) {
  await row(page, 'People').hover()
  await press(row(page, 'People'), 'Open type add menu')
  await page.getByRole('menuitem', { name: 'Create concept' }).click()
  // Three clicks select the whole heading, so the name replaces "New Concept". The line break
  // after it moves the cursor on into the text.
  await text(page, 'New Concept').getByRole('heading').click({ clickCount: 3 })
  await page.keyboard.type(`${name}\n`)
  await row(page, name).waitFor()
}

async function makeCharacterOfLastWord(page: Page, word: string) {
  // One press selects one letter, five for Tobin. The cursor must stand right behind the word.
  for (const _ of word) await page.keyboard.press('Shift+ArrowLeft')
  await press(page, 'Create')
  await page.getByRole('menuitem', { name: 'Create concept from selection' }).click()
  await page.getByLabel('Concept name').press('Enter')
  // Three letters are enough to bring up People, and Enter takes it. The word in the text must
  // then have become a mention.
  await page.getByPlaceholder('Search type...').fill('peo')
  await page.keyboard.press('Enter')
  await page.locator('.tiptap [data-entity-mention]').getByText(word).waitFor()
}

async function addPicture(page: Page) {
  await press(page, 'Add image')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Upload/ })
    .first()
    .click()
  // it is selected already
  await press(page, 'Add 1 image')
  await page.getByRole('button', { name: 'Concept image' }).waitFor()
  // The picture can show before the dialogs have gone, and one that is still there would catch the
  // next press.
  await openDialog(page).first().waitFor({ state: 'detached' })
}

async function addAttribute(page: Page, key: string, value: string, kind?: string) {
  await press(page, 'Add attribute')
  await page.keyboard.type(key)
  // Choosing a kind in the menu takes the focus away, so its return to the value has to be awaited
  // before typing. Without a kind, Tab leads from the name to the value. The two ways also save
  // differently, by Enter and by the button, so both are covered.
  if (kind) {
    await press(page.locator('[data-draft]'), 'Kind of value: Text')
    await page.getByRole('menuitemradio', { name: kind }).click()
    await page.locator('[data-draft-value] textarea:focus').waitFor()
  } else await page.keyboard.press('Tab')
  await page.keyboard.type(value)
  if (kind) await page.keyboard.press('Enter')
  else await press(page.locator('[data-draft]'), 'Save')
  await page.locator('[data-draft]').waitFor({ state: 'detached' })
  // The focus must come back to the concept's text. It is looked for under the name Mara, so this
  // helper works on her page alone.
  await text(page, 'Mara').and(page.locator(':focus')).waitFor()
}

/** Agrees to lose the value, and writes another. */
async function changeLastKind(page: Page, kind: string, value: string) {
  await page
    .getByRole('button', { name: /^Kind of value/ })
    .last()
    .click()
  await page.getByRole('menuitemradio', { name: kind }).click()
  await press(page.getByRole('alertdialog'), 'Change and remove values')
  // The old value is removed with its field, and typing too early would go nowhere or into the
  // text.
  await page.locator('.attribute-row textarea:focus').waitFor()
  await page.keyboard.type(`${value}\n`)
}

/** Begins the type's name in the search, and finishes it in the dialog for a new one. */
async function relate(page: Page, type: string, back: string, partner: string) {
  // "Sister of" gives "Sister", so that the rest is left to be typed in the dialog for the new
  // type.
  const [begun = ''] = type.split(' ')
  await page.getByRole('button', { name: 'Add Relationship' }).first().click()
  const other = page.getByRole('combobox', { name: 'Concept or segment to link' })
  await other.and(page.locator(':focus')).waitFor()
  // The focus begins in the field for the partner, and the type is chosen in the one before it.
  await page.keyboard.press('Shift+Tab')
  await page.keyboard.type(begun)
  // Tab takes the entry that is highlighted, so the offer to create has to be highlighted first.
  await marked(page, `Create "${begun}"`).waitFor()
  await page.keyboard.press('Tab')
  const name = page.getByLabel('Type name')
  await name.and(page.locator(':focus')).waitFor()
  // The dialog opens with "Sister" already in the name. Only the rest from position 6, " of", is
  // added; typing the whole would double the word.
  await page.keyboard.type(type.slice(begun.length))
  for (const label of [type, back]) {
    await page.keyboard.press('Tab')
    await page.keyboard.type(label)
  }
  await press(page, 'Create type')
  await other.fill(partner)
  await marked(page, partner).waitFor()
  await page.keyboard.press('Tab')
  await page.keyboard.type('Since the flood')
  await page.mouse.click(2, 2) // a press beside the dialog takes none of this away
  await press(page.getByRole('dialog'), 'Save')
}

/**
 * An option that is listed but not highlighted would not be taken by the next key, hence the
 * second condition.
 */
const marked = (page: Page, name: string) =>
  page.getByRole('option', { name }).and(page.locator('[data-highlighted]'))

async function expectMaraWhole(page: Page) {
  await graphNode(page, 'Tobin').waitFor()
  await graphNode(page, 'Mara').waitFor()
  await page.locator('main').getByText('Sister of').first().waitFor()
  await page.getByRole('button', { name: 'Options for alias Bellringer' }).waitFor()
  await page.getByRole('button', { name: 'Concept image' }).waitFor()
  // The values have to be exact and in this order. The picture, alias and relationship are checked
  // above, so a restore that forgets one of them fails here.
  await expect
    .poll(() => valuesOf(page, 'Attribute value'), PATIENTLY)
    .toEqual(['Slack Water', 'Bells', '37', '180'])
}

/** Opens a tab for each concept of the sample book, and returns what the database holds of them. */
async function openSampleConcepts() {
  const { page, uuid } = await openSampleBook('/dashboard')
  const concepts = await page.evaluate(async () => {
    const { api } = window
    // The project's id comes from the page's own storage, so the book must have been opened first.
    const projectId = Number(localStorage.getItem('currentProjectId'))
    const described = (await api.getConceptsByProject(projectId)).map(
      async ({ concepts: { id, name } }) => {
        // The queries for the concepts run side by side. Promise.all still returns the results in
        // the order of the list, which the tabs and the test rely on.
        const attributes = await api.getAttributes('concept', id)
        const ties = await api.getEntityRelationships('concept', id)
        return {
          id,
          name: name ?? '',
          keys: [...new Set(attributes.map(({ key }) => key))],
          dateCount: attributes.filter(({ attribute_type }) => attribute_type === 'date').length,
          partners: ties.flatMap(({ source, target }) => [source.name, target.name]),
        }
      },
    )
    return Promise.all(described)
  })
  // One tab for each entry, in the same order as the list returned, so that an index means the
  // same concept in both.
  await openTabs(
    page,
    uuid,
    concepts.map(({ id }) => `/concepts/${id}`),
  )
  return { page, concepts }
}
