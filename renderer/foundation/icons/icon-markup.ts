import { type IconDrawing, loadDrawing } from './icon-drawings'
import { DEFAULT_ICON_SIZE, frameOf, type IconOptions, resolveIconColor } from './icon-frame'

const entities = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' } as const

export const escapeMarkup = (text: string) =>
  text.replaceAll(/[&<>"']/g, character => entities[character as keyof typeof entities])

const hyphenated = (name: string) =>
  name === 'viewBox' ? name : name.replaceAll(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)

/** An icon as SVG text, for pictures and exports. Null when the name stands for none. */
export async function renderIconMarkup(
  name: unknown,
  options: IconOptions = {},
): Promise<string | null> {
  const trimmed = typeof name === 'string' ? name.trim() : ''
  const drawing = trimmed === '' ? null : await loadDrawing(trimmed).catch(() => null)
  return drawing && iconMarkup(drawing, options)
}

/** The same for a drawing that is loaded already. */
export function iconMarkup(drawing: IconDrawing, options: IconOptions): string {
  const size = typeof options.size === 'number' ? options.size : DEFAULT_ICON_SIZE
  const { viewBox, ...look } = frameOf(drawing.set, options)
  const attributes = {
    xmlns: 'http://www.w3.org/2000/svg',
    viewBox,
    width: size,
    height: size,
    focusable: 'false',
    'aria-hidden': 'true',
    ...look,
  }
  const text = Object.entries(attributes)
    .map(([attribute, value]) => ` ${hyphenated(attribute)}="${value}"`)
    .join('')
  // Outside of a page there is no colour around an icon that it could take.
  const color = escapeMarkup(resolveIconColor(options) ?? 'currentColor')
  return `<svg${text}>${drawing.body}</svg>`.replaceAll('currentColor', () => color)
}
