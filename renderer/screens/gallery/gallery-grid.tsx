import type { ProjectImage } from '@pages/foundation/data/images/project-images'
import { usePagedList } from '@pages/foundation/kit/pickers/use-paged-list'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { clamp } from '@shared/utils/clamp'
import { useEffect, useRef } from 'react'
import { GalleryImageCard } from './gallery-image-card'

const BATCH_SIZE = 24
const COLUMN_WIDTH = 224
const GAP = 12

type Props = {
  readonly images: readonly ProjectImage[]
  readonly onOpen: (imageId: number) => void
}

/** A masonry that mounts its tiles batch by batch, as the writer scrolls. */
export function GalleryGrid({ images, onOpen }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const [size, measure] = useElementSize()
  const { visible, remaining, showMore } = usePagedList(images, BATCH_SIZE, '')
  const { tiles, next, height } = placeTiles(size ? visible : [], size?.width ?? 0)

  // An observer reports when it is created, so creating one after each render fills a tall window batch after batch.
  const sentinel = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!sentinel.current) return
    const observer = new IntersectionObserver(
      entries => entries.some(entry => entry.isIntersecting) && showMore(),
      // Extended upwards, since a jump to the end may skip the sentinel.
      { root: scroller.current, rootMargin: '100000px 0px 200px' },
    )
    observer.observe(sentinel.current)
    return () => observer.disconnect()
  })

  return (
    <div
      ref={scroller}
      data-testid="gallery-scroll-container"
      className="h-full overflow-y-auto px-4 pt-2 pb-24"
    >
      <div ref={measure} className="relative" style={{ height }}>
        {tiles.map(({ image, place }) => (
          <div key={image.id} className="absolute grid" style={place}>
            <GalleryImageCard image={image} ratio={ratioOf(image)} onOpen={onOpen} />
          </div>
        ))}
        {size && remaining > 0 && (
          <div ref={sentinel} className="absolute aspect-4/3 rounded-lg bg-muted" style={next} />
        )}
      </div>
    </div>
  )
}

const ratioOf = ({ width, height }: ProjectImage) =>
  width && height ? clamp(width / height, 0.3, 4) : 1

/**
 * Puts each image into the shortest column. CSS columns would move all tiles with every new batch, and with an
 * element for each column the tab order would go down each of them.
 */
function placeTiles(images: readonly ProjectImage[], width: number) {
  const count = Math.max(1, Math.floor((width + GAP) / (COLUMN_WIDTH + GAP)))
  const columnWidth = (width - (count - 1) * GAP) / count
  const heights = Array.from({ length: count }, () => 0)
  const nextPlace = () => {
    const top = Math.min(...heights)
    const column = heights.indexOf(top)
    return { column, place: { top, left: column * (columnWidth + GAP), width: columnWidth } }
  }
  const tiles = images.map(image => {
    const { column, place } = nextPlace()
    heights[column]! += columnWidth / ratioOf(image) + GAP
    return { image, place }
  })
  return { tiles, next: nextPlace().place, height: Math.max(...heights) }
}
