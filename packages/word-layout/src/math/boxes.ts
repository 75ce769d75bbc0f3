/*
 * Measures the glyphs of a math font as boxes and joins boxes into rows and stacks. A box holds
 * only its size around the baseline, not a place, so moving one means shifting its height and
 * depth by the same amount. Font units become points in `scaled`, which also shrinks scripts by
 * their level. A row of atoms is set last, when the kinds of neighbours decide the space between
 * them.
 */
import { largest, sum } from '../utils'
import type { MathFont } from './math-font'

export type MathStyle = Readonly<{
  font: MathFont
  /** 0 display, 1 text, 2 script, 3 script-script. */
  level: number
  cramped: boolean
  /** In points, before scripts are scaled down. */
  size: number
}>

export type MathBox = Readonly<{
  width: number
  height: number
  depth: number
  italic?: number
  /** Set for a box that is one glyph. */
  glyph?: number
}>

export type AtomKind =
  'ordinary' | 'binary' | 'relation' | 'punctuation' | 'open' | 'close' | 'operator'
export type MathAtom = { readonly box: MathBox; readonly kind: AtomKind }

/** Ends the measuring of an equation; its message is the reason. */
export class UnsupportedMath extends Error {}

export const EMPTY_BOX: MathBox = { width: 0, height: 0, depth: 0 }

/** Font units as points. */
export function scaled(units: number, { font, level, size }: MathStyle): number {
  const { scriptPercentScaleDown, scriptScriptPercentScaleDown } = font.constants
  // Display and text are full size. At size 12, 500 of 1000 units give 6 points; at level 2 with
  // 70 percent they give 4.2.
  const percent = [100, 100, scriptPercentScaleDown, scriptScriptPercentScaleDown][level]!
  return ((units / font.unitsPerEm) * size * percent) / 100
}

export const constant = (name: keyof MathFont['constants'], style: MathStyle) =>
  scaled(style.font.constants[name], style)
export const em = (style: MathStyle) => scaled(style.font.unitsPerEm, style)

export const cramped = (style: MathStyle): MathStyle => ({ ...style, cramped: true })
export const scriptStyle = (style: MathStyle): MathStyle => ({
  ...style,
  level: style.level < 2 ? 2 : 3,
})

export function glyphOf(character: string, { font }: MathStyle): number {
  const glyph = font.characters[character.codePointAt(0) ?? 0]
  if (glyph === undefined)
    throw new UnsupportedMath('an equation with a character that its font lacks')
  return glyph
}

export function glyphBox(glyph: number, style: MathStyle): MathBox {
  // A glyph without metrics gets a box of no size instead of an error.
  const [width = 0, height = 0, depth = 0] = (style.font.glyphs[glyph] ?? []).map(units =>
    scaled(units, style),
  )
  return {
    width,
    height,
    depth,
    glyph,
    italic: scaled(style.font.italicCorrections[glyph] ?? 0, style),
  }
}

export const totalHeight = ({ height, depth }: MathBox) => height + depth

/**
 * The total height stays the same, and a negative `by` lowers the box. Height 8 and depth 2 raised
 * by 5 become 13 and -3: a negative depth means that the bottom is above the baseline.
 */
export const raised = (box: MathBox, by: number): MathBox => ({
  ...box,
  height: box.height + by,
  depth: box.depth - by,
})

export function centredOnAxis(box: MathBox, style: MathStyle): MathBox {
  // With height 10, depth 2 and the axis at 3, the middle is at 4, so the box moves down by 1 to
  // height 9 and depth 3.
  return raised(box, constant('axisHeight', style) - (box.height - box.depth) / 2)
}

/**
 * Needs at least one box, as the maximum of none is -Infinity. The result has no `glyph` or
 * `italic`, so it no longer counts as a letter.
 */
const spanning = (width: number, boxes: readonly MathBox[]): MathBox => ({
  width,
  height: Math.max(...boxes.map(box => box.height)),
  depth: Math.max(...boxes.map(box => box.depth)),
})

export const sideBySide = (...boxes: MathBox[]) => spanning(sum(boxes.map(box => box.width)), boxes)
export const overlaid = (...boxes: MathBox[]) =>
  spanning(largest(boxes.map(box => box.width)), boxes)

/** The smallest variant that is tall enough; beyond the largest, the glyph is put together from parts. */
export function tallGlyph(character: string, least: number, style: MathStyle): MathBox {
  const glyph = glyphOf(character, style)
  const variants = (style.font.verticalVariants[glyph] ?? [glyph]).map(each =>
    glyphBox(each, style),
  )
  const tallest = variants.at(-1)!
  // Only the height is stretched, so that the total is exactly `least`. A glyph without larger
  // variants keeps its own size, however much is asked for.
  const assembled = variants.length > 1 ? { ...tallest, height: least - tallest.depth } : tallest
  return variants.find(box => totalHeight(box) >= least) ?? assembled
}

export function wideGlyph(character: string, least: number, style: MathStyle): MathBox {
  const glyph = glyphOf(character, style)
  const variants = (style.font.horizontalVariants[glyph] ?? [glyph]).map(each =>
    glyphBox(each, style),
  )
  const parts = style.font.horizontalAssemblies[glyph]?.map(each => glyphBox(each, style))
  return (
    variants.find(box => box.width >= least) ?? (parts ? spanning(least, parts) : variants.at(-1)!)
  )
}

/** In eighteenths of an em. Scripts get none but that after a large operator. */
function spaceBetween(left: AtomKind, right: AtomKind, style: MathStyle): number {
  if (left === 'operator' && right === 'ordinary') return 3
  if (style.level > 1) return 0
  // This holds where just one side is a relation; two relations in a row fall through to 0.
  if ((left === 'relation') !== (right === 'relation')) return 5
  if (left === 'binary' || right === 'binary') return 4
  return left === 'punctuation' || (right === 'operator' && left !== 'open') ? 3 : 0
}

/** An operator with nothing to work on before it is a sign, and takes no space. */
export function layOutAtoms(atoms: readonly MathAtom[], style: MathStyle): MathBox {
  if (atoms.length <= 1) return atoms[0]?.box ?? EMPTY_BOX
  let previous: AtomKind | undefined
  let spaces = 0
  for (const atom of atoms) {
    // In "a = −b" the minus follows a relation and counts as ordinary: the spaces are 5 and 5,
    // with none before the "b". The changed kind is what the next atom sees as `previous`.
    const isSign = atom.kind === 'binary' && previous !== 'ordinary' && previous !== 'close'
    const kind = isSign ? 'ordinary' : atom.kind
    if (previous) spaces += spaceBetween(previous, kind, style)
    previous = kind
  }
  const row = sideBySide(...atoms.map(atom => atom.box))
  // The italic overhang of the last atom is handed on and not added to the width, since
  // `withScripts` needs it to shift a superscript alone.
  return { ...row, width: row.width + (spaces * em(style)) / 18, italic: atoms.at(-1)?.box.italic }
}
