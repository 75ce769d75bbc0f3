export const ATTRIBUTE_TYPES = ['text', 'number', 'date'] as const

export type AttributeType = (typeof ATTRIBUTE_TYPES)[number]

/** What a new concept has in place of the values that others of its type have. */
export const PREFILLED_VALUE = ' - '

/** The refusals that a page answers by asking the writer, and then repeating the request with a flag. */
export const SOURCE_REMOVAL_NEEDS_CONFIRMATION =
  'relative date source removal requires confirmation'
export const TYPE_REPLACEMENT_NEEDS_CONFIRMATION =
  'attribute type replacement requires confirmation'

/** Digits with an optional sign and point: no exponent, no unit. */
export function isFiniteDecimal(text: string): boolean {
  return /^[+-]?(\d+(\.\d*)?|\.\d+)$/.test(text) && Number.isFinite(Number(text))
}

/** Whether the writer has put anything into a group: a new concept begins with the names alone. */
export const hasEnteredValues = (
  group: readonly { readonly attribute_type: AttributeType; readonly value: string }[],
): boolean =>
  group.some(
    ({ attribute_type, value }) =>
      attribute_type === 'date' || (value.trim() !== '' && value !== PREFILLED_VALUE),
  )

/** Whether a group can change its type without losing its values. */
export function canKeepValues(
  group: readonly { readonly attribute_type: AttributeType; readonly value: string }[],
  type: AttributeType,
): boolean {
  return (
    !hasEnteredValues(group) ||
    (type !== 'date' &&
      group.every(
        ({ attribute_type, value }) =>
          attribute_type !== 'date' && (value === '' || isFiniteDecimal(value)),
      ))
  )
}
