import { translatableTexts } from '@content/english/texts'
import { isRecord } from '@shared/utils/is-record'
import { requireLocale, requireText } from './language-manifest'

export type LanguagePack = ReturnType<typeof validateCommunityLanguagePack>

let englishByKey: ReadonlyMap<string, unknown> | undefined

/** A pack may leave texts out, but not add keys or change placeholders. Throws at the first broken rule. */
export function validateCommunityLanguagePack(pack: unknown, expectedLocale: string) {
  if (!isRecord(pack)) throw new Error('Pack is not an object.')
  if (pack.schemaVersion !== 1) throw new Error('Unsupported language pack schema version.')
  const locale = requireLocale(pack.locale, 'Language pack locale is invalid.')
  if (locale !== expectedLocale) throw new Error('Language pack locale does not match request.')
  return {
    schemaVersion: 1,
    locale,
    name: requireText(pack.name, 'Language pack name is missing.'),
    nativeName: requireText(pack.nativeName, 'Language pack native name is missing.'),
    version: requireText(pack.version, 'Language pack version is missing.'),
    sourceRevision: requireText(pack.sourceRevision, 'Language pack source revision is missing.'),
    resources: validateResources(pack.resources),
  }
}

function validateResources(resources: unknown): Record<string, unknown> {
  if (!isRecord(resources)) throw new Error('Language pack resources are missing.')
  englishByKey ??= new Map(flatten(translatableTexts))
  for (const [key, text] of flatten(resources)) {
    // Polish has four forms for a text with a number where English has two
    const english = englishByKey.get(key) ?? englishByKey.get(key.replace(/_(few|many)$/, '_other'))
    if (!english) throw new Error(`Language pack contains unknown key: ${key}`)
    if (placeholdersOf(text) !== placeholdersOf(english))
      throw new Error(`Language pack interpolation mismatch at ${key}.`)
  }
  return resources
}

function flatten(group: Record<string, unknown>, prefix = ''): [key: string, value: unknown][] {
  return Object.entries(group).flatMap<[string, unknown]>(([name, value]) =>
    isRecord(value) ? flatten(value, `${prefix}${name}.`) : [[prefix + name, value]],
  )
}

/** The names in double braces, as one comparable text. */
function placeholdersOf(text: unknown): string {
  if (typeof text !== 'string') return ''
  // The look-ahead and the excluded brace keep the scan linear on a text of unclosed braces.
  const matches = text.matchAll(/\{\{\s*([^,\s{}]+)(?=[,\s}])[^{}\n]*\}\}/g)
  return [...new Set(Array.from(matches, match => match[1]))].sort().join()
}

/** Drops what is not a text, and groups that are then empty, so that English shows in their place. */
export function withTextsOnly(group: Record<string, unknown>): Record<string, unknown> {
  const kept = Object.entries(group).flatMap(([name, value]): [string, unknown][] => {
    if (typeof value === 'string') return [[name, value]]
    const texts = isRecord(value) ? withTextsOnly(value) : {}
    return Object.keys(texts).length > 0 ? [[name, texts]] : []
  })
  return Object.fromEntries(kept)
}
