/*
 * Draws one gallery tile as a button: the thumbnail, up to three tags on top, and the name and
 * pixel size on hover or keyboard focus. A thumbnail that fails to load is replaced by a text, and
 * the tile can still be opened.
 */
import { TagBadge } from '@pages/features/tags/tag-badge'
import type { ProjectImage } from '@pages/foundation/data/images/project-images'
import { Badge } from '@pages/foundation/kit/badge'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo, useState } from 'react'

/**
 * With five labels, three badges appear, followed by '+2'.
 */
const MAX_TAGS = 3

type Props = {
  readonly image: ProjectImage
  /**
   * Width divided by height. It gives the tile its shape before the picture has loaded.
   */
  readonly ratio: number
  readonly onOpen: (imageId: number) => void
}

/**
 * The memo only helps while the props stay the same, so onOpen should be a stable function. The
 * gallery passes a state setter.
 */
export const GalleryImageCard = memo(function GalleryImageCard({ image, ratio, onOpen }: Props) {
  const { t } = useTranslation()
  const { id, name, labels, width, height, thumbnail_url: url } = image
  // Remembers the URL that failed instead of a flag, so a new thumbnail is tried without any
  // reset.
  const [failedUrl, setFailedUrl] = useState<string | null>(null)
  return (
    <button
      type="button"
      aria-label={name}
      className="group relative overflow-hidden rounded-lg bg-muted text-start"
      style={{ aspectRatio: ratio }}
      onClick={() => onOpen(id)}
    >
      {url === failedUrl ? (
        <span className="absolute inset-0 grid place-content-center p-4 text-center text-muted-foreground">
          {t('editor.image.notShown')}
        </span>
      ) : (
        <img
          src={url}
          alt={name}
          loading="lazy"
          decoding="async"
          className="absolute inset-0 size-full object-cover"
          onError={() => setFailedUrl(url)}
        />
      )}
      <span className="absolute inset-x-2 top-2 flex flex-wrap gap-1">
        {labels.slice(0, MAX_TAGS).map(label => (
          <span key={label.id} className="flex min-w-0 rounded-full bg-background">
            <TagBadge name={label.name} color={label.color} />
          </span>
        ))}
        {labels.length > MAX_TAGS && (
          <Badge className="bg-background">+{labels.length - MAX_TAGS}</Badge>
        )}
      </span>
      <span className="absolute inset-x-0 bottom-0 grid bg-linear-to-t from-black/75 px-3 pt-8 pb-2 text-white opacity-0 transition-opacity group-hover:opacity-100 group-focus-visible:opacity-100">
        <span className="truncate font-semibold">{name}</span>
        {width && height && <span className="text-xs tabular-nums">{`${width}x${height}`}</span>}
      </span>
    </button>
  )
})
