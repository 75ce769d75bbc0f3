import { isDeviceName } from '@shared/storage/file-name'

// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
const forbiddenCharacters = /[<>:"/\\|?*\u0000-\u001f]+/g

/** The text as every system can carry it for a folder; empty when nothing of it is left. */
export function toFolderName(text: string): string {
  const name = text
    .replace(forbiddenCharacters, '-')
    .replace(/[. ]+$/, '')
    .trim()
  return isDeviceName(name) ? `_${name}` : name
}
