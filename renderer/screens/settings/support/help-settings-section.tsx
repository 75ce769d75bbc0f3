/*
 * Lists the ways to get help, a community invite and a support address, both taken from the
 * product constants. Each region is rendered only if its constant is set, so with neither the page
 * shows just its title.
 */
import { COMMUNITY_INVITE, SUPPORT_EMAIL } from '@content/product'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OutsideLink } from '../frame/outside-link'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { TextRegion } from '../frame/text-region'

export function HelpSettingsSection() {
  const { t } = useTranslation()
  // The invite opens through the preload bridge in the system browser rather than in the app's
  // window, whereas the support address is an ordinary `mailto:` link.
  const invite = COMMUNITY_INVITE
  return (
    <SettingsPageFrame title={t('settings.sections.help')}>
      {invite && (
        <TextRegion
          id="help-discord-title"
          title={t('settings.helpDiscordTitle')}
          description={t('settings.helpDiscordDescription')}
        >
          <Button
            variant="secondary"
            className="w-fit"
            onClick={() => window.api.openExternalLinkInBrowser(invite)}
          >
            {t('common.shared.joinTheDiscord')}
          </Button>
        </TextRegion>
      )}
      {SUPPORT_EMAIL && (
        <TextRegion
          id="help-email-title"
          title={t('settings.helpEmailTitle')}
          description={t('settings.helpEmailDescription')}
        >
          <OutsideLink href={`mailto:${SUPPORT_EMAIL}`} aria-label={t('settings.emailSupport')}>
            {SUPPORT_EMAIL}
          </OutsideLink>
        </TextRegion>
      )}
    </SettingsPageFrame>
  )
}
