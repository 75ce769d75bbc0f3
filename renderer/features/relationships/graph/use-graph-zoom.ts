import { zoomIdentity } from 'd3-zoom'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { useZoom } from '../../graphs/use-zoom'

/**
 * Zooms and pans the layer of a drawing that is centred on its origin. The view is fitted to `fitScale`
 * at first, and again only when the drawing has outgrown that: otherwise the writer's own view stays.
 */
export function useGraphZoom(
  drawing: RefObject<SVGSVGElement | null>,
  layer: RefObject<SVGGElement | null>,
  fitScale: number,
) {
  const setTransform = useZoom(drawing, {
    minScale: 0.1,
    maxScale: 4,
    // The panel scrolls under a plain wheel; the graph zooms once it has the focus, or with Ctrl held.
    filter: ({ type, button, ctrlKey, metaKey }) =>
      type === 'wheel'
        ? ctrlKey || metaKey || Boolean(drawing.current?.contains(document.activeElement))
        : button === 0,
    onZoom: transform => layer.current?.setAttribute('transform', transform.toString()),
  })
  const fitted = useRef(Number.POSITIVE_INFINITY)
  useLayoutEffect(() => {
    if (fitScale >= fitted.current) return
    fitted.current = fitScale
    setTransform(zoomIdentity.scale(fitScale))
  }, [setTransform, fitScale])
}
