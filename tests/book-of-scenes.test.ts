import { readFileSync } from 'node:fs'
import { doc, node, paragraph, text, title, withAttrs } from '@shared/content/testing/documents'
import { strFromU8, unzipSync } from 'fflate'
import type { Page } from 'playwright-core'
import { afterAll, describe, expect, test } from 'vitest'
import { makeExportFolder, textReaders } from './lib/exported-files'
import { lacksJudges } from './lib/judges'
import { chooseManuscriptExport, makeProject, manuscriptPanel } from './lib/make-manuscript'
import { shareProgram } from './lib/start-program'
import { splitSegmentAt } from './lib/text-menu'

const bell = (number: number) => paragraph(`Bell ${number} rang.`)
const bellsIn = (text: string) => [...text.matchAll(/Bell (\d+) rang/g)].map(([, n]) => Number(n))

const SCENES = {
  'Scene 1 (too long?)': [bell(1), bell(2)],
  'Scene 2 KILL BEN (rewrite!)': [bell(3), bell(4), bell(5)],
  'Scene 3': [
    paragraph(
      'Here ',
      text('Wren', { type: 'link', attrs: { href: '/concepts/1', title: 'Wren' } }, 'bold'),
      ' waited.',
    ),
    bell(6),
  ],
  'The Long Night': [
    bell(7),
    withAttrs({ level: 2 }, node('heading', text('Morning'))),
    bell(8),
    bell(9),
  ],
}

describe.skipIf(lacksJudges('pandoc', 'poppler'))('a book made of scenes', () => {
  const exports = makeExportFolder()
  const program = shareProgram({ environment: exports.environment })
  afterAll(exports.remove)

  test('is whole, with the right contents and no hidden title, in every format', async () => {
    const { landing, projectId, openAt } = await makeProject(program())
    const segments = Object.entries(SCENES).map(([name, blocks]) => ({
      projectId,
      name,
      description: doc(title(name), ...blocks),
    }))
    await landing.evaluate(async json => {
      for (const segment of JSON.parse(json)) await window.api.importSegment(segment)
    }, JSON.stringify(segments))
    const page = await openAt(['/new-page'])
    await assemble(page)
    await splitBefore(page, 'Scene 2 KILL BEN (rewrite!)', 'Bell 4 rang.')
    await splitBefore(page, 'The Long Night', 'Morning')
    await writeOnContentsPage(page, 'Bell 0 rang.')

    const chapters = ['Chapter One', 'Chapter Two', 'The Long Night', 'Morning']
    const bells = Array.from({ length: 10 }, (_, number) => number)
    for (const [format, read] of Object.entries(textReaders)) {
      const file = await exports.exported(() => chooseManuscriptExport(page, format))
      const text = (await read(file)).replace(/<[^>]+>/g, ' ')
      expect.soft(bellsIn(text), format).toEqual(bells)
      expect.soft(text, format).not.toMatch(/scene|ben\b/i)
      // once in the contents, once above its text
      const lines = text.match(new RegExp(chapters.join('|'), 'g'))
      expect.soft(lines, format).toEqual([...chapters, ...chapters])
      if (format === 'Markdown') expect(readFileSync(file, 'utf8')).not.toContain('/concepts/')
      if (format === 'Word') expect(partsOf(file).join()).not.toContain('/concepts/')
      if (format === 'EPUB') expect(navigationOf(file)).toEqual(chapters)
      // the contents, and a page for each chapter
      if (format === 'PDF') expect(text.trimEnd().split('\f').filter(hasWords)).toHaveLength(5)
    }
  })
})

const hasWords = (page: string) => page.trim() !== ''

const partsOf = (file: string) =>
  Object.values(unzipSync(readFileSync(file))).map(part => strFromU8(part))

const navigationOf = (file: string) =>
  [
    ...strFromU8(unzipSync(readFileSync(file))['OEBPS/nav.xhtml']!).matchAll(
      /<li><a[^>]*>([^<]*)/g,
    ),
  ].map(([, label]) => label)

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const menuItem = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true })

/** As the help tells it: chapters of several scenes have a title of their own, and the scenes none. */
async function assemble(page: Page) {
  const panel = manuscriptPanel(page)
  const row = (name: string) => panel.locator('.manuscript-row-body', { hasText: name })
  await button(page, 'Create manuscript').click()
  await panel.getByRole('textbox', { name: 'Manuscript name' }).press('Enter')
  const addTitle = async (name: string) => {
    await button(page, 'Add Body').click()
    await menuItem(page, 'Add title').click()
    await panel.getByRole('textbox', { name: 'Title' }).fill(name)
    await page.keyboard.press('Enter')
    await row(name).waitFor()
  }
  const addSegment = async (name: string) => {
    await button(page, 'Add Body').click()
    await menuItem(page, 'Add segment').click()
    await page.getByRole('searchbox', { name: 'Search segments' }).fill(name)
    await menuItem(page, name).click()
    await row(name).waitFor()
  }
  const addScene = async (name: string) => {
    await addSegment(name)
    await row(name).hover()
    await button(page, `More actions: ${name}`).click()
    await menuItem(page, 'Hide segment title').click()
    await row(name).getByText('Title hidden').waitFor()
  }
  await addTitle('Chapter One')
  await addScene('Scene 1 (too long?)')
  await addScene('Scene 2 KILL BEN (rewrite!)')
  await addTitle('Chapter Two')
  await addScene('Scene 3')
  await addSegment('The Long Night')
  await button(page, 'Add Front matter').click()
  await menuItem(page, 'Table of Contents').click()
  await row('Table of Contents').waitFor()
  await button(page, 'Body rules').click()
  await page.getByRole('switch', { name: 'Start chapters on a new page' }).click()
  await page.keyboard.press('Escape')
}

const open = (page: Page, name: string) =>
  page
    .locator('.sidebar-area')
    .getByRole('link', { name: `Open segment: ${name}` })
    .click()

async function splitBefore(page: Page, name: string, words: string) {
  await open(page, name)
  const block = page.locator('.ProseMirror > *', { hasText: words })
  await splitSegmentAt(page, () => block.click({ button: 'right', position: { x: 1, y: 10 } }))
  await page
    .locator('.sidebar-area')
    .getByRole('link', { name: `Open segment: ${words}` })
    .waitFor()
}

async function writeOnContentsPage(page: Page, words: string) {
  await open(page, 'Table of Contents')
  await page.locator('main').getByRole('heading', { name: 'Table of Contents' }).waitFor()
  await page.locator('.ProseMirror > p').last().click()
  await page.keyboard.type(words)
}
