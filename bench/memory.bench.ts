import '@pages/foundation/data/window-api'
import { pageList } from '@pages/workspace/pages/page-table'
import { entityPath } from '@shared/content/entity-path'
import { doc, title } from '@shared/content/testing/documents'
import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../tests/lib/program'
import { leaveTabsOpen } from '../tests/lib/sample-project'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeChapter } from './lib/chapter'
import type { Benchmark } from './lib/compare'
import { passFrames } from './lib/frame-work'
import { readMemory } from './lib/process-tree'

const CHAPTERS = 200
const WORDS_A_CHAPTER = 1000
const ROUNDS = 3
/** Until the page has put away what it keeps for a moment. */
const REST_MS = 15_000
/** Until the system has the memory back. */
const PURGE_MS = 5000

/**
 * The memory of all of the program's processes after 200 chapters and every screen have been opened and
 * closed three times, over after the first time.
 */
export default {
  limit: 1.1,
  async measure() {
    const program = await launchProgram()
    try {
      const page = await openLongStory(program)
      const megabytes: number[] = []
      for (let round = 0; round < ROUNDS; round += 1) {
        await visitScreens(page)
        await visitChapters(page)
        megabytes.push(await measureAtRest(program, page))
      }
      const [first = Number.NaN, second = Number.NaN, third = Number.NaN] = megabytes
      return { ratio: third / first, firstMb: first, secondMb: second, thirdMb: third }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

async function openLongStory(program: Program): Promise<Page> {
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const chapters = Array.from({ length: CHAPTERS }, (_, at) => {
    const { content = [] } = writeChapter(seededRandom(at), WORDS_A_CHAPTER, [1, 2, 3])
    const name = chapterName(at)
    return { name, description: doc(title(name), ...content.slice(1)) }
  })
  const { uuid, ids } = await landing.evaluate(async json => {
    const { api } = window
    const { id: projectId, uuid } = await api.createTemplateProject()
    await api.updateProject({ id: projectId, feature_flags: { kanban: true } })
    localStorage.setItem('currentProjectId', String(projectId))
    for (const chapter of JSON.parse(json)) await api.importSegment({ projectId, ...chapter })
    const { segments, folders } = await api.getProjectFiles(projectId)
    const [concept] = await api.getConceptsByProject(projectId)
    const [manuscript] = await api.getManuscripts(projectId)
    return {
      uuid,
      ids: {
        segment: segments[0]!.id,
        folder: folders[0]!.id,
        concept: concept!.concepts.id,
        manuscript: manuscript!.id,
      },
    }
  }, JSON.stringify(chapters))
  const urls = pageList.map(({ entity, path }) => (entity ? entityPath(entity, ids[entity]) : path))
  await leaveTabsOpen(landing, uuid, urls)
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await page.setViewportSize({ width: 1600, height: 900 })
  return page
}

const chapterName = (at: number) => `Chapter ${at + 1}`

/** Each has a tab of its own; only the one in front is there. */
async function visitScreens(page: Page) {
  const tabs = page.getByRole('navigation', { name: 'Tabs' }).getByRole('button', {
    name: /^Open tab /,
  })
  const loading = page.locator('main [aria-busy="true"]')
  for (const index of pageList.keys()) {
    await tabs.nth(index).click()
    while ((await loading.count()) > 0) await loading.first().waitFor({ state: 'detached' })
  }
}

async function visitChapters(page: Page) {
  for (let at = 0; at < CHAPTERS; at += 1) {
    const name = chapterName(at)
    await clickRow(page, name)
    await page.getByRole('textbox', { name, exact: true }).waitFor()
  }
}

/** The tree may still scroll to the page that was opened last, and take the row away again. */
async function clickRow(page: Page, name: string) {
  const row = page.getByRole('treeitem', { name, exact: true })
  await scrollToRow(page, name)
  await row.click({ timeout: 5000 }).catch(async () => {
    await scrollToRow(page, name)
    await row.click()
  })
}

/** Downwards from where the tree stands, and then once more from its top. */
async function scrollToRow(page: Page, name: string) {
  const tree = page.locator('.sidebar-area [data-row-scroll]')
  const row = page.getByRole('treeitem', { name, exact: true })
  let hasBeenAtTop = false
  while ((await row.count()) === 0) {
    const hasMoved = await tree.evaluate(element => {
      const before = element.scrollTop
      element.scrollBy(0, element.clientHeight / 2)
      return element.scrollTop > before
    })
    if (!hasMoved && hasBeenAtTop) throw new Error(`${name} is not in the tree`)
    if (!hasMoved) await tree.evaluate(element => element.scrollTo(0, 0))
    hasBeenAtTop ||= !hasMoved
    await passFrames(page, 2)
  }
}

/**
 * Garbage and caches stay until somebody needs the memory, so the browser is told that somebody does:
 * what it holds then is in use, or has leaked.
 */
async function measureAtRest(program: Program, page: Page): Promise<number> {
  await page.waitForTimeout(REST_MS)
  const devtools = await program.devtools(page)
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('Memory.simulatePressureNotification', { level: 'critical' })
  await page.waitForTimeout(PURGE_MS)
  await devtools.detach()
  return Math.round(readMemory(program.processId))
}
