export const LEAST_WIDTH = 80

export const isUnsavedImage = ({ src, imageId }: Readonly<Record<string, unknown>>) =>
  typeof src === 'string' &&
  src.startsWith('data:image/') &&
  !isSvg(src) &&
  typeof imageId !== 'number'

/** Browsers skip spaces and control characters in such an address. */
const SVG_ADDRESS = new RegExp(`^[\\0- ]*${[...'data:image/svg'].join('[\\0- ]*')}`, 'i')

/** SVG images are not shown: even a small one can block the page for hours, each time its text is opened. */
export const isSvg = (src: unknown) => typeof src === 'string' && SVG_ADDRESS.test(src)

/** A picture that came with a passage from a web page. Our pages may load nothing from the web. */
export const isOnTheWeb = (src: unknown) => typeof src === 'string' && /^https?:/i.test(src)

/** A picture that lay beside an imported text, and did not come along. */
export const isFileName = (src: unknown) => typeof src === 'string' && /^[^:]+$/.test(src)

/** A stored width as a style takes it; anything that is no length leaves the picture its own size. */
export function imageWidthStyle(width: unknown): string | undefined {
  if (typeof width === 'number') return `${width}px`
  const [, number, unit] = /^\s*([\d.]+)\s*(px|%)?\s*$/.exec(String(width ?? '')) ?? []
  return number && `${number}${unit ?? 'px'}`
}

/**
 * The width that a picture gets when a corner is dragged outwards by this distance on the screen. It is
 * limited to the column or the cell that holds the picture, even where that is narrower than the
 * smallest width.
 */
export function resizerOf(frame: HTMLElement): (outwards: number) => number {
  const { offsetWidth, currentCSSZoom } = frame
  const room = frame.parentElement!.clientWidth
  return outwards =>
    Math.round(Math.min(room, Math.max(LEAST_WIDTH, offsetWidth + outwards / currentCSSZoom)))
}
