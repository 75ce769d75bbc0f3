import type { ProjectImage } from '@pages/foundation/data/images/project-images'
import { usePagedList } from '@pages/foundation/kit/pickers/use-paged-list'
import { useElementSize } from '@pages/foundation/kit/use-element-size'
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
  const count = Math.max(1, Math.floor(((size?.width ?? 0) + GAP) / (COLUMN_WIDTH + GAP)))
  const { columns, shortest } = intoColumns(size ? visible : [], count)

  // A new observer after each render reports at once, so a tall window fills up batch after batch.
  const sentinel = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!sentinel.current) return
    const observer = new IntersectionObserver(
      entries => entries.some(entry => entry.isIntersecting) && showMore(),
      // Open at the top: a jump to the end may pass the sentinel by.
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
      <div ref={measure} className="flex items-start" style={{ gap: GAP }}>
        {columns.map((column, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
          <div key={at} className="grid min-w-0 flex-1" style={{ gap: GAP }}>
            {column.map(image => (
              <GalleryImageCard
                key={image.id}
                image={image}
                ratio={ratioOf(image)}
                onOpen={onOpen}
              />
            ))}
            {size && remaining > 0 && at === shortest && (
              <div ref={sentinel} className="aspect-4/3 rounded-lg bg-muted" />
            )}
          </div>
        ))}
      </div>
    </div>
  )
}

const ratioOf = ({ width, height }: ProjectImage) =>
  width && height ? clamp(width / height, 0.3, 4) : 1

/** Each image goes to the shortest column. CSS columns would move all tiles with every new batch. */
function intoColumns(images: readonly ProjectImage[], count: number) {
  const columns = Array.from({ length: count }, (): ProjectImage[] => [])
  const heights = columns.map(() => 0)
  const shortest = () => heights.indexOf(Math.min(...heights))
  for (const image of images) {
    const at = shortest()
    columns[at]!.push(image)
    heights[at]! += COLUMN_WIDTH / ratioOf(image) + GAP
  }
  return { columns, shortest: shortest() }
}
