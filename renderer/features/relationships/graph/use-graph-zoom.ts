import { select } from 'd3-selection'
import { type D3ZoomEvent, zoom, zoomIdentity } from 'd3-zoom'
import { type RefObject, useLayoutEffect, useRef, useState } from 'react'

/** The panel scrolls under a plain wheel; the graph zooms once it has the focus, or with Ctrl held. */
function isMeant(this: SVGSVGElement, event: MouseEvent) {
  if (event.type !== 'wheel') return event.button === 0
  return event.ctrlKey || event.metaKey || this.contains(document.activeElement)
}

/**
 * Zooms and pans the layer of a drawing that is centred on its origin. The view is fitted to `fitScale`
 * at first, and again only when the drawing has outgrown that: otherwise the writer's own view stays.
 */
export function useGraphZoom(layer: RefObject<SVGGElement | null>, fitScale: number) {
  const [behavior] = useState(() =>
    zoom<SVGSVGElement, unknown>().scaleExtent([0.1, 4]).filter(isMeant),
  )
  const fitted = useRef(Number.POSITIVE_INFINITY)
  useLayoutEffect(() => {
    const svg = select(layer.current!.ownerSVGElement!)
    behavior.on('zoom', ({ transform }: D3ZoomEvent<SVGSVGElement, unknown>) =>
      layer.current?.setAttribute('transform', transform.toString()),
    )
    svg.call(behavior)
    return () => void svg.on('.zoom', null)
  }, [layer, behavior])
  useLayoutEffect(() => {
    if (fitScale >= fitted.current) return
    fitted.current = fitScale
    behavior.transform(select(layer.current!.ownerSVGElement!), zoomIdentity.scale(fitScale))
  }, [layer, behavior, fitScale])
}
