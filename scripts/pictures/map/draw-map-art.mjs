/*
 * Renders the wanted textures and sprites one after another, writes them below the project folder
 * and then rewrites the sprite index. The index is read before the sprites are drawn, because a
 * sprite that is not wanted this time keeps the tints stored there. The new index is written last,
 * so an error on the way leaves the old one as it was.
 */
import { existsSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { projectFolder } from '../../lib/run.mjs'
import { artFolder, renderSprite, sprites } from './sprite-files.mjs'
import { renderTexture, textureNames } from './textures.mjs'

const indexFile = join(projectFolder, artFolder, 'sprites.json')

/** Label and default tints of each library sprite, by `set/name`. The catalog is built from it. */
export const readSpriteIndex = async () =>
  existsSync(indexFile) ? JSON.parse(await readFile(indexFile, 'utf8')) : {}

export const textureFile = name => `${artFolder}/textures/${name}.webp`

/** Draws the sprites and land textures whose path `isWanted` accepts. */
export async function drawMapArt(isWanted) {
  for (const name of textureNames.filter(each => isWanted(textureFile(each))))
    await write(textureFile(name), await renderTexture(name))

  const index = await readSpriteIndex()
  const lines = []
  for (const sprite of sprites) {
    const key = `${sprite.set}/${sprite.name}`
    const tints = isWanted(sprite.file) ? await drawSprite(sprite) : index[key]?.tints
    // A sprite that is neither drawn now nor found in the old index has no tints and gets no
    // entry. Mountains are drawn but never listed.
    if (tints && sprite.set !== 'mountains')
      lines.push(`  "${key}": ${JSON.stringify({ label: sprite.label, tints })}`)
  }
  await writeFile(indexFile, `{\n${lines.join(',\n')}\n}\n`)
}

async function drawSprite(sprite) {
  const { content, tints } = await renderSprite(sprite).catch(cause => {
    throw new Error(`${sprite.name} could not be drawn`, { cause })
  })
  await write(sprite.file, content)
  return tints
}

async function write(file, content) {
  const target = join(projectFolder, file)
  await mkdir(dirname(target), { recursive: true })
  await writeFile(target, content)
  console.log(`${file}: ${Math.ceil(content.length / 1000)} kB`)
}
