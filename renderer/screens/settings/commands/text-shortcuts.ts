/*
 * Lists editing keys with the translation key that names each action, as plain data with no
 * handlers. One entry can hold several hotkeys for the same action, such as Mod+Z with Shift and
 * Mod+Y for redo. The heading entry is built from the levels 1 to 6, giving Mod+Alt+1 up to
 * Mod+Alt+6; the levels are declared as const so that each built string still type-checks as a
 * Hotkey.
 */
import type { AppShortcut } from '@pages/workspace/shortcuts/app-shortcuts'
import type { Hotkey } from '@tanstack/react-hotkeys'

/**
 * Reuses the labelKey type of the program's own commands, so both kinds of shortcut are named
 * through the same translation keys.
 */
export type TextShortcut = Pick<AppShortcut, 'labelKey'> & { readonly hotkeys: readonly Hotkey[] }

/**
 * Gathers the remaining arguments into hotkeys, so an entry with one key and an entry with four
 * are written the same way.
 */
const shortcut = (labelKey: AppShortcut['labelKey'], ...hotkeys: Hotkey[]): TextShortcut => ({
  labelKey,
  hotkeys,
})

/** What other keys do, mostly in a text. A command of the program that gets one of them takes it from there. */
export const TEXT_SHORTCUTS: readonly TextShortcut[] = [
  shortcut('editor.contextMenu.undo', 'Mod+Z'),
  shortcut('editor.contextMenu.redo', 'Mod+Shift+Z', 'Mod+Y'),
  shortcut('editor.contextMenu.cut', 'Mod+X'),
  shortcut('editor.contextMenu.copy', 'Mod+C'),
  shortcut('editor.contextMenu.paste', 'Mod+V', 'Mod+Shift+V'),
  shortcut('editor.contextMenu.selectAll', 'Mod+A'),
  shortcut('tooltips.editor.bold', 'Mod+B'),
  shortcut('tooltips.editor.italic', 'Mod+I'),
  shortcut('tooltips.editor.underline', 'Mod+U'),
  shortcut('editor.formatting.subscript', 'Mod+,'),
  shortcut('editor.formatting.superscript', 'Mod+.'),
  shortcut('topbarSettings.backgroundColor', 'Mod+Shift+H'),
  shortcut('editor.alignment.trigger', 'Mod+Shift+L', 'Mod+Shift+E', 'Mod+Shift+R', 'Mod+Shift+J'),
  shortcut('editor.blockTypes.paragraph', 'Mod+Alt+0'),
  shortcut(
    'tooltips.editor.heading',
    ...([1, 2, 3, 4, 5, 6] as const).map((level): Hotkey => `Mod+Alt+${level}`),
  ),
  shortcut('editor.blockTypes.codeBlock', 'Mod+Alt+C'),
  shortcut('editor.blockTypes.orderedList', 'Mod+Shift+7'),
  shortcut('editor.blockTypes.bulletList', 'Mod+Shift+8'),
  shortcut('editor.blockTypes.taskList', 'Mod+Shift+9'),
  shortcut('editor.blockTypes.blockquote', 'Mod+Shift+B'),
  shortcut('editor.dialogueSpeaker.choose', 'Mod+K'),
  shortcut('common.openManuscriptView', 'Mod+Shift+M'),
  shortcut('commands.editorKeys.toolbar', 'Alt+F10'),
  shortcut('commands.editorKeys.open', 'Alt+Enter'),
  shortcut('commands.editorKeys.toggle', 'Mod+Enter'),
]
