/*
 * Fetches the manifest of published languages and single packs, checks them, and combines what is
 * published with what is installed. Listing and installing both start from a freshly fetched
 * manifest, and both turn a failed download or check into a result with ok false. An install goes
 * from the manifest entry through the URL check, the limited download, the checksum and the
 * validation, and stores the pack only after all of these.
 */
import { fileHostUrl } from '@main/services/hosts'
import { onlineActivity } from '@main/services/online-activity'
import { readLimited } from '@main/services/read-limited'
import { hashString } from '@main/utils/hash'
import { messageOf } from '@shared/utils/message-of'
import { parseJson } from '@shared/utils/parse-json'
import {
  byNativeName,
  type InstalledLanguage,
  listInstalledCommunityLanguages,
  readInstalledLanguage,
  storeLanguage,
  toPackLocale,
} from './installed-languages'
import { type ManifestEntry, validateLanguageManifest } from './language-manifest'
import { type LanguagePack, validateCommunityLanguagePack } from './language-pack'

const REQUEST_TIMEOUT_MS = 15_000
const MAX_MANIFEST_BYTES = 1_000_000
const MAX_LANGUAGE_PACK_BYTES = 2_000_000

const translationsUrl = (path: string) => fileHostUrl(`/Larkspine/translations/main/${path}`)

/** Without the manifest, the installed languages are still listed. */
export async function listAvailableCommunityLanguages() {
  // Read before the try, because the failure result needs it as well. An error here rejects
  // instead of becoming ok: false.
  const installed = await listInstalledCommunityLanguages()
  try {
    return { ok: true, languages: merge(await fetchManifest(), installed), error: null }
  } catch (error) {
    const message = messageOf(error) || 'Could not fetch languages.'
    return { ok: false, languages: merge([], installed), error: message }
  }
}

/** A failure leaves the installed version in place, and returns it. */
export async function installCommunityLanguage(value: string) {
  const locale = toPackLocale(value)
  if (!locale) return { ok: false, language: null, error: 'Unsupported language.' }
  try {
    return { ok: true, language: await storeLanguage(await fetchPack(locale)), error: null }
  } catch (error) {
    const message = messageOf(error) || 'Could not install language.'
    return { ok: false, language: await readInstalledLanguage(locale), error: message }
  }
}

async function fetchManifest(): Promise<ManifestEntry[]> {
  const url = translationsUrl('manifest.json')
  const bytes = await download(url, MAX_MANIFEST_BYTES, 'Language manifest is too large.')
  return validateLanguageManifest(parseJson(bytes.toString('utf8')))
}

async function fetchPack(locale: string): Promise<LanguagePack> {
  const entry = (await fetchManifest()).find(language => language.locale === locale)
  if (!entry) throw new Error('Language is not available.')
  const url = entry.downloadUrl
  if (!isAllowedDownloadUrl(url)) throw new Error('Language pack download URL is not allowed.')
  const bytes = await download(url, MAX_LANGUAGE_PACK_BYTES, 'Language pack is too large.')
  // The hash is taken over the bytes as they arrived, before they are decoded or parsed.
  if (hashString(bytes) !== entry.sha256) throw new Error('Language pack checksum did not match.')
  return validateCommunityLanguagePack(parseJson(bytes.toString('utf8')), locale)
}

/**
 * Compares the parsed address, in which '..' is already resolved: packs/../de.json becomes de.json
 * beside the folder and is refused. The slash that ends 'packs/' keeps out a sibling such as
 * packs-old. A query is not part of the comparison.
 */
function isAllowedDownloadUrl(value: string): boolean {
  if (!URL.canParse(value)) return false
  const { origin, pathname } = new URL(value)
  return (origin + pathname).startsWith(translationsUrl('packs/')) && pathname.endsWith('.json')
}

const download = (url: string, maxBytes: number, tooLarge: string) =>
  onlineActivity.track('language', async () => {
    // The signal also covers reading the body, so the 15 seconds are for the whole download, not
    // just the first answer.
    const response = await fetch(url, { signal: AbortSignal.timeout(REQUEST_TIMEOUT_MS) })
    // fetch resolves on statuses such as 404, whose body would otherwise be read as a manifest or
    // pack.
    if (!response.ok) throw new Error(`HTTP ${response.status}`)
    return readLimited(response, maxBytes, tooLarge)
  })

/**
 * With de 2 published and de 1 and fr 1 installed, de is listed as version 2 with installedVersion
 * 1, and fr is added from disk without a download URL. As fr is compared with its own version, it
 * shows as installed, never as an update.
 */
function merge(published: readonly ManifestEntry[], installed: readonly InstalledLanguage[]) {
  const versions = new Map(installed.map(pack => [pack.locale, pack.version]))
  const unpublished = installed
    .filter(pack => !published.some(entry => entry.locale === pack.locale))
    .map(pack => ({ ...pack, completionPercent: null, downloadUrl: null }))
  return [...published, ...unpublished]
    .map(language => toLanguageItem(language, versions.get(language.locale) ?? null))
    .sort(byNativeName)
}

function toLanguageItem(
  language: Pick<ManifestEntry, 'locale' | 'name' | 'nativeName' | 'version'> & {
    completionPercent: number | null
    downloadUrl: string | null
  },
  installedVersion: string | null,
) {
  const { locale, name, nativeName, version, completionPercent, downloadUrl } = language
  const installed = installedVersion !== null
  // Only a difference counts, not which version is higher, so a release that was taken back to an
  // older number is offered too.
  const updateAvailable = installed && installedVersion !== version
  const installedStatus = updateAvailable ? 'update-available' : 'installed'
  return {
    locale,
    name,
    nativeName,
    version,
    completionPercent,
    downloadUrl,
    installedVersion,
    installed,
    updateAvailable,
    status: installed ? installedStatus : 'available',
  } as const
}
