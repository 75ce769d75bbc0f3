import { mergeClassNames } from '../kit/class-names'
import { getConceptPreviewImageSource, type PicturedConcept } from './preview-images'

interface ConceptPreviewImageProps {
  concept: PicturedConcept
  className?: string
}

/** A band with a concept's picture; nothing for a concept without one. */
export function ConceptPreviewImage({ concept, className }: ConceptPreviewImageProps) {
  const image = getConceptPreviewImageSource(concept)
  if (!image) return null
  return (
    <div
      data-image-source={image.source}
      className={mergeClassNames('h-32 w-full border-b border-dashed border-border', className)}
    >
      <img
        src={image.src}
        alt={image.alt}
        className="size-full object-cover"
        style={{ objectPosition: image.objectPosition }}
      />
    </div>
  )
}
