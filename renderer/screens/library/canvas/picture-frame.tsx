import type { CanvasImageFrame } from '@shared/library/library-rules'

/** Fills its parent with a picture in a frame. */
export const PictureFrame = ({
  src,
  frame,
}: {
  readonly src: string
  readonly frame: CanvasImageFrame
}) => (
  <span className="framed-picture" data-frame={frame}>
    <img src={src} alt="" loading="lazy" decoding="async" draggable={false} />
  </span>
)
