// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
const forbiddenCharacters = /[<>:"/\\|?*\u0000-\u001f]+/g
const windowsDeviceName = /^(?:con|prn|aux|nul|com[1-9]|lpt[1-9])(?:\.|$)/i

/** The text as every system can carry it for a folder; empty when nothing of it is left. */
export function toFolderName(text: string): string {
  const name = text
    .replace(forbiddenCharacters, '-')
    .replace(/[. ]+$/, '')
    .trim()
  return windowsDeviceName.test(name) ? `_${name}` : name
}
