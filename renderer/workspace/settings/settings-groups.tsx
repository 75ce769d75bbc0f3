import Bug01Icon from '@hugeicons/core-free-icons/Bug01Icon'
import ComputerDesk01Icon from '@hugeicons/core-free-icons/ComputerDesk01Icon'
import CustomerSupportIcon from '@hugeicons/core-free-icons/CustomerSupportIcon'
import Database01Icon from '@hugeicons/core-free-icons/Database01Icon'
import Note01Icon from '@hugeicons/core-free-icons/Note01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'
import { settingsSections } from './settings-sections'

const groups = [
  { id: 'workspace', title: 'settings.groups.workspace', icon: ComputerDesk01Icon },
  { id: 'content', title: 'common.shared.content', icon: Note01Icon },
  { id: 'data', title: 'settings.groups.data', icon: Database01Icon },
  { id: 'troubleshooting', title: 'settings.groups.troubleshooting', icon: Bug01Icon },
  { id: 'support', title: 'settings.groups.support', icon: CustomerSupportIcon },
] as const

const translateSection = (
  { id, label, icon, badge, searchKeys }: (typeof settingsSections)[number],
  t: Translate,
) => ({
  id,
  label: t(label),
  icon: <HugeiconsIcon icon={icon} size={16} aria-hidden="true" />,
  badge: badge && t(badge),
  searchKeys,
})

/** The sections of the settings by group, translated. Groups without a section are left out. */
export const buildSettingsGroups = (t: Translate) =>
  groups
    .map(({ id, title, icon }) => ({
      id,
      icon,
      title: t(title),
      sections: settingsSections
        .filter(({ group }) => group === id)
        .map(section => translateSection(section, t)),
    }))
    .filter(({ sections }) => sections.length > 0)

export type SettingsGroup = ReturnType<typeof buildSettingsGroups>[number]

export function useSettingsGroups() {
  const { t } = useTranslation()
  return useMemo(() => buildSettingsGroups(t), [t])
}
