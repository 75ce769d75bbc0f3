import { Glyph } from '@pages/foundation/kit/glyph'
import { InputGroup, InputGroupAddon, InputGroupInput } from '@pages/foundation/kit/input-group'
import { useTranslation } from '@pages/foundation/texts/translate'
import { pageAt } from '@pages/workspace/pages/page-at'
import { type SettingsGroup, useSettingsGroups } from '@pages/workspace/pages/settings-groups'
import { settingsPath, settingsSections } from '@pages/workspace/pages/settings-sections'
import { useLocation } from '@tanstack/react-router'
import { useState } from 'react'
import { EditorAppearanceNavEntry, isEditorSection } from './editor-appearance-nav-entry'
import { findSettings } from './find-settings'
import { SidebarNavLink } from './sidebar-nav-link'

/** Undefined on other pages, from which the list can be previewed too. */
function sectionAt(path: string) {
  const found = pageAt(path)
  return found?.page.id === 'settings' ? found.parameter || settingsSections[0].id : undefined
}

/** All sections of the settings, and a search over everything that they say. */
export function SettingsSidebar() {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const groups = findSettings(useSettingsGroups(), query)
  const current = useLocation({ select: ({ pathname }) => sectionAt(pathname) })
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto px-1.5 py-2">
      <InputGroup data-quiet className="mx-1 mb-1 w-auto flex-none">
        <InputGroupAddon>
          <Glyph name="search" />
        </InputGroupAddon>
        <InputGroupInput
          type="search"
          aria-label={t('settings.search.placeholder')}
          placeholder={t('settings.search.placeholder')}
          value={query}
          onValueChange={setQuery}
        />
      </InputGroup>
      <nav aria-label={t('common.settings')}>
        {groups.map(({ id, title, sections }) => (
          <section key={id} className="pt-3">
            <h2 className="px-2 pb-1 text-xs font-medium text-muted-foreground">{title}</h2>
            <SectionLinks sections={sections} current={current} />
          </section>
        ))}
      </nav>
      {groups.length === 0 && (
        <p role="status" className="px-2 pt-3 text-muted-foreground">
          {t('settings.search.noResults', { query })}
        </p>
      )}
    </div>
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
