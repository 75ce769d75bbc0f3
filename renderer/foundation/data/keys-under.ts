import type { QueryKey } from '@tanstack/react-query'

/** `null` while there is nothing to ask for; the query is disabled then. */
export type Id = number | null

/** Every prefix of a tuple. */
export type Leading<Parts extends readonly unknown[]> = Parts extends readonly [
  ...infer Head,
  unknown,
]
  ? Parts | Leading<Head>
  : []

/**
 * Builds the query keys of one kind of data. Leave trailing parts out to get a prefix, which matches
 * every key that begins with it: `documentKeys.segment()` matches all segments.
 */
export function keysUnder<Parts extends readonly unknown[] = []>(...root: readonly string[]) {
  return (...parts: Leading<Parts>): QueryKey => [...root, ...parts]
}
