/*
 * Draws a moon phase as an SVG from a fraction of the cycle. Near new moon there is only a faint
 * outline, near full moon a filled disc with a thin halo, and in between an outline with its lit
 * part filled. The lit part is bounded by a half circle on one side and a curve through the disc
 * on the other.
 */
import { modulo } from '@shared/utils/modulo'

type MoonPhaseIconProps = {
  /** 0 is new, 0.5 full. */
  readonly phase: number
  readonly size?: number
  readonly color?: string
  readonly className?: string
}

export function MoonPhaseIcon({ size = 24, color = 'currentColor', ...props }: MoonPhaseIconProps) {
  // The phase repeats after each whole cycle, so 1.25 draws the same as 0.25.
  const phase = modulo(props.phase, 1)
  const [middle, radius] = [size / 2, size / 2 - 2]
  // New moon lies at the seam of the cycle, so it needs a test at both ends, whereas full moon is
  // one span around 0.5.
  const isNew = phase < 0.03 || phase > 0.97
  const isFull = phase > 0.47 && phase < 0.53
  const [top, bottom] = [`${middle} ${middle - radius}`, `${middle} ${middle + radius}`]
  const isWaxing = phase < 0.5
  // The x of the curve's control point. At size 24 the middle is 12 and the radius 10: phase 0.125
  // gives about 19.1, a crescent on the right; 0.25 gives 12, a straight edge; 0.375 gives about
  // 4.9, which fills more than half. The sign flips for a waning moon, whose arc runs down the
  // left side.
  const terminator = middle + Math.cos(2 * Math.PI * phase) * radius * (isWaxing ? 1 : -1)
  return (
    <svg
      aria-hidden="true"
      width={size}
      height={size}
      viewBox={`0 0 ${size} ${size}`}
      fill="none"
      className={props.className}
    >
      {isFull ? (
        <>
          <circle cx={middle} cy={middle} r={radius} fill={color} />
          <circle
            cx={middle}
            cy={middle}
            r={middle - 1}
            stroke={color}
            strokeWidth={0.5}
            opacity={0.5}
          />
        </>
      ) : (
        <circle
          cx={middle}
          cy={middle}
          r={radius}
          stroke={color}
          strokeWidth={1.5}
          opacity={isNew ? 0.3 : 1}
        />
      )}
      {!isNew && !isFull && (
        <path
          d={`M ${top} A ${radius} ${radius} 0 0 ${isWaxing ? 1 : 0} ${bottom} Q ${terminator} ${middle} ${top}`}
          fill={color}
          opacity={0.9}
        />
      )}
    </svg>
  )
}
