/*
 * Draws an avatar cropped to a circle or square, or the initials of a name when the image is
 * missing or fails to load. The natural size, known on load, gives the ratio from which
 * `placeImage` works out the box, and `onMeasured` passes the same ratio to a parent that needs it
 * for panning.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useState } from 'react'
import { type AvatarFrame, placeImage } from './avatar-frame'

type Props = {
  /** Its initials stand in for a missing image. */
  readonly name: string
  readonly imageUrl: string | undefined
  readonly frame: AvatarFrame
  readonly shape?: 'circle' | 'square'
  readonly className?: string
  readonly onMeasured?: (ratio: number) => void
}

/**
 * The key gives another image a fresh state. Without it the new image would be placed by the old
 * ratio, or stay hidden after the old one had failed.
 */
export const ProfileAvatarImage = (props: Props) => <PlacedImage key={props.imageUrl} {...props} />

function PlacedImage({ name, imageUrl, frame, shape = 'circle', className, onMeasured }: Props) {
  const [ratio, setRatio] = useState<number | null>(null)
  const [hasFailed, setHasFailed] = useState(false)
  // Until the ratio is known the box is 100 by 100 percent at 0, 0, whatever the frame says.
  const { width, height, left, top } = placeImage(frame, ratio)
  const hasImage = imageUrl && !hasFailed
  return (
    <span
      aria-hidden="true"
      className={mergeClassNames(
        'relative grid flex-none place-items-center overflow-hidden font-serif select-none',
        hasImage ? 'bg-muted' : 'bg-primary text-primary-foreground',
        shape === 'circle' && 'rounded-full',
        className,
      )}
    >
      {hasImage ? (
        <img
          src={imageUrl}
          alt=""
          draggable={false}
          className="pointer-events-none absolute max-w-none"
          style={{ width: `${width}%`, height: `${height}%`, left: `${left}%`, top: `${top}%` }}
          onError={() => setHasFailed(true)}
          onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
            // A side of zero could make the ratio infinite and the box with it, so such an image
            // keeps the null ratio.
            if (!naturalWidth || !naturalHeight) return
            setRatio(naturalWidth / naturalHeight)
            onMeasured?.(naturalWidth / naturalHeight)
          }}
        />
      ) : (
        initialsOf(name)
      )}
    </span>
  )
}

/**
 * Takes the first character of at most two words, so 'ada b c' gives 'AB'. Spreading a word splits
 * it by code point, which keeps a surrogate pair whole where an index would cut it in half.
 */
const initialsOf = (name: string) =>
  name
    .split(/\s+/, 2)
    .map(word => [...word][0] ?? '')
    .join('')
    .toLocaleUpperCase()
