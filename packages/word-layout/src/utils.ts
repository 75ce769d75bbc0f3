/** Lengths closer than this are equal. Word counts in twentieths of a point. */
export const TOLERANCE = 0.01

export const sum = (values: readonly number[]) => values.reduce((total, each) => total + each, 0)

/** 0 for no values. */
export const largest = (values: readonly number[]) =>
  values.reduce((most, each) => Math.max(most, each), 0)

/** Drops `undefined` fields, so that spreading the record overrides only what it sets. */
export function defined<Fields extends object>(fields: Fields): Fields {
  const kept: Partial<Fields> = {}
  for (const key in fields) if (fields[key] !== undefined) kept[key] = fields[key]
  return kept as Fields
}

export const isReason = (value: unknown): value is string => typeof value === 'string'

/** The least height between the bounds that `fits`, to a quarter of a point. `upper` must fit. */
export function bisect(lower: number, upper: number, fits: (height: number) => boolean): number {
  let [low, high] = [lower, upper]
  while (high - low > 0.25) {
    const middle = (low + high) / 2
    if (fits(middle)) high = middle
    else low = middle
  }
  return high
}

export function remember<Key, Value>(
  cache: { get(key: Key): Value | undefined; set(key: Key, value: Value): unknown },
  key: Key,
  make: () => Value,
): Value {
  const known = cache.get(key)
  if (known !== undefined) return known
  const value = make()
  cache.set(key, value)
  return value
}
