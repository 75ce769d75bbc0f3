import type { Sharp } from 'sharp'

/** Thumbnails fit into this box, and are never larger than their picture. */
const THUMBNAIL = { width: 960, height: 540, fit: 'inside', withoutEnlargement: true } as const

export type PictureFacts = {
  readonly format: string | undefined
  readonly width: number
  readonly height: number
}

/** A picture as one sees it: turned upright, for photos lie as the camera was held. */
export async function openPicture(source: string | Uint8Array): Promise<Sharp> {
  // Loaded when the first picture comes: many a session has none.
  const { default: sharp } = await import('sharp')
  return sharp(source, { autoOrient: true })
}

export async function readPictureFacts(picture: Sharp): Promise<PictureFacts> {
  const { format, autoOrient } = await picture.metadata()
  return { format, width: autoOrient.width, height: autoOrient.height }
}

/** In the picture's own format, or as PNG. */
export function makeThumbnail(picture: Sharp, format?: 'png'): Promise<Buffer> {
  const thumbnail = picture.clone().resize(THUMBNAIL)
  return (format ? thumbnail.toFormat(format) : thumbnail).toBuffer()
}
