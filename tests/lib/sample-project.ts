import '@pages/foundation/data/window-api'
import type { Page } from 'playwright-core'
import type { Program } from './program'

/** A book with a folder and a segment in it, made by the page's own requests, and opened on the next start. */
export const makeSampleProject = (page: Page) =>
  page.evaluate(async () => {
    const project = await window.api.createProject(null)
    const folder = await window.api.createFolder(project.id)
    const segment = await window.api.createSegment(project.id, folder.id)
    localStorage.setItem('currentProjectId', String(project.id))
    return { uuid: project.uuid, projectId: project.id, folderId: folder.id, segmentId: segment.id }
  })

/** Gives a project one tab for each page, as if the writer had left them open; the first is in front. */
export async function leaveTabsOpen(
  page: Page,
  uuid: string | null,
  urls: readonly string[],
  more: object = {},
) {
  const tabs = urls.map((url, id) => ({ id, url, name: url, active: id === 0, ...more }))
  await page.evaluate(([key, list]) => localStorage.setItem(key, list), [
    `workspaceTabs:${uuid}`,
    JSON.stringify(tabs),
  ] as const)
}

/** Loads a page anew, which then reads what it finds in its local storage, as after a start. */
export const loadAnew = (page: Page) =>
  Promise.all([page.waitForEvent('load'), page.evaluate(() => void window.api.reloadPage())])

/** Opens these tabs of a project. Starting the program again for it would take much longer. */
export async function openTabs(...tabs: Parameters<typeof leaveTabsOpen>) {
  await leaveTabsOpen(...tabs)
  await loadAnew(tabs[0])
}

/** Makes the sample book, and opens its segment. */
export async function openSampleSegment(program: Program) {
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const book = await makeSampleProject(page)
  await openTabs(page, book.uuid, [`/segments/${book.segmentId}`])
  return { ...book, page }
}
