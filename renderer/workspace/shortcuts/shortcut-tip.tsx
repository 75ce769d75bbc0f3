import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import type { ReactNode } from 'react'
import type { AppShortcutId } from './app-shortcuts'
import { useShortcutLabel } from './use-app-shortcut'

type ShortcutTipProps = { readonly text: ReactNode; readonly shortcut: AppShortcutId | undefined }

/** What a tooltip says of a command: its name, and its keys while it has any. */
export function ShortcutTip({ text, shortcut }: ShortcutTipProps) {
  const keys = useShortcutLabel(shortcut)
  if (!keys) return text
  return (
    <span className="inline-flex items-center gap-2">
      {text}
      <KeyboardShortcut>{keys}</KeyboardShortcut>
    </span>
  )
}
