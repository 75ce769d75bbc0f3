/*
 * Draws one language pack as a row with its names, state badges and buttons, and carries out what
 * those buttons ask for. A click starts a mutation whose function calls `window.api`, reloads the
 * texts of that locale and then reports the outcome in a toast. The row holds no state of its own
 * beyond the two mutations: what it shows follows the `pack` it is given.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import {
  type LanguageItem,
  useLanguagePackChange,
} from '@pages/foundation/data/online/language-packs'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Badge } from '@pages/foundation/kit/badge'
import { Button } from '@pages/foundation/kit/button'
import { toast } from '@pages/foundation/kit/popups/toast'
import {
  chooseInterfaceLanguage,
  reloadLanguageResources,
} from '@pages/foundation/texts/interface-language'
import { translate, useTranslation } from '@pages/foundation/texts/translate'

export function LanguagePackRow({ pack }: { pack: LanguageItem }) {
  const { t } = useTranslation()
  const download = useLanguagePackChange(() => downloadPack(pack))
  const remove = useLanguagePackChange(() => removePack(pack))
  // Both buttons share this flag, so a pack cannot be removed while its download is still running,
  // nor downloaded during its removal. Other rows have their own mutations and stay usable.
  const disabled = download.isPending || remove.isPending
  // Compared with null below rather than tested for truth, so a pack at 0 still shows its
  // percentage.
  const percent = pack.completionPercent
  const version = pack.installedVersion
  return (
    <div className="flex flex-wrap items-center gap-2 py-4">
      <div className="min-w-56 flex-1">
        <div className="flex flex-wrap items-center gap-2">
          <h3 className="font-semibold">
            {pack.nativeName}{' '}
            <span className="font-normal text-muted-foreground">({pack.name})</span>
          </h3>
          {pack.installed && <Badge>{t('languageSettings.installed')}</Badge>}
          {pack.updateAvailable && <Badge>{t('languageSettings.updateAvailable')}</Badge>}
        </div>
        <p className="text-xs text-muted-foreground">
          {percent === null
            ? t('languageSettings.installedOffline')
            : t('languageSettings.completionPercent', { percent })}
          {version && ` · ${t('languageSettings.installedVersion', { version })}`}
        </p>
      </div>
      {pack.downloadUrl && (
        <Button
          variant={pack.updateAvailable ? 'default' : 'outline'}
          size="sm"
          disabled={disabled}
          onClick={() => download.mutate()}
        >
          <LineIcon icon={pack.installed ? RefreshIcon : Download01Icon} size={14} />
          {t(downloadLabels[pack.status])}
        </Button>
      )}
      {pack.installed && (
        <Button variant="outline" size="sm" disabled={disabled} onClick={() => remove.mutate()}>
          <LineIcon icon={Delete02Icon} size={14} />
          {t('common.remove')}
        </Button>
      )}
    </div>
  )
}

/**
 * Looked up by `pack.status`, so a new status needs a label here.
 */
const downloadLabels = {
  available: 'languageSettings.install',
  installed: 'common.refresh',
  'update-available': 'common.update',
} as const

/** A newly installed language is shown at once; the notice already uses it. */
async function downloadPack({ locale, installed }: LanguageItem): Promise<void> {
  // This word picks the API method and the notices alike: `install` leads to
  // `installCommunityLanguage`, `installFailed` and `installComplete`. A pack that is already
  // installed takes the `refresh` names, whatever its status.
  const action = installed ? 'refresh' : 'install'
  // A rejected call becomes null and so ends in the same failure branch as an answer that is not
  // `ok`.
  const result = await window.api[`${action}CommunityLanguage`](locale).catch(() => null)
  if (!result?.ok || !result.language) {
    const description = result?.error ?? undefined
    toast.error(translate(`languageSettings.${action}Failed`), { description })
    return
  }
  // The texts must be loaded again before the language is chosen and the notice translated, or
  // both could work with the old resources.
  await reloadLanguageResources(locale)
  // Refreshing a pack leaves the chosen interface language alone.
  if (!installed) await chooseInterfaceLanguage(locale)
  const language = result.language.nativeName
  toast.success(translate(`languageSettings.${action}Complete`, { language }))
}

async function removePack({ locale, nativeName: language }: LanguageItem): Promise<void> {
  // A rejected call counts as false. Either way the function stops here, before any texts are
  // reloaded.
  if (!(await window.api.removeCommunityLanguage(locale).catch(() => false))) {
    toast.error(translate('languageSettings.removeFailed'))
    return
  }
  await reloadLanguageResources(locale)
  toast.success(translate('languageSettings.removeComplete', { language }))
}
