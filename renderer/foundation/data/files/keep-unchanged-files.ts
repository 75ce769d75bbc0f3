import { replaceEqualDeep } from '@tanstack/react-query'

type Row = Readonly<Record<string, unknown>>
type Files = { readonly segments: readonly Row[] }

const isFiles = (value: unknown): value is Files =>
  typeof value === 'object' && value !== null && 'segments' in value

/**
 * Keeps what a new reading of a project's files has in common with the last. The cache's own way copies
 * every segment that has a date, and from then on looks through all of them after each save.
 */
export function keepUnchangedFiles(previous: unknown, next: unknown): unknown {
  if (!isFiles(previous) || !isFiles(next)) return replaceEqualDeep(previous, next)
  const kept: Row = Object.fromEntries(
    Object.entries(next).map(([name, rows]) => [name, keepRows((previous as Row)[name], rows)]),
  )
  return isEqual(previous, kept) ? previous : kept
}

function keepRows(previous: unknown, next: readonly Row[]) {
  if (previous === next || !Array.isArray(previous)) return next
  const rows = next.map((row, at) => (isEqual(previous[at], row) ? previous[at] : row))
  const isSame = rows.length === previous.length && rows.every((row, at) => row === previous[at])
  return isSame ? previous : rows
}

function isEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) return false
  if (a instanceof Date || b instanceof Date) return Number(a) === Number(b)
  const names = Object.keys(a)
  return (
    names.length === Object.keys(b).length &&
    names.every(name => isEqual((a as Row)[name], (b as Row)[name]))
  )
}
