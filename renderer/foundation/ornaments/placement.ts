import type { RichContentAttributes } from '@shared/content/rich-content'

/** The CSS `transform` of a picture or ornament that is mirrored. */
export const flipTransform = ({ flipX, flipY }: RichContentAttributes): string | undefined =>
  [flipX === true && 'scaleX(-1)', flipY === true && 'scaleY(-1)'].filter(Boolean).join(' ') ||
  undefined

/** The CSS `margin` that puts a block at its side of the column, with `vertical` above and below. */
export function alignedMargin(alignment: unknown, vertical: string): string {
  if (alignment === 'left') return `${vertical} auto ${vertical} 0`
  return alignment === 'right' ? `${vertical} 0 ${vertical} auto` : `${vertical} auto`
}
