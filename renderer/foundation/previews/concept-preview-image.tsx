import { getConceptPreviewImageSource, type PicturedConcept } from './preview-images'

/** A band with a concept's picture; nothing for a concept without one. */
export function ConceptPreviewImage({ concept }: { readonly concept: PicturedConcept }) {
  const image = getConceptPreviewImageSource(concept)
  if (!image) return null
  return (
    <div
      data-image-source={image.source}
      className="h-32 w-full border-b border-dashed border-border"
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
