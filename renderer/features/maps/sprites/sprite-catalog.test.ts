/*
 * Checks the finished sprite catalog against the generated picture files. The first group of tests
 * compares counts, ids, labels, categories and families, then decodes the pictures with sharp to
 * find duplicates and key colours that no channel covers. The second group fixes the mountains'
 * ids, order and inlining, which all follow from file names.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { describe, expect, test } from 'vitest'
import { mountainSprite } from './mountain-sprites'
import {
  knownMapIconIds,
  mapIconCatalog,
  mapIconCatalogById,
  mapIconFamilyKey,
} from './sprite-catalog'
import { mapIconCategories } from './sprite-categories'
import { tintChannelsOf } from './sprite-definition'
import { tintPixels } from './tint-stamp-image'

const folder = join(import.meta.dirname, '../generated/sprites')

/**
 * Reads inlined pictures from their base64 data and the others from disk, by the part of the URL
 * after the sprites folder.
 */
function pictureAt(url: string) {
  if (url.startsWith('data:')) return sharp(Buffer.from(url.split(',')[1]!, 'base64'))
  return sharp(join(folder, url.split('generated/sprites/')[1]!))
}

/** Every fifth pixel. The hue of a nearly transparent one is rounding noise. */
async function someSolidPixels(url: string): Promise<Uint8ClampedArray> {
  const all = new Uint32Array((await pictureAt(url).ensureAlpha().raw().toBuffer()).slice().buffer)
  // Each 32-bit element is one RGBA pixel. On a little-endian machine its top byte is the alpha,
  // so this keeps pixels with an alpha of 48 or more.
  const some = all.filter((pixel, index) => index % 5 === 0 && pixel >>> 24 >= 48)
  return new Uint8ClampedArray(some.buffer)
}

describe('the catalog', () => {
  test('has one entry for each picture file, with an id and a label of its own', () => {
    const files = readdirSync(folder, { recursive: true }).filter(file => /\.\w+$/.test(`${file}`))
    // The number must change with the set of pictures. As the set of ids drops duplicates, equal
    // sizes below also prove that no two sprites share an id.
    expect(files).toHaveLength(832)
    expect(knownMapIconIds.size).toBe(files.length)
    expect(new Set(mapIconCatalog.map(({ label }) => label)).size).toBe(files.length)
  })

  test('fills every category, in the order of the category bar', () => {
    // A Set keeps the order of first insertion, so this compares the order of the categories as
    // well as their presence. 'all' is added by hand because no sprite has it.
    const used = new Set(mapIconCatalog.map(({ category }) => category))
    expect(['all', ...used]).toEqual(mapIconCategories.map(({ value }) => value))
    expect(mapIconCategories[1]?.label).toBe('Mountains')
  })

  // Families come from labels, not ids: the two buildings have numbered ids, yet must stay apart.
  test('groups the drawings of one subject, and no others', () => {
    const keyOf = (id: string) => mapIconFamilyKey(mapIconCatalogById.get(id)!)
    expect(keyOf('marks-fog-01')).toBe(keyOf('marks-fog-10'))
    expect(keyOf('buildings-building-01')).not.toBe(keyOf('buildings-building-02'))
  })

  test('has no two pictures that are alike', async () => {
    const thumbnails = new Set<string>()
    for (const { assetUrl } of mapIconCatalog) {
      // Squeezed to 8 by 8 pixels, pictures count as alike when all 64 pixels match exactly.
      const thumbnail = pictureAt(assetUrl).ensureAlpha().resize(8, 8, { fit: 'fill' })
      thumbnails.add((await thumbnail.raw().toBuffer()).toString('hex'))
    }
    expect(thumbnails.size).toBe(mapIconCatalog.length)
  })

  // one test for each category: all pictures together would take a busy machine minutes
  test.each(mapIconCategories.slice(1))(
    'the channels of $value leave no key colour in any picture',
    async ({ value }) => {
      for (const sprite of mapIconCatalog.filter(({ category }) => category === value)) {
        const pixels = await someSolidPixels(sprite.assetUrl)
        // Blackens the sprite's own channels first, then all three. Black is no key colour, so the
        // second pass can only change pixels whose key has no channel in the definition.
        tintPixels(pixels, Object.fromEntries(tintChannelsOf(sprite).map(({ id }) => [id, '#000'])))
        // A copy is needed, since the next call changes the same pixels in place.
        const tinted = Buffer.from(pixels)
        tintPixels(pixels, { green: '#000', red: '#000', blue: '#000' })
        expect(tinted.equals(Buffer.from(pixels)), sprite.id).toBe(true)
      }
    },
  )
})

describe('mountains', () => {
  const mountains = mapIconCatalog.filter(({ category }) => category === 'mountains')

  test('keep the ids that maps store, and their order', () => {
    expect(mountains[0]).toMatchObject({
      id: 'fantasy-custom-vintage-custom-fmountains-type-a-fantasy-mountain-a-custom-01',
      label: 'Vintage Custom · Type A · a custom 01',
    })
    expect(mountains.at(-1)?.label).toMatch(/ 30$/)
  })

  test('the two small ones are inline', () => {
    const inline = mountains.filter(({ assetUrl }) => assetUrl.startsWith('data:image/png'))
    expect(inline.map(({ id }) => id.slice(-2))).toEqual(['19', '24'])
  })

  // The rows cover a folder and a capital extension, a type letter outside a to e, which keeps the
  // group's own words, and a name without `__`, which leaves the middle part of the label empty.
  test.each([
    [
      'a/s__FMountains-type-c__Fantasy_Mountain__x.PNG',
      's-fmountains-type-c-fantasy-mountain-x',
      'Type C · x',
    ],
    ['s__fmountains-type-f__peak.png', 's-fmountains-type-f-peak', 'fmountains type f · peak'],
    ['_plain!.png', 'plain', '· plain!'],
  ])('%s gives its id and label', (path, id, label) => {
    expect(mountainSprite(path, '')).toMatchObject({
      id: `fantasy-custom-${id}`,
      label: `Vintage Custom · ${label}`,
    })
  })
})
