/** Limits a number to a range. If the bounds cross, `max` wins. */
export const clamp = (value: number, min: number, max: number) =>
  Math.min(Math.max(value, min), max)
