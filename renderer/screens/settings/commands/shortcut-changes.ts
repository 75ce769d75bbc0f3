import {
  APP_SHORTCUTS,
  type AppShortcutId,
  resolveShortcutHotkeys,
  type ShortcutOverrides,
} from '@pages/workspace/shortcuts/app-shortcuts'
import { areHotkeysEqual, type Hotkey, type ParsedHotkeyChord } from '@tanstack/react-hotkeys'
import { TEXT_SHORTCUTS } from './text-shortcuts'

/** A command's own keys, null for none, or "default". */
export type ShortcutEntry = readonly string[] | null | 'default'

/**
 * The overrides with one entry changed. What holds its new keys is listed: commands, which are disabled, and what the
 * keys do in a text.
 */
export function planShortcutChange(
  overrides: ShortcutOverrides,
  id: AppShortcutId,
  entry: ShortcutEntry,
  platform: 'mac' | 'windows',
) {
  const { [id]: _, ...others } = overrides
  const changed = entry === 'default' ? others : { ...others, [id]: entry }
  const wanted = resolveShortcutHotkeys(id, changed)
  const commands = APP_SHORTCUTS.filter(shortcut => shortcut.id !== id).map(shortcut => ({
    ...shortcut,
    hotkeys: resolveShortcutHotkeys(shortcut.id, overrides),
  }))
  const conflicts = [...commands, ...TEXT_SHORTCUTS].flatMap(shortcut => {
    const isHeld = (one: Hotkey) =>
      shortcut.hotkeys.some(other => areHotkeysEqual(one, other, platform))
    const hotkey = wanted.find(isHeld)
    return hotkey ? [{ shortcut, hotkey }] : []
  })
  const disabled = Object.fromEntries(
    conflicts.flatMap(({ shortcut }) => ('id' in shortcut ? [[shortcut.id, null]] : [])),
  )
  return { overrides: { ...changed, ...disabled }, conflicts }
}

/** Shift alone counts only with a function key: a shortcut on Shift+A would swallow every capital A. */
export const hasModifier = ({ ctrl, alt, meta, shift, key = '' }: ParsedHotkeyChord) =>
  ctrl || alt || meta || (shift && /^F\d+$/.test(key))
