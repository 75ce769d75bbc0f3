import { useTranslation } from '@pages/foundation/texts/translate'
import { pageAt } from '@pages/workspace/pages/page-at'
import { type SettingsGroup, useSettingsGroups } from '@pages/workspace/settings/settings-groups'
import { settingsPath, settingsSections } from '@pages/workspace/settings/settings-sections'
import { useLocation } from '@tanstack/react-router'
import { useState } from 'react'
import { NavigationGroup, SearchedNavigation } from '../navigation/searched-navigation'
import { SidebarNavLink } from '../navigation/sidebar-nav-link'
import { EditorAppearanceNavEntry, isEditorSection } from './editor-appearance-nav-entry'
import { findSettings } from './find-settings'

/** Undefined on other pages, from which the list can be previewed too. */
function sectionAt(path: string) {
  const found = pageAt(path)
  return found?.page.id === 'settings' ? found.parameter || settingsSections[0]?.id : undefined
}

/** All sections of the settings, and a search over everything that they say. */
export function SettingsSidebar() {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const groups = findSettings(useSettingsGroups(), query)
  const current = useLocation({ select: ({ pathname }) => sectionAt(pathname) })
  return (
    <SearchedNavigation
      label={t('common.settings')}
      searchLabel={t('settings.search.placeholder')}
      query={query}
      onQueryChange={setQuery}
      emptyText={groups.length === 0 && t('settings.search.noResults', { query })}
    >
      {groups.map(({ id, title, sections }) => (
        <NavigationGroup key={id} title={title}>
          <SectionLinks sections={sections} current={current} />
        </NavigationGroup>
      ))}
    </SearchedNavigation>
  )
}

type SectionLinksProps = Pick<SettingsGroup, 'sections'> & { readonly current: string | undefined }

function SectionLinks({ sections, current }: SectionLinksProps) {
  const editorSections = sections.filter(isEditorSection)
  return sections.map(section => {
    const { id, icon, label } = section
    if (!isEditorSection(section)) {
      return (
        <SidebarNavLink
          key={id}
          to={settingsPath(id)}
          active={id === current}
          icon={icon}
          name={label}
        />
      )
    }
    return (
      section === editorSections[0] && (
        <EditorAppearanceNavEntry key={id} sections={editorSections} current={current} />
      )
    )
  })
}
