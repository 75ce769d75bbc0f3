/*
 * Turns the section id from the address into a screen, and hands the section's id and group to
 * that screen through context. The sections, their groups and the screens come from separate
 * tables that are joined here by id. When the join fails, a missing page with a way back to the
 * settings is shown.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { MissingPage, WayOn } from '@pages/workspace/page-frame/missing-page'
import { pages } from '@pages/workspace/pages/page-table'
import { useSettingsGroups } from '@pages/workspace/settings/settings-groups'
import { settingsSections } from '@pages/workspace/settings/settings-sections'
import { useMemo } from 'react'
import { SettingsSectionContext } from './frame/settings-section-context'
import { sectionScreens } from './section-screens'
import { useScrollToAnchor } from './use-scroll-to-anchor'

/** One section of the settings; without one in the address, the first. */
export function SettingsPage({ section }: { section: string }) {
  const { t } = useTranslation()
  const groups = useSettingsGroups()
  // An unknown id, or a section whose group isn't among `groups`, gives null. The memo keeps the
  // context value the same object between renders, so its consumers aren't rendered again for an
  // equal one.
  const place = useMemo(() => {
    const shown = section ? settingsSections.find(({ id }) => id === section) : settingsSections[0]
    const group = groups.find(({ id }) => id === shown?.group)
    return shown && group ? { section: shown.id, group } : null
  }, [groups, section])
  useScrollToAnchor()
  const Screen = place && sectionScreens[place.section]
  return (
    <div data-testid="settings-page" className="size-full bg-background">
      <SettingsSectionContext value={place}>
        {Screen ? (
          <Screen />
        ) : (
          <MissingPage>
            <WayOn to={pages.settings.path}>{t('common.settings')}</WayOn>
          </MissingPage>
        )}
      </SettingsSectionContext>
    </div>
  )
}
