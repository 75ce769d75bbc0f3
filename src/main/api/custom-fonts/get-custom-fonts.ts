/*
 * Reads the stored list and then the files of all faces at once; a face whose file can't be read
 * comes back without `dataUrl`, so it doesn't fail the others.
 */
import { readFile } from 'node:fs/promises'
import type { CustomFont, CustomFontFace } from '@shared/typography/custom-fonts'
import { faceFilePath, readCustomFonts } from './font-store'

/** Every family, with the bytes of its faces as data URLs. */
export async function getCustomFonts(): Promise<CustomFont[]> {
  const fonts = await readCustomFonts()
  return Promise.all(
    fonts.map(async font => ({ ...font, faces: await Promise.all(font.faces.map(withDataUrl)) })),
  )
}

async function withDataUrl(face: CustomFontFace): Promise<CustomFontFace> {
  const base64 = await readFile(faceFilePath(face.filePath), 'base64').catch(() => null)
  // Compared with null because an empty file gives an empty string.
  return base64 === null ? face : { ...face, dataUrl: `data:font/${face.format};base64,${base64}` }
}
