import { Document, HeadingLevel, ImageRun, Packer, Paragraph } from 'docx'
import { unzipSync, zipSync } from 'fflate'
import sharp from 'sharp'

const WIDTH = 4000
const HEIGHT = 3000

/** Pictures of a phone's size in pixels and bytes: grain is what makes a photo large. No two are alike. */
export async function takePhotographs(count: number): Promise<Buffer<ArrayBuffer>[]> {
  const scene = await sharp({
    create: {
      width: WIDTH + count * 16,
      height: HEIGHT,
      channels: 3,
      background: '#6a8',
      noise: { type: 'gaussian', mean: 128, sigma: 40 },
    },
  })
    .blur(1)
    .raw()
    .toBuffer({ resolveWithObject: true })
  const photos: Buffer<ArrayBuffer>[] = []
  for (let index = 0; index < count; index += 1) {
    const { width, height, channels } = scene.info
    const photo = sharp(scene.data, { raw: { width, height, channels } })
      .extract({ left: index * 16, top: 0, width: WIDTH, height: HEIGHT })
      .jpeg({ quality: 84 })
    photos.push(Buffer.from(await photo.toBuffer()))
  }
  return photos
}

/** A Word file with a chapter for each photo. */
export async function bindPhotographs(photos: readonly Buffer<ArrayBuffer>[]): Promise<Uint8Array> {
  const children = photos.flatMap((_, index) => [
    new Paragraph({ text: `Plate ${index + 1}`, heading: HeadingLevel.HEADING_1 }),
    new Paragraph({
      children: [
        new ImageRun({
          type: 'jpg',
          data: Buffer.from([index]),
          transformation: { width: 600, height: 450 },
        }),
      ],
    }),
  ])
  const parts = unzipSync(await Packer.toBuffer(new Document({ sections: [{ children }] })))
  // docx would compress the photos for as long as all the rest takes
  for (const [name, part] of Object.entries(parts)) {
    if (name.startsWith('word/media/')) parts[name] = photos[part[0]!]!
  }
  return zipSync(parts, { level: 0 })
}
