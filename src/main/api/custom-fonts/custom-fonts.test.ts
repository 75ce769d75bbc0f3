/*
 * Tests adding, reading, listing and removing custom fonts on real files in a temporary folder.
 * Fonts from `node_modules` stand for files with good tables, and plain text under a font's name
 * for those that can't be parsed. The font store is pointed at a new folder before each test, so
 * no list or copy carries over to the next. Most checks go through the public functions; the
 * folder itself is opened to inspect or damage what is stored.
 */
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { addCustomFonts } from './add-custom-fonts'
import { familyOfCut } from './font-naming'
import { initializeCustomFontsRuntime } from './font-store'
import { getCustomFonts } from './get-custom-fonts'
import { listCustomFonts, resolveFontUrl } from './list-custom-fonts'
import { removeCustomFont } from './remove-custom-font'

/**
 * Relative, so the tests must be run from the folder that holds `node_modules`.
 */
const lato = (face: string) => `node_modules/@fontsource/lato/files/lato-latin-${face}`

let folder: string
const stored = (...names: string[]) => join(folder, 'custom-fonts', ...names)

/**
 * Lies beside the `custom-fonts` folder, not in it, as a user's own file would.
 */
function unparsable(name: string) {
  writeFileSync(join(folder, name), 'no font')
  return join(folder, name)
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'larkspine-fonts-'))
  // The store keeps this path in a module variable, so tests in this file can't run side by side.
  initializeCustomFontsRuntime(folder)
})
afterEach(() => rmSync(folder, { recursive: true }))

it('groups faces by the family in their tables, and serves their bytes', async () => {
  // Neither the name nor the ending in capitals gives a hint of Lato, so the family must come from
  // the tables.
  const renamed = join(folder, 'Other.WOFF')
  copyFileSync(lato('700-italic.woff'), renamed)
  const { added } = await addCustomFonts([lato('400-normal.woff2'), renamed])
  const faces = [
    { weight: 400, style: 'normal', format: 'woff2' },
    { weight: 700, style: 'italic', format: 'woff', fileName: 'Other.WOFF' },
  ]
  expect(added).toMatchObject([{ id: 'custom-lato', family: 'Lato', faces }])
  const [font] = await getCustomFonts()
  expect(font?.faces[1]?.dataUrl).toBe(`data:font/woff;base64,${readFileSync(renamed, 'base64')}`)
  // The bytes are added when fonts are read, and must not get into the stored list.
  expect(readFileSync(stored('custom-fonts.json'), 'utf8')).not.toContain('dataUrl')
})

it('takes a variable font with all its weights, not with the thin one that its file begins with', async () => {
  const file =
    'node_modules/@fontsource-variable/montserrat/files/montserrat-latin-wght-normal.woff2'
  const { added } = await addCustomFonts([file])
  expect(added[0]?.faces).toMatchObject([{ weight: 100, maxWeight: 900 }])
  // Goes through the schema of the list, which drops keys it doesn't name, so this also shows that
  // `maxWeight` is kept.
  expect(await getCustomFonts()).toMatchObject(added)
  expect(buildFontFaceCss(added, () => 'a.woff2')).toContain('font-weight: 100 900;')
})

it('skips what is no font file or is there already, and adds the rest', async () => {
  mkdirSync(join(folder, 'x.ttf'))
  // An ending that isn't accepted, a folder that is named like a font, and a file that doesn't
  // exist.
  const refused = [unparsable('old.fon'), join(folder, 'x.ttf'), join(folder, 'gone.ttf')]
  const regular = lato('400-normal.woff2')
  const { added, skipped } = await addCustomFonts([regular, regular, ...refused])
  // The duplicate comes last although it was given second: unreadable paths are collected while
  // all files are read, duplicates only when faces are added.
  expect(skipped).toEqual([...refused, regular])
  expect(added[0]?.faces).toHaveLength(1)
  expect(await addCustomFonts([regular])).toEqual({ added: [], skipped: [regular] })
})

// `明朝` has no letter from a to z, so its id falls back to `custom-font` while the family keeps its
// name. `Bold` is a style word and would leave nothing, so the whole name stays.
it.each([
  ['Inter-SemiBold.woff2', { family: 'Inter', faces: [{ weight: 600, style: 'normal' }] }],
  ['Lightning-Bold-Italic.otf', { family: 'Lightning', faces: [{ weight: 300, style: 'italic' }] }],
  ['Fira_Mono.ttf', { id: 'custom-fira-mono', category: 'monospace' }],
  ['明朝.ttf', { id: 'custom-custom-font', family: '明朝' }],
  ['Bold.ttf', { family: 'Bold' }],
])('goes by the name of %s, whose tables cannot be parsed', async (name, font) => {
  expect((await addCustomFonts([unparsable(name)])).added).toMatchObject([font])
})

