/*
 * Moves the face's SVG groups without rendering: keyframe movements, blinking and following the
 * pointer. Movements animate `transform`, blinks `scale` and the pointer `translate`; as these are
 * separate CSS properties, they can run together on one element without overwriting each other.
 * The caller must run each returned function before starting the motions of another expression.
 */
import type { Movement } from './face-expressions'

/* Each function starts something and returns a function that ends it. */

export type FaceParts = { readonly head: SVGGElement; readonly eyes: SVGGElement }

export function playMovement(parts: FaceParts, { part, transforms, durationMs, loops }: Movement) {
  // Easing is set on each keyframe, so every stretch between two of them eases in and out by
  // itself.
  const animation = parts[part].animate(
    transforms.map(transform => ({ transform, easing: 'ease-in-out' })),
    { duration: durationMs, iterations: loops ? Number.POSITIVE_INFINITY : 1 },
  )
  return () => animation.cancel()
}

const BLINK = [{ scale: '1 1' }, { scale: '1 0.1' }, { scale: '1 1' }]

export function blinkNowAndThen({ eyes }: FaceParts) {
  // Each timer sets the next, 5 to 12 seconds later. `timer` is replaced every time, so the
  // cleanup clears the one that is pending. A hidden window skips the blink but keeps the rhythm.
  const wait = (): number =>
    window.setTimeout(
      () => {
        if (!document.hidden) eyes.animate(BLINK, { duration: 170, easing: 'ease-in-out' })
        timer = wait()
      },
      5000 + Math.random() * 7000,
    )
  let timer = wait()
  return () => clearTimeout(timer)
}

/** The distance at which the eyes have turned half-way. */
const HALF_TURN_PX = 120

/** Writes styles, at most once a frame; nothing is rendered for it. */
export function followPointer({ head, eyes }: FaceParts) {
  let pointer: { x: number; y: number } | null = null
  let box: DOMRect | undefined
  let frame = 0
  let written = ''

  // Gives a direction whose length stays below 1 however far away the pointer is. Example: 120 px
  // to the right gives 120 / (120 + 120) = 0.5, so the eyes shift by 1 px and the head by 0.2 px.
  function findOffset(): [x: number, y: number] {
    // Measured once and kept, because measuring on every move could force a layout.
    box ??= head.ownerSVGElement?.getBoundingClientRect()
    if (!pointer || !box) return [0, 0]
    const x = pointer.x - (box.left + box.width / 2)
    const y = pointer.y - (box.top + box.height / 2)
    const reach = Math.hypot(x, y) + HALF_TURN_PX
    return [x / reach, y / reach]
  }

  function draw() {
    frame = 0
    const [x, y] = findOffset()
    const shift = (byX: number, byY: number) =>
      `${(x * byX).toFixed(1)}px ${(y * byY).toFixed(1)}px`
    // Values are rounded to a tenth of a pixel, so tiny pointer moves write nothing.
    if (shift(2, 1.5) === written) return
    written = shift(2, 1.5)
    eyes.style.translate = written
    head.style.translate = shift(0.4, 0.4)
  }

  function lookAt(place: typeof pointer) {
    pointer = place
    // A frame that is already requested is kept; it will read the newest `pointer` when it draws.
    frame ||= requestAnimationFrame(draw)
  }

  function forgetBox() {
    box = undefined
  }

  const listening = new AbortController()
  const options = { signal: listening.signal, passive: true }
  addEventListener('pointermove', ({ clientX: x, clientY: y }) => lookAt({ x, y }), options)
  document.documentElement.addEventListener('pointerleave', () => lookAt(null), options)
  addEventListener('resize', forgetBox, options)
  // Capturing lets this run even if an element further down stops the event.
  addEventListener('pointerdown', forgetBox, { ...options, capture: true })
  return () => {
    // Listeners go first so that no new frame can be requested, then the pending one, and last the
    // written offsets.
    listening.abort()
    cancelAnimationFrame(frame)
    for (const part of [head, eyes]) part.style.translate = ''
  }
}
