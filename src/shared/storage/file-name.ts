/** What Windows, macOS or Linux refuse in a file name. Files travel between them by sync. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
const FORBIDDEN = /[/?<>\\:*|"\u0000-\u001f\u0080-\u009f]/g
const DEVICE_NAME = /^(con|prn|aux|nul|com\d|lpt\d)(\..*)?$/i

/** Windows keeps these names for devices, whatever their ending. */
export const isDeviceName = (name: string) => DEVICE_NAME.test(name)

const MAX_STEM_LENGTH = 120
export const MAX_FILE_NAME_BYTES = 255

/** The longest start of the text that takes at most so many bytes in UTF-8; no character is split. */
export function cutToBytes(text: string, maxBytes: number): string {
  const encoder = new TextEncoder()
  let bytes = 0
  let kept = ''
  for (const character of text) {
    bytes += encoder.encode(character).length
    if (bytes > maxBytes) break
    kept += character
  }
  return kept
}

/** A name that every system can store: spaces become hyphens, and so does what is not allowed. */
export function toFileName(value: string | null | undefined, fallback: string, extension = '') {
  // cut first: the patterns below take quadratic time on a long run of dots
  const fitting = cutToBytes((value ?? '').trim(), MAX_FILE_NAME_BYTES - extension.length)
  const name = [...fitting]
    .slice(0, MAX_STEM_LENGTH)
    .join('')
    .replace(/\s+/g, '-')
    .replace(FORBIDDEN, '-')
    .replace(/-{2,}/g, '-')
    .replace(/^[-.]+|[-.]+$/g, '')
    .replace(DEVICE_NAME, '')
  return (name || fallback) + extension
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
