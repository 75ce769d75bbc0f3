import type { XmlElement } from '@word-layout/package/xml'
import { codePoint } from 'dingbat-to-unicode'

/** Fonts whose letters are drawn as signs. */
const SIGN_FONT = /^(?:Symbol|Webdings|Wingdings(?: [23])?)$/
const PRIVATE_CHARACTERS = /[\uF020-\uF0FF]/g

/** Some programs add 0xF000 to a sign's code in the font. */
const signOf = (font: string, code: number) => codePoint(font, code % 256)?.string ?? ''

export function readSign({ attributes }: XmlElement): string {
  const font = attributes['w:font'] ?? ''
  const code = Number.parseInt(attributes['w:char'] ?? '', 16)
  if (SIGN_FONT.test(font)) return signOf(font, code)
  return code >= 0x20 ? String.fromCodePoint(code) : ''
}

/** Text in such a font, which some programs write with private-use characters. */
export const replaceSigns = (text: string, font = '') =>
  SIGN_FONT.test(font)
    ? text.replace(PRIVATE_CHARACTERS, sign => signOf(font, sign.charCodeAt(0)))
    : text
