/*
 * Runs installing, listing and removing of community language packs against a stubbed fetch.
 * Before each test the runtime is pointed at a workspace and one German pack is installed, so
 * there is an installed version to compare with. A test then swaps the stub for another release or
 * an empty host, acts, and reads back what is stored.
 */
import { FILE_HOST } from '@content/product'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { fetchFrom, germanPack } from '@main/services/testing/published-files'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  getInstalledCommunityLanguageResources,
  initializeLanguagePacksRuntime,
  removeCommunityLanguage,
} from './installed-languages'
import { dialogTexts, setInterfaceLanguage } from './interface-texts'
import { installCommunityLanguage, listAvailableCommunityLanguages } from './published-languages'

const texts = { common: { save: 'Speichern' } }
/**
 * Replaces the global fetch, so a second call within a test acts as a new release on the host. The
 * entry overrides fields of the manifest entry, such as its version.
 */
const publish = (resources: object, entry?: object) =>
  vi.stubGlobal('fetch', fetchFrom(germanPack(FILE_HOST, resources, entry)))
const installedTexts = async () => (await getInstalledCommunityLanguageResources('de'))?.resources

describe('language packs', () => {
  const workspace = workspacePerTest()
  beforeEach(async () => {
    initializeLanguagePacksRuntime(workspace.projectPath)
    publish(texts)
    // Installed as 'DE' but read back as 'de', so the tests rely on the locale being normalised.
    await installCommunityLanguage('DE')
  })
  afterEach(() => vi.unstubAllGlobals())

  const notAllowed = 'Language pack download URL is not allowed.'
  // A row holds the pack's texts, overrides for its manifest entry, and the expected error. The
  // long strings reach the byte limits by themselves, and the JSON around them goes over. In the
  // last row the URL parser resolves packs/../de.json to main/de.json, which lies outside the
  // packs folder.
  it.each([
    [{ common: { saev: 'x' } }, {}, 'Language pack contains unknown key: common.saev'],
    [
      { searchPage: { loadSyncChanges: 'Von {{name}}' } },
      {},
      'Language pack interpolation mismatch at searchPage.loadSyncChanges.',
    ],
    [{ common: { save: 'x'.repeat(2_000_000) } }, {}, 'Language pack is too large.'],
    [{}, { note: 'x'.repeat(1_000_000) }, 'Language manifest is too large.'],
    [{}, { sha256: '0'.repeat(64) }, 'Language pack checksum did not match.'],
    [{}, { completionPercent: 101 }, 'Manifest completion percent is invalid for de.'],
    [{}, { locale: '../de' }, 'Manifest locale is invalid.'],
    [
      {},
      { downloadUrl: 'https://example.com/Larkspine/translations/main/packs/de.json' },
      notAllowed,
    ],
    [{}, { downloadUrl: `${FILE_HOST}Larkspine/translations/main/packs/../de.json` }, notAllowed],
  ])(
    'keeps the installed version when a download is refused (%#)',
    async (resources, entry, error) => {
      publish(resources, entry)
      expect(await installCommunityLanguage('de')).toMatchObject({
        ok: false,
        error,
        language: { version: '1' },
      })
      expect(await installedTexts()).toEqual(texts)
    },
  )

  it('accepts repeated placeholders, and leaves out values that are no text', async () => {
    // Spacing, a format after the comma and repetition don't make a placeholder a different one.
    const searchPage = { loadSyncChanges: '{{ device }}: von {{device, uppercase}}' }
    // a form that English doesn't have
    const music = { tracksAdded_few: '{{count}}' }
    // Nothing of common is left once its three values are dropped, so it must not come back as an
    // empty object.
    publish({ common: { save: 5, cancel: ['x'], delete: {} }, searchPage, music })
    await installCommunityLanguage('de')
    expect(await installedTexts()).toEqual({ searchPage, music })
  })

  it('offers any other version as an update, and lists what is installed without the host', async () => {
    // The installed version is '1': a lower number counts as an update too, because versions are
    // compared only for being equal.
    publish(texts, { version: '0' })
    expect((await listAvailableCommunityLanguages()).languages).toMatchObject([
      { status: 'update-available', installedVersion: '1' },
    ])
    vi.stubGlobal('fetch', fetchFrom({}))
    expect(await listAvailableCommunityLanguages()).toMatchObject({
      ok: false,
      error: 'HTTP 404',
      languages: [{ status: 'installed', downloadUrl: null }],
    })
  })

  it('gives the dialogs of the system the language of the pages', async () => {
    publish({ systemDialogs: { addMusic: 'Musik hinzufügen', export: '' } })
    await installCommunityLanguage('de')
    await setInterfaceLanguage('de')
    expect(dialogTexts()).toMatchObject({ addMusic: 'Musik hinzufügen', export: 'Export' })
    await setInterfaceLanguage('en')
    expect(dialogTexts().addMusic).toBe('Add music')
  })

  it('removes only a pack', async () => {
    // As a path, '..' would name a parent folder. The answer is false, and the German pack is
    // still there for the next line to remove.
    expect(await removeCommunityLanguage('..')).toBe(false)
    expect(await removeCommunityLanguage('de')).toBe(true)
    expect(await installedTexts()).toBeUndefined()
  })
})
