import { existsSync } from 'node:fs'
import { basename, extname } from 'node:path'
import { CUSTOM_FONT_FILE_EXTENSIONS, type CustomFont } from '@shared/typography/custom-fonts'
import { faceFilePath, readCustomFonts } from './font-store'

export const FONT_SCHEME = 'larkspine-font'

/** Every family, without the bytes: a browser loads a face when it first shows it. */
export async function listCustomFonts(
  httpUrlOf: (url: string) => string,
): Promise<readonly CustomFont[]> {
  const fonts = await readCustomFonts()
  return fonts.map(font => ({
    ...font,
    faces: font.faces.map(face => ({
      ...face,
      ...(existsSync(faceFilePath(face.filePath)) && {
        url: httpUrlOf(`${FONT_SCHEME}:${basename(face.filePath)}`),
      }),
    })),
  }))
}

/** The file behind a `larkspine-font:` URL; null for anything but a font. */
export function resolveFontUrl(url: string): string | null {
  const path = faceFilePath(url.slice(FONT_SCHEME.length + 1))
  const isFont = CUSTOM_FONT_FILE_EXTENSIONS.some(extension => extname(path) === `.${extension}`)
  return isFont ? path : null
}
