/*
 * Types into one field after another and checks that Escape brings back the old value and that
 * Enter stores the new one. The number format is set to German first, which matters for the word
 * goal at the end. Once the window is closed, the database file is searched as raw bytes for what
 * was typed, so the proof does not rest on what the fields show.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Program } from './lib/program'
import { openSampleBook } from './lib/sample-book'
import { openTabs } from './lib/sample-project'

/** Numbers are written as Germans do; the texts stay English. */
async function speakGerman(program: Program, page: Page) {
  const folder = join(program.userData, 'community-languages', 'de')
  const pack = { schemaVersion: 1, locale: 'de', name: 'German', nativeName: 'Deutsch' }
  mkdirSync(folder, { recursive: true })
  // The pack has no texts of its own.
  writeFileSync(
    join(folder, 'language.json'),
    JSON.stringify({ ...pack, version: '1', sourceRevision: 'a', resources: {} }),
  )
  // The inner quotes belong to the value, which is stored as JSON.
  await page.evaluate(() => localStorage.setItem('selectedLanguage', '"de"'))
}

/**
 * Takes the first match, as a page may have several buttons of one name.
 */
const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()

/** A field of each kind, by its name, and the way to it. */
const FIELDS: readonly (readonly [
  name: string,
  url: string,
  open?: (page: Page) => Promise<unknown>,
])[] = [
  ['Project name', '/dashboard'],
  ['Map name', '/map'],
  ['Column name', '/kanban'],
  [
    'Image name',
    '/gallery',
    page => page.getByTestId('gallery-scroll-container').getByRole('button').first().click(),
  ],
  ['Title of this folder', '/folders/1', page => press(page, 'Show or hide the inspector')],
  ['Attribute value', '/concepts/1'],
  ['Attribute name', '/concepts/1'],
  [
    'Era name',
    '/chronology',
    async page => {
      await press(page, 'Calendar system')
      await page.getByTestId('time-system-section-eras').click()
    },
  ],
]

test('a field stores what was typed at Enter, and nothing at Escape', async () => {
  const { program, page, uuid } = await openSampleBook('/dashboard')
  await speakGerman(program, page)
  // Selecting everything first means that the typed text replaces the old value instead of adding
  // to it.
  const write = async (field: Locator, text: string, end: string) => {
    await field.click()
    await page.keyboard.press('Control+a')
    await page.keyboard.type(text, { delay: 30 })
    await page.keyboard.press(end)
  }
  for (const [name, url, open] of FIELDS) {
    await openTabs(page, uuid, [url])
    await open?.(page)
    const field = page.locator(`:is(input, textarea)[aria-label="${name}"]`).first()
    const before = await field.inputValue()
    // Escape comes before Enter, so the value to return to is still the original one.
    await write(field, 'Taken back', 'Escape')
    await expect.poll(() => field.inputValue()).toBe(before)
    // The name of the field is part of the text, so that a missing one can be told from the others
    // in the file.
    await write(field, `${name}, stored`, 'Enter')
  }

  await openTabs(page, uuid, ['/dashboard'])
  const goal = page.getByRole('textbox', { name: 'Word goal' })
  // In German the point separates thousands: 80.000 must be read as eighty thousand, not as
  // eighty.
  await write(goal, '80.000', 'Enter')
  await expect.poll(() => goal.inputValue()).toBe('80.000')
  await write(goal, '5', 'Escape')
  await expect.poll(() => goal.inputValue()).toBe('80.000')
  expect(
    await page.evaluate(async () => (await window.api.getProjectById(1)).projects),
  ).toMatchObject({ target_rorar_length: 80_000 })

  // The file is read after closing, when the program has finished writing.
  await program.closeWindow()
  const stored = readFileSync(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  const missing = FIELDS.filter(([name]) => !stored.includes(`${name}, stored`))
  expect(missing).toEqual([])
  // Covers all fields at once, as the same text was typed into each before Escape.
  expect(stored.includes('Taken back')).toBe(false)
})
