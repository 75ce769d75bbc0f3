/*
 * Draws sheets for looking over the map's pictures: sprites in a labelled grid, and one sheet of
 * textures. The chosen sprites are cut into pages; spriteCell turns each into a picture and a
 * caption, placed by its position on the page, and writeSheet lays them over a blank background
 * and saves a PNG. The textures are drawn whatever the argument is.
 */
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { projectFolder } from './lib/run.mjs'
import { readSpriteIndex, textureFile } from './pictures/map/draw-map-art.mjs'
import { tints as presets } from './pictures/map/pen/palette.mjs'
import { keyOf, sprites } from './pictures/map/sprite-files.mjs'
import { textureNames } from './pictures/map/textures.mjs'

/**
 * Lays the map sprites out on labelled sheets in `.cache/contact-sheets`, in their default tints.
 * An argument is a regular expression that picks sprites by path.
 */
const wanted = new RegExp(process.argv[2] ?? '')
const folder = join(projectFolder, '.cache/contact-sheets')
/**
 * A full sheet holds 54 sprites and measures 1890 by 1260 pixels.
 */
const [columns, rows, cell] = [9, 6, 210]
const index = await readSpriteIndex()

sharp.concurrency(2)
await mkdir(folder, { recursive: true })

const chosen = sprites.filter(({ file }) => wanted.test(file))
for (let start = 0; start < chosen.length; start += columns * rows) {
  const page = chosen.slice(start, start + columns * rows)
  const layers = []
  for (const [place, sprite] of page.entries()) layers.push(...(await spriteCell(sprite, place)))
  const name = `sprites-${String(start / columns / rows + 1).padStart(2, '0')}`
  // The height follows the rows in use: 10 sprites need 2 rows, so 420 pixels.
  await writeSheet(name, columns * cell, Math.ceil(page.length / columns) * cell, layers)
}
await writeSheet('textures', 3 * 640, 2 * 640, await Promise.all(textureNames.map(textureCell)))

async function spriteCell({ set, name, label, file }, place) {
  // Place 10 is the second column of the second row: left 210, top 210.
  const [left, top] = [(place % columns) * cell, Math.floor(place / columns) * cell]
  const { tints } = index[`${set}/${name}`] ?? presets.crag
  const { data, info } = await sharp(join(projectFolder, file))
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  const picture = await sharp(tinted(data, tints), { raw: info })
    .resize(cell - 14, cell - 26, { fit: 'contain', background: '#0000' })
    .png()
    .toBuffer()
  const caption = `<svg xmlns="http://www.w3.org/2000/svg" width="${cell}" height="20"><text x="50%" y="14" text-anchor="middle" font-family="sans-serif" font-size="14">${label}</text></svg>`
  // The picture is 184 pixels high and starts at 5, so it ends at 189, just above the caption at
  // 190.
  return [
    { input: picture, left: left + 7, top: top + 5 },
    { input: Buffer.from(caption), left, top: top + cell - 20 },
  ]
}

/**
 * Recolours RGBA pixels in place. The tint found by a pixel's key is scaled by value / 255, so a
 * channel of ff at value 51 becomes 51. A six-digit tint leaves alpha alone, and a pixel whose key
 * has no tint keeps its colour.
 */
function tinted(pixels, tints) {
  for (let i = 0; i < pixels.length; i += 4) {
    const [key, value] = keyOf(pixels[i], pixels[i + 1], pixels[i + 2])
    const bytes = tints[key]?.match(/\w\w/g)
    if (bytes)
      pixels.set(
        bytes.map(byte => (Number.parseInt(byte, 16) * value) / 255),
        i,
      )
  }
  return pixels
}

/** More than one tile, so that a seam would show. */
async function textureCell(name, place) {
  // Ten pixels less than the place of 640, which leaves a gap between textures.
  const input = await blank(630, 630)
    .composite([{ input: join(projectFolder, textureFile(name)), tile: true }])
    .png()
    .toBuffer()
  return { input, left: (place % 3) * 640, top: Math.floor(place / 3) * 640 }
}

function blank(width, height) {
  return sharp({ create: { width, height, channels: 3, background: '#d9d3ab' } })
}

async function writeSheet(name, width, height, layers) {
  const file = join(folder, `${name}.png`)
  await blank(width, height).composite(layers).toFile(file)
  console.log(file)
}
