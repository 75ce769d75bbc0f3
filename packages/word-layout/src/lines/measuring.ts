import type { Measurer } from '../fonts/measurer'
import type { DocumentSettings, LayoutBlock, LayoutParagraph, PageItem, Reason } from '../model'

/** What a line or table row hands to whoever places it on a page. */
export type Carried = Readonly<{ markers: readonly string[]; reasons: readonly Reason[] }>

export type Line = Carried &
  Readonly<{
    height: number
    spacingBelow: number
    text: string
    textWidth: number
    /** The indexes of the drawing items that are anchored on it. */
    drawings: readonly number[]
    breakAfter?: 'column' | 'page'
  }>

/** A line, or a row of a nested table, among blocks that stand one below the other. */
export type StackLine = Carried &
  Readonly<{
    /** The space above it. */
    gap: number
    height: number
    /** False where widow control or the like keeps it with the line before. */
    mayCutBefore: boolean
  }>

/** The content of a cell, note, header or frame at one width. */
export type Stack = { readonly lines: readonly StackLine[]; readonly spaceAfter: number }

/** Returns the text with soft hyphens where its words may be split. */
export type Hyphenation = (text: string, language: string | undefined) => string

/** What every step of one layout pass measures with. */
export type Measuring = Readonly<{
  measurer: Measurer
  settings: DocumentSettings
  hyphenation?: Hyphenation
  fieldText: (item: PageItem) => string
  stack: (blocks: readonly LayoutBlock[], width: number) => Stack
  /** Shared by all passes, for paragraphs without page fields. */
  lineCache: WeakMap<LayoutParagraph, Map<string, readonly Line[]>>
}>

/** The height of the lines from one cut to another. A cut takes the space at it away. */
export function stackHeight({ lines, spaceAfter }: Stack, from = 0, to = lines.length): number {
  let height = to === lines.length && to > from ? spaceAfter : 0
  for (let index = from; index < to; index++) {
    height += lines[index]!.height + (index > from || from === 0 ? lines[index]!.gap : 0)
  }
  return height
}

/** The furthest cut whose lines fit the room; `from` when none does. `anywhere` ignores widow control. */
export function furthestCut(
  { lines, spaceAfter }: Stack,
  from: number,
  room: number,
  anywhere = false,
): number {
  let cut = from
  let height = from > 0 ? -(lines[from]?.gap ?? 0) : 0
  for (let index = from; index < lines.length; index++) {
    const next = lines[index + 1]
    height += lines[index]!.gap + lines[index]!.height + (next ? 0 : spaceAfter)
    if (height > room) break
    if (anywhere || !next || next.mayCutBefore) cut = index + 1
  }
  return cut
}
