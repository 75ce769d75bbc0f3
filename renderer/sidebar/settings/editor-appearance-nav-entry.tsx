import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SettingsGroup } from '@pages/workspace/settings/settings-groups'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { SidebarNavLink } from '../navigation/sidebar-nav-link'

type Section = SettingsGroup['sections'][number]

export const isEditorSection = ({ id }: Section) => id.startsWith('editor-appearance')

type EditorAppearanceNavEntryProps = {
  /** Those of the two editor sections that the search has left. */
  readonly sections: readonly Section[]
  readonly current: string | undefined
}

/** The sections for segments and for concepts, under one head row. */
export function EditorAppearanceNavEntry({ sections, current }: EditorAppearanceNavEntryProps) {
  const { t } = useTranslation()
  return (
    <>
      <SidebarNavLink
        to={settingsPath('editor-appearance')}
        active={false}
        icon={sections[0]?.icon}
        name={t('settings.sections.editor')}
      />
      {sections.map(({ id }) => (
        <SidebarNavLink
          key={id}
          className="ms-6"
          to={settingsPath(id)}
          active={id === current}
          icon={<LineIcon icon={id === 'editor-appearance' ? File02Icon : CubeIcon} />}
          name={t(id === 'editor-appearance' ? 'common.segment' : 'common.concept')}
        />
      ))}
    </>
  )
}
