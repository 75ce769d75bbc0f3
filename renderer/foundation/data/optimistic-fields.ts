import type { QueryClient } from '@tanstack/react-query'

type Fields = Readonly<Record<string, unknown>>

export type OptimisticFields = {
  readonly queryKey: readonly unknown[]
  readonly previous: Fields
  readonly shown: Fields
}

/** Optimistically updates fields of a cached record. Does nothing if there is none. */
export async function showFields(
  client: QueryClient,
  queryKey: readonly unknown[],
  shown: Fields,
): Promise<OptimisticFields | undefined> {
  await client.cancelQueries({ queryKey, exact: true })
  const record = client.getQueryData<Fields>(queryKey)
  if (!record) return undefined
  const previous = Object.fromEntries(Object.keys(shown).map(name => [name, record[name]]))
  client.setQueryData(queryKey, { ...record, ...shown })
  return { queryKey, previous, shown }
}

/** Reverts only fields that still have the optimistic value: the record may have newer ones by now. */
export function takeFieldsBack(client: QueryClient, change: OptimisticFields | undefined) {
  if (!change) return
  const { queryKey, previous, shown } = change
  client.setQueryData<Fields>(queryKey, record => {
    if (!record) return record
    const untouched = Object.keys(shown).filter(name => record[name] === shown[name])
    return { ...record, ...Object.fromEntries(untouched.map(name => [name, previous[name]])) }
  })
}

/** The fields of a record that a view knows by these names; those that the record lacks are left out. */
export const pickFields = (record: object, names: readonly string[]) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)))