// Words for weight and slant are dropped: “Condensed Bold Italic” adds only “Condensed”, and
// “Black” adds nothing.
it.each([
  ['Noto Serif', 'Condensed Bold Italic', 'Noto Serif Condensed'],
  ['Noto Serif', 'SemiCondensed Light', 'Noto Serif SemiCondensed'],
  ['Arno Pro', 'Semibold Italic Caption', 'Arno Pro Caption'],
  ['Roboto Condensed', 'Black', 'Roboto Condensed'],
  ['Montserrat', 'ExtraLight', 'Montserrat'],
])('tells the widths and print sizes of %s apart: %s', (family, subfamily, named) => {
  expect(familyOfCut(family, subfamily)).toBe(named)
})

// “Lato” doesn't contain “sans”, so its category can only come from the PANOSE numbers in the
// file.
it.each([
  ['lato', 'sans-serif'],
  ['pt-serif', 'serif'],
  ['crimson-text', 'serif'],
])('tells whether %s, as its file is, has serifs', async (name, category) => {
  const file = `node_modules/@fontsource/${name}/files/${name}-latin-400-normal.woff2`
  expect((await addCustomFonts([file])).added).toMatchObject([{ category }])
})

it('keeps both of two additions at once, under ids of their own', async () => {
  // The families “Fira Sans” and “Fira.Sans” differ but give the same slug, so the second gets a
  // number. Both calls start before either is done, and the queue keeps the second from
  // overwriting the first.
  await Promise.all(
    ['Fira Sans.ttf', 'Fira.Sans.ttf'].map(name => addCustomFonts([unparsable(name)])),
  )
  const ids = (await getCustomFonts()).map(({ id }) => id)
  expect(ids).toEqual(['custom-fira-sans', 'custom-fira-sans-2'])
})

it('removes a family with its copies, but no file outside its folder', async () => {
  const outside = unparsable('Mine.ttf')
  const { added } = await addCustomFonts([lato('400-normal.woff2'), outside])
  const list = readFileSync(stored('custom-fonts.json'), 'utf8')
  // Makes the list point at the user's own file instead of the copy.
  writeFileSync(stored('custom-fonts.json'), list.replace(added[1]!.faces[0]!.filePath, outside))
  // Only the name `Mine.ttf` counts, and the font folder has no such file, so there are no bytes
  // to show.
  expect((await getCustomFonts())[1]?.faces[0]).not.toHaveProperty('dataUrl')
  // The unknown id shows that removing a family that isn't there throws no error.
  for (const id of ['custom-lato', 'custom-mine', 'custom-unknown']) await removeCustomFont(id)
  expect(await getCustomFonts()).toEqual([])
  expect(existsSync(added[0]!.faces[0]!.filePath)).toBe(false)
  expect(existsSync(outside)).toBe(true)
})

it('reports a damaged list, and sets it aside before the next change', async () => {
  mkdirSync(stored())
  writeFileSync(stored('custom-fonts.json'), '[{"id": "custom-lo')
  // Reading only reports the damage; the file is still in place for the addition below to set
  // aside.
  await expect(getCustomFonts()).rejects.toThrow('damaged')
  await addCustomFonts([lato('400-normal.woff2')])
  const kept = readdirSync(stored()).find(name => name.includes('.damaged-'))!
  expect(readFileSync(stored(kept), 'utf8')).toBe('[{"id": "custom-lo')
  expect(await getCustomFonts()).toHaveLength(1)
})

it('changes nothing while the list cannot be read', async () => {
  // A folder in place of the list makes reading fail with something other than a missing file,
  // which must not pass for an empty list.
  mkdirSync(stored('custom-fonts.json'), { recursive: true })
  await expect(addCustomFonts([lato('400-normal.woff2')])).rejects.toThrow('EISDIR')
  // Neither a copied font nor a renamed list may have appeared.
  expect(readdirSync(stored())).toEqual(['custom-fonts.json'])
})

it('lets pages load the faces, and nothing else', async () => {
  await addCustomFonts([lato('400-normal.woff2')])
  // Returning the URL unchanged leaves it in the font scheme, as `resolveFontUrl` expects it.
  const [font] = await listCustomFonts(url => url)
  const path = resolveFontUrl(font!.faces[0]!.url!)
  expect(readFileSync(path!)).toEqual(readFileSync(lato('400-normal.woff2')))
  // The list lies in the same folder as the fonts, and is refused for its ending.
  expect(resolveFontUrl('larkspine-font:custom-fonts.json')).toBeNull()
  // The folders in the URL are cut off, so the path stays in the font folder. Whether the file
  // exists isn't checked here.
  expect(resolveFontUrl('larkspine-font:../../secret.ttf')).toBe(stored('secret.ttf'))
})
