import type { Measuring } from '../lines/measuring'
import type { FloatingDrawing, LayoutDocument, Reason, Sides } from '../model'
import type { Box, Page, PlacedNote } from '../result'
import { TOLERANCE } from '../utils'

export type PlacedDrawing = Readonly<{
  drawing: FloatingDrawing
  box: Sides
  /** The box with its effects and its distances from text. */
  keepOut: Sides
  /** The index of the anchoring block, and that with the index of the item. */
  block: number
  anchor: string
}>

/** The lines of a footnote from one cut to another. */
export type NotePart = Readonly<{ name: string; from: number; to: number }>

export type PageNotes = Readonly<{
  parts: readonly NotePart[]
  /** The height that they take with their separator. */
  area: number
  /** The rest of the last part, and notes that found no room at all: they open the next page's notes. */
  waiting: readonly NotePart[]
}>

export const NO_NOTES: PageNotes = { parts: [], area: 0, waiting: [] }

/** Everything that going back restores. Its lists are replaced, never changed, so a shallow copy saves it. */
export type PassState = {
  section: number
  pageCount: number
  pageNumber: number
  /** The number of the next page, set by a continuous section that numbers afresh. */
  restart?: number
  /** Where the page's entries begin. */
  pageEntry: number
  top: number
  pageBottom: number
  column: number
  columnTop: number
  /** Where the next block goes. */
  position: number
  /** The lowest point reached in any column. */
  deepest: number
  placedInColumn: boolean
  /** A column that text simply flowed into drops the space before its first paragraph. */
  keepsSpaceBefore: boolean
  /** The space after the last block, not yet spent. */
  spaceAfter: number
  /** A break at the end of the last paragraph, which takes effect when something follows. */
  owedBreak?: 'column' | 'page'
  inEndnotes: boolean
  endnotePages: number
  notes: PageNotes
  drawings: readonly PlacedDrawing[]
  anchored: readonly string[]
}

export type Entry = Readonly<
  | {
      kind: 'page'
      page: Omit<Page, 'body' | 'footnotes' | 'endnotes'>
      pageNumber: number
      text: string
    }
  | { kind: 'box'; block: number; box: Box }
  | { kind: 'marker'; name: string; section: number }
  | { kind: 'footnotes'; notes: readonly PlacedNote[] }
  | { kind: 'guess'; reason: Reason }
>

export type Mark = Readonly<{ state: PassState; entryCount: number; index: number }>

/** What a page learnt before the pass went back; it survives going back. */
export type Lesson = { drawings: readonly PlacedDrawing[]; noteArea: number; retries: number }

export type Pass = {
  readonly document: LayoutDocument
  readonly measuring: Measuring
  readonly guess: boolean
  readonly entries: Entry[]
  readonly lessons: Map<number, Lesson>
  /** The earliest page for a block, by its index. */
  readonly laterPages: Map<number, number>
  state: PassState
  /** Taken before the block that is being placed, and before the one in which the page or section began. */
  blockMark: Mark
  pageMark: Mark
  /** Set while columns are evened out. */
  trial?: { readonly page: number; readonly height: number }
}

/** Thrown to lay the page out again from the page mark. */
export class GoBack extends Error {}

/** Thrown when columns of the trial height overflow their page. */
export class TrialFailed extends Error {}

/** Thrown to end the pass; the message is the reason. */
export class Stopped extends Error {}

/** Notes a guess for the current page, or ends a pass that may not guess. */
export function report(pass: Pass, ...reasons: readonly (Reason | undefined)[]): void {
  for (const reason of reasons) {
    if (reason === undefined) continue
    if (!pass.guess) throw new Stopped(reason)
    pass.entries.push({ kind: 'guess', reason })
  }
}

export function recordPlaces({ entries, state }: Pass, markers: readonly string[]): void {
  for (const name of markers) entries.push({ kind: 'marker', name, section: state.section })
}

export const takeMark = ({ state, entries }: Pass, index: number): Mark => ({
  state: { ...state },
  entryCount: entries.length,
  index,
})

export function restoreMark(pass: Pass, mark: Mark): void {
  pass.state = { ...mark.state }
  pass.entries.length = mark.entryCount
}

export const sectionOf = ({ document, state }: Pass) => document.sections[state.section]!
export const columnOf = (pass: Pass) => sectionOf(pass).columns[pass.state.column]!

export function lessonOf({ lessons, state }: Pass): Lesson {
  if (!lessons.has(state.pageCount))
    lessons.set(state.pageCount, { drawings: [], noteArea: 0, retries: 0 })
  return lessons.get(state.pageCount)!
}

const MOST_RETRIES = 20

/** Lays the page out again after `learn`. A page that does not settle is left as it is, with the reason. */
export function retryPage(pass: Pass, reason: Reason, learn: (lesson: Lesson) => void): void {
  const lesson = lessonOf(pass)
  if (++lesson.retries > MOST_RETRIES) {
    report(pass, reason)
    return
  }
  learn(lesson)
  throw new GoBack()
}

/** How far down text may go in the current column, above notes that take `noteArea`. */
export function bottomLimit(pass: Pass, noteArea = pass.state.notes.area): number {
  const { state, trial } = pass
  const bottom = state.pageBottom - Math.max(noteArea, lessonOf(pass).noteArea)
  return (
    (trial?.page === state.pageCount ? Math.min(bottom, state.columnTop + trial.height) : bottom) +
    TOLERANCE
  )
}

/** Whether what does not fit here has more room further on. Where it has not, it is placed all the same. */
export function mayMoveOn(pass: Pass): boolean {
  const { placedInColumn, notes, columnTop, top, drawings, column } = pass.state
  const isBlocked = drawings.length > 0 && column < sectionOf(pass).columns.length - 1
  // a trial height that holds no line must fail, not overflow
  const isTrial = pass.trial?.page === pass.state.pageCount
  return (
    placedInColumn || isTrial || notes.parts.length > 0 || columnTop > top + TOLERANCE || isBlocked
  )
}

export function advanceTo({ state }: Pass, position: number): void {
  state.position = position
  state.deepest = Math.max(state.deepest, position)
  state.placedInColumn = true
}

export function textWidthOf({ columns }: LayoutDocument['sections'][number]): number {
  const last = columns.at(-1)!
  return last.start + last.width - columns[0]!.start
}
