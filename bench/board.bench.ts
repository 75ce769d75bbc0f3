import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'
import { openFilledBook } from './lib/filled-book'
import { passFrames } from './lib/frame-work'
import { meterWork } from './lib/page-work'

const ROUNDS = 12
const WARM_UPS = 2

/**
 * From the drop of a card to the frame that shows it in its new column, among 1,000 cards over among 50.
 * The page's work until the move is stored and answered is reported beside it.
 */
export default {
  limit: 1.3,
  async measure() {
    const programs: Program[] = []
    try {
      const boards = []
      for (const cards of [1000, 50]) {
        const program = await launchProgram()
        programs.push(program)
        const page = await openFilledBook(program, '/kanban', boardOf(cards))
        boards.push({
          page,
          work: await meterWork(page),
          shown: [] as number[],
          worked: [] as number[],
        })
      }
      // the two alternate, so that a busy moment of the machine slows both down
      for (let round = -WARM_UPS; round < ROUNDS; round += 1) {
        for (const { page, work, shown, worked } of boards) {
          const { shownMs, workMs } = await moveCard(page, Math.abs(round) % 2, work)
          if (round < 0) continue
          shown.push(shownMs)
          worked.push(workMs)
        }
      }
      const [subjectMs = 0, baselineMs = 0] = boards.map(({ shown }) => median(shown))
      const [subjectWorkMs = 0, baselineWorkMs = 0] = boards.map(({ worked }) => median(worked))
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs, subjectWorkMs, baselineWorkMs }
    } finally {
      await Promise.all(programs.map(program => program.dispose()))
    }
  },
} satisfies Benchmark

const boardOf = (cards: number) => `
  UPDATE projects SET feature_flags = '{"kanban":true}';
  INSERT INTO labels (id, project_id, name) SELECT n, 1, 'Column ' || n FROM numbers WHERE n <= 5;
  INSERT INTO label_scopes_junction (label_id, scope) SELECT id, 'kanban' FROM labels;
  INSERT INTO notes (id, project_id, position, content)
    SELECT n, 1, n, '{"type":"doc","content":[{"type":"paragraph","content":[{"type":"text","text":"Check bell '
      || n || ' against the tide table."}]}]}' FROM numbers WHERE n <= ${cards};
  INSERT INTO entity_labels_junction (entity_type, entity_id, label_id)
    SELECT 'note', id, id % 5 + 1 FROM notes;`

/** Moves the second card of one of the first two columns to the top of the other. */
async function moveCard(page: Page, from: number, work: () => Promise<number>) {
  const cardsOf = (index: number) =>
    page.locator('.kanban-column').nth(index).locator('[data-kanban-card]')
  const carried = cardsOf(from).nth(1)
  const name = await carried.getAttribute('aria-label')
  await carried.hover({ position: { x: 5, y: 5 } })
  await page.mouse.down()
  const target = (await cardsOf(1 - from)
    .first()
    .boundingBox())!
  await page.mouse.move(target.x + 100, target.y + 20, { steps: 5 })
  await page.locator('.kanban-column .drop-indicator').waitFor()
  await passFrames(page, 5)

  const timer = await page.evaluateHandle(timeDrop, { name, column: 1 - from })
  const before = await work()
  await page.mouse.up()
  const shownMs = await timer.evaluate(({ time }) => time)
  // Requests are answered in order, so this one waits for the move.
  await page.evaluate(() => window.api.getProjectLabels(1))
  await passFrames(page, 10)
  return { shownMs, workMs: (await work()) - before }
}

/** Runs in the page. */
function timeDrop({ name, column }: { name: string | null; column: number }) {
  const firstCard = () =>
    document.querySelectorAll('.kanban-column')[column]?.querySelector('[data-kanban-card]')
  const time = new Promise<number>(resolve => {
    const wait = async ({ timeStamp }: Event) => {
      do await new Promise(requestAnimationFrame)
      while (firstCard()?.ariaLabel !== name)
      // a task that is queued in a frame runs when that frame is painted
      setTimeout(() => resolve(performance.now() - timeStamp))
    }
    window.addEventListener('pointerup', wait, { once: true, capture: true })
  })
  return { time }
}
