import { ZoomTransform, zoomIdentity } from 'd3-zoom'
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { type Box, boxBetween, type Point } from '../../graphs/box'
import { fitTransform } from '../../graphs/fit-transform'
import { useZoom } from '../../graphs/use-zoom'
import type { SegmentGraphLayout } from '../layout/layout-segment-graph'
import { CARD_ELEMENT, isInside } from './card-elements'
import { useSpaceHeld } from './use-space-held'

const MIN_SCALE = 0.35
const MAX_SCALE = 2.4
/** Below this the cards' text of 12 px cannot be read, so a graph does not open any smaller. */
const READABLE_SCALE = 0.9
const FIT_MARGIN = { width: 32, height: 96 }

const CULLING_MARGIN = 300
/** The visible bounds move in steps, so that panning seldom renders. */
const CULLING_STEP = 150

/** Pan and zoom of the drawing, and the part of it that is in view, in layout units. */
export function useGraphViewport(layout: SegmentGraphLayout, isHandTool: boolean) {
  const viewport = useRef<HTMLDivElement>(null)
  const drawing = useRef<HTMLDivElement>(null)
  const transform = useRef(zoomIdentity)
  const [visible, setVisible] = useState<Box | null>(null)

  const isPanning = useSpaceHeld(viewport) || isHandTool

  const sizeOfView = () => ({
    width: viewport.current?.clientWidth ?? 0,
    height: viewport.current?.clientHeight ?? 0,
  })
  const toLayout = (x: number, y: number): Point => ({
    x: transform.current.invertX(x),
    y: transform.current.invertY(y),
  })
  const measure = () => {
    const { width, height } = sizeOfView()
    const next = withCullingMargin(boxBetween(toLayout(0, 0), toLayout(width, height)))
    setVisible(known => (JSON.stringify(known) === JSON.stringify(next) ? known : next))
  }
  const setTransform = useZoom(viewport, {
    minScale: MIN_SCALE,
    maxScale: MAX_SCALE,
    filter: event => {
      if (!isPanning && isInside(event.target, CARD_ELEMENT)) return false
      if (event.type === 'mousedown') return isPanning || event.button !== 0
      return !event.ctrlKey || event.type === 'wheel'
    },
    onZoom: next => {
      transform.current = next
      // off the whole pixels, the browser cuts the tops off a line of text here and there
      const [x, y] = [next.x, next.y].map(Math.round)
      drawing.current?.style.setProperty('transform', `translate(${x}px, ${y}px) scale(${next.k})`)
      measure()
    },
  })

  /** What is too wide begins at its first card. */
  const fitted = (minScale: number) => {
    const { bounds } = layout
    const { k, x, y } = fitTransform(bounds, sizeOfView(), { margin: FIT_MARGIN, minScale })
    return new ZoomTransform(k, Math.max(x, FIT_MARGIN.width / 2 - bounds.left * k), y)
  }
  /** As much as can be read, and room below for what the writer unfolds there. */
  const reset = () => {
    const { k, x, y } = fitted(READABLE_SCALE)
    const [root] = layout.cards.values()
    const highest = Math.min(y, -layout.bounds.top * k)
    const top = root ? Math.max(highest, 24 - (root.y - root.above) * k) : highest
    setTransform(new ZoomTransform(k, x, top))
  }

  const start = useEffectEvent(reset)
  const resize = useEffectEvent(measure)
  useLayoutEffect(() => {
    start()
    const observer = new ResizeObserver(() => resize())
    if (viewport.current) observer.observe(viewport.current)
    return () => observer.disconnect()
  }, [])

  /** Pans just far enough to bring a box into view. */
  const reveal = (box: Box) => {
    const { width, height } = sizeOfView()
    const view = boxBetween(toLayout(16, 16), toLayout(width - 16, height - 72))
    const across = Math.max(view.left - box.left, Math.min(0, view.right - box.right))
    const down = Math.max(view.top - box.top, Math.min(0, view.bottom - box.bottom))
    setTransform(transform.current.translate(across, down))
  }
  const pointOf = ({ clientX, clientY }: Pick<PointerEvent, 'clientX' | 'clientY'>) => {
    const { left = 0, top = 0 } = viewport.current?.getBoundingClientRect() ?? {}
    return toLayout(clientX - left, clientY - top)
  }
  const fit = () => setTransform(fitted(MIN_SCALE))
  return { viewport, drawing, visible, isPanning, pointOf, reveal, reset, fit }
}

function withCullingMargin({ left, top, right, bottom }: Box): Box {
  const down = (value: number) => Math.floor(value / CULLING_STEP) * CULLING_STEP - CULLING_MARGIN
  const up = (value: number) => -down(-value)
  return { left: down(left), top: down(top), right: up(right), bottom: up(bottom) }
}
