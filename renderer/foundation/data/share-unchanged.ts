type Parts = { readonly [key: string]: unknown }

const isPlainObject = (value: unknown): value is Parts =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

const haveSameForm = (before: unknown, now: unknown) =>
  Array.isArray(before) ? Array.isArray(now) : isPlainObject(before) && isPlainObject(now)

/**
 * Returns `now` with every unchanged part replaced by the same object from `before`, so that a refetch only rerenders
 * what has changed. TanStack Query's own `replaceEqualDeep` treats equal dates as different, and every record has
 * dates.
 * @workaround @tanstack/react-query 5.108.9
 */
export function shareUnchanged<Data>(before: unknown, now: Data): Data {
  if (Object.is(before, now)) return now
  if (before instanceof Date && now instanceof Date) {
    return before.getTime() === now.getTime() ? (before as typeof now) : now
  }
  if (!haveSameForm(before, now)) return now
  const [old, fresh] = [before as Parts, now as Parts]
  const keys = Object.keys(fresh)
  const shared: Record<string, unknown> = {}
  let isSame = keys.length === Object.keys(old).length
  for (const key of keys) {
    shared[key] = shareUnchanged(old[key], fresh[key])
    isSame &&= shared[key] === old[key] && Object.hasOwn(old, key)
  }
  if (isSame) return before as Data
  return (Array.isArray(now) ? keys.map(key => shared[key]) : shared) as Data
}
