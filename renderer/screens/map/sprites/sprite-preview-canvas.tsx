import { drawSpritePreview } from '@pages/features/maps/sprites/draw-sprite-preview'
import type { MapIconDefinition, SpriteTints } from '@pages/features/maps/sprites/sprite-definition'
import { useEffect, useRef } from 'react'

type Props = {
  readonly definition: MapIconDefinition
  /** In CSS pixels, unless `className` sizes the canvas. */
  readonly size: number
  readonly tints?: SpriteTints
  readonly className?: string
}

export function SpritePreviewCanvas({ definition, size, tints, className }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(
    () =>
      drawSpritePreview(canvas.current!, definition, {
        stampTintPreviews: tints,
        keepsPrevious: true,
      }),
    [definition, tints],
  )
  const style = className ? undefined : { width: size, height: size }
  return <canvas ref={canvas} width={2 * size} height={2 * size} {...{ className, style }} />
}
