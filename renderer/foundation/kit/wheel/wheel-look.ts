import type { CSSProperties } from 'react'

/** All of it is optional; what moves is switched off under reduced motion. */
export type WheelLook = {
  /** The viewer's distance from the drum in px. With 0 here or in `curvature` the wheel is flat. */
  readonly perspective?: number
  /** 1 bends the visible rows over about a third of the drum. */
  readonly curvature?: number
  /** 0 to 1: how far the outermost rows fade, lose their color, and (in px) blur. */
  readonly fade?: number
  readonly dim?: number
  readonly blur?: number
  /** The scale of the centered row. */
  readonly magnify?: number | false
  /** Whether a band marks the center when there is no `indicator`. */
  readonly highlight?: boolean
  readonly background?: string
  /** How much of each end fades out, as a CSS length. */
  readonly maskSize?: string
  readonly align?: 'start' | 'center' | 'end'
  /** Degrees per row. */
  readonly skew?: number
  /** The tilt in degrees and the blur in px at full speed. */
  readonly velocityTilt?: number
  readonly motionBlur?: number
  /** 0 to 1: a glow on the centered row, and shade towards the ends. */
  readonly centerLight?: number
  readonly depth?: number
  /** How far rows trail behind a spinning wheel, and how hard it kicks when caught; 1 is natural. */
  readonly rowLag?: number
  readonly grip?: number
}

const DRUM_ARC = (2 * Math.PI) / 3

type Geometry = { readonly itemSize: number; readonly visibleCount: number }

export const isDrum = ({ perspective = 600, curvature = 1 }: WheelLook) =>
  perspective > 0 && curvature > 0

/** The variables from which wheel.css computes every row's look, given the row's `--offset`. */
export function wheelVariables(
  look: WheelLook,
  { itemSize, visibleCount }: Geometry,
  sign: number,
) {
  const angle = ((look.curvature || 1) * DRUM_ARC) / visibleCount
  return {
    '--detent-pitch': itemSize,
    '--detent-count': visibleCount,
    '--detent-dir': sign,
    '--detent-angle': angle,
    '--detent-radius': itemSize / angle,
    '--detent-perspective': look.perspective || 600,
    '--detent-skew': look.skew ?? 0,
    '--detent-fade': look.fade ?? 0.4,
    '--detent-dim': look.dim ?? 1,
    '--detent-blur': look.blur ?? 0,
    '--detent-magnify': look.magnify || 1,
    '--detent-mask': look.maskSize ?? '20%',
    background: look.background,
  } as CSSProperties
}
