/** Channels are whole numbers from 0 to 255. */
export type RgbColor = { readonly r: number; readonly g: number; readonly b: number }
/**
 * Unlike the channels, alpha is a fraction from 0 to 1.
 */
export type RgbaColor = RgbColor & { readonly a: number }

export const HEX_COLOR_WITH_ALPHA_REGEX = /^#(?:[0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})$/i

export const clamp = (value: number, minimum: number, maximum: number) =>
  Math.min(Math.max(value, minimum), maximum)

export const to8Bit = (channel: number) => Math.round(clamp(channel, 0, 1) * 255)

/**
 * Needs a whole number from 0 to 255; the padding keeps 5 as "05", so that every channel takes two
 * digits.
 */
export const toHexByte = (byte: number) => byte.toString(16).toUpperCase().padStart(2, '0')

export const rgbToHex = ({ r, g, b }: RgbColor) => `#${[r, g, b].map(toHexByte).join('')}`

/**
 * An opaque colour gets the short six-digit form. An alpha just below 1, such as 0.999, still
 * writes FF.
 */
export const rgbaToHex = (color: RgbaColor) =>
  color.a < 1 ? rgbToHex(color) + toHexByte(to8Bit(color.a)) : rgbToHex(color)

export const isValidHexColorWithAlpha = (text: string) =>
  HEX_COLOR_WITH_ALPHA_REGEX.test(text.trim())

/** The form in which colours of entities, tags and dividers are stored: "#RRGGBB" or "#RRGGBBAA". */
export function normalizeHexColor(text: string): string | null {
  if (!isValidHexColorWithAlpha(text)) return null
  const digits = text.trim().slice(1).toUpperCase()
  // Validation leaves only 3 or 4 digits below six, and each is doubled: "ABCD" becomes
  // "AABBCCDD".
  return `#${digits.length < 6 ? digits.replaceAll(/./g, '$&$&') : digits}`
}

export function hexToRgba(text: string): RgbaColor | null {
  const bytes = normalizeHexColor(text)
    ?.match(/[0-9A-F]{2}/g)
    ?.map(byte => Number.parseInt(byte, 16))
  if (!bytes) return null
  // Six digits yield three bytes, so the missing alpha byte counts as 255 and becomes 1.
  const [r, g, b, alpha = 255] = bytes
  return { r: r!, g: g!, b: b!, a: alpha / 255 }
}

/** Gives a hex colour another alpha. */
export function hexWithAlpha(text: string, alpha: number): string | null {
  const color = normalizeHexColor(text)
  // Keeps "#RRGGBB" and drops any earlier alpha. An alpha of 1 is written out as FF here.
  return color && color.slice(0, 7) + toHexByte(to8Bit(alpha))
}

export const hexAlpha = (text: string) => hexToRgba(text)?.a ?? 1
