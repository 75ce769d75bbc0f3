import { clamp } from '../utils/clamp'

type Stored = string | number | null

/** One preference: its default, and how it is converted to and from its column. */
export type Field<Value = unknown> = {
  readonly initial: Value
  /** Only where the column is not the preference's name in snake case. */
  readonly column?: string
  /** Gets whatever a page sends. Returning `undefined` leaves the column as it is. */
  readonly write: (value: unknown) => Stored | undefined
  // biome-ignore lint/suspicious/noExplicitAny: each field reads the type of its own column
  readonly read: (stored: any) => Value
}

export type Fields = Readonly<Record<string, Field>>

export type FieldValues<Set extends Fields> = { readonly [Name in keyof Set]: Set[Name]['initial'] }

export const columnOf = (name: string, { column }: Field) =>
  column ?? name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)

const mapFields = <Set extends Fields>(
  fields: Set,
  pick: (name: string, field: Field) => unknown,
) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, field]) => [name, pick(name, field)]),
  ) as FieldValues<Set>

export const defaultsOf = <Set extends Fields>(fields: Set) =>
  mapFields(fields, (_, field) => field.initial)

export const fromColumns = <Set extends Fields>(
  fields: Set,
  row: Readonly<Record<string, unknown>>,
) => mapFields(fields, (name, field) => field.read(row[columnOf(name, field)]))

/** The columns of the preferences that a page's change names. All else in the change is left out. */
export function toColumns(fields: Fields, change: object): Record<string, Stored> {
  const columns: Record<string, Stored> = {}
  for (const [name, value] of Object.entries(change)) {
    const field = Object.hasOwn(fields, name) ? fields[name] : undefined
    const stored = value === undefined ? undefined : field?.write(value)
    if (field && stored !== undefined) columns[columnOf(name, field)] = stored
  }
  return columns
}

export const flag = (initial: boolean): Field<boolean> => ({
  initial,
  write: value => (value ? 1 : 0),
  read: stored => stored === 1,
})

/** One of a few words. The first is the default, and stands for every unknown value. */
export function choice<const Word extends string>(
  initial: Word,
  ...others: readonly Word[]
): Field<Word> {
  const normalize = (value: unknown) => others.find(word => word === value) ?? initial
  return { initial, write: normalize, read: normalize }
}

/** A number clamped to its range; what is no number gives the default. */
export function number(initial: number, { min, max }: { min: number; max: number }): Field<number> {
  const normalize = (value: unknown) => {
    const converted = typeof value === 'object' && value !== null ? Number.NaN : Number(value)
    return Number.isFinite(converted) ? clamp(converted, min, max) : initial
  }
  return { initial, write: normalize, read: normalize }
}
