import { create, type Font, type PathCommand } from 'fontkit'
import { int16s, int32s, joinBytes, padded, writeFontFile } from './font-file'

/** The tables as they stand in the file, which fontkit's types leave out. */
type OpenFont = Font & {
  readonly directory: { readonly tables: Readonly<Record<string, { readonly length: number }>> }
  _getTableStream(tag: string): { readBuffer(length: number): Uint8Array }
}

type Point = { readonly x: number; readonly y: number; readonly isOnCurve: boolean }
type Contour = readonly Point[]

/** Kerning and ligatures stay. Hints go: paper needs none. */
const COPIED_TABLES = ['GDEF', 'GPOS', 'GSUB', 'cmap']

/** Fonts for Chinese or Japanese have more, and would keep the page busy for minutes. */
const MOST_GLYPHS = 10_000

/** Whether `makeStaticFont` can take it. Variable fonts with PostScript outlines stay as they are. */
export function isVariableFont(file: Uint8Array): boolean {
  const { directory, numGlyphs } = create(file) as OpenFont
  return 'fvar' in directory.tables && 'glyf' in directory.tables && numGlyphs <= MOST_GLYPHS
}

/**
 * A variable font with TrueType outlines, at one weight. Browsers print variable fonts as drawings of
 * letters, which the checks of printers refuse.
 */
export function makeStaticFont(file: Uint8Array, weight: number, name: string) {
  const source = create(file) as OpenFont
  const font = source.getVariation({ wght: weight })
  const glyphs = Array.from({ length: font.numGlyphs }, (_, id) => {
    const { path, advanceWidth } = font.getGlyph(id)
    const contours = contoursOf(path.commands)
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
  for (const { command, args } of commands) {
    if (command === 'moveTo') contours.push([])
    for (let at = 0; at < args.length; at += 2)
      contours.at(-1)!.push({
        x: Math.round(args[at]!),
        y: Math.round(args[at + 1]!),
        isOnCurve: at + 2 === args.length,
      })
  }
  return contours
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
