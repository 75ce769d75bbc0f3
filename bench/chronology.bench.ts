/*
 * Times wheel zooms on the chronology in two programs, one filled with 500 dates and one with
 * 5,000. openTimeline makes a project in each, writes the dates into the database file, starts the
 * program again and attaches the work meter. zoomStep then adds one wait and one amount of work to
 * the arrays of its Timeline for each counted step. The worse of the two ratios of medians is the
 * result.
 */
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { presetToApplyPayload } from '@pages/screens/calendar/presets/calendar-preset'
import { gregorian } from '@pages/screens/calendar/presets/real-world-presets'
import { seededIntegers } from '@shared/calendar/testing/seeded-integers'
import { attributesTable, conceptsTable } from '@shared/db/schemas/concept'
import Sqlite from 'better-sqlite3'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../tests/lib/program'
import { leaveTabsOpen, makeSampleProject } from '../tests/lib/sample-project'
import { type Benchmark, median } from './lib/compare'
import { meterWork } from './lib/page-work'

const ROUNDS = 3
/** In from the fitted view and out again: there the most dates are in view. */
const WHEEL_DELTAS = [-100, 100].flatMap(delta => Array<number>(8).fill(delta))
/**
 * 500 dates thus make 100 concepts, and 5,000 make 1,000. A count that is no multiple of five
 * would be rounded up to the next one.
 */
const DATES_PER_CONCEPT = 5

type Timeline = {
  readonly page: Page
  readonly workSoFar: () => Promise<number>
  readonly waits: number[]
  readonly works: number[]
}

/**
 * A zoom step, from the wheel to the painted frame, with 5,000 dates over one with 500. The wait can't
 * fall below a frame, which would flatter the ratio, so the page's own work must hold the limit too,
 * including what it puts off until the view rests.
 */
export default {
  limit: 4.4,
  async measure() {
    const programs = [await launchProgram(), await launchProgram()] as const
    try {
      const small = await openTimeline(programs[0], 500)
      const large = await openTimeline(programs[1], 5000)
      // Round -1 only warms up. The three others give 3 × 16 = 48 entries in each array. The two
      // timelines alternate step by step, so a slow moment of the machine touches both.
      for (let round = -1; round < ROUNDS; round++) {
        for (const deltaY of WHEEL_DELTAS) {
          for (const timeline of [small, large]) await zoomStep(timeline, deltaY, round >= 0)
        }
      }
      const [smallWaitMs, largeWaitMs] = [median(small.waits), median(large.waits)]
      const [smallWorkMs, largeWorkMs] = [median(small.works), median(large.works)]
      const ratio = Math.max(largeWaitMs / smallWaitMs, largeWorkMs / smallWorkMs)
      const largeMarkers = await large.page.locator('.timeline-marker').count()
      return { ratio, smallWaitMs, largeWaitMs, smallWorkMs, largeWorkMs, largeMarkers }
    } finally {
      await Promise.all(programs.map(program => program.dispose()))
    }
  },
} satisfies Benchmark

async function zoomStep(
  { page, workSoFar, waits, works }: Timeline,
  deltaY: number,
  counts: boolean,
) {
  const before = await workSoFar()
  // This function runs in the page and can't see the variables around it, so deltaY is passed in
  // as an argument.
  const wait = await page.evaluate(async deltaY => {
    const surface = document.querySelector('[data-testid="chronology-surface"]')!
    // Resolves at the first change of the attribute on the surface or anything inside it, and
    // stops observing then.
    const changeOf = (attribute: string) =>
      new Promise<void>(resolve =>
        new MutationObserver((_, observer) => resolve(observer.disconnect())).observe(surface, {
          subtree: true,
          attributeFilter: [attribute],
        }),
      )
    // A task posted from an animation frame runs once that frame has been painted.
    const paint = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    // Both observers have to be in place before the event is sent, or a change made while it is
    // handled would be missed and the step would hang.
    const [zoomed, markersMoved] = [changeOf('data-zoom'), changeOf('data-anchor-x')]
    const start = performance.now()
    surface.dispatchEvent(
      new WheelEvent('wheel', {
        deltaY,
        clientX: 900,
        ctrlKey: true,
        bubbles: true,
        cancelable: true,
      }),
    )
    await zoomed.then(paint)
    const waited = performance.now() - start
    // The wait is already taken. This only holds the step open until the markers have moved, so
    // that their work counts for this step and not for the next.
    await markersMoved.then(paint)
    return waited
  }, deltaY)
  const work = (await workSoFar()) - before
  if (!counts) return
  waits.push(wait)
  works.push(work)
}

async function openTimeline(program: Program, dates: number): Promise<Timeline> {
  const landing = await program.mainPage()
  const { uuid, projectId } = await makeSampleProject(landing)
  await landing.evaluate(
    preset => window.api.applyCalendarPreset(preset),
    presetToApplyPayload(gregorian, projectId),
  )
  // The dates go in before the program is started again, so the page that is measured loads with
  // them in place.
  insertDates(program, projectId, dates)
  await leaveTabsOpen(landing, uuid, ['/chronology'])
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  // Both pages get the same size, and the wheel's clientX of 900 lies within it.
  await page.setViewportSize({ width: 1600, height: 900 })
  await page.locator('.timeline-marker').first().waitFor()
  return { page, workSoFar: await meterWork(page), waits: [], works: [] }
}

/** Straight into the database: the program would sync the disk for each date. Every tenth is a range. */
function insertDates({ workspace }: Program, project_id: number, count: number) {
  const connection = new Sqlite(join(workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // Each timeline starts anew from the same seed, so the number of dates is what sets the two
  // apart.
  const between = seededIntegers(7)
  // One transaction means one commit for all rows instead of one for each.
  drizzle(connection).transaction(transaction => {
    for (let made = 0; made < count; made += DATES_PER_CONCEPT) {
      const color = ['#D64545', '#66C2A5', '#7AA7E6'][between(0, 2)]
      const concept = transaction
        .insert(conceptsTable)
        .values({ project_id, name: `Person ${made}`, color })
        .returning()
        .get()
      const dates = Array.from({ length: DATES_PER_CONCEPT }, (_, index) => {
        const start_year = between(1, 2000)
        // One of the ten values from 0 to 9 makes a range, which ends 1 to 60 years after its
        // start, so never before it: a start in 1990 plus 12 ends in 2002. The others have no end.
        const end_year = between(0, 9) === 0 ? start_year + between(1, 60) : null
        return {
          entity_type: 'concept',
          entity_id: concept.id,
          key: `Deed ${index}`,
          value: '',
          attribute_type: 'date',
          start_year,
          start_month: between(1, 12),
          start_day: between(1, 28),
          end_year,
        } as const
      })
      transaction.insert(attributesTable).values(dates).run()
    }
  })
  connection.close()
}
