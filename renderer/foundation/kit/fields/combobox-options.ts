import type { CSSProperties, ReactNode } from 'react'

export type OptionValue = string | number

export interface ComboboxOption {
  value: OptionValue
  label: string
  /** An icon's name, or a rendered icon. */
  icon?: ReactNode
  color?: string
  /** Absent: as `color`. Null: no colour of its own. */
  iconColor?: string | null
  /** The icon's colour in the field, whose background differs from that of the list. */
  fieldIconColor?: string
  textStyle?: CSSProperties
  /** The text's style in the field, if it differs from that in the list. */
  fieldTextStyle?: CSSProperties
}

/** Removes duplicates by `value`: first position, last label and icon. */
export const uniqueOptions = (options: readonly ComboboxOption[]) => [
  ...new Map(options.map(option => [option.value, option])).values(),
]

export const matchingOptions = (options: readonly ComboboxOption[], query: string) =>
  options.filter(({ label }) => label.toLocaleLowerCase().includes(query.toLocaleLowerCase()))

/** The name of a new entry made from what is typed; empty when there is one of that name. */
export function creatableName(options: readonly ComboboxOption[], query: string) {
  const name = query.trim()
  const isTaken = options.some(
    ({ label }) => label.toLocaleLowerCase() === name.toLocaleLowerCase(),
  )
  return isTaken ? '' : name
}

/** The values after a change. An exclusive value replaces all others, and any other replaces it. */
export function chosenValues(
  before: readonly OptionValue[],
  reported: readonly OptionValue[],
  exclusive: readonly OptionValue[],
) {
  const values = [...new Set(reported)]
  const added = values.find(value => !before.includes(value))
  if (added !== undefined && exclusive.includes(added)) return [added]
  return values.filter(value => !exclusive.includes(value))
}
