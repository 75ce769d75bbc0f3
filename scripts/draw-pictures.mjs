import { mkdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { projectFolder } from './lib/run.mjs'
import { cloudLayers } from './pictures/cloud-layers.mjs'
import { cloudPictures } from './pictures/clouds.mjs'

/** Draws the pictures that ship with the program. */
const pictures = [
  ...cloudPictures.map(({ file, svg }) => ({ file: `resources/template-banners/${file}`, svg })),
  ...cloudLayers.map(({ file, svg }) => ({ file: `renderer/foundation/themes/${file}`, svg })),
]

for (const { file, svg } of pictures) {
  const target = join(projectFolder, file)
  await mkdir(dirname(target), { recursive: true })
  const { size } = await sharp(Buffer.from(svg)).webp({ quality: 92, effort: 6 }).toFile(target)
  console.log(`${file}: ${Math.ceil(size / 1000)} kB`)
}
