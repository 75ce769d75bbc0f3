import type { DividerLine } from '@shared/content/divider'
import { mergeClassNames } from '../kit/class-names'
import { DIVIDER_LINE_STYLES, GRID, type LineStyle } from './divider-lines'
import { OrnamentMark } from './ornament-mark'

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
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are part of the program
      dangerouslySetInnerHTML={{ __html: approach.markup }}
    />
  )

/** The space on each side of the mark. */
export const markGap = (height: number) => height / 6

/** A line without anything at its middle runs through. */
export const isPlainDividerLine = (line: DividerLine, hasMark: boolean) =>
  !DIVIDER_LINE_STYLES[line].approach && !hasMark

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
  const style = DIVIDER_LINE_STYLES[line]
  const gap = markGap(height)
  return (
    <div
      aria-hidden="true"
      className={mergeClassNames('flex w-full items-center', className)}
      style={{ height }}
    >
      {isPlainDividerLine(line, Boolean(mark)) ? (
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
