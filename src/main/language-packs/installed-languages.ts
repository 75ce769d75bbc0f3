import { readdir, readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { normalizeLocaleCode } from '@content/locales'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { type LanguagePack, validateCommunityLanguagePack, withTextsOnly } from './language-pack'

export type InstalledLanguage = LanguagePack & { readonly installedAt: string }

let folder: string | null = null

export function initializeLanguagePacksRuntime(userDataFolder: string): void {
  folder = join(userDataFolder, 'community-languages')
}

function packsFolder(): string {
  if (!folder) throw new Error('Language packs runtime has not been initialized')
  return folder
}

const packFile = (locale: string) => join(packsFolder(), locale, 'language.json')

/** The name of a locale's folder. Null for an unsafe name, and for English, which is built in. */
export function toPackLocale(value: string): string | null {
  const locale = normalizeLocaleCode(value)
  return locale === 'en' ? null : locale
}

export const byNativeName = (one: { nativeName: string }, other: { nativeName: string }) =>
  one.nativeName.localeCompare(other.nativeName)

/** Null also for a pack that no longer fits the English texts of this version. */
export async function readInstalledLanguage(value: string): Promise<InstalledLanguage | null> {
  const locale = toPackLocale(value)
  if (!locale) return null
  try {
    const stored = JSON.parse(await readFile(packFile(locale), 'utf8'))
    const pack = validateCommunityLanguagePack(stored, locale)
    const hasDate = typeof stored.installedAt === 'string' && stored.installedAt.trim()
    return { ...pack, installedAt: hasDate ? stored.installedAt : new Date(0).toISOString() }
  } catch {
    return null
  }
}

export async function listInstalledCommunityLanguages(): Promise<InstalledLanguage[]> {
  const names = await readdir(packsFolder()).catch(() => [])
  const packs = await Promise.all(names.map(readInstalledLanguage))
  return packs.filter(pack => pack !== null).sort(byNativeName)
}

export async function getInstalledCommunityLanguageResources(value: string) {
  const pack = await readInstalledLanguage(value)
  if (!pack) return null
  const { locale, name, nativeName, version } = pack
  return { locale, name, nativeName, version, resources: withTextsOnly(pack.resources) }
}

export async function storeLanguage(pack: LanguagePack): Promise<InstalledLanguage> {
  const installed = { ...pack, installedAt: new Date().toISOString() }
  await writeFileAtomic(packFile(pack.locale), `${JSON.stringify(installed, null, 2)}\n`)
  return installed
}

export async function removeCommunityLanguage(value: string): Promise<boolean> {
  const locale = toPackLocale(value)
  if (!locale) return false
  return rm(join(packsFolder(), locale), { recursive: true }).then(
    () => true,
    () => false,
  )
}
