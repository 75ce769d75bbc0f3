import type { Program } from './program'
import { openTabs } from './sample-project'
import { startProgram } from './start-program'

/** A text is stored once the writer rests, and a busy machine takes its time. */
export const PATIENTLY = { timeout: 120_000 }

/** A book with these chapters, each of which holds its own name; the first is open, or open twice. */
export async function openBook(
  names: readonly string[],
  { isSplit = false, environment = {} } = {},
) {
  const program = await startProgram({ environment })
  return { program, ...(await openBookIn(program, names, { isSplit })) }
}

/** The same in a program that runs already. */
export async function openBookIn(
  program: Program,
  names: readonly string[],
  { isSplit = false } = {},
) {
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).first().waitFor()
  const { uuid, ids, projectId } = await page.evaluate(async names => {
    const { id: projectId, uuid } = await window.api.createProject(null)
    localStorage.setItem('currentProjectId', String(projectId))
    localStorage.setItem('currentProjectUuid', JSON.stringify(uuid))
    const ids: number[] = []
    for (const name of names) {
      const content = [{ type: 'paragraph', content: [{ type: 'text', text: `${name}.` }] }]
      const description = { type: 'doc', content } as const
      ids.push((await window.api.importSegment({ projectId, name, description })).id)
    }
    return { uuid, ids, projectId }
  }, names)
  const url = `/segments/${ids[0]}`
  const pane = { url, name: url }
  const workspaceLayout = isSplit && { mode: 'split', left: pane, right: pane }
  await openTabs(page, uuid, [url], { workspaceLayout })
  // the right one may be there first, and would be taken for the left one
  if (isSplit) await page.locator('.tiptap').nth(1).waitFor()
  return { page, ids, projectId }
}
