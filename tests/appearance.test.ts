import '@pages/foundation/data/window-api'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, it, onTestFinished } from 'vitest'
import { openBook, PATIENTLY } from './lib/open-book'
import { chooseFiles, openSettings } from './lib/settings'

function scratchFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-appearance-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  return folder
}

const styleOf = (page: Page, selector: string, property: string) =>
  expect.poll(
    () =>
      page
        .locator(selector)
        .first()
        .evaluate((element, name) => getComputedStyle(element).getPropertyValue(name), property),
    PATIENTLY,
  )

it('makes a theme of its own, exports it, imports it again, and keeps it through a restart', async () => {
  const folder = scratchFolder()
  const environment = { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${folder}/` }
  const { program, page } = await openBook(['One'], { environment })
  const settings = await openSettings(page, 'studio')
  await settings.getByTestId('theme-color-row-background').click()
  await page.getByRole('textbox', { name: /hex/i }).fill('000000')
  await page.keyboard.press('Enter')
  await styleOf(page, 'main', 'background-color').toBe('oklch(0 0 0)')
  await page.keyboard.press('Escape')
  await settings.getByRole('button', { name: 'All colours' }).click()
  await settings.getByTestId('theme-color-row-foreground').click()
  await page.getByRole('textbox', { name: /hex/i }).fill('ffffff')
  await page.keyboard.press('Enter')
  await page.locator('html[data-appearance="dark"]').waitFor()
  await page.keyboard.press('Escape')
  await settings.getByRole('switch', { name: 'Rounded corners' }).click()
  await settings.getByRole('button', { name: 'Discard changes' }).click()
  await page.locator('html[data-appearance="light"][data-rounded="on"]').waitFor()
  await page.getByRole('button', { name: 'Undo' }).click()
  await page.locator('html[data-appearance="dark"][data-rounded="off"]').waitFor()

  await settings.getByTestId('save-new-theme-dropdown-trigger').click()
  await page.getByTestId('save-new-theme-name-input').fill('Sakura')
  await page.keyboard.press('Enter')
  await settings.getByRole('button', { name: 'Export theme' }).click()
  await page.getByText('Theme exported').waitFor()
  const exported = readFileSync(join(folder, 'sakura-2.larkspine-theme.json'), 'utf8')
  expect(JSON.parse(exported)).toMatchObject({
    name: 'Sakura',
    tokens: { background: 'oklch(0 0 0)', radius: '0.6rem' },
    options: { rounded: false },
  })

  await settings.getByRole('button', { name: 'Delete theme' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  // the first of the dark themes, as the deleted one was dark
  await page.locator('html[data-theme="beta-dark"][data-rounded="on"]').waitFor()
  await page.getByRole('button', { name: 'Undo' }).click()
  await page.locator('html[data-theme="custom:sakura-2"][data-rounded="off"]').waitFor()
  await settings.getByRole('button', { name: 'Delete theme' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await page.locator('html[data-theme="beta-dark"][data-rounded="on"]').waitFor()

  await settings.getByRole('button', { name: /^Change theme/i }).click()
  const importTheme = page.getByRole('menuitem', { name: 'Import theme' })
  const hostile = exported.replace('oklch(0 0 0)', 'red; } body { display: none')
  await chooseFiles(importTheme, { 'hostile.json': hostile })
  await page.getByText('Theme token "background" must be an OKLCH color').first().waitFor()
  await chooseFiles(importTheme, { 'sakura.json': exported })
  await page.getByText('Theme imported').waitFor()
  expect(await page.evaluate(() => window.api.listCustomThemes())).toHaveLength(1)

  await program.closeWindow()
  await program.start()
  const reopened = await program.mainPage()
  await reopened
    .locator('html[data-theme="custom:sakura-2"][data-appearance="dark"][data-rounded="off"]')
    .waitFor()
  await styleOf(reopened, 'main', 'background-color').toBe('oklch(0 0 0)')
})

it('spaces the tabs and the text though their styles are loaded after the shared ones', async () => {
  const { page } = await openBook(['One'])
  await styleOf(page, '.tab-open', 'padding-inline-start').not.toBe('0px')
  await styleOf(page, 'main .tiptap p', 'margin-block-end').not.toBe('0px')
})

it('sets the text in a font of the writer’s through the studio, and names a damaged one', async () => {
  const damaged = join(scratchFolder(), 'Torn-Regular.ttf')
  writeFileSync(damaged, 'not a font')
  // its tables call it "Lato Light", a family that the program does not ship
  const font = resolve('node_modules/@fontsource/lato/files/lato-latin-300-normal.woff2')
  const environment = { LARKSPINE_E2E_FONT_DIALOG_PATHS: `${font},${damaged},notes.txt` }
  const { program, page, ids } = await openBook(['One'], { environment })
  const settings = await openSettings(page, 'studio')
  await settings.getByRole('button', { name: 'Add fonts' }).click()
  await page.getByText('Added 2 custom fonts').waitFor()
  await page.getByText('Skipped 1 file').first().waitFor()
  expect(await settings.getByRole('alert').textContent()).toMatch(/Damaged.*: Torn-Regular.ttf$/)

  await settings.getByRole('combobox', { name: 'Interface font' }).click()
  await page.getByRole('option', { name: 'Torn' }).click()
  await styleOf(page, 'body', 'font-family').toMatch(/^Torn/)
  await settings.getByRole('button', { name: 'Remove Torn' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Remove' }).click()
  await page.locator('html[data-font="nunito"]').waitFor()

  await openSettings(page, 'editor-appearance')
  await settings.getByTestId('editor-appearance-typography').click()
  await page.getByRole('combobox', { name: 'Font', exact: true }).click()
  await page.getByRole('option', { name: 'Lato Light' }).click()
  await page.getByRole('spinbutton', { name: 'Font size' }).fill('21')
  await page.keyboard.press('Enter')
  await styleOf(page, '[role=document] .tiptap', 'font-size').toBe('21px')
  await expect
    .poll(() =>
      page.evaluate(
        async () => (await window.api.getEditorAppearancePreferences(1)).segment.fontSizePx,
      ),
    )
    .toBe(21)

  await program.closeWindow()
  await program.start()
  const reopened = await program.mainPage()
  await reopened.getByRole('document').locator('.tiptap').waitFor()
  await reopened.locator('[data-tutorial="dashboard-nav"]').click()
  await reopened.locator(`[data-to="/segments/${ids[0]}"]`).first().click()
  await styleOf(reopened, '.writing-surface .tiptap', 'font-size').toBe('21px')
  await styleOf(reopened, '.writing-surface .tiptap', 'font-family').toMatch(/^"Lato Light"/)
  await expect
    .poll(() =>
      reopened.evaluate(
        () => [...document.fonts].find(({ family }) => family.includes('Lato Light'))?.status,
      ),
    )
    .toBe('loaded')
})

it('shows coloured words in a shade that can be read by day and by night', async () => {
  const { page } = await openBook(['One'])
  const stored = await page.evaluate(async () => {
    const words = (color: string) => ({
      type: 'text',
      text: `${color} `,
      marks: [{ type: 'textStyle', attrs: { color } }],
    })
    const colors = ['#000000', '#FFFFFF']
    const fold = (detailsBackground: string) => ({
      type: 'details',
      attrs: { detailsBackground, detailsFillMode: 'flat' },
      content: [
        { type: 'detailsSummary' },
        { type: 'detailsContent', content: [{ type: 'paragraph' }] },
      ],
    })
    const cell = (cellBackground: string) => ({
      type: 'tableCell',
      attrs: { cellBackground },
      content: [{ type: 'paragraph' }],
    })
    const content = [
      { type: 'paragraph', content: colors.map(words) },
      ...colors.map(fold),
      { type: 'table', content: [{ type: 'tableRow', content: colors.map(cell) }] },
    ]
    const description = { type: 'doc', content } as const
    const projectId = Number(localStorage.getItem('currentProjectId'))
    return (await window.api.importSegment({ projectId, name: 'Ink', description })).id
  })
  await page.locator(`[data-to="/segments/${stored}"]`).first().click()
  const words = page.locator('.writing-surface .tiptap span[style]')
  await words.last().waitFor()
  const lightness = (appearance: string) =>
    page.evaluate(appearance => {
      document.documentElement.dataset.appearance = appearance
      const words = document.querySelectorAll('.writing-surface .tiptap span[style]')
      return [...words].map(each => {
        const [, lightness] = /oklch\(([\d.]+)/.exec(getComputedStyle(each).color) ?? []
        return Number(Number(lightness).toFixed(2))
      })
    }, appearance)
  expect(await lightness('light')).toEqual([0, 0.64])
  expect(await lightness('dark')).toEqual([0.6, 1])
  const onFilledGround = page.locator('.writing-surface .tiptap :is([data-details-background], td)')
  expect(
    await onFilledGround.evaluateAll(all => all.map(each => getComputedStyle(each).color)),
  ).toEqual(['oklch(1 0 0)', 'oklch(0 0 0)', 'oklch(1 0 0)', 'oklch(0 0 0)'])
})
