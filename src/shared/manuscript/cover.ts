/**
 * The image is scaled to cover its frame, then by `zoom`. Of what overflows, the share `focalX` lies
 * left of the frame and the share `focalY` above it.
 */
export type CoverPlacement = {
  readonly focalX: number
  readonly focalY: number
  readonly zoom: number
}

export const DEFAULT_COVER_PLACEMENT: CoverPlacement = { focalX: 0.5, focalY: 0.5, zoom: 1 }

export const COVER_PLACEMENT_BOUNDS = { focalX: [0, 1], focalY: [0, 1], zoom: [1, 4] } as const

export type ManuscriptCover = CoverPlacement & {
  readonly imageId: number
  readonly image: { readonly id: number; readonly name: string; readonly thumbnailUrl: string }
}

type CoverRow = CoverPlacement & {
  readonly imageId: number | null
  readonly imageName: string | null
  readonly imageThumbnailUrl: string | null
}

export function coverFromRow(row: CoverRow): ManuscriptCover | undefined {
  const { imageId, imageName: name, imageThumbnailUrl: thumbnailUrl, focalX, focalY, zoom } = row
  if (!imageId || !name || !thumbnailUrl) return undefined
  return { imageId, image: { id: imageId, name, thumbnailUrl }, focalX, focalY, zoom }
}
