/** The goal in a number field: null for none, undefined for what cannot be one. */
export function readWordGoal(field: HTMLInputElement): number | null | undefined {
  if (!field.validity.valid) return undefined
  if (field.value.trim() === '') return null
  const goal = Number(field.value)
  return Number.isSafeInteger(goal) && goal >= 0 ? goal : undefined
}
