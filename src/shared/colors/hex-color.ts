/** "#RRGGBB" or "#RRGGBBAA" in upper case, also from the short forms; null for anything else. */
export function normalizeHexColor(text: string): string | null {
  const digits = /^#([\da-f]+)$/i.exec(text.trim())?.[1]
  if (!digits || ![3, 4, 6, 8].includes(digits.length)) return null
  const long = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits
  return `#${long.toUpperCase()}`
}

/** A concept has its own colour, else that of its type. */
export function resolveConceptColor(
  conceptColor: string | null | undefined,
  typeColor: string | null | undefined,
): string | null {
  return normalizeHexColor(conceptColor ?? '') ?? normalizeHexColor(typeColor ?? '')
}
