import { attempt } from '@pages/foundation/kit/report-failure'
import { type PointerEvent, useRef, useState } from 'react'
import { dragPicture, type PicturePosition } from './picture-position'

type Drag = { readonly from: PicturePosition; readonly pointer: PicturePosition }

/**
 * Lets the writer drag a picture within its frame. Outside positioning it stands where `stored` says.
 * Give the component a key for each picture: a position that is not saved must not pass to the next.
 */
export function usePicturePositioning(
  stored: PicturePosition,
  save: (position: PicturePosition) => Promise<unknown>,
) {
  const [draft, setDraft] = useState<PicturePosition | null>(null)
  const drag = useRef<Drag | null>(null)
  const { x, y } = draft ?? stored
  return {
    isPositioning: draft !== null,
    begin: () => setDraft(stored),
    /** Positioning goes on when the save fails. */
    finish: async () => {
      if (await attempt(() => save({ x, y }))) setDraft(null)
    },
    imageProps: {
      draggable: false,
      'data-positioning': draft ? true : undefined,
      style: { objectPosition: `${x}% ${y}%` },
      onPointerDown: (event: PointerEvent<HTMLImageElement>) => {
        if (!draft) return
        event.currentTarget.setPointerCapture(event.pointerId)
        drag.current = { from: draft, pointer: { x: event.clientX, y: event.clientY } }
      },
      onPointerMove: ({
        currentTarget: image,
        clientX,
        clientY,
      }: PointerEvent<HTMLImageElement>) => {
        if (!drag.current) return
        const { from, pointer } = drag.current
        const travel = { x: clientX - pointer.x, y: clientY - pointer.y }
        const natural = { width: image.naturalWidth, height: image.naturalHeight }
        setDraft(dragPicture(from, travel, natural, image.getBoundingClientRect()))
      },
      onLostPointerCapture: () => {
        drag.current = null
      },
    },
  }
}
