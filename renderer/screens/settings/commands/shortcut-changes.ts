import {
  APP_SHORTCUTS,
  type AppShortcutId,
  resolveShortcutHotkeys,
  type ShortcutOverrides,
} from '@pages/workspace/shortcuts/app-shortcuts'
import { areHotkeysEqual, type ParsedHotkeyChord } from '@tanstack/react-hotkeys'

/** A command's own keys, null for none, or "default". */
export type ShortcutEntry = readonly string[] | null | 'default'

/** The overrides with one entry changed. Commands that hold its new keys are disabled, and listed. */
export function planShortcutChange(
  overrides: ShortcutOverrides,
  id: AppShortcutId,
  entry: ShortcutEntry,
  platform: 'mac' | 'windows',
) {
  const { [id]: _, ...others } = overrides
  const changed = entry === 'default' ? others : { ...others, [id]: entry }
  const wanted = resolveShortcutHotkeys(id, changed)
  const conflicts = APP_SHORTCUTS.filter(shortcut => shortcut.id !== id).flatMap(shortcut => {
    const held = resolveShortcutHotkeys(shortcut.id, overrides)
    const hotkey = wanted.find(one => held.some(other => areHotkeysEqual(one, other, platform)))
    return hotkey ? [{ shortcut, hotkey }] : []
  })
  const disabled = Object.fromEntries(conflicts.map(({ shortcut }) => [shortcut.id, null]))
  return { overrides: { ...changed, ...disabled }, conflicts }
}

/** Shift alone counts only with a function key: a shortcut on Shift+A would swallow every capital A. */
export const hasModifier = ({ ctrl, alt, meta, shift, key = '' }: ParsedHotkeyChord) =>
  ctrl || alt || meta || (shift && /^F\d+$/.test(key))
