/**
 * Converts pixels and millimetres to whole Word units: 16 px gives 240 twips.
 */
export const TWIPS_PER_PIXEL = 15

export const pixelsToTwips = (px: number) => Math.round(px * TWIPS_PER_PIXEL)

export const millimetresToTwips = (millimetres: number) => Math.round((millimetres / 25.4) * 1440)

export const toHalfPoints = (px: number) => Math.round(px * 1.5)
