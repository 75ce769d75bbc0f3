import { useSidebarData } from '@pages/foundation/navigation/settings-sections'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ComponentType, useMemo } from 'react'
import { AppearanceSettingsSection } from './appearance/appearance-settings-section'
import { BackupsSyncSection } from './backups/backups-sync-section'
import { SettingsSectionContext } from './frame/settings-section-context'

const pages: Readonly<Record<string, ComponentType>> = {
  studio: AppearanceSettingsSection,
  'backups-sync': BackupsSyncSection,
}

/** One section of the settings; without one in the address, the first. */
export function SettingsPage({ section }: { section: string }) {
  const { t } = useTranslation()
  const { sectionGroups } = useSidebarData()
  const id = section || sectionGroups[0]?.sections[0]?.id
  const place = useMemo(() => {
    const group = sectionGroups.find(({ sections }) => sections.some(each => each.id === id))
    return id && group ? { section: id, group } : null
  }, [sectionGroups, id])
  const Page = pages[id ?? '']
  return (
    <div data-testid="settings-page" className="size-full bg-background">
      <SettingsSectionContext value={place}>
        {!place && <p className="p-8 text-muted-foreground">{t('navigation.pageNotFound')}</p>}
        {Page && <Page />}
      </SettingsSectionContext>
    </div>
  )
}
