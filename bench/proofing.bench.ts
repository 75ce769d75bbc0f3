/*
 * Measures what proofing adds to a key press, with the same long chapter open in two programs. One
 * has its checkers switched on and the other has them off. Both are set up through the page's API,
 * closed and started again on the chapter's tab. Typing begins once the first marks of the
 * proofing program are there, and the two then take turns.
 */
import { launchProgram, type Program } from '../tests/lib/program'
import { leaveTabsOpen } from '../tests/lib/sample-project'
import type { Benchmark } from './lib/compare'
import { compareTyping, TypedText } from './lib/typing'

/** A hundred words, with two misspellings and one fault of grammar. */
const paragraph = (number: number) =>
  `On day ${number} the keeper went down to the harbour and watched the boats come in. He could not recieve them all. The wind had turned in the night, and the water lay grey and flat below the wall. She brought him a apple. Nobody spoke of the storm, although every house on the hill had lost some of its roof. The bell rang twice. Then the children ran along the shore with their dogs, calling to the men who were mending nets. It was a wierd morning. He stayed there until the lamps were lit again.`

async function openChapter(program: Program, isProofing: boolean) {
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  // The numbers run from 2 to 101, so no two paragraphs are the same and a result for one can't
  // simply stand for another.
  const texts = Array.from({ length: 100 }, (_, at) => paragraph(at + 2))
  const { uuid, id } = await landing.evaluate(
    async ({ texts, isProofing }) => {
      const { id: projectId, uuid } = await window.api.createProject(null)
      await window.api.updateProject({ id: projectId, feature_flags: { harper: isProofing } })
      await window.api.setSpellCheckEnabled(isProofing)
      localStorage.setItem('currentProjectId', String(projectId))
      localStorage.setItem('segment-sidebar-open', 'true')
      const content = texts.map(text => ({ type: 'paragraph', content: [{ type: 'text', text }] }))
      const description = { type: 'doc', content } as const
      return {
        uuid,
        id: (await window.api.importSegment({ projectId, name: 'Harbour', description })).id,
      }
    },
    { texts, isProofing },
  )
  await leaveTabsOpen(landing, uuid, [`/segments/${id}`])
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  // Each checker has a sign of its own to wait for. Without these waits the first check of the
  // whole chapter would fall into the measured keys.
  if (isProofing) {
    await page.getByRole('tab', { name: 'Words' }).click()
    await page.getByRole('button', { name: /^Short \d/ }).click()
    await page.locator('.prose-highlight').first().waitFor()
    // they come once a hundred paragraphs are checked
    await page.locator('.harper-issue').first().waitFor({ state: 'attached', timeout: 120_000 })
    // Spelling marks are CSS highlights and leave no element to locate. The size is undefined or
    // 0, and so keeps the wait going, until a range is registered.
    await page.waitForFunction(() => CSS.highlights.get('misspelled')?.size)
  }
  return TypedText.in(page, '.tiptap > p')
}

/** A key in 10,000 words with spelling, grammar and prose highlights on, over one with all three off. */
export default {
  limit: 1.25,
  async measure() {
    // The spelling switch takes no project id, so each setting gets a program to itself.
    const [proofing, plain] = [await launchProgram(), await launchProgram()]
    try {
      return await compareTyping(await openChapter(proofing, true), await openChapter(plain, false))
    } finally {
      await Promise.all([proofing.dispose(), plain.dispose()])
    }
  },
} satisfies Benchmark
