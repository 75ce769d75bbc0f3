/*
 * Describes the sections of the settings in groups and builds the sidebar from them. The table
 * holds text keys and icon data; building translates the labels, renders the icons, leaves out
 * sections that are not in `builtSections`, and then drops groups left empty. The search keys take
 * a separate path: they are collected once when the module loads, for the whole table, and handed
 * out with the groups.
 */
import Asteroid02Icon from '@hugeicons/core-free-icons/Asteroid02Icon'
import BookMarkedIcon from '@hugeicons/core-free-icons/BookMarkedIcon'
import CommandIcon from '@hugeicons/core-free-icons/CommandIcon'
import DashboardSquareAddIcon from '@hugeicons/core-free-icons/DashboardSquareAddIcon'
import DataRecoveryIcon from '@hugeicons/core-free-icons/DataRecoveryIcon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import ExternalLinkIcon from '@hugeicons/core-free-icons/ExternalLinkIcon'
import HeartIcon from '@hugeicons/core-free-icons/HeartIcon'
import NewspaperIcon from '@hugeicons/core-free-icons/NewspaperIcon'
import PaintbrushVerticalIcon from '@hugeicons/core-free-icons/PaintbrushVerticalIcon'
import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import TerminalIcon from '@hugeicons/core-free-icons/TerminalIcon'
import ToyBrickIcon from '@hugeicons/core-free-icons/ToyBrickIcon'
import TranslateIcon from '@hugeicons/core-free-icons/TranslateIcon'
import UserSquareIcon from '@hugeicons/core-free-icons/UserSquareIcon'
import Wrench01Icon from '@hugeicons/core-free-icons/Wrench01Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useMemo } from 'react'
import type { PlainTextKey, Translate } from '../texts/text-keys'
import { useTranslation } from '../texts/translate'

/**
 * A section as the table stores it, before translation. Its `id` ties together the sidebar entry,
 * the address, the set of built sections and the search keys, so a change to it must be made in
 * all of these places.
 */
type Section = {
  /** Also the end of the section's address below `/settings`. */
  readonly id: string
  /**
   * A key and not the text itself, so that the table can be built once, before a language is
   * known.
   */
  readonly label: PlainTextKey
  /**
   * Icon data, which becomes an element in `translateSection`.
   */
  readonly icon: IconSvgElement
  /**
   * Only a few sections carry one; without it the translated section has an undefined badge.
   */
  readonly badge?: PlainTextKey
  /** Branches of the interface texts in which the settings search looks for the section. */
  readonly searchKeys: readonly string[]
}

/**
 * A heading with its sections. It appears in the sidebar only while at least one of its sections
 * is built.
 */
type Group = {
  readonly id: string
  readonly title: PlainTextKey
  readonly sections: readonly Section[]
}

/**
 * Groups and sections appear in this order. With `studio` and `backups-sync` built, the sidebar
 * has two groups of one section each, `workspace` and `data`. Ids must be unique across all
 * groups, not just within one, because the search keys are looked up by id alone. Sections may
 * share search keys: `dictionary` is listed for both the language and the dictionary section.
 */
