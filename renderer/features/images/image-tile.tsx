import { Glyph } from '@pages/foundation/kit/glyph'
import type { SelectableImage } from './filter-images'

type ImageTileProps = {
  readonly image: SelectableImage
  /** The image's place in the selection, counted from 1; 0 when it is not selected. */
  readonly place: number
  readonly isNumbered: boolean
  /** The one tile that Tab leads to. */
  readonly isTabStop: boolean
  readonly onFocus: () => void
  readonly onSelect: () => void
}

export const ImageTile = ({
  image,
  place,
  isNumbered,
  isTabStop,
  onFocus,
  onSelect,
}: ImageTileProps) => (
  <button
    type="button"
    className="image-tile"
    aria-pressed={place > 0}
    aria-label={image.name}
    tabIndex={isTabStop ? 0 : -1}
    onFocus={onFocus}
    onClick={onSelect}
  >
    {image.thumbnail_url && (
      <img src={image.thumbnail_url} alt="" loading="lazy" draggable={false} />
    )}
    <span className="image-tile-name">{image.name}</span>
    {place > 0 && (
      <span className="image-tile-badge">{isNumbered ? place : <Glyph name="check" />}</span>
    )}
  </button>
)
