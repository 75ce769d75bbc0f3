import type { QueryClient, QueryFilters, QueryKey } from '@tanstack/react-query'
import type { Id } from '../keys-under'

/** A key stands for every query that begins with it; a filter can be narrower. */
export type Stale = QueryKey | QueryFilters

/** For each change, by its name: the queries that it makes stale. */
export type ChangeRows = Readonly<
  Record<string, (change: never, client: QueryClient) => readonly Stale[]>
>

export type InProject = { readonly projectId: Id }
export type OfEntity = InProject & { readonly id: number }

/** This query alone, without those whose keys begin with its key. */
export const exactly = (queryKey: QueryKey): Stale => ({ queryKey, exact: true })

export const EVERYTHING: readonly Stale[] = [{}]

export const when = (condition: boolean | undefined, stale: readonly Stale[]) =>
  condition ? stale : []

/** Whether an update sets one of these fields. */
export const touches = (update: object, ...fields: readonly string[]) =>
  fields.some(field => field in update)
