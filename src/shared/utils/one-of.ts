/** The value when the list holds it; narrows stored or untrusted text to a vocabulary. */
export const oneOf = <const Value>(values: readonly Value[], value: unknown): Value | undefined =>
  values.find(each => each === value)
