/*
 * Binds a d3 zoom behaviour to an element for as long as the component is mounted, and reports
 * each transform to `onZoom`.
 */
import { select } from 'd3-selection'
import { type ZoomBehavior, type ZoomTransform, zoom } from 'd3-zoom'
import { type RefObject, useCallback, useEffectEvent, useLayoutEffect, useRef } from 'react'

type ZoomOptions = {
  readonly minScale: number
  readonly maxScale: number
  /** Whether an event may start a pan or zoom. */
  readonly filter: (event: MouseEvent) => boolean
  /**
   * `isByWriter` is false when the transform was set through the returned function, as d3 then has
   * no source event.
   */
  readonly onZoom: (transform: ZoomTransform, isByWriter: boolean) => void
}

/** Pan and zoom on an element. Returns a function that sets the transform. */
export function useZoom(element: RefObject<Element | null>, options: ZoomOptions) {
  const { minScale, maxScale } = options
  const behavior = useRef<ZoomBehavior<Element, unknown>>(null)
  // Effect events see the latest callbacks without being dependencies, so new callbacks do not
  // rebind the behaviour.
  const filter = useEffectEvent(options.filter)
  const onZoom = useEffectEvent(options.onZoom)
  useLayoutEffect(() => {
    if (!element.current) return
    behavior.current = zoom()
      .scaleExtent([minScale, maxScale])
      .filter(event => filter(event))
      .on('zoom', ({ transform, sourceEvent }) => onZoom(transform, sourceEvent != null))
    const selection = select(element.current).call(behavior.current)
    // Removes only the listeners. d3 keeps the transform on the element, so a behaviour bound anew
    // carries on from it.
    return () => void selection.on('.zoom', null)
  }, [element, minScale, maxScale])
  return useCallback(
    (transform: ZoomTransform) => {
      if (element.current) behavior.current?.transform(select(element.current), transform)
    },
    [element],
  )
}
