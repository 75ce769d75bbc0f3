import { create, type Font, type PathCommand } from 'fontkit'
import { boldOutlines, type Contour, type Point } from './bold-outlines'
import { int16s, int32s, joinBytes, padded, writeFontFile } from './font-file'

/** The tables as they stand in the file, which fontkit's types leave out. */
type OpenFont = Font & {
  readonly directory: { readonly tables: Readonly<Record<string, { readonly length: number }>> }
  _getTableStream(tag: string): { readBuffer(length: number): Uint8Array }
}

type Place = { readonly x: number; readonly y: number }

/** Kerning and ligatures stay. Hints go: paper needs none. */
const COPIED_TABLES = ['GDEF', 'GPOS', 'GSUB', 'cmap', 'kern']

/** Fonts for Chinese or Japanese have more, and would keep the page busy for minutes. */
const MOST_GLYPHS = 10_000

export const canBeMadeAnew = (file: Uint8Array) => (create(file) as Font).numGlyphs <= MOST_GLYPHS

/**
 * Browsers print variable fonts, and those with PostScript outlines, as drawings of letters, which the
 * checks of printers refuse.
 */
export function printsAsDrawings(file: Uint8Array): boolean {
  const { tables } = (create(file) as OpenFont).directory
  return 'fvar' in tables || !('glyf' in tables)
}

/** Of the size of a letter; browsers add as much. */
const BOLD_OUTSET = 1 / 56

/** Any font as a TrueType one of a single weight. `isThickened` makes a bold for one that has none. */
export function makeStaticFont(
  file: Uint8Array,
  weight: number,
  name: string,
  isThickened = false,
) {
  const source = create(file) as OpenFont
  const font = 'fvar' in source.directory.tables ? source.getVariation({ wght: weight }) : source
  const glyphs = Array.from({ length: font.numGlyphs }, (_, id) => {
    const { path, advanceWidth } = font.getGlyph(id)
    const drawn = contoursOf(path.commands)
    const contours = isThickened ? boldOutlines(drawn, font.unitsPerEm * BOLD_OUTSET) : drawn
    return { contours, data: encodeGlyph(contours), advanceWidth }
  })
  let end = 0
  const copied = COPIED_TABLES.filter(tag => source.directory.tables[tag])
  return writeFontFile({
    ...Object.fromEntries(copied.map(tag => [tag, readTable(source, tag)])),
    'OS/2': withValue(readTable(source, 'OS/2'), 4, weight),
    head: withValue(readTable(source, 'head'), 50, 1), // offsets of four bytes
    hhea: withValue(readTable(source, 'hhea'), 34, glyphs.length),
    hmtx: joinBytes(
      glyphs.map(({ advanceWidth, contours }) =>
        int16s(Math.round(advanceWidth), Math.min(...xsOf(contours))),
      ),
    ),
    maxp: joinBytes([
      int32s(0x10000),
      int16s(
        glyphs.length,
        Math.max(...glyphs.map(({ contours }) => contours.flat().length)),
        Math.max(...glyphs.map(({ contours }) => contours.length)),
        ...[0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0],
      ),
    ]),
    glyf: joinBytes(glyphs.map(({ data }) => data)),
    loca: int32s(
      0,
      ...glyphs.map(({ data }) => {
        end += data.length
        return end
      }),
    ),
    name: nameTable(name),
    post: joinBytes([int32s(0x30000), readTable(source, 'post').subarray(4, 32)]),
  })
}

const readTable = (font: OpenFont, tag: string) =>
  font._getTableStream(tag).readBuffer(font.directory.tables[tag]!.length)

const withValue = (table: Uint8Array, offset: number, value: number) =>
  joinBytes([table.subarray(0, offset), int16s(value), table.subarray(offset + 2)])

const xsOf = (contours: readonly Contour[]) =>
  contours.length === 0 ? [0] : contours.flat().map(({ x }) => x)

function contoursOf(commands: readonly PathCommand[]): Contour[] {
  const contours: Point[][] = []
  for (const { command, args: given } of commands) {
    if (command === 'moveTo') contours.push([])
    const args =
      command === 'bezierCurveTo' ? quadraticCurves(contours.at(-1)!.at(-1)!, given) : given
    for (let at = 0; at < args.length; at += 2)
      contours.at(-1)!.push({
        x: Math.round(args[at]!),
        y: Math.round(args[at + 1]!),
        isOnCurve: command === 'bezierCurveTo' ? at % 4 === 2 : at + 2 === args.length,
      })
  }
  return contours
}

/** With three curves for one, the outline of a letter moves by less than its whole units. */
const QUADRATIC_CURVES = 3

/** TrueType has curves with a single control point, PostScript has them with two. */
export function quadraticCurves(start: Place, coordinates: readonly number[]): number[] {
  const [x1, y1, x2, y2, x3, y3] = coordinates as [number, number, number, number, number, number]
  const along = (a: number, b: number, c: number, d: number) => {
    const place = (t: number) =>
      (1 - t) ** 3 * a + 3 * (1 - t) ** 2 * t * b + 3 * (1 - t) * t ** 2 * c + t ** 3 * d
    const slope = (t: number) =>
      3 * ((1 - t) ** 2 * (b - a) + 2 * (1 - t) * t * (c - b) + t ** 2 * (d - c))
    return Array.from({ length: QUADRATIC_CURVES }, (_, index) => {
      const [from, to] = [index / QUADRATIC_CURVES, (index + 1) / QUADRATIC_CURVES]
      const control = (place(from) + place(to)) / 2 + ((slope(from) - slope(to)) * (to - from)) / 4
      return [control, place(to)] as const
    })
  }
  const ys = along(start.y, y1, y2, y3)
  return along(start.x, x1, x2, x3).flatMap(([controlX, x], index) => {
    const [controlY, y] = ys[index]!
    return [controlX, controlY, x, y]
  })
}

function encodeGlyph(contours: readonly Contour[]): Uint8Array {
  const points = contours.flat()
  if (points.length === 0) return new Uint8Array()
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const steps = (values: readonly number[]) =>
    values.map((value, index) => value - (values[index - 1] ?? 0))
  let last = -1
  const lastPoints = contours.map(({ length }) => {
    last += length
    return last
  })
  return padded(
    joinBytes([
      int16s(contours.length, Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)),
      int16s(...lastPoints, 0),
      Uint8Array.from(points, ({ isOnCurve }) => Number(isOnCurve)),
      int16s(...steps(xs), ...steps(ys)),
    ]),
  )
}

/** The same name as family, full name and PostScript name. */
function nameTable(name: string): Uint8Array {
  const ids = [1, 4, 6]
  const text = int16s(...Array.from(name, character => character.charCodeAt(0)))
  return joinBytes([
    int16s(0, ids.length, 6 + 12 * ids.length),
    ...ids.map(id => int16s(3, 1, 0x409, id, text.length, 0)),
    text,
  ])
}
