import { preferenceKeys } from '@pages/foundation/data/preferences/preference-keys'
import { isMac } from '@pages/foundation/format/shortcuts'
import { isDialogOpen } from '@pages/foundation/kit/focus/steady-focus'
import { formatForDisplay, useHotkeys } from '@tanstack/react-hotkeys'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import {
  APP_SHORTCUTS,
  type AppShortcutId,
  resolveShortcutHotkeys,
  type ShortcutOverrides,
} from './app-shortcuts'

export const useShortcutPreferences = () =>
  useQuery({
    queryKey: preferenceKeys.shortcutPreferences(),
    queryFn: () => window.api.getShortcutPreferences(),
    staleTime: Number.POSITIVE_INFINITY,
  })

/** Replaces all of the writer's own keys; whatever is bound follows at once. */
export function useUpdateShortcutPreferences() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (overrides: ShortcutOverrides) => window.api.updateShortcutPreferences(overrides),
    onSuccess: saved => client.setQueryData(preferenceKeys.shortcutPreferences(), saved),
  })
}

const NO_OVERRIDES: ShortcutOverrides = {}

/** Null until the writer's own keys have loaded: a default that was reassigned must not run. */
function useOverrides(): ShortcutOverrides | null {
  const { data, isError } = useShortcutPreferences()
  return data?.overrides ?? (isError ? NO_OVERRIDES : null)
}

export type ShortcutCommand = { readonly id: AppShortcutId; readonly run: () => void }

export function useAppShortcuts(commands: readonly ShortcutCommand[], enabled = true): void {
  const overrides = useOverrides()
  useHotkeys(
    commands.flatMap(({ id, run }) =>
      hotkeysOf(id, overrides).map(hotkey => ({
        hotkey,
        // behind a dialog, the next page would take the words that are written for the dialog, or close it
        callback: ({ shiftKey }) => isDialogOpen() || (shiftKey && isPlainDigit(hotkey)) || run(),
        options: {
          ignoreInputs: !overrides?.[id] && !worksWhileTyping(id),
          // A focused control that uses digits itself, such as a list of numbered choices, goes first.
          capture: !id.startsWith('tab.switch.'),
        },
      })),
    ),
    { enabled, conflictBehavior: 'allow' },
  )
}

/**
 * Where digits need Shift, as on French keyboards, the matching takes Ctrl+Shift+7 for Ctrl+7 too. The text makes a
 * list of it, and without Shift the same key goes to the tab.
 */
const isPlainDigit = (hotkey: string) => /^(?!.*Shift).*\+\d$/.test(hotkey)

export const useAppShortcut = (id: AppShortcutId, run: () => void, enabled = true) =>
  useAppShortcuts([{ id, run }], enabled)

const worksWhileTyping = (id: AppShortcutId) =>
  APP_SHORTCUTS.some(shortcut => shortcut.id === id && shortcut.allowWhileTyping)

const hotkeysOf = (id: AppShortcutId, overrides: ShortcutOverrides | null) =>
  overrides ? resolveShortcutHotkeys(id, overrides) : []

/** The keys of a command as a tooltip shows them; nothing while it has none. */
export function useShortcutLabel(id: AppShortcutId | undefined): string | undefined {
  const overrides = useOverrides()
  const [hotkey] = id ? hotkeysOf(id, overrides) : []
  return hotkey && formatForDisplay(hotkey, { platform: isMac() ? 'mac' : 'windows' })
}
