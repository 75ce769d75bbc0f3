/*
 * Renders SVG drawings to image files in the project folder and prints the size of each. The lists
 * from the picture modules are first brought to one shape, a path with its svg and perhaps a
 * scale, then filtered by path and written one at a time. The map art gets the same filter, while
 * the two sets of decorations are drawn whatever the argument is.
 */
import { mkdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { projectFolder } from './lib/run.mjs'
import { cloudLayers } from './pictures/cloud-layers.mjs'
import { cloudPictures } from './pictures/clouds.mjs'
import { drawDecorations } from './pictures/decorations.mjs'
import { drawMapArt } from './pictures/map/draw-map-art.mjs'
import { mountainLayers } from './pictures/mountains.mjs'
import { drawShareDecorations } from './pictures/share-decorations.mjs'
import { templateBanners } from './pictures/template-banners.mjs'

/** Draws the pictures that ship with the program. An argument is a regular expression for paths. */
const wanted = new RegExp(process.argv[2] ?? '')
const isWanted = file => wanted.test(file)

sharp.concurrency(2)

const pictures = [
  ...[...cloudPictures, ...templateBanners].map(({ file, ...drawing }) => ({
    file: `resources/template-banners/${file}`,
    ...drawing,
  })),
  ...mountainLayers.map(({ file, svg }) => ({
    file: `renderer/screens/library/background/mountains/${file}`,
    svg,
  })),
  ...cloudLayers.map(({ file, svg }) => ({ file: `renderer/foundation/themes/${file}`, svg })),
]

for (const { file, svg, scale = 1 } of pictures.filter(picture => isWanted(picture.file))) {
  const target = join(projectFolder, file)
  await mkdir(dirname(target), { recursive: true })
  // At 72 dpi an SVG keeps its own size; a scale of 2 gives 144 dpi and twice the pixels each way.
  const { size } = await inFormatOf(file, sharp(Buffer.from(svg), { density: 72 * scale })).toFile(
    target,
  )
  console.log(`${file}: ${Math.ceil(size / 1000)} kB`)
}
await drawMapArt(isWanted)

drawDecorations(join(projectFolder, 'renderer/foundation/ornaments/generated'))
drawShareDecorations(join(projectFolder, 'renderer/features/snippets/generated'))

/**
 * The extension picks the encoder: .webp gets WebP, anything else JPEG.
 */
function inFormatOf(file, drawing) {
  return file.endsWith('.webp')
    ? drawing.webp({ quality: 92, effort: 6 })
    : drawing.jpeg({ quality: 84, mozjpeg: true })
}
