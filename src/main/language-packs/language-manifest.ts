import { normalizeLocaleCode } from '@content/locales'
import { isRecord } from '@shared/utils/is-record'

export type ManifestEntry = ReturnType<typeof validateEntry>

/** Returns the trimmed text; throws `message` for anything else, and for blank text. */
export function requireText(value: unknown, message: string): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text) throw new Error(message)
  return text
}

export function requireLocale(value: unknown, message: string): string {
  return requireText(typeof value === 'string' && normalizeLocaleCode(value), message)
}

/** The languages that the manifest offers. Throws at the first broken rule. */
export function validateLanguageManifest(manifest: unknown): ManifestEntry[] {
  if (!isRecord(manifest)) throw new Error('Manifest is not an object.')
  if (manifest.schemaVersion !== 1) throw new Error('Unsupported manifest schema version.')
  requireText(manifest.generatedAt, 'Manifest generatedAt is missing.')
  if (!Array.isArray(manifest.languages)) throw new Error('Manifest languages are missing.')
  const seen = new Set<string>()
  return manifest.languages.map(entry => validateEntry(entry, seen))
}

function validateEntry(entry: unknown, seen: Set<string>) {
  if (!isRecord(entry)) throw new Error('Manifest language entry is invalid.')
  const locale = requireLocale(entry.locale, 'Manifest locale is invalid.')
  if (seen.has(locale)) throw new Error(`Manifest duplicates locale: ${locale}`)
  seen.add(locale)
  const missing = (field: string) => `Manifest ${field} is missing for ${locale}.`
  const invalid = (field: string) => new Error(`Manifest ${field} is invalid for ${locale}.`)
  const { completionPercent, sha256, sizeBytes } = entry

  const name = requireText(entry.name, missing('name'))
  const nativeName = requireText(entry.nativeName, missing('native name'))
  const version = requireText(entry.version, missing('version'))
  if (typeof completionPercent !== 'number' || completionPercent < 0 || completionPercent > 100)
    throw invalid('completion percent')
  const downloadUrl = requireText(entry.downloadUrl, missing('download URL'))
  if (typeof sha256 !== 'string' || !/^[0-9a-f]{64}$/.test(sha256)) throw invalid('checksum')
  if (!Number.isSafeInteger(sizeBytes) || Number(sizeBytes) <= 0) throw invalid('size')
  return { locale, name, nativeName, version, completionPercent, downloadUrl, sha256 }
}
