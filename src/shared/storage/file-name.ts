/** What Windows, macOS or Linux refuse in a file name. Files travel between them by sync. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
const FORBIDDEN = /[/?<>\\:*|"\u0000-\u001f\u0080-\u009f]/g
const DEVICE_NAME = /^(con|prn|aux|nul|com\d|lpt\d)(\..*)?$/i

const MAX_LENGTH = 120

/** A name that every system can store: blanks become hyphens, and so does what is not allowed. */
export function toFileName(value: string | null | undefined, fallback: string, extension = '') {
  const name = (value ?? '')
    .trim()
    .replace(/\s+/g, '-')
    .replace(FORBIDDEN, '-')
    .replace(DEVICE_NAME, '-')
    .replace(/-{2,}/g, '-')
    .replace(/^[-.]+|[-.]+$/g, '')
  return ([...name].slice(0, MAX_LENGTH).join('') || fallback) + extension
}

/** The same with an extension, which the writer may have typed already. */
export function toFileNameWithExtension(
  value: string | null | undefined,
  fallback: string,
  extension: string,
): string {
  const name = (value ?? '').trim()
  const hasExtension = name.toLowerCase().endsWith(extension.toLowerCase())
  const stem = hasExtension ? name.slice(0, name.length - extension.length) : name
  return toFileName(stem, fallback, extension)
}
