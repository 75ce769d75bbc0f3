import { useLayoutEffect, useState } from 'react'
import type { CanvasMeasure } from './canvas-placement'
import type { CanvasRect } from './canvas-rect'

/** Measures at most once a frame, and renders only when something has moved. */
export function useCanvasMeasure(canvas: HTMLElement | null): CanvasMeasure {
  const [measure, setMeasure] = useState<CanvasMeasure>({ width: 0, anchors: new Map() })
  useLayoutEffect(() => {
    if (!canvas) return
    let frame = 0
    const update = () => {
      frame = 0
      const next = measureCanvas(canvas)
      setMeasure(known => (textOf(known) === textOf(next) ? known : next))
    }
    const schedule = () => {
      frame ||= requestAnimationFrame(update)
    }
    const sizes = new ResizeObserver(schedule)
    const elements = new MutationObserver(schedule)
    sizes.observe(canvas)
    // Styles too: one shelf may grow by what another shrinks.
    elements.observe(canvas, { subtree: true, childList: true, attributeFilter: ['style'] })
    update()
    return () => {
      cancelAnimationFrame(frame)
      sizes.disconnect()
      elements.disconnect()
    }
  }, [canvas])
  return measure
}

function measureCanvas(canvas: HTMLElement): CanvasMeasure {
  const { top } = canvas.getBoundingClientRect()
  const anchors = [...canvas.querySelectorAll<HTMLElement>('[data-canvas-anchor]')].map(
    anchor =>
      [anchor.dataset.canvasAnchor!, Math.round(anchor.getBoundingClientRect().top - top)] as const,
  )
  return { width: canvas.clientWidth, anchors: new Map(anchors) }
}

/** Where names, books and shelves are, which a new picture must not cover. */
export function contentsOf(canvas: HTMLElement): CanvasRect[] {
  const { left, top } = canvas.getBoundingClientRect()
  return [...canvas.querySelectorAll('h1, h2 > *, .shelf-slot, .shelf-plank, .series-rail')].map(
    element => {
      const box = element.getBoundingClientRect()
      return { left: box.left - left, top: box.top - top, width: box.width, height: box.height }
    },
  )
}

const textOf = ({ width, anchors }: CanvasMeasure) => JSON.stringify([width, ...anchors])
