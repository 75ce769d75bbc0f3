/*
 * Builds the licences page from notices generated at build time, lists kept by hand in `credits`,
 * and the music library as it stands when the page renders. Credits with a link go through
 * `CreditList`, while full licence texts go through `License`, which folds them away behind a
 * summary.
 */
import { notices } from 'virtual:license-notices'
import { useMusicLibrary } from '@pages/foundation/data/music/music-library'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OutsideLink } from '../frame/outside-link'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { TextDisclosure } from '../frame/text-disclosure'
import { TextRegion } from '../frame/text-region'
import { type Credit, FONT_METRICS_CREDITS, GAME_ICON_AUTHORS, RUNTIME_CREDITS } from './credits'
import { musicCredits } from './music-credits'

/**
 * The path is relative to this module and has to stay a plain literal for the bundler to find the
 * picture, so moving the module means changing it too.
 */
const HEADER_PICTURE = new URL(
  '../../../../resources/template-banners/larkspine-header.webp',
  import.meta.url,
).href
const HARPER_SOURCE = 'https://github.com/Automattic/harper'

/**
 * Put together once, when the module loads. The version comes from the build, so it cannot drift
 * from the licence text that follows it. The wording is not translated and reads the same in every
 * interface language.
 */
const HARPER_NOTICE = `Larkspine includes harper.js ${notices.harper.version}, under the Apache License 2.0.
Source: ${HARPER_SOURCE}
Package: https://www.npmjs.com/package/harper.js
The editor integration and the user interface are Larkspine's own.

${notices.harper.text}`

export function LicensesSettings() {
  const { t } = useTranslation()
  // Derives the shared props from one name: `music` gives the id `music-credit` and the keys
  // `licensesSettings.music.title` and `licensesSettings.music.description`. Harper's region is
  // written out instead, since its title is not translated and its description key has another
  // shape.
  const region = (name: 'artwork' | 'music' | 'icons' | 'fonts' | 'software') => ({
    id: `${name}-credit`,
    title: t(`licensesSettings.${name}.title`),
    description: t(`licensesSettings.${name}.description`),
  })
  // `useMusicLibrary` is a hook called inside this markup, so that region must not be put behind a
  // condition.
  return (
    <SettingsPageFrame title={t('licensesSettings.title')}>
      <div className="grid gap-4">
        <img src={HEADER_PICTURE} alt="" className="h-32 w-full rounded-lg object-cover" />
        <TextRegion {...region('artwork')} />
      </div>
      <TextRegion {...region('music')}>
        <CreditList credits={musicCredits(useMusicLibrary())} />
      </TextRegion>
      <TextRegion id="harper-credit" title="Harper" description={t('licensesSettings.harper')}>
        <OutsideLink href={HARPER_SOURCE}>Harper · Apache 2.0</OutsideLink>
        <License title="Apache 2.0" text={HARPER_NOTICE} />
      </TextRegion>
      <TextRegion {...region('icons')}>
        <p className="text-pretty">
          {t('licensesSettings.icons.authors', { names: GAME_ICON_AUTHORS.join(', ') })}
        </p>
        <p className="flex flex-wrap gap-x-6">
          <OutsideLink href="https://game-icons.net/about.html">game-icons.net</OutsideLink>
          <OutsideLink href="https://creativecommons.org/licenses/by/3.0/">CC BY 3.0</OutsideLink>
        </p>
      </TextRegion>
      <TextRegion {...region('software')}>
        <CreditList credits={RUNTIME_CREDITS} />
        <div>
          <License title={t('licensesSettings.software.notices')} text={notices.software} />
          <License
            title={t('licensesSettings.software.dictionaries')}
            text={notices.dictionaries}
          />
        </div>
      </TextRegion>
      <TextRegion {...region('fonts')}>
        <div>
          {notices.fonts.map(font => (
            <License key={font.title} {...font} />
          ))}
        </div>
        <p className="mt-2 text-pretty text-base text-muted-foreground">
          {t('licensesSettings.fonts.metrics')}
        </p>
        <CreditList credits={FONT_METRICS_CREDITS} />
      </TextRegion>
    </SettingsPageFrame>
  )
}

/**
 * The props match the shape of a font notice, which lets the fonts be spread straight into it.
 */
function License({ title, text }: { readonly title: string; readonly text: string }) {
  const { t } = useTranslation()
  return <TextDisclosure summary={t('licensesSettings.readLicense', { title })} text={text} />
}

/**
 * With no credits, as when no music qualifies, `empty:hidden` takes the list out of the layout so
 * that it leaves no gap. A credit without a licence loses the separating dot as well.
 */
const CreditList = ({ credits }: { readonly credits: readonly Credit[] }) => (
  <ul className="grid gap-1 empty:hidden">
    {credits.map(({ name, license, url }) => (
      <li key={name}>
        <OutsideLink href={url}>{name}</OutsideLink>
        {license && ` · ${license}`}
      </li>
    ))}
  </ul>
)
