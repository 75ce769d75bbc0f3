import type { MapIconCategory } from './sprite-categories'

/** The key colour of a picture that a tint replaces. */
export type TintChannelId = 'green' | 'red' | 'blue'

export type SpriteTints = Readonly<Partial<Record<TintChannelId, string>>>

export interface MapIconTintChannel {
  readonly id: TintChannelId
  readonly label: string
  readonly defaultHex: string
}

export interface MapIconDefinition {
  /** Stored in maps as a stamp's `iconId`, so it never changes. */
  readonly id: string
  readonly label: string
  readonly source: 'asset'
  /** Same-origin or a data URL: tinting reads the picture's pixels. */
  readonly assetUrl: string
  readonly category: MapIconCategory
  readonly collection?: string
  readonly pack?: string
  readonly variant?: string
  /** Shared by drawings of one subject, such as the oak woods. */
  readonly family?: string
  readonly tintChannels?: readonly MapIconTintChannel[]
  /** The tints replace the picture's key colours. Without tints, the raw key colours show. */
  readonly chromaKeyGreenTint?: boolean
  /** The picture is multiplied over a fill of the green tint. */
  readonly multiplyTintLineArt?: boolean
}

export const defaultTintChannel: MapIconTintChannel = {
  id: 'green',
  label: 'Colour',
  defaultHex: '#5c5347',
}

export const tintChannelsOf = (sprite: MapIconDefinition | undefined) =>
  sprite?.tintChannels ?? [defaultTintChannel]
