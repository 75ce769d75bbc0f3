/*
 * Writes one frame of motion into the DOM: the track's position, each row's distance from the
 * center, and the tilt, light, depth and blur of the whole wheel. The rows are looked up again on
 * every frame, so React can add or remove them without telling this code.
 */
import { clamp } from '@shared/utils/clamp'
import type { WheelFrame } from '../list-model'
import type { WheelLook } from '../wheel-look'

export const renderedRows = (root: HTMLElement) =>
  [...root.querySelectorAll<HTMLElement>('[data-detent-index]')].map(element => ({
    element,
    row: Number(element.dataset.detentIndex),
  }))

export type FrameSettings = WheelLook & {
  readonly itemSize: number
  readonly isVertical: boolean
  /** -1 on a right-to-left horizontal wheel. */
  readonly sign: number
  readonly interactive?: boolean
  readonly isCalm: boolean
  readonly blurFilterId: string
}

/** Moves the track and the rows by style variables alone, so that a frame needs no React render. */
export function applyDetentFrame(root: HTMLElement, frame: WheelFrame, settings: FrameSettings) {
  const { offset, mode } = frame
  const { itemSize, isVertical, sign, isCalm } = settings
  const track = root.querySelector<HTMLElement>('.detent-track')
  // The track moves against the offset: at offset 2 with 36 px rows it is -72 px, or 72 px when
  // `sign` is -1.
  const travel = -offset * itemSize * sign
  track?.style.setProperty('translate', isVertical ? `0 ${travel}px` : `${travel}px 0`)
  root.dataset.state = mode
  for (const { element, row } of renderedRows(root)) {
    element.style.setProperty('--offset', (row - offset).toFixed(4))
    element.style.setProperty('--abs-offset', Math.abs(row - offset).toFixed(4))
    // At offset 2.4 only row 2 stays interactive; at exactly 2.5 no row does.
    element.inert = Boolean(settings.interactive) && Math.abs(row - offset) >= 0.5
  }

  const velocity = isCalm ? 0 : frame.velocity
  // The full tilt is reached at 3 px/ms, so 1.5 px/ms gives half of `velocityTilt`.
  const tilt = clamp(velocity / 3, -1, 1) * (settings.velocityTilt ?? 0) * (isVertical ? -1 : sign)
  root.style.setProperty(
    '--detent-velocity-tilt',
    `${Math.abs(tilt) < 0.01 ? 0 : tilt.toFixed(3)}deg`,
  )
  root.style.setProperty('--detent-center-light', String(isCalm ? 0 : (settings.centerLight ?? 0)))
  root.style.setProperty('--detent-depth', String(isCalm ? 0 : (settings.depth ?? 0)))
  if (settings.motionBlur) applyMotionBlur(root, velocity, settings)
}

function applyMotionBlur(root: HTMLElement, velocity: number, settings: FrameSettings) {
  // `motionBlur` is the upper limit: at 2 px/ms the blur is 3, or less if the limit is lower.
  // Anything under 0.1 counts as none.
  const amount = Math.min(settings.motionBlur ?? 0, Math.abs(velocity) * 1.5)
  const deviation = amount >= 0.1 ? amount.toFixed(2) : null
  // `stdDeviation` takes x and then y, so only the axis of travel is blurred.
  const along = deviation ?? 0
  root
    .querySelector('[data-detent-motion-blur]')
    ?.setAttribute('stdDeviation', settings.isVertical ? `0 ${along}` : `${along} 0`)
  const filter = deviation ? `url("#${settings.blurFilterId}")` : 'blur(0px)'
  root.style.setProperty('--detent-motion-filter', filter)
}
