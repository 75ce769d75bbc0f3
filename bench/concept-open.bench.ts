import '@pages/foundation/data/window-api'
import { launchProgram, type Program } from '../tests/lib/program'
import type { Benchmark } from './lib/compare'
import { workMeterFor } from './lib/page-work'

const OPENED = 20
const WARM_UPS = 4

/**
 * From the click on a concept that was never open to its text, attributes and graph on screen, in a world
 * of 5,000 concepts over one of 50. It counts what the page works and how long its requests take.
 */
export default {
  limit: 1.1,
  async measure() {
    const programs = [await launchProgram(), await launchProgram()] as const
    try {
      const large = await openWorld(programs[0], 5000)
      const small = await openWorld(programs[1], 50)
      for (let at = 0; at < OPENED; at += 1) {
        await large.open(at)
        await small.open(at)
      }
      const [subjectMs, baselineMs] = [large.typical(), small.typical()]
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
    } finally {
      for (const program of programs) await program.dispose()
    }
  },
} satisfies Benchmark

async function openWorld(program: Program, size: number) {
  const { ids, projectId } = await (await program.mainPage()).evaluate(makeWorld, size)
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await page.getByRole('treeitem', { name: 'Type 0', exact: true }).click()
  const work = await workMeterFor(page, WARM_UPS)
  const requests: number[] = []
  return {
    async open(at: number) {
      await page.locator(`[data-to="/concepts/${ids[at]}"]`).first().scrollIntoViewIfNeeded()
      await work.measure(() => page.evaluate(openConcept, { id: ids[at]!, name: `Name ${at}` }))
      requests.push(await page.evaluate(timeRequests, { id: ids[at]!, projectId }))
    },
    typical: () => work.typical() + Math.min(...requests),
  }
}

/** Runs in the page. Two types; each concept has an attribute and is related to the one before it. */
async function makeWorld(size: number) {
  const { api } = window
  const { id: projectId } = await api.createProject(null)
  localStorage.setItem('currentProjectId', String(projectId))
  const tie = await api.createRelationshipType(projectId, 'Knows')
  const ids: number[] = []
  for (const typeName of ['Type 0', 'Type 1']) {
    const type = await api.createConceptType(projectId, typeName)
    for (let count = 0; count < size / 2; count += 1) {
      const { id } = await api.createConcept(projectId, type.id, `Name ${ids.length}`)
      // the later concepts of the type take it over
      if (count === 0) await api.addAttribute('concept', id, 'Home', 'Slack Water')
      if (ids.length > 0) await api.addRelationship('concept', id, 'concept', ids.at(-1)!, tie.id)
      ids.push(id)
    }
  }
  return { ids, projectId }
}

/** Runs in the page. */
async function openConcept({ id, name }: { id: number; name: string }): Promise<void> {
  const parts = [
    `.tiptap[aria-label="${name}"]`,
    `.graph-node[data-orbit="center"][aria-label$="${name}"]`,
    '.attribute-row',
  ]
  const start = performance.now()
  document.querySelector<HTMLElement>(`[data-to="/concepts/${id}"]`)?.click()
  while (!parts.every(part => document.querySelector(part))) {
    if (performance.now() - start > 10_000) throw new Error('The concept did not open')
    await new Promise(resolve => requestAnimationFrame(resolve))
  }
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

/** Runs in the page: what a concept's page asks for. */
async function timeRequests({ id, projectId }: { id: number; projectId: number }) {
  const { api } = window
  const start = performance.now()
  await api.getConceptById(id)
  await Promise.all([
    api.getEntityRelationships('concept', id),
    api.getEntityLabels('concept', id),
    api.getBacklinks(projectId, 'concept', id),
    api.getOutgoingLinks(projectId, 'concept', id, 'concept', id),
    api.getMentionConnections(projectId, 'concept', id),
  ])
  return performance.now() - start
}
