/*
 * Turns a background setting into inline CSS, leaving out the filter and the transform where they
 * would change nothing.
 */
import type { CSSProperties } from 'react'
import { cssUrl } from '../../format/numbers'
import type { BackgroundSetting } from './background-setting'

/** A blur makes the edges transparent. Scaling the picture a little moves them out of view. */
const BLUR_ZOOM = 1.03

export function backgroundImageStyle({
  imageUrl,
  size,
  positionX,
  positionY,
  opacity,
  blur,
  zoom,
}: Omit<BackgroundSetting, 'mode' | 'customImageId'>): CSSProperties {
  const scale = blur ? zoom * BLUR_ZOOM : zoom
  // Keeps the chosen position in place while the picture grows about its centre. At zoom 2,
  // position 0 gives (0 - 50) * (1 - 2) = 50, which brings the left edge back to where it was;
  // position 50 needs no shift.
  const shift = (position: number) => (position - 50) * (1 - scale)
  const [x, y] = [shift(positionX), shift(positionY)]
  const isPlain = scale === 1 && x === 0 && y === 0
  return {
    backgroundImage: imageUrl ? cssUrl(imageUrl) : undefined,
    backgroundSize: size,
    backgroundPosition: `${positionX}% ${positionY}%`,
    opacity,
    filter: blur ? `blur(${blur}px)` : undefined,
    transform: isPlain ? undefined : `translate(${x}%, ${y}%) scale(${scale})`,
  }
}
