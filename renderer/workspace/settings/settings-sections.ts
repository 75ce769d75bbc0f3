import { COMMUNITY_INVITE, DONATION_PAGES, SUPPORT_EMAIL } from '@content/product'
import Asteroid02Icon from '@hugeicons/core-free-icons/Asteroid02Icon'
import BookBookmark02Icon from '@hugeicons/core-free-icons/BookBookmark02Icon'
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
import type { IconSvgElement } from '@hugeicons/react'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { pages } from '../pages/page-table'

export type SettingsSection = {
  /** Also the end of the section's path. */
  readonly id: string
  readonly group: 'workspace' | 'content' | 'data' | 'troubleshooting' | 'support'
  readonly label: PlainTextKey
  readonly icon: IconSvgElement
  readonly badge?: PlainTextKey
  /** Branches of the interface texts in which the settings search looks for the section. */
  readonly searchKeys: readonly string[]
  /** False while there is nothing in it. */
  readonly isShown?: boolean
}

/** Both pages of the editor hold the same controls. */
const EDITOR_CONTROLS = [
  'workspace.editorAppearance',
  'common.fontSize',
  'common.shared.background',
  'common.shared.editorAppearance',
  'common.shared.hyphenation',
  'common.shared.lineHeight',
  'common.shared.paragraphSpacing',
  'common.shared.titleFont',
  'common.shared.titleSize',
  'common.shared.titleSpacing',
  'topbarSettings.editorWidth',
  'topbarSettings.font',
  'topbarSettings.paragraphIndent',
  'topbarSettings.textAlign',
  'topbarSettings.textWeight',
  'topbarSettings.titleAlign',
  'topbarSettings.titleWeight',
]

/** In the order of the lists. Each needs its screen in `screens/settings/section-screens.ts`. */
const sections = [
  {
    id: 'profile',
    group: 'workspace',
    label: 'common.shared.profile',
    icon: UserSquareIcon,
    searchKeys: ['profile', 'online.profile', 'setup.details.authorName'],
  },
  {
    id: 'studio',
    group: 'workspace',
    label: 'common.shared.appearance',
    icon: PaintbrushVerticalIcon,
    searchKeys: ['workspace'],
  },
  {
    id: 'language',
    group: 'workspace',
    label: 'common.language',
    icon: TranslateIcon,
    searchKeys: ['languageSettings', 'dictionary'],
  },
  {
    id: 'dictionary',
    group: 'workspace',
    label: 'common.shared.dictionary',
    icon: BookBookmark02Icon,
    searchKeys: ['dictionary'],
  },
  {
    id: 'modules',
    group: 'workspace',
    label: 'common.shared.modules',
    icon: DashboardSquareAddIcon,
    searchKeys: ['modules', 'online.integration'],
  },
  {
    id: 'commands',
    group: 'workspace',
    label: 'common.shared.commandsShortcuts',
    icon: CommandIcon,
    searchKeys: ['commands'],
  },
  {
    id: 'editor-appearance',
    group: 'workspace',
    label: 'settings.sections.editor',
    icon: NewspaperIcon,
    searchKeys: [...EDITOR_CONTROLS, 'common.segment', 'common.concept'],
  },
  {
    id: 'editor-appearance-concept',
    group: 'workspace',
    label: 'common.concept',
    icon: NewspaperIcon,
    searchKeys: [...EDITOR_CONTROLS, 'common.concept'],
  },
  { id: 'tags', group: 'content', label: 'common.tags', icon: Tag01Icon, searchKeys: ['tags'] },
  {
    id: 'blocks',
    group: 'content',
    label: 'common.blocks',
    icon: ToyBrickIcon,
    searchKeys: ['blocks'],
  },
  {
    id: 'external-links',
    group: 'content',
    label: 'common.shared.externalLinks',
    icon: ExternalLinkIcon,
    searchKeys: ['externalLinks'],
  },
  {
    id: 'updates',
    group: 'data',
    label: 'settings.sections.updates',
    icon: Asteroid02Icon,
    searchKeys: [
      'updates.checkForUpdates',
      'updates.state',
      'updates.download',
      'updates.notification',
    ],
  },
  {
    id: 'backups-sync',
    group: 'data',
    label: 'settings.sections.backupsSync',
    icon: DataRecoveryIcon,
    searchKeys: ['updates.backups', 'readableBackups', 'workspaceLocation'],
  },
  {
    id: 'import',
    group: 'data',
    label: 'settings.sections.import',
    icon: Download01Icon,
    searchKeys: ['importSettings'],
  },
  {
    id: 'debug',
    group: 'troubleshooting',
    label: 'common.debugConsole',
    icon: TerminalIcon,
    searchKeys: ['debug'],
  },
  {
    id: 'support-larkspine',
    group: 'support',
    label: 'supportSettings.title',
    icon: HeartIcon,
    badge: 'common.new',
    searchKeys: ['supportSettings'],
    isShown: Object.values(DONATION_PAGES).some(Boolean),
  },
  {
    id: 'changelog',
    group: 'support',
    label: 'common.shared.changelog',
    icon: NewspaperIcon,
    badge: 'common.new',
    searchKeys: ['changelog'],
  },
  {
    id: 'licenses',
    group: 'support',
    label: 'licensesSettings.title',
    icon: BookMarkedIcon,
    badge: 'common.new',
    searchKeys: ['licensesSettings'],
  },
  {
    id: 'help',
    group: 'support',
    label: 'settings.sections.help',
    icon: Wrench01Icon,
    searchKeys: ['settings'],
    isShown: Boolean(SUPPORT_EMAIL || COMMUNITY_INVITE),
  },
] as const satisfies readonly SettingsSection[]

export type SettingsSectionId = (typeof sections)[number]['id']

const allSections: readonly (SettingsSection & { readonly id: SettingsSectionId })[] = sections
export const settingsSections = allSections.filter(({ isShown = true }) => isShown)

export const settingsPath = (section: SettingsSectionId) => `${pages.settings.path}/${section}`
