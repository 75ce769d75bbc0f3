/*
 * Prepares projects and manuscripts in the running program, mostly through window.api instead of
 * the screens. makeProject comes first: its project id goes into the Book for makeManuscript, and
 * its openAt restarts the program with the wanted tabs. The last two helpers then work the
 * manuscript panel by its visible labels.
 */
import '@pages/foundation/data/window-api'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Page } from 'playwright-core'
import type { Program } from './program'
import { leaveTabsOpen } from './sample-project'

/**
 * The book travels into the page as JSON, so a description may hold only what JSON can carry.
 */
type Book = {
  readonly projectId: number
  readonly name: string
  readonly segments: readonly {
    readonly section: string
    readonly name: string
    readonly description: RichContentNode
  }[]
}

/** A manuscript of new segments behind its contents, with a running header and footer. */
export const makeManuscript = (page: Page, book: Book) =>
  page.evaluate(async json => {
    // This callback runs in the browser and sees nothing of this module but its argument. The cast
    // checks nothing.
    const { projectId, name, segments } = JSON.parse(json) as Book
    const { api } = window
    const { id } = await api.createManuscript(projectId, name)
    const { sections } = (await api.getManuscriptById(id))!
    await api.createTableOfContents(id)
    const segmentIds: number[] = []
    // One at a time, so that entries are created in the book's order and segmentIds[0] belongs to
    // segments[0].
    for (const { section, name, description } of segments) {
      const segment = await api.importSegment({
        projectId,
        name,
        description: description as never,
      })
      // The section is matched by its kind, not its title; a kind that the manuscript lacks throws
      // here.
      const section_id = sections.find(({ kind }) => kind === section)!.id
      await api.createManuscriptEntry({
        manuscript_id: id,
        section_id,
        entry_type: 'segment',
        segment_id: segment.id,
        title: name,
      })
      segmentIds.push(segment.id)
    }
    await api.createManuscriptEntry({ manuscript_id: id, entry_type: 'header', title: '{title}' })
    await api.createManuscriptEntry({ manuscript_id: id, entry_type: 'footer', title: '{page}' })
    return { id, segmentIds }
  }, JSON.stringify(book))

/** Makes a project the open one from the next start on, with the manuscript panel pinned. */
export async function makeProject(program: Program) {
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const { id, uuid } = await landing.evaluate(() => window.api.createProject(null))
  // The order matters: project and tabs are stored while the page still lives, then closeWindow
  // waits for the program and its browser to end before the next start. Pages from before, landing
  // included, are closed by then, so callers go on with the page returned here.
  const openAt = async (urls: readonly string[], tabFields?: object) => {
    const page = await program.mainPage()
    await page.evaluate(id => {
      localStorage.setItem('currentProjectId', String(id))
      localStorage.setItem('manuscriptPanelPinned', 'true')
    }, id)
    await leaveTabsOpen(page, uuid, urls, tabFields)
    await program.closeWindow()
    await program.start()
    const opened = await program.mainPage()
    // a page takes the focus when it opens, and a click before that would lose it
    if (urls[0] === '/new-page') await opened.locator('main input:focus').waitFor()
    return opened
  }
  return { landing, projectId: id, openAt }
}

export const manuscriptPanel = (page: Page) =>
  page.getByRole('complementary', { name: 'Manuscript' })

/**
 * The format is the wording of the menu item after "Export as". The menu is looked for on the
 * whole page, not inside the panel. This resolves after the click and does not wait for a file.
 */
export async function chooseManuscriptExport(page: Page, format: string) {
  await manuscriptPanel(page).getByRole('button', { name: 'Export' }).click()
  await page.getByRole('menuitem', { name: `Export as ${format}` }).click()
}
