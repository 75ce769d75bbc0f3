/*
 * Draws a decorative sky from layered pictures and says by a data attribute whether its clouds
 * move. `CloudCover` wraps a `CloudScene`, which stacks sky, far and near clouds for each layer of
 * the palette. Two things decide `data-motion`: a timer that ends the drift for good, and
 * `useIsSeen`, which can pause and resume it until then. No frame is drawn from script.
 */
import { useEffect, useRef, useState } from 'react'
import { cssUrl } from '../format/numbers'
import { mergeClassNames } from '../kit/class-names'
import './cloud-cover.css'

export type CloudPalette = 'light' | 'dark' | 'purple' | 'blue' | 'sunset' | 'rose'
type CoverPalette = CloudPalette | 'theme'

/**
 * Eager, so that the addresses are there when the module has loaded and a picture can be looked up
 * while rendering.
 */
const pictures = import.meta.glob<string>('./clouds/*.webp', {
  eager: true,
  query: '?url',
  import: 'default',
})
/**
 * Blue and near give `./clouds/blue-near.webp`. The key must match the pattern above letter for
 * letter; without such a file the result is undefined.
 */
const pictureOf = (palette: CloudPalette, part: 'sky' | 'far' | 'near') =>
  pictures[`./clouds/${palette}-${part}.webp`]

/** Blue clouds for an `img`: the nearest ones, and behind their transparent parts the others and the sky. */
export const blueClouds = {
  src: pictureOf('blue', 'near'),
  backgroundImage: [pictureOf('blue', 'far'), pictureOf('blue', 'sky')]
    .map(url => cssUrl(url!))
    .join(),
}

/** These keep their clouds when nothing may move; of the others only the sky stays. */
export const isStillScenePalette = (palette: CoverPalette) =>
  palette === 'blue' || palette === 'sunset' || palette === 'rose'

/**
 * For `theme` both appearances are rendered, and each is marked with `data-follows-appearance`, so
 * the choice between them is not made here.
 */
const layersOf = (palette: CoverPalette): readonly CloudPalette[] =>
  palette === 'theme' ? ['light', 'dark'] : [palette]

/** Twice side by side, so that the end of a drift looks like its beginning. */
const Band = ({ palette, part }: { palette: CloudPalette; part: 'far' | 'near' }) => (
  <div data-preview-cloud={part} className="cloud-band">
    <img src={pictureOf(palette, part)} alt="" width={576} height={324} draggable={false} />
    <img src={pictureOf(palette, part)} alt="" width={576} height={324} draggable={false} />
  </div>
)

const Sky = ({ palette, className }: { palette: CloudPalette; className?: string }) => (
  <img
    src={pictureOf(palette, 'sky')}
    alt=""
    draggable={false}
    className={mergeClassNames('cloud-sky', className)}
  />
)

export const CloudScene = ({ palette = 'theme' }: { palette?: CoverPalette }) => (
  <div className="cloud-scene" data-moves-only={!isStillScenePalette(palette)}>
    {layersOf(palette).map(layer => (
      <div
        key={layer}
        data-preview-cloudscape={layer}
        data-follows-appearance={palette === 'theme'}
        className="absolute inset-0"
      >
        <Sky palette={layer} />
        <Band palette={layer} part="far" />
        <Band palette={layer} part="near" />
      </div>
    ))}
  </div>
)

const heights = {
  fill: 'h-full',
  tall: 'h-80 sm:h-96 lg:h-112',
  plain: 'h-72 sm:h-80 lg:h-96',
}

interface CloudCoverProps {
  palette?: CoverPalette
  tall?: boolean
  fill?: boolean
  /** The clouds never drift. */
  still?: boolean
}

/** Without a graphics card, drifting clouds take most of a processor. */
const DRIFT_MS = 5000

/** A sky whose clouds drift for its first seconds, as long as it can be seen. */
export function CloudCover({
  palette = 'theme',
  tall = false,
  fill = false,
  still = false,
}: CloudCoverProps) {
  // `still` counts only at mount; changing it later neither stops nor restarts the drift.
  const [hasStopped, setStopped] = useState(still)
  useEffect(() => {
    // Counts from mount, not from the first sight: a cover that is scrolled into view after six
    // seconds stays paused.
    const timer = setTimeout(() => setStopped(true), DRIFT_MS)
    return () => clearTimeout(timer)
  }, [])
  const cover = useRef<HTMLDivElement>(null)
  const isSeen = useIsSeen(cover)
  // `fill` wins when `tall` is set, too.
  const height = (fill && 'fill') || (tall && 'tall') || 'plain'
  return (
    <div
      ref={cover}
      aria-hidden="true"
      data-cloud-cover={palette}
      data-motion={isSeen && !hasStopped ? 'running' : 'paused'}
      className={mergeClassNames('relative w-full overflow-hidden bg-muted', heights[height])}
    >
      <CloudScene palette={palette} />
      {!isStillScenePalette(palette) &&
        layersOf(palette).map(layer => (
          <div
            key={layer}
            data-preview-cloudscape={layer}
            data-follows-appearance={palette === 'theme'}
            className="cloud-still absolute inset-0"
          >
            <Sky palette={layer} />
          </div>
        ))}
    </div>
  )
}

/**
 * False until the observer first reports, so a cover starts out paused. Being in view and being on
 * a visible page must both hold.
 */
function useIsSeen(element: React.RefObject<HTMLElement | null>): boolean {
  const [isSeen, setIsSeen] = useState(false)
  useEffect(() => {
    // Kept outside the state, so that a page that becomes visible again can use the last known
    // position without a new report from the observer.
    let isInView = false
    const look = () => setIsSeen(isInView && document.visibilityState === 'visible')
    const observer = new IntersectionObserver(entries => {
      // One call may bring several entries for the element, oldest first; only the last tells
      // where it is now.
      isInView = entries.at(-1)?.isIntersecting ?? false
      look()
    })
    if (element.current) observer.observe(element.current)
    document.addEventListener('visibilitychange', look)
    return () => {
      observer.disconnect()
      document.removeEventListener('visibilitychange', look)
    }
  }, [element])
  return isSeen
}
