import { clamp } from '@shared/utils/clamp'
import type { ConceptRecord } from '../data/documents/entity-records'

type Position = string | number | null | undefined

type Picture = { readonly url: string; readonly thumbnail_url: string | null }

export type PreviewImage = {
  readonly id: string
  readonly src: string
  readonly alt: string
  /** A banner stands in where the concept has no picture of its own. */
  readonly source: 'concept' | 'background'
  readonly objectPosition: string
}

/** What previews need of a concept to show its pictures. */
export type PicturedConcept = Pick<
  ConceptRecord,
  'name' | 'picture_position_x' | 'picture_position_y' | 'banner_position_x' | 'banner_position_y'
> & {
  readonly image: Picture | null
  readonly banner_image: Picture | null
}

/** A stored place on a picture as a CSS percentage. Up to 1 it is a fraction; without one it is the middle. */
export function toObjectPosition(value: Position): string {
  const number = Number.parseFloat(String(value ?? 50))
  if (Number.isNaN(number)) return '50%'
  const percent = number > 1 ? number : number * 100
  return `${clamp(percent, 0, 100)}%`
}

/** The picture of the band above a concept: its own, else its banner. */
export function getConceptPreviewImageSource(concept: PicturedConcept): PreviewImage | null {
  const { image, picture_position_x, picture_position_y } = concept
  return (
    toPreviewImage(concept, 'concept', image, picture_position_x, picture_position_y) ??
    bannerImage(concept)
  )
}

/** All pictures of a concept, each once; its banner when it has none. */
export function collectPreviewImages(
  concept: (PicturedConcept & Pick<ConceptRecord, 'concept_images'>) | null | undefined,
): PreviewImage[] {
  if (!concept) return []
  const { name, image, picture_position_x, picture_position_y } = concept
  const pictures = [
    ...concept.concept_images,
    ...(image ? [{ ...image, picture_position_x, picture_position_y }] : []),
  ]
  const images = new Map<string, PreviewImage>()
  for (const picture of pictures) {
    const { picture_position_x: x, picture_position_y: y } = picture
    const entry = toPreviewImage({ name }, 'concept', picture, x, y)
    if (entry && !images.has(entry.id)) images.set(entry.id, entry)
  }
  const banner = images.size === 0 ? bannerImage(concept) : null
  return banner ? [banner] : [...images.values()]
}

function bannerImage(concept: PicturedConcept): PreviewImage | null {
  const { banner_image, banner_position_x, banner_position_y } = concept
  return toPreviewImage(concept, 'background', banner_image, banner_position_x, banner_position_y)
}

function toPreviewImage(
  { name }: Pick<ConceptRecord, 'name'>,
  source: PreviewImage['source'],
  picture: Picture | null,
  x: Position,
  y: Position,
): PreviewImage | null {
  const src = picture?.thumbnail_url || picture?.url
  if (!src) return null
  const objectPosition = `${toObjectPosition(x)} ${toObjectPosition(y)}`
  return { id: src, src, alt: name, source, objectPosition }
}
