import { readFileSync } from 'node:fs'
import { create } from 'fontkit'

const fourFaces = path =>
  ['Regular', 'Bold', 'Italic', 'BoldItalic'].map(
    face => `/usr/share/fonts/truetype/${path}-${face}.ttf`,
  )

/** Word's fonts, and the free ones that were drawn to the same widths. */
const TWINS = {
  Arial: fourFaces('liberation2/LiberationSans'),
  'Times New Roman': fourFaces('liberation2/LiberationSerif'),
  'Courier New': fourFaces('liberation2/LiberationMono'),
  Calibri: fourFaces('crosextra/Carlito'),
  Cambria: fourFaces('crosextra/Caladea'),
  Tahoma: ['/usr/share/wine/fonts/tahoma.ttf', '/usr/share/wine/fonts/tahomabd.ttf'],
}

/** In ems, where the twin has only the widths of Word's font. */
const HEIGHTS = { Tahoma: { lineHeight: 1.207, descent: 0.207 } }

/** Latin, Greek, Cyrillic and Hebrew; Vietnamese; punctuation and symbols. */
const RANGES = [
  [0x20, 0x5ff],
  [0x1e00, 0x1eff],
  [0x2000, 0x25ff],
]

export const readTextFonts = () =>
  Object.fromEntries(
    Object.entries(TWINS).map(([name, files]) => [
      name,
      { ...readFamily(files), ...HEIGHTS[name] },
    ]),
  )

function readFamily(files) {
  const faces = files.map(file => create(readFileSync(file)))
  const { unitsPerEm, ascent, descent, lineGap } = faces[0]
  return {
    unitsPerEm,
    lineHeight: (ascent - descent + lineGap) / unitsPerEm,
    descent: -descent / unitsPerEm,
    faces: faces.map(listWidths),
  }
}

/** Widths of consecutive code points; "@" and a number jumps to that code point. */
function listWidths(face) {
  const entries = []
  let expected = -1
  for (const [first, last] of RANGES) {
    for (let codePoint = first; codePoint <= last; codePoint++) {
      if (!face.hasGlyphForCodePoint(codePoint)) continue
      if (codePoint !== expected) entries.push(`@${codePoint}`)
      entries.push(face.glyphForCodePoint(codePoint).advanceWidth)
      expected = codePoint + 1
    }
  }
  return entries.join(' ')
}
