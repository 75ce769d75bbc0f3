import { clamp } from '@shared/utils/clamp'

/**
 * How one preference travels between a page's record and its column. `write` gets whatever a page
 * sends; `undefined` from it leaves the column as it was.
 */
type Field = {
  readonly column: string
  readonly write: (value: unknown) => string | number | null | undefined
  // biome-ignore lint/suspicious/noExplicitAny: each field reads the type of its own column
  readonly read: (stored: any) => unknown
}

export type Fields = Readonly<Record<string, Field>>

export type FieldValues<Set extends Fields> = {
  readonly [Name in keyof Set]: ReturnType<Set[Name]['read']>
}

/** The columns of the preferences that a page's change names. All else in the change is left out. */
export function toColumns(fields: Fields, change: object): Record<string, string | number | null> {
  const columns: Record<string, string | number | null> = {}
  for (const [name, value] of Object.entries(change)) {
    const field = Object.hasOwn(fields, name) ? fields[name] : undefined
    const stored = value === undefined ? undefined : field?.write(value)
    if (field && stored !== undefined) columns[field.column] = stored
  }
  return columns
}

export function fromColumns<Set extends Fields>(
  fields: Set,
  row: Readonly<Record<string, unknown>>,
): FieldValues<Set> {
  const values = Object.entries(fields).map(([name, { column, read }]) => [name, read(row[column])])
  return Object.fromEntries(values) as FieldValues<Set>
}

export const flag = (column: string) => ({
  column,
  write: (value: unknown) => (value ? 1 : 0),
  read: (stored: number) => stored === 1,
})

/** One of a few words; the last stands for every other value. */
export const choice = <const Words extends readonly [string, ...string[]]>(
  column: string,
  ...words: Words
) => {
  const normalize = (value: unknown): Words[number] =>
    words.find(word => word === value) ?? words.at(-1)!
  return { column, write: normalize, read: normalize }
}

/** A number held within its range; what is no number gives the default. */
export const number = (column: string, least: number, most: number, initial: number) => {
  const normalize = (value: unknown): number => {
    const converted = typeof value === 'object' && value !== null ? Number.NaN : Number(value)
    return Number.isFinite(converted) ? clamp(converted, least, most) : initial
  }
  return { column, write: normalize, read: normalize }
}
