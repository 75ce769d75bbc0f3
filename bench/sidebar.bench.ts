import { groupPairs } from '@shared/utils/group-pairs'
import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../tests/lib/program'
import { type Benchmark, type Measurement, median } from './lib/compare'
import { meterFrames } from './lib/frame-work'
import { type BookShape, openLongBook } from './lib/long-book'
import { type Deed, STEPS, workInTree } from './lib/tree-desk'

const ROUNDS = 3
const WARM_UPS = 1

/** The small one is just long enough to be scrolled like the others. */
const SHAPES = {
  small: { folders: 10, segmentsInEach: 15 },
  flat: { folders: 1, segmentsInEach: 5000 },
  spread: { folders: 500, segmentsInEach: 10 },
} satisfies Record<string, BookShape>

/** They go on over many frames; the other deeds are over in one or two. */
const MOTIONS: readonly Deed[] = ['scroll', 'leap', 'drag', 'dragScroll']

/**
 * The page's work in the longest frame of each thing that a writer does with a tree of 5,000 segments,
 * in one folder or spread over many, over the same in a small tree. The highest of these ratios counts.
 */
export default {
  limit: 1.95,
  async measure() {
    const programs: Program[] = []
    try {
      const books: Book[] = []
      for (const [name, shape] of Object.entries(SHAPES)) {
        const program = await launchProgram()
        programs.push(program)
        books.push({ name, page: await openLongBook(program, shape), runs: [], mountedRows: 0 })
      }
      // they take turns, so that a busy moment of the machine meets all
      for (let round = -WARM_UPS; round < ROUNDS; round += 1) {
        for (const book of books) await measureRound(book, round >= 0)
      }
      return report(books)
    } finally {
      await Promise.all(programs.map(program => program.dispose()))
    }
  },
} satisfies Benchmark

type Book = {
  readonly name: string
  readonly page: Page
  /** The work of each frame, for each time that a deed was done. */
  readonly runs: (readonly [Deed, readonly number[]])[]
  mountedRows: number
}

const measureRound = (book: Book, counts: boolean) =>
  workInTree(book.page, async (deed, act) => {
    const frames = await meterFrames(book.page, act)
    if (counts) book.runs.push([deed, frames])
    const mounted = await book.page.locator('[role="treeitem"]').count()
    book.mountedRows = Math.max(book.mountedRows, mounted)
  })

/** What else the machine does only ever adds, so the quietest round tells what a deed costs. */
const worstFrame = (runs: readonly (readonly number[])[]) =>
  Math.min(...runs.map(frames => Math.max(...frames)))

/** Of the frames in which a step was made: those between two steps are idle, and would flatter. */
const typicalFrame = (runs: readonly (readonly number[])[]) =>
  Math.min(...runs.map(frames => median(frames.toSorted((a, b) => b - a).slice(0, STEPS))))

function report(books: readonly Book[]): Measurement {
  const figures: Record<string, number> = {}
  const tenths = (ms: number) => Math.round(ms * 10) / 10
  const small = groupPairs(books[0]!.runs)
  let ratio = 0
  for (const { name, runs, mountedRows } of books) {
    figures[`${name}MountedRows`] = mountedRows
    for (const [deed, frames] of groupPairs(runs)) {
      const label = `${name}${deed[0]!.toUpperCase()}${deed.slice(1)}`
      if (MOTIONS.includes(deed)) figures[`${label}TypicalMs`] = tenths(typicalFrame(frames))
      figures[`${label}WorstMs`] = tenths(worstFrame(frames))
      ratio = Math.max(ratio, worstFrame(frames) / worstFrame(small.get(deed)!))
    }
  }
  return { ratio, ...figures }
}
