import { mkdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { projectFolder } from './lib/run.mjs'
import { cloudPictures } from './pictures/clouds.mjs'

/** Draws the pictures that ship with the program into `resources/`. */
const folder = join(projectFolder, 'resources/template-banners')

for (const { file, svg } of cloudPictures) {
  const target = join(folder, file)
  await mkdir(dirname(target), { recursive: true })
  const { size } = await sharp(Buffer.from(svg)).webp({ quality: 92, effort: 6 }).toFile(target)
  console.log(`${file}: ${Math.ceil(size / 1000)} kB`)
}
