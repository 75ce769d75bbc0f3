/*
 * Turns pointer, wheel and arrow-key input into changes of a frame that the parent owns. Each
 * change goes out as a function of the latest frame, so several events between two renders add up
 * instead of overwriting one another. Panning needs the image's ratio, which `ProfileAvatarImage`
 * reports once the image has loaded.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { useEffect, useRef, useState } from 'react'
import { type AvatarFrame, MAX_ZOOM, MIN_ZOOM, panFrame } from './avatar-frame'
import { ProfileAvatarImage } from './profile-avatar-image'

/**
 * In pixels. It sets the rendered size and is also the `side` given to `panFrame`; if the two
 * differed, the photo would not keep up with the pointer.
 */
const SIDE = 288
/**
 * A wheel movement of 100 pixels changes the zoom by 0.2.
 */
const ZOOM_PER_WHEEL_PIXEL = 0.002
/**
 * The photo moves against the key. ArrowRight gives -1, which raises `x` and brings a part further
 * to the right into view.
 */
const KEY_DIRECTIONS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [1, 0],
  ArrowRight: [-1, 0],
  ArrowUp: [0, 1],
  ArrowDown: [0, -1],
}

type PhotoViewportProps = {
  readonly imageUrl: string
  readonly frame: AvatarFrame
  /**
   * Should keep its identity between renders, as a state setter does; otherwise the wheel listener
   * is removed and added again after each render.
   */
  readonly onChange: (change: (frame: AvatarFrame) => AvatarFrame) => void
}

/** The square in which the photo is dragged, zoomed with the wheel, or moved with the arrow keys. */
export function PhotoViewport({ imageUrl, frame, onChange }: PhotoViewportProps) {
  const { t } = useTranslation()
  const viewport = useRef<HTMLFieldSetElement>(null)
  // The last position of a running drag, null when there is none.
  const pointer = useRef<{ x: number; y: number } | null>(null)
  const [ratio, setRatio] = useState<number | null>(null)
  const pan = (dx: number, dy: number) => onChange(now => panFrame(now, ratio, SIDE, [dx, dy]))

  // React's wheel listeners are passive, and could not keep the page from scrolling.
  useEffect(() => {
    const element = viewport.current
    const zoomBy = (event: WheelEvent) => {
      event.preventDefault()
      // Scrolling down has a positive `deltaY` and therefore zooms out.
      const step = event.deltaY * ZOOM_PER_WHEEL_PIXEL
      onChange(now => ({ ...now, zoom: clamp(now.zoom - step, MIN_ZOOM, MAX_ZOOM) }))
    }
    element?.addEventListener('wheel', zoomBy, { passive: false })
    return () => element?.removeEventListener('wheel', zoomBy)
  }, [onChange])

  return (
    <fieldset
      ref={viewport}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the photo
      tabIndex={0}
      aria-label={t('profile.photo.viewport')}
      className="relative mx-auto cursor-grab touch-none overflow-hidden rounded-md select-none active:cursor-grabbing"
      style={{ width: SIDE, height: SIDE }}
      onPointerDown={event => {
        // Without a ratio `panFrame` would find no overflow and centre both axes, which would lose
        // the position the frame came with.
        if (ratio === null) return
        // The capture keeps the moves coming when the pointer leaves the square. Its loss, on
        // release or on a cancelled gesture, is what ends the drag.
        event.currentTarget.setPointerCapture(event.pointerId)
        pointer.current = { x: event.clientX, y: event.clientY }
      }}
      onPointerMove={({ clientX: x, clientY: y }) => {
        if (!pointer.current) return
        pan(x - pointer.current.x, y - pointer.current.y)
        // Measuring from the last move, not from the start of the drag, means that turning back at
        // an edge moves the photo at once.
        pointer.current = { x, y }
      }}
      onLostPointerCapture={() => {
        pointer.current = null
      }}
      onKeyDown={event => {
        const direction = KEY_DIRECTIONS[event.key]
        if (!direction) return
        event.preventDefault()
        // In pixels. At ratio 2 and zoom 1 the overflow is 288 pixels, so a plain press shifts `x`
        // by about 2.8 percent.
        const step = event.shiftKey ? 24 : 8
        pan(direction[0] * step, direction[1] * step)
      }}
    >
      <ProfileAvatarImage
        {...{ imageUrl, frame }}
        name=""
        shape="square"
        className="size-full"
        onMeasured={setRatio}
      />
      <span className="pointer-events-none absolute inset-0 rounded-full border-2 border-white/80 shadow-[0_0_0_9999px_rgb(0_0_0/0.55)]" />
    </fieldset>
  )
}
