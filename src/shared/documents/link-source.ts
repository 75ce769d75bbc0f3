/** A document that can hold links. Notes do, though nothing is derived from them but their links. */
export type LinkSource = {
  readonly type: 'segment' | 'concept' | 'note'
  readonly id: number
}
