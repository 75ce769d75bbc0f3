/*
 * Builds the language page from three parts: the interface language, spell checking and the list
 * of language packs. Each part reads its own queries and sends its own changes, so the page passes
 * no data down to them. The interface choices and the pack list both use the installed languages,
 * which the pack list falls back on while no fetched list is at hand.
 */
import {
  toLanguageItem,
  useAvailableLanguages,
  useInstalledLanguages,
} from '@pages/foundation/data/online/language-packs'
import {
  useSetSpellcheckEnabled,
  useSetSpellcheckLanguage,
  useSpellcheckEnabled,
  useSpellcheckLanguage,
} from '@pages/foundation/data/spelling/spellcheck'
import { Button } from '@pages/foundation/kit/button'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { toast } from '@pages/foundation/kit/popups/toast'
import { chooseInterfaceLanguage } from '@pages/foundation/texts/interface-language'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { AVAILABLE_LANGUAGES } from '@shared/spelling/languages'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { LanguagePackRow } from './language-pack-row'
import { LanguageSelect } from './language-select'

export function LanguageSettingsSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.language')}>
      <SettingsSection>
        <InterfaceLanguageRow />
        <SpellcheckRows />
      </SettingsSection>
      <LanguagePacks />
    </SettingsPageFrame>
  )
}

function InterfaceLanguageRow() {
  const { t, language } = useTranslation()
  // Without data this is empty, and the select then offers just English, which is written in by
  // hand ahead of the packs.
  const packs = useInstalledLanguages().data ?? []
  const title = t('languageSettings.title')
  return (
    <SettingRow title={title} description={t('languageSettings.description')}>
      <LanguageSelect
        label={title}
        value={language}
        options={[
          { value: 'en', label: 'English' },
          ...packs.map(pack => ({ value: pack.locale, label: pack.nativeName })),
        ]}
        onChange={chooseInterfaceLanguage}
      />
    </SettingRow>
  )
}

function SpellcheckRows() {
  const { t } = useTranslation()
  // Undefined until the setting is known. The switch is then drawn as off but locked, so nobody
  // can toggle a value that is only a placeholder.
  const isEnabled = useSpellcheckEnabled().data
  const language = useSpellcheckLanguage().data
  const setEnabled = useSetSpellcheckEnabled()
  const setLanguage = useSetSpellcheckLanguage()
  // Given to both mutations, so a failed switch and a failed change of language show the same
  // notice.
  const reporting = { onError: () => toast.error(t('dictionary.enableSpellcheckToChange')) }
  const switchTitle = t('footer.spellcheckEnabled')
  const languageTitle = t('languageSettings.spellcheckLanguage')
  return (
    <>
      <SettingRow title={switchTitle} description={t('languageSettings.spellcheckDescription')}>
        <Switch
          aria-label={switchTitle}
          checked={isEnabled ?? false}
          disabled={isEnabled === undefined || setEnabled.isPending}
          onCheckedChange={isOn => setEnabled.mutate(isOn, reporting)}
        />
      </SettingRow>
      <SettingRow
        title={languageTitle}
        description={t('languageSettings.spellcheckLanguageDescription')}
      >
        <LanguageSelect
          label={languageTitle}
          value={language ?? null}
          options={AVAILABLE_LANGUAGES.map(each => ({ value: each.code, label: each.nativeName }))}
          onChange={code => setLanguage.mutate(code, reporting)}
        />
      </SettingRow>
    </>
  )
}

/**
 * The rows do not depend on the fetch having worked. An `ok` answer with no packs shows the empty
 * notice; anything short of an `ok` answer adds a status line and a button to fetch, below
 * whatever rows there are.
 */
function LanguagePacks() {
  const { t } = useTranslation()
  const installed = useInstalledLanguages().data ?? []
  const { data, isError, isFetching, refetch } = useAvailableLanguages()
  // A fetched list wins, even from an answer that is not `ok`. Otherwise the installed packs are
  // brought into the same row shape, so they can still be removed offline.
  const packs = data?.languages ?? installed.map(toLanguageItem)
  return (
    <SettingsSection title={t('languageSettings.packs')}>
      {packs.map(pack => (
        <LanguagePackRow key={pack.locale} pack={pack} />
      ))}
      {data?.ok && packs.length === 0 && (
        <p role="status" className="py-4 text-base text-muted-foreground">
          {t('languageSettings.noPacks')}
        </p>
      )}
      {!data?.ok && (
        <div className="flex items-center justify-between gap-8 py-4">
          <p role="status" className="text-base text-muted-foreground">
            {t(fetchStatus(isFetching, isError || data !== undefined))}
          </p>
          <Button variant="outline" size="sm" disabled={isFetching} onClick={() => refetch()}>
            {t(data ? 'languageSettings.tryAgain' : 'languageSettings.findPacks')}
          </Button>
        </div>
      )}
    </SettingsSection>
  )
}

/**
 * Fetching is tested first, so a new attempt after a failure shows the loading text and not the
 * old error. The caller asks only when there is no `ok` answer, which is why data being present
 * there counts as a failure: with no data, no error and no fetch under way, the result is the text
 * that invites a search.
 */
function fetchStatus(isFetching: boolean, hasFailed: boolean) {
  if (isFetching) return 'languageSettings.loadingPacks'
  return hasFailed ? 'languageSettings.packsUnavailable' : 'languageSettings.findPacksDescription'
}
