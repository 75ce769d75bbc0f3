import type { CoverPlacement } from '@shared/manuscript/cover'
import type { CSSProperties } from 'react'

/** For an `img` that fills a positioned box which clips it. */
export function coverImageStyle({ focalX, focalY, zoom }: CoverPlacement): CSSProperties {
  const focalPoint = `${focalX * 100}% ${focalY * 100}%`
  return {
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    objectPosition: focalPoint,
    transform: `scale(${zoom})`,
    transformOrigin: focalPoint,
  }
}
