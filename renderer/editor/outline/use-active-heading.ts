import { useEffect, useEffectEvent, useState } from 'react'
import { activeHeadingIndex, type HeadingElement } from './heading-elements'

/** The index of the heading of the visible section, and a setter for a jump that is still scrolling. */
export function useActiveHeading(
  headings: readonly HeadingElement[],
  findScroller: () => HTMLElement | null,
) {
  const [activeIndex, setActiveIndex] = useState(0)
  const scrollerNow = useEffectEvent(findScroller)
  useEffect(() => {
    const scroller = headings.length > 0 ? scrollerNow() : null
    if (!scroller) return
    let frame = 0
    const look = () => {
      frame = 0
      setActiveIndex(activeHeadingIndex(headings, scroller.getBoundingClientRect().top))
    }
    const lookSoon = () => {
      if (frame === 0) frame = requestAnimationFrame(look)
    }
    lookSoon()
    scroller.addEventListener('scroll', lookSoon, { passive: true })
    window.addEventListener('resize', lookSoon)
    return () => {
      cancelAnimationFrame(frame)
      scroller.removeEventListener('scroll', lookSoon)
      window.removeEventListener('resize', lookSoon)
    }
  }, [headings])
  return [activeIndex, setActiveIndex] as const
}
