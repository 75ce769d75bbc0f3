import type { DecorationPlacement } from './snippet-theme'

/** Drawn by `scripts/pictures/share-decorations.mjs`. */
const drawings = import.meta.glob<string>('./generated/*.svg', {
  query: '?raw',
  import: 'default',
  eager: true,
})

const decoration = <Id extends string>(id: Id, placement: DecorationPlacement) => ({
  id,
  placement,
  svg: drawings[`./generated/${id}.svg`]!,
})

export const SHARE_DECORATIONS = [
  decoration('corner-vine', 'corners'),
  decoration('book-corner', 'corners'),
  decoration('branch-corner', 'top-corners'),
  decoration('airy-vine', 'top-bottom'),
  decoration('knot-border', 'top-bottom'),
  decoration('leaf-border', 'top-bottom'),
  decoration('full-frame', 'frame'),
]

export const recolorSvg = (svg: string, color: string) =>
  svg.replace(/\b(fill|stroke)="(?!none)[^"]*"/g, (_, name) => `${name}="${color}"`)