const groups = [
  {
    id: 'workspace',
    title: 'settings.groups.workspace',
    sections: [
      {
        id: 'profile',
        label: 'common.shared.profile',
        icon: UserSquareIcon,
        searchKeys: ['profile', 'online.profile'],
      },
      {
        id: 'studio',
        label: 'common.shared.appearance',
        icon: PaintbrushVerticalIcon,
        searchKeys: ['workspace'],
      },
      {
        id: 'language',
        label: 'common.language',
        icon: TranslateIcon,
        searchKeys: ['languageSettings', 'dictionary'],
      },
      {
        id: 'dictionary',
        label: 'common.shared.dictionary',
        icon: BookMarkedIcon,
        searchKeys: ['dictionary'],
      },
      {
        id: 'modules',
        label: 'common.shared.modules',
        icon: DashboardSquareAddIcon,
        searchKeys: ['modules', 'online.integration'],
      },
      {
        id: 'commands',
        label: 'common.shared.commandsShortcuts',
        icon: CommandIcon,
        searchKeys: ['commands'],
      },
      {
        id: 'editor-appearance',
        label: 'settings.sections.editor',
        icon: NewspaperIcon,
        searchKeys: [
          'workspace.editorAppearance',
          'workspace.editorBackground',
          'common.segment',
          'common.concept',
        ],
      },
      {
        id: 'editor-appearance-concept',
        label: 'common.concept',
        icon: NewspaperIcon,
        searchKeys: ['workspace.editorAppearance', 'workspace.editorBackground', 'common.concept'],
      },
    ],
  },
  {
    id: 'content',
    title: 'common.shared.content',
    sections: [
      { id: 'tags', label: 'common.tags', icon: Tag01Icon, searchKeys: ['tags'] },
      { id: 'blocks', label: 'common.blocks', icon: ToyBrickIcon, searchKeys: ['blocks'] },
      {
        id: 'external-links',
        label: 'common.shared.externalLinks',
        icon: ExternalLinkIcon,
        searchKeys: ['externalLinks'],
      },
    ],
  },
  {
    id: 'data',
    title: 'settings.groups.data',
    sections: [
      {
        id: 'updates',
        label: 'settings.sections.updates',
        icon: Asteroid02Icon,
        searchKeys: [
          'updates.checkForUpdates',
          'updates.status',
          'updates.download',
          'updates.notification',
        ],
      },
      {
        id: 'backups-sync',
        label: 'settings.sections.backupsSync',
        icon: DataRecoveryIcon,
        searchKeys: ['updates.backups', 'readableBackups', 'workspaceLocation'],
      },
      {
        id: 'import',
        label: 'settings.sections.import',
        icon: Download01Icon,
        searchKeys: ['importSettings'],
      },
    ],
  },
  {
    id: 'troubleshooting',
    title: 'settings.groups.troubleshooting',
    sections: [
      { id: 'debug', label: 'common.debugConsole', icon: TerminalIcon, searchKeys: ['debug'] },
    ],
  },
  {
    id: 'support',
    title: 'settings.groups.support',
    sections: [
      {
        id: 'support-larkspine',
        label: 'supportSettings.title',
        icon: HeartIcon,
        badge: 'common.new',
        searchKeys: ['supportSettings'],
      },
      {
        id: 'changelog',
        label: 'common.shared.changelog',
        icon: NewspaperIcon,
        badge: 'common.new',
        searchKeys: ['changelog'],
      },
      {
        id: 'licenses',
        label: 'licensesSettings.title',
        icon: BookMarkedIcon,
        badge: 'common.new',
        searchKeys: ['licensesSettings'],
      },
      {
        id: 'help',
        label: 'settings.sections.help',
        icon: Wrench01Icon,
        searchKeys: ['settings'],
      },
    ],
  },
] as const satisfies readonly Group[]

/** The sections whose pages are there. The others come into the settings with their pages. */
const builtSections: ReadonlySet<string> = new Set(['studio', 'backups-sync'])

/**
 * Flattens the groups into one record from section id to search keys, so `tags` leads to
 * `['tags']`. It also covers sections that are not built, so having an entry here does not mean
 * that the sidebar shows the section. Of two sections with the same id, the later one would win.
 */
const searchKeysBySection: Readonly<Record<string, readonly string[]>> = Object.fromEntries(
  groups.flatMap(({ sections }) => sections.map(({ id, searchKeys }) => [id, searchKeys])),
)

/**
 * Turns one table entry into what the sidebar shows. The icon is hidden from screen readers
 * because the label already names the section, and a missing badge is passed on as undefined
 * without asking for a translation. The search keys are left out, as they travel in their own
 * record.
 */
const translateSection = ({ id, label, icon, badge }: Section, t: Translate) => ({
  id,
  label: t(label),
  icon: <HugeiconsIcon icon={icon} size={16} aria-hidden="true" />,
  badge: badge && t(badge),
})

/** The sections of the settings, and where the search looks for each. */
export const buildSidebarData = (t: Translate) => ({
  sectionGroups: groups
    .map(({ id, title, sections }) => ({
      id,
      title: t(title),
      sections: sections
        .filter(section => builtSections.has(section.id))
        .map(section => translateSection(section, t)),
    }))
    .filter(({ sections }) => sections.length > 0),
  searchKeysBySection,
})

/**
 * Rebuilds the sidebar only when `t` changes, so between those changes a component gets the same
 * object and icon elements on every render.
 */
export function useSidebarData() {
  const { t } = useTranslation()
  return useMemo(() => buildSidebarData(t), [t])
}
