import { normalizeHexColor } from '@shared/colors/hex-color'
import { type MapIconDefinition, type SpriteTints, tintChannelsOf } from './sprite-definition'

export interface PreviewColors {
  /** For the green channel, unless `stampTintPreviews` has one. */
  readonly stampTintPreview?: string
  /** The stamp tool's tints, or those of a placed stamp. */
  readonly stampTintPreviews?: SpriteTints
  /** For a sprite that names no channels of its own. */
  readonly chromaListingTintHex?: string
}

const firstValid = (...colors: (string | undefined)[]) =>
  colors.map(color => normalizeHexColor(color ?? '')).find(color => color !== null)

/** A colour for each of the sprite's channels; one that nobody chose has its default. */
export function resolvePreviewTints(
  sprite: MapIconDefinition,
  { stampTintPreview, stampTintPreviews, chromaListingTintHex }: PreviewColors = {},
): SpriteTints {
  const entries = tintChannelsOf(sprite).flatMap(({ id, defaultHex }) => {
    const color = firstValid(
      stampTintPreviews?.[id],
      id === 'green' ? stampTintPreview : undefined,
      sprite.tintChannels ? defaultHex : chromaListingTintHex,
    )
    return color ? [[id, color]] : []
  })
  return Object.fromEntries(entries)
}

export const lineArtColor = ({ stampTintPreview, stampTintPreviews }: PreviewColors) =>
  firstValid(stampTintPreviews?.green ?? stampTintPreview)
