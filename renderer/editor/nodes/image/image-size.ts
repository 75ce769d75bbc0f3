const LEAST_WIDTH = 80

export const isUnsavedImage = ({ src, imageId }: Readonly<Record<string, unknown>>) =>
  typeof src === 'string' && src.startsWith('data:image/') && typeof imageId !== 'number'

/** A stored width as a style takes it; anything that is no length leaves the picture its own size. */
export function imageWidthStyle(width: unknown): string | undefined {
  if (typeof width === 'number') return `${width}px`
  const [, number, unit] = /^\s*([\d.]+)\s*(px|%)?\s*$/.exec(String(width ?? '')) ?? []
  return number && `${number}${unit ?? 'px'}`
}

/** The width in pixels from which a resize begins. */
export function startWidth(width: unknown, naturalWidth: number, editorWidth: number): number {
  const style = imageWidthStyle(width)
  const number = Number.parseFloat(style ?? '')
  if (Number.isNaN(number)) return clampWidth(naturalWidth, editorWidth)
  return clampWidth(style!.endsWith('%') ? (editorWidth * number) / 100 : number, editorWidth)
}

/** In an editor narrower than the least width, the editor's width wins. */
export const clampWidth = (width: number, editorWidth: number) =>
  Math.min(editorWidth, Math.max(LEAST_WIDTH, width))
