/*
 * Describes a font file by its family, category, style and weight. The ending is checked first,
 * then the bytes are read and their tables parsed with fontkit; the words of the file name serve
 * only where that yields nothing. Files that can't be read or parsed lead to null, not to an
 * error, so a caller can go on with its other paths.
 */
import { readFile, stat } from 'node:fs/promises'
import { basename, extname } from 'node:path'
import {
  CUSTOM_FONT_FILE_EXTENSIONS,
  type CustomFontFace,
  type FontCategory,
} from '@shared/typography/custom-fonts'
import {
  detectCategory,
  detectStyle,
  detectWeight,
  familyOfCut,
  guessFamilyFromPath,
} from './font-naming'

type FontMetadata = Pick<CustomFontFace, 'style' | 'weight' | 'maxWeight'> & {
  readonly family: string
  readonly category: FontCategory
}

export type FontFile = FontMetadata &
  Pick<CustomFontFace, 'fileName' | 'format'> & { readonly path: string }

/** Null for a path that is no readable font file. Where its tables can't be parsed, its name decides. */
export async function readFontFile(path: string): Promise<FontFile | null> {
  const format = CUSTOM_FONT_FILE_EXTENSIONS.find(
    each => extname(path).toLowerCase() === `.${each}`,
  )
  const bytes = format && (await readRegularFile(path))
  if (!format || !bytes) return null
  const fileName = basename(path)
  const family = guessFamilyFromPath(path)
  // Tables and name aren't mixed: either all of these fields come from the tables or all from the
  // name.
  const metadata = (await readFontMetadata(bytes)) ?? {
    family,
    category: detectCategory(family),
    style: detectStyle(fileName),
    weight: detectWeight(fileName),
  }
  return { ...metadata, path, fileName, format }
}

async function readRegularFile(path: string): Promise<Buffer | null> {
  try {
    return (await stat(path)).isFile() ? await readFile(path) : null
  } catch {
    return null
  }
}

async function readFontMetadata(bytes: Buffer): Promise<FontMetadata | null> {
  const { create } = await import('fontkit')
  try {
    const opened = create(bytes)
    // A collection holds several fonts, of which the first is taken.
    const font = 'fonts' in opened ? opened.fonts[0] : opened
    // the other name holds the weight for all but regular and bold: “Montserrat Light”
    const preferred = font?.getName('preferredFamily')
    const family = preferred
      ? familyOfCut(preferred.trim(), font?.getName('preferredSubfamily') ?? '')
      : font?.familyName?.trim()
    // Without a family name the tables count as unusable, and the file name decides.
    if (!font || !family) return null
    const subfamily = font.subfamilyName ?? ''
    const { usWeightClass = 0, fsSelection, panose } = font['OS/2'] ?? {}
    const category = detectCategory(family, panose)
    // One sign of a slant is enough, since fonts don't fill in all of these places.
    const isItalic =
      fsSelection?.italic ||
      fsSelection?.oblique ||
      Boolean(font.italicAngle) ||
      /\b(italic|oblique|kursiv|cursiv)/i.test(subfamily)
    const style = isItalic ? 'italic' : 'normal'
    const { wght } = font.variationAxes
    // its own weight is only where the file begins, and often the thinnest
    if (wght) return { family, category, style, weight: wght.min, maxWeight: wght.max }
    const namedWeight = fsSelection?.bold ? 700 : detectWeight(subfamily)
    // A class outside 1 to 1000 doesn't count. With 0, no bold flag and the subfamily “SemiBold”,
    // the weight is 600.
    const weight = usWeightClass >= 1 && usWeightClass <= 1000 ? usWeightClass : namedWeight
    return { family, category, style, weight }
  } catch {
    return null
  }
}
