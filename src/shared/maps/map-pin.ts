export const MAP_PIN_TYPES = ['concept', 'note'] as const
export type MapPinType = (typeof MAP_PIN_TYPES)[number]

export type PinTarget = { readonly pin_type: MapPinType; readonly ref_id: number }

/** `x` and `y` are fractions of the map's size, stored and compared as text. */
export type PinPlacement = PinTarget & { readonly x: string; readonly y: string }

export type MapPin = PinPlacement & {
  readonly id: number
  readonly map_id: number
  readonly label: string | null
}

export const targetKey = ({ pin_type, ref_id }: PinTarget) => `${pin_type}:${ref_id}`

export const placementKey = ({ pin_type, ref_id, x, y }: PinPlacement) =>
  JSON.stringify([pin_type, ref_id, x, y])
