import { paragraphOrNothing } from '../blocks/paragraph-measure'
import { type Stack, type StackLine, stackHeight } from '../lines/measuring'
import type { Column } from '../model'
import { equalColumns } from '../read/section'
import type { Box } from '../result'
import { bisect, sum, TOLERANCE } from '../utils'
import {
  bottomLimit,
  NO_NOTES,
  type NotePart,
  type PageNotes,
  type Pass,
  recordPlaces,
  report,
  retryPage,
  sectionOf,
  textWidthOf,
} from './pass'

const NOTE_COLUMN_GAP = 36

/** Notes stand in the text's columns, unless the section gives them a number of their own. */
function noteColumns(pass: Pass): readonly Column[] {
  const section = sectionOf(pass)
  if (!section.noteColumns) return section.columns
  return equalColumns(
    section.noteColumns,
    NOTE_COLUMN_GAP,
    section.columns[0]!.start,
    textWidthOf(section),
  )
}

const noteOf = (pass: Pass, name: string) => pass.document.footnotes.get(name)!
const stackOf = (pass: Pass, name: string): Stack =>
  pass.measuring.stack(noteOf(pass, name).blocks, noteColumns(pass)[0]!.width)

const wholeNotes = (pass: Pass, markers: readonly string[]): NotePart[] =>
  markers
    .filter(name => pass.document.footnotes.has(name))
    .map(name => ({ name, from: 0, to: stackOf(pass, name).lines.length }))

/** The notes' lines with their offsets below the top of the area, and the area's height. */
function measureNoteArea(pass: Pass, parts: readonly NotePart[]) {
  const { separator, continuation } = pass.document.footnoteSeparators
  const columns = noteColumns(pass)
  const above = stackHeight(
    pass.measuring.stack(parts[0]?.from ? continuation : separator, textWidthOf(sectionOf(pass))),
  )
  let spaceAfter = 0
  const lines = parts.flatMap(({ name, from, to }) => {
    const stack = stackOf(pass, name)
    const gap = Math.max(spaceAfter, from === 0 ? (stack.lines[0]?.gap ?? 0) : 0)
    spaceAfter = stack.spaceAfter
    return stack.lines
      .slice(from, to)
      .map((line, index) => ({ ...line, name, gap: index === 0 ? gap : line.gap }))
  })
  const stacked = sum(lines.map(line => line.gap + line.height))
  const height =
    columns.length === 1
      ? stacked
      : bisect(0, stacked, trial =>
          fillColumns(lines, trial).every(({ column }) => column < columns.length),
        )
  const placed = fillColumns(lines, height).map(({ line, column, y }) => {
    const { start, width } = columns[column]!
    return { line, box: { x: start, y: above + y, width, height: line.height } satisfies Box }
  })
  return {
    placed,
    area:
      parts.length === 0
        ? 0
        : placed.reduce((most, { box }) => Math.max(most, box.y + box.height), above),
  }
}

function fillColumns<Filled extends StackLine>(lines: readonly Filled[], height: number) {
  let [column, bottom] = [0, 0]
  return lines.map(line => {
    const overflows = bottom > 0 && bottom + line.gap + line.height > height + TOLERANCE
    const y = overflows ? 0 : bottom + line.gap
    if (overflows) column++
    bottom = y + line.height
    return { line, column, y }
  })
}

/** The parts, the last of them cut as late as `fits` allows. Nothing when not even its start fits. */
function cutLastNote(
  pass: Pass,
  parts: readonly NotePart[],
  fits: (area: number) => boolean,
): PageNotes | undefined {
  const last = parts.at(-1)!
  const { lines } = stackOf(pass, last.name)
  let best: PageNotes | undefined
  for (let to = Math.min(last.from + 1, lines.length); to <= lines.length; to++) {
    if (lines[to]?.mayCutBefore === false) continue
    const cut = cutAt(pass, parts, to)
    if (!fits(cut.area)) break
    best = cut
  }
  return best
}

function cutAt(pass: Pass, parts: readonly NotePart[], to: number): PageNotes {
  const last = parts.at(-1)!
  const shown = [...parts.slice(0, -1), { ...last, to }]
  return {
    parts: shown,
    area: measureNoteArea(pass, shown).area,
    waiting: to < last.to ? [{ ...last, from: to }] : [],
  }
}

