import { DONATION_PAGES } from '@content/product'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OutsideLink } from '../frame/outside-link'
import { SettingsPageFrame } from '../frame/settings-page-frame'

/** Texts are never rendered as HTML; `<em>` is the one tag that this one may carry. */
const withEmphasis = (text: string) =>
  text.split(/<\/?em>/).map((piece, at) => (at % 2 === 1 ? <em key={piece}>{piece}</em> : piece))

/** A letter from the makers, set like a page of the editor. */
export function SupportSettingsSection() {
  const { t } = useTranslation()
  const { membership, oneTime } = DONATION_PAGES
  return (
    <SettingsPageFrame title={t('supportSettings.title')}>
      <article
        aria-labelledby="support-heading"
        className="wrap-anywhere grid select-text gap-4 pt-8 text-(--editor-foreground) text-[1rem] leading-[1.6]"
      >
        <h2 id="support-heading" className="font-semibold font-serif text-2xl">
          {t('supportSettings.heroTitle')}
        </h2>
        <p>{withEmphasis(t('supportSettings.freePromise'))}</p>
        <p>{t('supportSettings.maintenance')}</p>
        <p>{t('supportSettings.voluntarySupport')}</p>
        <p className="flex flex-wrap gap-x-6">
          {membership && <OutsideLink href={membership}>{t('supportSettings.cta')}</OutsideLink>}
          {oneTime && <OutsideLink href={oneTime}>{t('supportSettings.kofiCta')}</OutsideLink>}
        </p>
      </article>
    </SettingsPageFrame>
  )
}
