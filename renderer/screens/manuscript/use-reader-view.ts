import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { type ParagraphStarts, type PlaceInBook, pageOf, placeAt } from './place-in-book'

/** Between the pages and around them, before scaling. */
export const PAGE_GAP = 16
const SMALLEST_SCALE = 0.5
const PAGES_DRAWN_AHEAD = 2

type PageSize = { readonly width: number; readonly height: number }

type ReaderViewInput = {
  readonly page: PageSize
  /** In page mode. */
  readonly fitsWholePage: boolean
  readonly starts: ParagraphStarts
  /** The column of pages opens here. */
  readonly place: PlaceInBook
  readonly onScrolled: (place: PlaceInBook) => void
}

/** The scale at which pages fit the region, and which of them are near enough to be drawn. */
export function useReaderView(
  region: RefObject<HTMLElement | null>,
  { page, fitsWholePage, starts, place, onScrolled }: ReaderViewInput,
) {
  const [measured, setRoom] = useState<PageSize>()
  const room = measured ?? page
  const [topPage, setTopPage] = useState(0)
  const fits = (side: keyof PageSize) => (room[side] - 2 * PAGE_GAP) / page[side]
  const scale = Math.max(
    SMALLEST_SCALE,
    Math.min(1, fits('width'), fitsWholePage ? fits('height') : 1),
  )
  const stride = (page.height + PAGE_GAP) * scale

  useLayoutEffect(() => {
    const element = region.current!
    const measure = () => setRoom({ width: element.clientWidth, height: element.clientHeight })
    const observer = new ResizeObserver(measure)
    measure()
    observer.observe(element)
    return () => observer.disconnect()
  }, [region])

  // The same line stays at the top when the scale or the pages change.
  const reading = useRef(place)
  useLayoutEffect(() => {
    if (fitsWholePage) reading.current = place
  }, [fitsWholePage, place])
  useLayoutEffect(() => {
    if (!fitsWholePage) region.current!.scrollTop = pageOf(reading.current, starts) * stride
  }, [region, stride, starts, fitsWholePage])
  // effect events, so that they never combine a new position with old pages
  const follow = useEffectEvent(() => {
    const position = region.current!.scrollTop / stride
    reading.current = placeAt(position, starts)
    setTopPage(Math.floor(position))
  })
  const store = useEffectEvent(() => onScrolled(reading.current))
  useEffect(() => {
    if (fitsWholePage) return
    const element = region.current!
    const onScroll = () => follow()
    element.addEventListener('scroll', onScroll, { passive: true })
    element.addEventListener('scrollend', store)
    return () => {
      store()
      element.removeEventListener('scroll', onScroll)
      element.removeEventListener('scrollend', store)
    }
  }, [region, fitsWholePage])

  const lastPage = topPage + Math.ceil(room.height / stride)
  const isNear = (index: number) =>
    index >= topPage - PAGES_DRAWN_AHEAD && index <= lastPage + PAGES_DRAWN_AHEAD
  return { scale, stride, isNear, isMeasured: measured !== undefined }
}

/** Scrolls smoothly only over a short distance: a long one would render every page on the way. */
export function scrollRegionTo(region: HTMLElement, top: number) {
  const isNear = Math.abs(top - region.scrollTop) < 4 * region.clientHeight
  const glides = isNear && !matchMedia('(prefers-reduced-motion: reduce)').matches
  region.scrollTo({ top, behavior: glides ? 'smooth' : 'instant' })
}

/**
 * At once: new pages, which come after each correction, would end a glide on its way. False while the entry is on no
 * page.
 */
export function scrollToEntry(region: HTMLElement, entryId: string | number): boolean {
  const anchor = region.querySelector(`[data-manuscript-entry-id="${CSS.escape(String(entryId))}"]`)
  if (!anchor) return false
  const below = anchor.getBoundingClientRect().top - region.getBoundingClientRect().top
  region.scrollTop += below - 2 * PAGE_GAP
  return true
}
