/** One mark. Positions are those of the newer document. */
export type TextChange =
  | {
      readonly kind: 'insert' | 'insertBlock' | 'format'
      readonly from: number
      readonly to: number
    }
  /** Whole removed blocks have `block` set, and one line of `text` each. */
  | { readonly kind: 'delete'; readonly at: number; readonly text: string; readonly block: boolean }

export type TextChangeSummary = {
  readonly changes: readonly TextChange[]
  readonly addedWords: number
  readonly removedWords: number
}

export const shiftChange = (change: TextChange, by: number): TextChange =>
  change.kind === 'delete'
    ? { ...change, at: change.at + by }
    : { ...change, from: change.from + by, to: change.to + by }
