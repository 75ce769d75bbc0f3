/*
 * Walks through the first start as a new user would: setup, the pages of the tutorial, then the
 * tour whose popovers point at the real controls. Titles and button names come from the program's
 * own texts, so the tests follow a change of wording. Each action waits for the step it belongs
 * to, because the tour advances on what is done in the page as well as on its own buttons.
 */
import { onboardingTexts } from '@content/english/onboarding'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import type { Program } from './lib/program'
import { startProgram } from './lib/start-program'

const { tour, tutorial } = onboardingTexts

/**
 * The pattern asks for a name of at least one character, so a popover without an accessible name
 * is not found at all.
 */
const popoverOf = (page: Page) =>
  page.getByRole('dialog', { name: /./ }).and(page.locator('.waymark-popover'))

/** Waits for a step by its title, which names the popover. */
const seeStep = (page: Page, { title }: { readonly title: string }) =>
  popoverOf(page).getByText(title, { exact: true }).waitFor()

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/**
 * Works in the setup window up to its last button, which is handed over unpressed; finishSetup
 * gives back the page on which the tests go on.
 */
async function setUp(program: Program): Promise<Page> {
  const setup = await program.setupPage()
  await press(setup, 'Get Started')
  await setup.getByLabel('Workspace name').fill('Tides')
  await setup.getByLabel('Author Name').fill('Ada')
  await press(setup, 'Continue')
  await press(setup, 'Choose a folder')
  return program.finishSetup(setup.getByRole('button', { name: 'Create workspace' }))
}

async function readTutorial(page: Page) {
  // The counter is shown from 1, so the page at index 0 reads 1/8. Indexes 0 to 6 are left with
  // Next, and index 7 with Get Started.
  for (const [at, { title }] of Object.values(tutorial.pages).entries()) {
    await page.getByRole('heading', { name: title, exact: true }).waitFor()
    await page.getByText(`${at + 1}/8`, { exact: true }).waitFor()
    await press(page, at < 7 ? 'Next' : 'Get Started')
  }
}

test('tutorial and tour lead from the first start to a first scene and a first character', async () => {
  const program = await startProgram({ hasWorkspace: false })
  const page = await setUp(program)
  await readTutorial(page)

  await seeStep(page, tour.welcome)
  expect(await findSeriousFaults(page, '.waymark-popover')).toEqual([])
  await press(page, tour.welcome.begin)
  await seeStep(page, tour.project)
  await press(page, 'New project')
  await seeStep(page, tour.name)
  await page.keyboard.type('Slack Water')
  await page.keyboard.press('Enter')
  await seeStep(page, tour.segments)
  await press(page, 'Next')
  await seeStep(page, tour.scene)
  // Typing begins while the program is paused and goes on after it resumes. The two halves and the
  // last word must still join in order to "The water rose." beneath the title "The Harbour".
  program.pause()
  await press(page, 'Write the first segment')
  // nobody waits for the page, or for the tour to point to it
  await page.keyboard.type('The Harbour\nThe ')
  program.resume()
  await page.keyboard.type('water ')
  await seeStep(page, tour.writing)
  await page.keyboard.type('rose.')
  await page.getByRole('textbox', { name: 'The Harbour' }).getByText('The water rose.').waitFor()
  await press(page, 'Next')
  await seeStep(page, tour.panel)
  await page.locator('[data-tutorial="document-panel"]').click()
  await seeStep(page, tour.details)
  await press(page, 'Next')
  await seeStep(page, tour.character)
  await press(page, 'Create concept')
  await seeStep(page, tour.characterName)
  await page.keyboard.type('Mara Vane\nShe rings the bells.')
  await page.getByRole('textbox', { name: 'Mara Vane' }).getByText('She rings the bells.').waitFor()
  await press(page, 'Next')
  // the new page wants the focus, and gets it when the tour is over
  for (const step of [tour.type, tour.relationships, tour.study, tour.help]) {
    await seeStep(page, step)
    // Enter works on whatever has the focus. Until the popover has taken it, the key could go to
    // the page behind and the step would stay open.
    await expect.poll(() => popoverOf(page).locator(':focus').count()).toBe(1)
    await page.keyboard.press('Enter')
  }
  await popoverOf(page).waitFor({ state: 'detached' })

  // Asks the program's data and not the page, so it proves that the typed names were stored, and
  // that the tour left exactly one concept behind.
  const made = await page.evaluate(async () => {
    const [project] = await window.api.getAllProjects()
    const concepts = await window.api.getConceptsByProject(project!.id)
    return { name: project?.name, concepts: concepts.map(({ concepts: { name } }) => name) }
  })
  expect(made).toEqual({ name: 'Slack Water', concepts: ['Mara Vane'] })
  // nothing of the tour is left to catch the pointer
  await page.getByRole('link', { name: 'Help', exact: true }).click()
  await page.getByTestId('docs-page').waitFor()
})

test('the tour can be left out step by step with the keyboard alone', async () => {
  const program = await startProgram()
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  // Marks the tutorial as not yet done in a workspace that already exists. The program is then
  // closed and started again, so that the next start shows it.
  await landing.evaluate(() => window.api.setTutorialCompleted(false))
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await readTutorial(page)

  await seeStep(page, tour.welcome)
  await page.keyboard.press('Enter')
  await seeStep(page, tour.project)
  // the search still opens above the tour, and gets the keys
  await page.keyboard.press('Control+p')
  await page.locator('.command-dialog input:focus').waitFor()
  await page.keyboard.press('Escape')
  // When the search closes, the focus must return to the popover, since the next Enter is meant
  // for the tour.
  await expect.poll(() => popoverOf(page).locator(':focus').count()).toBe(1)
  await page.keyboard.press('Enter')
  await popoverOf(page).getByText(tour.skipHint).waitFor()
  // without a project there is nothing more to show
  await page.keyboard.press('Enter')
  await popoverOf(page).waitFor({ state: 'detached' })
  await press(page, 'New project')
  await page.getByLabel('Edit project name').waitFor()
})
