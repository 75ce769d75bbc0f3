import { type KeyboardEvent, useState } from 'react'
import type { SelectableImage } from './filter-images'
import { ImageTile } from './image-tile'

const COLUMNS = 5

const STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  ArrowUp: -COLUMNS,
  ArrowDown: COLUMNS,
}

type ImageGridProps = {
  readonly images: readonly SelectableImage[]
  readonly selected: readonly number[]
  readonly onSelect: (imageId: number) => void
}

/** The arrow keys walk through the tiles, so that Tab is quickly past hundreds of them. */
export function ImageGrid({ images, selected, onSelect }: ImageGridProps) {
  const [visitedId, setVisitedId] = useState(selected[0])
  const visited = Math.max(
    0,
    images.findIndex(({ id }) => id === visitedId),
  )
  const walk = (event: KeyboardEvent) => {
    const step = STEPS[event.key]
    if (!step) return
    event.preventDefault()
    const tile = event.currentTarget.children[visited + step]
    if (tile instanceof HTMLElement) tile.focus()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of its buttons
    <div
      className="image-selector-grid"
      style={{ gridTemplateColumns: `repeat(${COLUMNS}, minmax(0, 1fr))` }}
      onKeyDown={walk}
    >
      {images.map((image, index) => (
        <ImageTile
          key={image.id}
          image={image}
          place={selected.indexOf(image.id) + 1}
          isNumbered={selected.length > 1}
          isTabStop={index === visited}
          onFocus={() => setVisitedId(image.id)}
          onSelect={() => onSelect(image.id)}
        />
      ))}
    </div>
  )
}
