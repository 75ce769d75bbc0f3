import type { LayoutBlock, Reason } from './model'

/** Where a bookmark or marker landed. */
export type Place = Readonly<{
  /** The physical page, from 1. */
  page: number
  /** The number that the page shows, and that number in its section's format. */
  pageNumber: number
  text: string
  section: number
  /** How many places were reached before this one. */
  order: number
}>

/** A line or a table row on its page, in points from the top left corner. */
export type Box = Readonly<{ x: number; y: number; width: number; height: number }>

export type PlacedNote = { readonly noteNumber: string; readonly content: readonly Box[] }

export type Page = Readonly<{
  section: number
  width: number
  height: number
  textRunsDown?: boolean
  header: readonly LayoutBlock[]
  footer: readonly LayoutBlock[]
  /** By the index of the body element. */
  body: readonly { readonly body: number; readonly content: readonly Box[] }[]
  footnotes: readonly PlacedNote[]
  endnotes: readonly PlacedNote[]
  /** What the layout does not follow on this page, each once. */
  guesses?: readonly Reason[]
}>

export type PassResult = Readonly<{
  pages: readonly Page[]
  places: ReadonlyMap<string, Place>
  /** The text of each bookmark's page: what a `PAGEREF` field shows. */
  bookmarks: ReadonlyMap<string, string>
  pageCount: number
  sectionPageCounts: readonly number[]
  stoppedAt?: Reason
}>

export type LayoutResult = PassResult & { readonly settled: boolean }
