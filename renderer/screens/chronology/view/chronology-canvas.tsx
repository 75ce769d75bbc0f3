import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { useLayoutEffect, useRef } from 'react'
import { drawChronologyCanvas } from './draw-chronology-canvas'
import type { CanvasScene } from './draw-ruler'
import type { VisibleEvent } from './visible-events'

type ChronologyCanvasProps = Omit<CanvasScene, 'theme'> & {
  readonly visible: readonly VisibleEvent[]
}

export function ChronologyCanvas({
  scale,
  calendar,
  height,
  axisY,
  visible,
}: ChronologyCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const border = useThemeTokenValue('border') || '#4C5361'
  const muted = useThemeTokenValue('muted-foreground') || '#838996'
  const background = useThemeTokenValue('background') || '#FFFFFF'
  useLayoutEffect(() => {
    const theme = { border, muted, background }
    if (canvas.current)
      drawChronologyCanvas(canvas.current, { scale, calendar, height, axisY, theme }, visible)
  }, [scale, calendar, height, axisY, visible, border, muted, background])
  return (
    <canvas
      ref={canvas}
      className="pointer-events-none absolute top-0 left-0"
      style={{ width: scale.width, height }}
    />
  )
}
