/*
 * Adds font files by copying them into the font folder and recording each as a face of a family.
 * The list is read once, grows in memory file by file and is written once at the end, after all
 * copies are made, so it names no copy that is still to come. The whole run is one turn in the
 * queue of the font store.
 */
import { randomInt } from 'node:crypto'
import { copyFile, mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import type { CustomFont, CustomFontFace } from '@shared/typography/custom-fonts'
import { nextFontId } from './font-naming'
import {
  getCustomFontsDirPath,
  readCustomFontsForChange,
  withCustomFontsMutation,
  writeCustomFonts,
} from './font-store'
import { type FontFile, readFontFile } from './read-font-file'

export type AddedFonts = {
  /** The families that are new or have gained faces. */
  readonly added: readonly CustomFont[]
  /** Paths that are no readable font files, or whose face the family has already. */
  readonly skipped: readonly string[]
}

/**
 * Without the queue, two additions could start from the same list, and the later write would drop
 * the faces of the earlier.
 */
export const addCustomFonts = (paths: readonly string[]): Promise<AddedFonts> =>
  withCustomFontsMutation(() => addCustomFontsUnlocked(paths))

async function addCustomFontsUnlocked(paths: readonly string[]): Promise<AddedFonts> {
  // Returns before the list is read, because reading it for a change may set a damaged one aside.
  if (paths.length === 0) return { added: [], skipped: [] }
  const fonts = new Map((await readCustomFontsForChange()).map(font => [font.id, font]))
  const added = new Map<string, CustomFont>()
  const { files, skipped } = await readFontFiles(paths)
  for (const file of files) {
    // Taken from the map anew for each file, so the second face of a new family joins the one that
    // the first has begun.
    const font = familyFor(file, [...fonts.values()])
    if (font.faces.some(face => faceKey(face) === faceKey(file))) {
      skipped.push(file.path)
      continue
    }
    const grown = { ...font, faces: [...font.faces, await copyFace(file, font.id)] }
    fonts.set(font.id, grown)
    // Keyed by id, so a family that gains three faces is reported once, in its last state.
    added.set(font.id, grown)
  }
  await writeCustomFonts([...fonts.values()])
  return { added: [...added.values()], skipped }
}

async function readFontFiles(paths: readonly string[]) {
  const files: FontFile[] = []
  const skipped: string[] = []
  for (const path of paths) {
    const file = await readFontFile(path)
    if (file) files.push(file)
    else skipped.push(path)
  }
  return { files, skipped }
}

/**
 * Case doesn't count, and a known family keeps its own spelling and category whatever the file
 * says.
 */
function familyFor({ family, category }: FontFile, fonts: readonly CustomFont[]): CustomFont {
  const known = fonts.find(font => font.family.toLowerCase() === family.toLowerCase())
  if (known) return known
  const usedIds = fonts.map(font => font.id)
  const id = nextFontId(family, usedIds)
  return { id, family, category, createdAt: Date.now(), faces: [] }
}

/**
 * With `maxWeight` in the key, a variable face `normal:100:900:a.ttf` differs from the fixed
 * `normal:100:undefined:a.ttf`.
 */
const faceKey = ({ style, weight, maxWeight, fileName }: FontFile | CustomFontFace) =>
  `${style}:${weight}:${maxWeight}:${fileName}`

/**
 * Any number below 36 ** 6 fits in six base-36 digits; padding keeps the length, so 35 gives
 * `00000z`.
 */
const randomSuffix = () =>
  randomInt(36 ** 6)
    .toString(36)
    .padStart(6, '0')

async function copyFace(file: FontFile, fontId: string): Promise<CustomFontFace> {
  const { weight, maxWeight, style, fileName, format } = file
  const folder = getCustomFontsDirPath()
  const filePath = join(folder, `${fontId}-${Date.now()}-${randomSuffix()}.${format}`)
  await mkdir(folder, { recursive: true })
  await copyFile(file.path, filePath)
  const id = `${fontId}-${style}-${weight}-${randomSuffix()}`
  return { id, weight, maxWeight, style, fileName, filePath, format }
}
