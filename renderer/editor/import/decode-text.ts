import { languageOf } from '@shared/languages/text-language'

/** What computers wrote before UTF-8, and in which languages. Nearly any text can be read as one of the last. */
const OLD_ENCODINGS = {
  shift_jis: 'ja',
  gb18030: 'zh',
  'windows-1252': 'en de fr es it pt nl nb da sv fi',
  'windows-1250': 'pl cs sk hu ro hr sr sl',
  'windows-1251': 'ru uk bg sr',
  'windows-1257': 'lt lv et',
  'windows-1254': 'tr',
  'windows-1255': 'he',
  'windows-1253': 'el',
  'windows-1256': 'ar fa ur',
}

const LINE_FEED = 10
const CARRIAGE_RETURN = 13

/** Old files may not be UTF-8; decoded as that, they would lose all accents and quotation marks. */
export function decodeText(bytes: Uint8Array): string {
  const [first, second] = bytes
  // in UTF-16, every second byte of English text is 0
  if ((first === 0xff && second === 0xfe) || second === 0)
    return new TextDecoder('utf-16le').decode(bytes)
  if ((first === 0xfe && second === 0xff) || first === 0)
    return new TextDecoder('utf-16be').decode(bytes)
  // only old Macs ended their lines with a carriage return alone
  const isOfOldMac = bytes.includes(CARRIAGE_RETURN) && !bytes.includes(LINE_FEED)
  return (
    decodeAs('utf-8', bytes) ??
    decodeDamagedUtf8(bytes) ??
    (isOfOldMac ? decodeAs('macintosh', bytes) : decodeByLanguage(bytes)) ??
    new TextDecoder('windows-1252').decode(bytes)
  )
}

/** A few bytes from an older file, or half a sign at the end, leave the rest what it is. */
function decodeDamagedUtf8(bytes: Uint8Array): string | undefined {
  const text = new TextDecoder().decode(bytes)
  const signs = text.match(/\P{ASCII}/gu) ?? []
  const unreadable = signs.filter(sign => sign === '\ufffd')
  return unreadable.length <= signs.length / 10 ? text : undefined
}

/** The first text that is written in a language of its encoding. */
function decodeByLanguage(bytes: Uint8Array): string | undefined {
  for (const [encoding, languages] of Object.entries(OLD_ENCODINGS)) {
    const text = decodeAs(encoding, bytes)
    const language = text && languageOf(text, '')
    if (language && languages.split(' ').includes(language)) return text
  }
  return undefined
}

function decodeAs(encoding: string, bytes: Uint8Array): string | undefined {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(bytes)
  } catch {
    return undefined
  }
}
