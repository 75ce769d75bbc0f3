/*
 * Shows the switches for Discord presence and a preview of what the chosen details look like. One
 * settings query feeds both, and each switch sends an update that holds only its own key. The
 * detail switches and the preview are drawn only while presence is enabled. The preview follows
 * the queried settings, not the click itself.
 */
import SecurityCheckIcon from '@hugeicons/core-free-icons/SecurityCheckIcon'
import {
  useDiscordPresenceSettings,
  useUpdateDiscordPresenceSettings,
} from '@pages/foundation/data/online/discord-presence'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Badge } from '@pages/foundation/kit/badge'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AppMark } from '@pages/foundation/themes/app-mark'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { PRESENCE_SETTING_KEYS, type PresenceSharing } from '@shared/online/discord-presence'

/**
 * Common start of the text keys. The setting keys are appended to it, so `sharePageName` needs
 * both a `sharePageName` and a `sharePageNameDescription` text, and so does any key added to
 * `PRESENCE_SETTING_KEYS`.
 */
const TEXTS = 'modules.appIntegrations.discordRichPresence'

export function DiscordPresenceSettings() {
  const { t } = useTranslation()
  const settings = useDiscordPresenceSettings().data
  const update = useUpdateDiscordPresenceSettings()
  // Shared by all the switches here: they stay locked until the settings have loaded, and again
  // during any update, so a second change cannot be sent before the first has ended.
  const disabled = !settings || update.isPending
  return (
    <div id={settingsItemAnchorId('discord')}>
      <SettingRow title={t(`${TEXTS}.title`)} description={t(`${TEXTS}.description`)}>
        <Switch
          aria-label={t(`${TEXTS}.toggleAria`)}
          checked={settings?.enabled ?? false}
          disabled={disabled}
          onCheckedChange={enabled => update.mutate({ enabled })}
        />
      </SettingRow>
      {settings?.enabled && (
        <div className="ms-4 divide-y divide-border">
          {PRESENCE_SETTING_KEYS.map(key => (
            <div key={key} className="flex items-center justify-between gap-8 py-3">
              <div>
                <p className="flex items-center gap-2 font-semibold">
                  {t(`${TEXTS}.${key}`)}
                  {key === 'sharePageName' && (
                    <Badge>
                      <LineIcon icon={SecurityCheckIcon} size={12} />
                      {t(`${TEXTS}.privateDetail`)}
                    </Badge>
                  )}
                </p>
                <p className="text-muted-foreground">{t(`${TEXTS}.${key}Description`)}</p>
              </div>
              <Switch
                aria-label={t(`${TEXTS}.${key}`)}
                checked={settings[key]}
                disabled={disabled}
                onCheckedChange={isOn => update.mutate({ [key]: isOn })}
              />
            </div>
          ))}
          <PresencePreview sharing={settings} />
        </div>
      )}
    </div>
  )
}

/**
 * The words shown are translated samples; nothing is read from the open project, so the preview
 * looks the same with any project.
 */
function PresencePreview({ sharing }: { sharing: PresenceSharing }) {
  const { t } = useTranslation()
  // Each entry is a text or false, and the filter drops the false ones while keeping this order.
  // With page name and word count shared but not the project's count, two texts remain and are
  // joined by a dot.
  const state = [
    sharing.sharePageName && t(`${TEXTS}.previewPageName`),
    sharing.shareWordCount && t(`${TEXTS}.previewWordCount`),
    sharing.shareProjectWordCount && t(`${TEXTS}.previewProjectWordCount`),
  ].filter(Boolean)
  // The bold line always has a text, since without the project name it falls back to the default
  // details. The line under it is left out when none of the three details is shared.
  return (
    <figure className="grid gap-2 py-4">
      <figcaption className="text-xs text-muted-foreground">{t(`${TEXTS}.preview`)}</figcaption>
      <div className="flex max-w-md items-center gap-3 rounded-md bg-muted p-3">
        <span className="grid size-11 flex-none place-items-center rounded-sm bg-black">
          <AppMark className="size-9 bg-white" />
        </span>
        <div className="min-w-0">
          <p className="text-2xs uppercase tracking-wide text-muted-foreground">
            {t(`${TEXTS}.previewHeading`)}
          </p>
          <p className="truncate font-semibold">
            {t(`${TEXTS}.preview${sharing.shareProjectName ? 'ProjectName' : 'DefaultDetails'}`)}
          </p>
          {state.length > 0 && (
            <p className="truncate text-xs text-muted-foreground">{state.join(' · ')}</p>
          )}
        </div>
      </div>
    </figure>
  )
}
