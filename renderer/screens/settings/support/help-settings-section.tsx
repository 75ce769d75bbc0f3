import { COMMUNITY_INVITE, SUPPORT_EMAIL, SUPPORT_EMAIL_LINK } from '@content/product'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OutsideLink } from '../frame/outside-link'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { TextRegion } from '../frame/text-region'

export function HelpSettingsSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('settings.sections.help')}>
      <TextRegion
        id="help-discord-title"
        title={t('settings.helpDiscordTitle')}
        description={t('settings.helpDiscordDescription')}
      >
        <Button
          variant="secondary"
          className="w-fit"
          data-testid="join-discord-button"
          onClick={() => window.api.openExternalLinkInBrowser(COMMUNITY_INVITE)}
        >
          {t('common.shared.joinTheDiscord')}
        </Button>
      </TextRegion>
      <TextRegion
        id="help-email-title"
        title={t('settings.helpEmailTitle')}
        description={t('settings.helpEmailDescription')}
      >
        <OutsideLink href={SUPPORT_EMAIL_LINK} aria-label={t('settings.emailSupport')}>
          {SUPPORT_EMAIL}
        </OutsideLink>
      </TextRegion>
    </SettingsPageFrame>
  )
}
