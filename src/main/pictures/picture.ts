import { open } from 'node:fs/promises'
import type { Sharp, SharpOptions } from 'sharp'

/** Thumbnails fit into this box, and are never larger than their picture. */
const THUMBNAIL = { width: 960, height: 540, fit: 'inside', withoutEnlargement: true } as const

/**
 * How pictures begin: PNG, JPEG, GIF, WebP, and TIFF, which old Word files hold. Whatever a file is
 * called, nothing else is opened: an SVG of a few kB can keep sharp busy for hours.
 */
const PICTURE_START = /^(\x89PNG|\xff\xd8\xff|GIF8|RIFF.{4}WEBP|II\*\0|MM\0\*)/s
const START_LENGTH = 12

export type PictureFacts = {
  readonly format: string | undefined
  readonly width: number
  readonly height: number
}

/**
 * A picture as one sees it: turned upright, for photos lie as the camera was held. A damaged one fails
 * when it is read, unless `failOn` allows for it.
 */
export async function openPicture(
  source: string | Uint8Array,
  failOn: SharpOptions['failOn'] = 'warning',
): Promise<Sharp> {
  const start = typeof source === 'string' ? await readStart(source) : source
  if (!PICTURE_START.test(Buffer.from(start.subarray(0, START_LENGTH)).toString('latin1'))) {
    throw new Error('Only PNG, JPEG, WebP, GIF and TIFF pictures can be used.')
  }
  // Loaded when the first picture comes: many a session has none.
  const { default: sharp } = await import('sharp')
  return sharp(source, { autoOrient: true, failOn })
}

async function readStart(path: string): Promise<Uint8Array> {
  const file = await open(path)
  try {
    return (await file.read({ buffer: Buffer.alloc(START_LENGTH) })).buffer
  } finally {
    await file.close()
  }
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
