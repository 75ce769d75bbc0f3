/*
 * Carries a Word file of COUNT photographs through import, reading and five exports, in one
 * program and one temporary folder. The tests must run in order: the first imports the plates, the
 * second puts them into the manuscript made in beforeAll and restarts the program, and the rest
 * export from the page it leaves behind. startLength marks the place in the program's log from
 * which long tasks are counted.
 */
import '@pages/foundation/data/window-api'
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { unzipSync } from 'fflate'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest'
import { lacksJudges } from './lib/judges'
import { logLongTasks, longTasksIn } from './lib/long-tasks'
import { chooseManuscriptExport, makeProject } from './lib/make-manuscript'
import { bindPhotographs, takePhotographs } from './lib/photographs'
import { openSettings } from './lib/settings'
import { shareProgram } from './lib/start-program'

const COUNT = 24

// The last test runs pdfimages, a tool of poppler; the condition skips the whole group, not the
// PDF test alone.
describe.skipIf(lacksJudges('poppler'))('a book of photographs', () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-photographs-'))
  const saved = join(folder, 'saved')
  const wordFile = join(folder, 'Plates.docx')
  const program = shareProgram({
    environment: { ...logLongTasks, LARKSPINE_E2E_SAVE_DIALOG_PATH: `${saved}/` },
  })
  let photos: readonly Buffer[]
  let manuscriptId: number
  let page: Page
  /** How long the log was once the program had started, which may take it longer. */
  let startLength: number
  // The exports do not move startLength, so each check looks again at the log of the exports
  // before it.
  const longTasks = () => longTasksIn(program().log.slice(startLength))

  beforeAll(async () => {
    mkdirSync(saved)
    const taken = await takePhotographs(COUNT)
    photos = taken
    await writeFile(wordFile, await bindPhotographs(taken))
    const { landing, projectId, openAt } = await makeProject(program())
    manuscriptId = await landing.evaluate(
      async id => (await window.api.createManuscript(id, 'Plates')).id,
      projectId,
    )
    page = await openAt(['/new-page', `/manuscripts/${manuscriptId}`])
  })
  afterAll(() => rmSync(folder, { recursive: true, force: true }))

  // The drag goes through the DevTools protocol, which can carry the path of a file on disk. All
  // three events hit the same point, the top left corner of the text.
  async function dropFile(path: string) {
    const { x, y } = (await page.getByText('Choose files').boundingBox())!
    const devtools = await program().devtools(page)
    const data = { items: [], files: [path], dragOperationsMask: 1 }
    for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
      await devtools.send('Input.dispatchDragEvent', { type, x, y, data })
  }

  test('is imported, and the workspace grows by little more than the photos', async () => {
    await openSettings(page, 'import')
    startLength = program().log.length
    await dropFile(wordFile)
    await page.getByRole('button', { name: 'Import', exact: true }).click()
    await page.locator('li[data-status=imported]').waitFor({ timeout: 600_000 })
    // The recursive listing also returns folders, and name is just the last part of a path, hence
    // the isFile filter and the join with parentPath.
    const files = readdirSync(program().workspace, { recursive: true, withFileTypes: true })
    const sizes = await Promise.all(
      files
        .filter(entry => entry.isFile())
        .map(async ({ parentPath, name }) => (await stat(join(parentPath, name))).size),
    )
    // With 24 photos of 1 MB the whole workspace may take 27.6 MB; keeping a second copy of each
    // would bring the ratio near 2 and fail.
    expect(sum(sizes) / sum(photos.map(({ length }) => length))).toBeLessThan(1.15)
    expect(longTasks()).toEqual([])
  })

  test('opens in the reader', async () => {
    await page.evaluate(
      async ({ id, count }) => {
        const { sections } = (await window.api.getManuscriptById(id))!
        const section_id = sections.find(({ kind }) => kind === 'body')!.id
        // Counts on the import having numbered its segments from 1 to COUNT, one to a photograph.
        for (let segment_id = 1; segment_id <= count; segment_id += 1)
          await window.api.createManuscriptEntry({
            manuscript_id: id,
            section_id,
            entry_type: 'segment',
            segment_id,
            title: `Plate ${segment_id}`,
          })
      },
      { id: manuscriptId, count: COUNT },
    )
    // The old page closes with its window, so page is set anew here for the exports that follow.
    await program().closeWindow()
    await program().start()
    page = await program().mainPage()
    await page.getByRole('button', { name: 'Open tab Plates' }).click()
    await page.locator('.pag-page img').first().waitFor()
    startLength = program().log.length
  })

  async function exported(format: string, extension: string) {
    const file = join(saved, `Plates.${extension}`)
    await chooseManuscriptExport(page, format)
    // Each format has an extension of its own in a fresh folder, so a file left by an earlier
    // export cannot end the wait.
    await vi.waitUntil(() => existsSync(file), { timeout: 240_000, interval: 100 })
    return file
  }

  test.for([
    ['Markdown', 'md'],
    ['HTML', 'html'],
  ] as const)('carries its photos in %s', async ([format, extension]) => {
    // In latin1 each byte becomes one character, which is enough to find a marker in plain ASCII.
    const text = readFileSync(await exported(format, extension), 'latin1')
    // Splitting at n markers gives n + 1 pieces, so 24 photos make 25.
    expect(text.split('data:image/jpeg;base64,')).toHaveLength(COUNT + 1)
    expect(text).not.toContain('uploaded-image')
    expect(longTasks()).toEqual([])
  })

  test.for([
    ['Word', 'docx'],
    ['EPUB', 'epub'],
  ] as const)('carries its photos in %s', async ([format, extension]) => {
    const parts = unzipSync(readFileSync(await exported(format, extension)))
    // Both formats are zip archives, and the keys are the paths inside. Two photos merged into one
    // part would leave 23 names.
    expect(Object.keys(parts).filter(name => /\.jpe?g$/.test(name))).toHaveLength(COUNT)
    expect(longTasks()).toEqual([])
  })

  test('is printed with its photos', async () => {
    const list = execFileSync('pdfimages', ['-list', await exported('PDF', 'pdf')], {
      encoding: 'utf8',
    })
    // pdfimages lists one image to a row with its encoding; a photo encoded anew in another way
    // would not be counted.
    expect(list.match(/ jpeg /g)).toHaveLength(COUNT)
    expect(longTasks()).toEqual([])
  })
})

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)
