import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { type Hotkey, validateHotkey } from '@tanstack/react-hotkeys'

export type AppShortcut = {
  readonly id: string
  readonly labelKey: PlainTextKey | 'commands.shortcuts.switchToTab'
  /** Stands in the name of a shortcut that goes to a tab. */
  readonly tabNumber?: number
  readonly hotkeys: readonly string[]
  /** Its usual keys work also while a text field has the focus. The writer's own always do. */
  readonly allowWhileTyping: boolean
}

const switchTab = (number: number) =>
  ({
    id: `tab.switch.${number}`,
    labelKey: 'commands.shortcuts.switchToTab',
    tabNumber: number,
    hotkeys: [`Mod+${number}`],
    allowWhileTyping: true,
  }) as const

/** The named commands that writers can give other keys, in the order in which the settings list them. */
export const APP_SHORTCUTS = [
  {
    id: 'search.open',
    labelKey: 'commands.shortcuts.openGlobalSearch',
    hotkeys: ['Mod+P'],
    allowWhileTyping: true,
  },
  {
    id: 'tab.new',
    labelKey: 'common.shared.newTab',
    hotkeys: ['Mod+T'],
    allowWhileTyping: true,
  },
  {
    id: 'tab.close',
    labelKey: 'commands.shortcuts.closeCurrentTab',
    hotkeys: ['Mod+W'],
    allowWhileTyping: true,
  },
  ...([1, 2, 3, 4, 5, 6, 7, 8, 9] as const).map(switchTab),
  {
    id: 'tab.history.back',
    labelKey: 'commands.shortcuts.backInTabHistory',
    hotkeys: ['Mod+['],
    allowWhileTyping: true,
  },
  {
    id: 'tab.history.forward',
    labelKey: 'commands.shortcuts.forwardInTabHistory',
    hotkeys: ['Mod+]'],
    allowWhileTyping: true,
  },
  {
    id: 'sidebar.toggle',
    labelKey: 'commands.shortcuts.togglePrimarySidebar',
    hotkeys: ['Mod+S'],
    // Writers press Mod+S out of habit; it must not toggle the sidebar then.
    allowWhileTyping: false,
  },
  {
    id: 'sidebar.secondary.toggle',
    labelKey: 'commands.shortcuts.toggleSegmentConceptSidebar',
    hotkeys: ['Mod+Shift+S'],
    allowWhileTyping: true,
  },
  {
    id: 'editor.search',
    labelKey: 'commands.shortcuts.findInEditor',
    hotkeys: ['Mod+F'],
    allowWhileTyping: true,
  },
] as const satisfies readonly AppShortcut[]

export type AppShortcutId = (typeof APP_SHORTCUTS)[number]['id']

/** By shortcut: the writer's own keys, or null for none at all. */
export type ShortcutOverrides = Readonly<Record<string, readonly string[] | null>>

const isHotkey = (keys: string): keys is Hotkey & string => validateHotkey(keys).valid

/** The keys that run a command now. */
export function resolveShortcutHotkeys(id: AppShortcutId, overrides: ShortcutOverrides) {
  const own = overrides[id]
  if (own === null) return []
  const keys = own ?? APP_SHORTCUTS.find(shortcut => shortcut.id === id)?.hotkeys ?? []
  return [...new Set(keys)].filter(isHotkey)
}
