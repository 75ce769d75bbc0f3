import { numberWithin } from '../utils/number-within'
import { oneOf } from '../utils/one-of'

/** Turns whatever a page sends for the picture behind a text into something that the editor can show. */
export const backgroundImageRules = {
  id: (value: unknown) => {
    const id = typeof value === 'string' ? Number(value) : value
    return typeof id === 'number' && Number.isSafeInteger(id) && id > 0 ? id : null
  },
  opacity: (value: unknown) => numberWithin(value, 0, 1),
  size: (value: unknown) => oneOf(['contain', 'auto'] as const, value) ?? 'cover',
  position: (value: unknown) => numberWithin(value, 0, 100) ?? 50,
  blur: (value: unknown) => numberWithin(value, 0, 24) ?? 0,
  zoom: (value: unknown) => numberWithin(value, 0.5, 3) ?? 1,
}
