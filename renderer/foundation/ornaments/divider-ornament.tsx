import type { DividerLine } from '@shared/content/divider'
import type { ReactNode } from 'react'
import { mergeClassNames } from '../kit/class-names'
import { OrnamentMark } from './ornament-mark'

/** Lines are drawn on a grid of this height, whatever height they get. */
const GRID = 24

type LineStyle = {
  /** Where the lines run that go out to the edges. */
  readonly rails: readonly number[]
  readonly dash?: string
  /** What leads from the rails to the mark, drawn outwards from the mark. */
  readonly approach?: { readonly width: number; readonly shapes: ReactNode }
}

const lineStyles: Readonly<Record<DividerLine, LineStyle>> = {
  straight: { rails: [12] },
  double: { rails: [9.8, 14.2] },
  dashed: { rails: [12], dash: '5 7' },
  dotted: { rails: [12], dash: '0 5' },
  beaded: {
    rails: [12],
    approach: {
      width: 12,
      shapes: (
        <>
          <circle cx="4" cy="12" r="1.7" fill="currentColor" stroke="none" />
          <path d="M9 12H12" />
        </>
      ),
    },
  },
  echo: {
    rails: [12],
    approach: {
      width: 22,
      shapes: (
        <path d="M1 8.5C4.7 10.3 4.7 13.7 1 15.5M10 5.7C16.4 8.6 16.4 15.4 10 18.3M19 12H22" />
      ),
    },
  },
  swell: {
    rails: [12],
    approach: {
      width: 30,
      shapes: <path d="M1 17C3.5 17 6.5 16.8 10.5 15.6C16.5 13.4 20 12 30 12" />,
    },
  },
  none: { rails: [] },
}

interface RailsProps {
  line: LineStyle
  height: number
  /** Dashes are counted from the mark. */
  fromEnd?: boolean
}

const Rails = ({ line, height, fromEnd = false }: RailsProps) => (
  <svg
    aria-hidden="true"
    height={height}
    className="min-w-0 flex-1"
    stroke="currentColor"
    strokeLinecap="round"
    strokeDasharray={line.dash}
  >
    {line.rails.map(rail => (
      <line
        key={rail}
        x1={fromEnd ? '100%' : 0}
        x2={fromEnd ? 0 : '100%'}
        y1={(rail / GRID) * height}
        y2={(rail / GRID) * height}
      />
    ))}
  </svg>
)

interface ApproachProps {
  line: LineStyle
  height: number
  mirrored?: boolean
}

const Approach = ({ line: { approach }, height, mirrored = false }: ApproachProps) =>
  approach && (
    <svg
      aria-hidden="true"
      viewBox={`0 0 ${approach.width} ${GRID}`}
      width={(approach.width / GRID) * height}
      height={height}
      className={mergeClassNames('flex-none', mirrored && '-scale-x-100')}
      fill="none"
      stroke="currentColor"
      strokeWidth={GRID / height}
      strokeLinecap="round"
    >
      {approach.shapes}
    </svg>
  )

/** The space on each side of the mark. */
export const markGap = (height: number) => height / 6

/** A line without anything at its middle runs through. */
export const isPlainRule = (line: DividerLine, hasMark: boolean) =>
  !lineStyles[line].approach && !hasMark

interface DividerOrnamentProps {
  line: DividerLine
  mark: string | null
  /** The line takes the colour of the text around it. */
  markColor?: string | null
  height?: number
  className?: string
}

/** A divider in one of its line styles, with a mark at its centre. */
export function DividerOrnament({
  line,
  mark,
  markColor,
  height = 24,
  className,
}: DividerOrnamentProps) {
  const style = lineStyles[line]
  const gap = markGap(height)
  return (
    <div
      aria-hidden="true"
      className={mergeClassNames('flex w-full items-center', className)}
      style={{ height }}
    >
      {isPlainRule(line, Boolean(mark)) ? (
        <Rails line={style} height={height} />
      ) : (
        <>
          <Rails line={style} height={height} fromEnd />
          <Approach line={style} height={height} mirrored />
          {mark ? (
            <OrnamentMark
              mark={mark}
              size={height}
              style={{ margin: `0 ${gap}px`, color: markColor ?? undefined }}
            />
          ) : (
            <span className="flex-none" style={{ width: gap * 2 }} />
          )}
          <Approach line={style} height={height} />
          <Rails line={style} height={height} />
        </>
      )}
    </div>
  )
}