/** The page's notes if a line that ends at `textBottom` and carries these markers joins it; nothing if it cannot. */
export function admitLine(
  pass: Pass,
  notes: PageNotes,
  markers: readonly string[],
  textBottom: number,
): PageNotes | undefined {
  const fits = (area: number) => textBottom <= bottomLimit(pass, area)
  const added = wholeNotes(pass, markers)
  if (added.length === 0) return fits(notes.area) ? notes : undefined
  return notes.waiting.length > 0 ? undefined : cutLastNote(pass, [...notes.parts, ...added], fits)
}

/** For a line that is placed although its notes find no room. */
export const postponeNotes = (
  pass: Pass,
  notes: PageNotes,
  markers: readonly string[],
): PageNotes => ({
  ...notes,
  waiting: [...notes.waiting, ...wholeNotes(pass, markers)],
})

/** Notes run under all columns, so one that grows may take room from text that is placed already. */
export function commitNotes(pass: Pass, notes: PageNotes): void {
  const { state } = pass
  if (
    notes.area > state.notes.area &&
    state.column > 0 &&
    state.deepest > state.pageBottom - notes.area + TOLERANCE
  ) {
    retryPage(pass, "footnotes under columns that don't settle", lesson => {
      lesson.noteArea = notes.area
    })
  }
  state.notes = notes
}

/** In a section of another width, the rest of a note is broken into other lines. */
function restHere(pass: Pass, part: NotePart): NotePart {
  const { length } = stackOf(pass, part.name).lines
  if (part.to === length) return part
  return { ...part, from: Math.floor((part.from / part.to) * length), to: length }
}

/** The notes of a new page: what the page before left over, as far as it fits, and at least a line. */
export function openNoteArea(pass: Pass, left: readonly NotePart[]): PageNotes {
  const { top, pageBottom, restart } = pass.state
  const waiting = left.map(part => restHere(pass, part))
  const fits = (area: number) => area <= pageBottom - top + TOLERANCE
  let notes = NO_NOTES
  for (const [index, part] of waiting.entries()) {
    const parts = [...notes.parts, part]
    const cut = cutLastNote(pass, parts, fits)
    if (!cut && index > 0) {
      report(
        pass,
        "footnotes after one that starts on the next page, the last of which doesn't start below its end",
      )
      return { ...notes, waiting: waiting.slice(index) }
    }
    notes = cut ?? forceNoteLines(pass, part, fits)
    if (notes.waiting.length === 0) continue
    if (restart !== undefined)
      report(
        pass,
        "a footnote that starts on the page after its reference's, before a continuous section numbered afresh",
      )
    return { ...notes, waiting: [...notes.waiting, ...waiting.slice(index + 1)] }
  }
  return notes
}

/** Cuts a note where its paragraphs would not let it be cut. */
function forceNoteLines(pass: Pass, part: NotePart, fits: (area: number) => boolean): PageNotes {
  let to = part.from + 1
  if (!fits(cutAt(pass, [part], to).area)) report(pass, 'a footnote line taller than a page')
  while (to < part.to && fits(cutAt(pass, [part], to + 1).area)) to++
  return cutAt(pass, [part], to)
}

/** Writes the notes of the page that is being closed. */
export function placeNotes(pass: Pass): void {
  const { notes, pageBottom, deepest, top: textTop, drawings } = pass.state
  if (notes.parts.length === 0) return
  const { placed, area } = measureNoteArea(pass, notes.parts)
  const top = Math.min(
    pageBottom - area,
    sectionOf(pass).footnotesBeneathText ? Math.max(deepest, textTop) : pageBottom,
  )
  if (drawings.some(({ keepOut }) => keepOut.bottom > top && keepOut.top < pageBottom)) {
    report(pass, 'footnotes beside a drawing that text flows around')
  }
  if (notes.parts.some((part, index) => shareOutline(pass, notes.parts[index - 1], part))) {
    report(pass, 'footnotes next to each other with the same borders')
  }
  for (const { line } of placed) {
    recordPlaces(pass, line.markers)
    report(pass, ...line.reasons)
  }
  const contentOf = (name: string) =>
    placed.filter(({ line }) => line.name === name).map(({ box }) => ({ ...box, y: top + box.y }))
  pass.entries.push({
    kind: 'footnotes',
    notes: notes.parts.map(({ name }) => ({
      noteNumber: noteOf(pass, name).number,
      content: contentOf(name),
    })),
  })
}

function shareOutline(pass: Pass, upper: NotePart | undefined, lower: NotePart): boolean {
  const outline =
    upper && paragraphOrNothing(noteOf(pass, upper.name).blocks.at(-1))?.borders?.outline
  return (
    outline !== undefined &&
    outline === paragraphOrNothing(noteOf(pass, lower.name).blocks[0])?.borders?.outline
  )
}
