import type { DividerLine } from '@shared/content/divider'

/** Lines are drawn on a grid of this height, whatever height they get. */
export const GRID = 24

export type LineStyle = {
  /** Where the lines run that go out to the edges. */
  readonly rails: readonly number[]
  readonly dash?: string
  /** What leads from the rails to the mark, drawn outwards from the mark. */
  readonly approach?: { readonly width: number; readonly markup: string }
}

export const DIVIDER_LINE_STYLES: Readonly<Record<DividerLine, LineStyle>> = {
  straight: { rails: [12] },
  double: { rails: [9.8, 14.2] },
  dashed: { rails: [12], dash: '5 7' },
  dotted: { rails: [12], dash: '0 5' },
  beaded: {
    rails: [12],
    approach: {
      width: 12,
      markup:
        '<circle cx="4" cy="12" r="1.7" fill="currentColor" stroke="none" /><path d="M9 12H12" />',
    },
  },
  echo: {
    rails: [12],
    approach: {
      width: 22,
      markup:
        '<path d="M1 8.5C4.7 10.3 4.7 13.7 1 15.5M10 5.7C16.4 8.6 16.4 15.4 10 18.3M19 12H22" />',
    },
  },
  swell: {
    rails: [12],
    approach: {
      width: 30,
      markup: '<path d="M1 17C3.5 17 6.5 16.8 10.5 15.6C16.5 13.4 20 12 30 12" />',
    },
  },
  none: { rails: [] },
}
