import { clamp } from '@shared/utils/clamp'
import { useLayoutEffect, useState } from 'react'
import { timelineVerticalLayout } from '../layout/vertical-layout'

type Extent = { readonly above: number; readonly below: number }

/**
 * The vertical scroll, stored as the position of the main axis on screen: the number of lanes above it changes with
 * each zoom step, and the axis must not jump.
 */
export function useAxisScroll(
  viewport: HTMLElement | null,
  height: number,
  { above, below }: Extent,
) {
  const [wantedY, setWantedY] = useState<number | null>(null)
  const { axisY, contentHeight } = timelineVerticalLayout(height, above, below)
  const scrollTop = Math.round(clamp(axisY - (wantedY ?? height * 0.75), 0, contentHeight - height))
  useLayoutEffect(() => {
    if (viewport) viewport.scrollTop = scrollTop
  }, [viewport, scrollTop])
  return {
    contentHeight,
    axisScreenY: axisY - scrollTop,
    onScroll() {
      if (viewport && Math.abs(viewport.scrollTop - scrollTop) >= 1)
        setWantedY(axisY - viewport.scrollTop)
    },
  }
}
