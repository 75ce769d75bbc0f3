import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { dragPicture, type PicturePosition } from './picture-position'

type Drag = { readonly from: PicturePosition; readonly pointer: PicturePosition }

/** How far an arrow key moves the picture, in px. */
const KEY_TRAVEL = 10
const TRAVEL_OF_KEY: Readonly<Record<string, PicturePosition>> = {
  ArrowLeft: { x: -KEY_TRAVEL, y: 0 },
  ArrowRight: { x: KEY_TRAVEL, y: 0 },
  ArrowUp: { x: 0, y: -KEY_TRAVEL },
  ArrowDown: { x: 0, y: KEY_TRAVEL },
}

/**
 * Positions a picture within its frame, by dragging or with the arrow keys. Otherwise it is at the `stored` position.
 * Give the component a key for each picture, so that an unsaved position doesn't carry over to the next.
 */
export function usePicturePositioning(
  stored: PicturePosition,
  save: (position: PicturePosition) => Promise<unknown>,
) {
  const [draft, setDraft] = useState<PicturePosition | null>(null)
  const drag = useRef<Drag | null>(null)
  const picture = useRef<HTMLImageElement>(null)
  const { x, y } = draft ?? stored

  function move(from: PicturePosition, travel: PicturePosition) {
    const image = picture.current!
    const natural = { width: image.naturalWidth, height: image.naturalHeight }
    setDraft(dragPicture(from, travel, natural, image.getBoundingClientRect()))
  }

  return {
    isPositioning: draft !== null,
    begin: () => setDraft(stored),
    /** Positioning goes on when the save fails. */
    finish: async () => {
      if (await attempt(() => save({ x, y }))) setDraft(null)
    },
    /** For the button that starts and ends positioning, which keeps the focus meanwhile. */
    onKeyDown: (event: KeyboardEvent) => {
      const travel = TRAVEL_OF_KEY[event.key]
      if (!draft || !travel) return
      event.preventDefault()
      move(draft, travel)
    },
    imageProps: {
      ref: picture,
      draggable: false,
      'data-positioning': draft ? true : undefined,
      style: { objectPosition: `${x}% ${y}%` },
      onPointerDown: (event: PointerEvent<HTMLImageElement>) => {
        if (!draft) return
        event.currentTarget.setPointerCapture(event.pointerId)
        drag.current = { from: draft, pointer: { x: event.clientX, y: event.clientY } }
      },
      onPointerMove: ({ clientX, clientY }: PointerEvent) => {
        if (!drag.current) return
        const { from, pointer } = drag.current
        move(from, { x: clientX - pointer.x, y: clientY - pointer.y })
      },
      onLostPointerCapture: () => {
        drag.current = null
      },
    },
  }
}
