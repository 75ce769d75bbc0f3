type CamelCase<Name> = Name extends `${infer Head}_${infer Tail}`
  ? `${Head}${Capitalize<CamelCase<Tail>>}`
  : Name & string

type FlagColumn =
  | `is_${string}`
  | `show_${string}`
  | `eras_${string}`
  | 'weekdays_reset_each_month'
  | 'year_zero_exists'
  | 'negative_years_allowed'
  | 'use_leading_zeros'

type OwnColumn<Row> = Exclude<keyof Row, 'id' | 'uuid' | 'project_id' | 'created_at' | 'updated_at'>

/** A row's columns as requests name them: in camel case, flags as booleans, all optional. */
export type Fields<Row> = {
  readonly [Column in OwnColumn<Row> as CamelCase<Column>]?: Column extends FlagColumn
    ? boolean
    : Row[Column]
}

export type NewRow<Row> = Fields<Row> & { readonly projectId: number; readonly name: string }
export type RowChanges<Row> = Fields<Row> & { readonly id: number }

/** The columns of the fields that are present. The route's schema decides which fields get here. */
export const toColumns = (fields: object): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(fields)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [
        name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`),
        typeof value === 'boolean' ? Number(value) : value,
      ]),
  )
