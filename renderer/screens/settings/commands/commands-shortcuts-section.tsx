/*
 * Builds the settings page for commands and shortcuts out of rows. The palette keys and the editor
 * keys are fixed text, the page commands come from the same hook that the search uses, and only
 * the app shortcuts can be changed. Those rows share one shortcut editor, which is created in
 * Shortcuts and passed down.
 */
import { formatShortcut } from '@pages/foundation/format/shortcuts'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Kbd, KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePageCommands } from '@pages/workspace/search/page-commands'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { APP_SHORTCUTS } from '@pages/workspace/shortcuts/app-shortcuts'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { CommandRow } from './command-row'
import { ShortcutRow } from './shortcut-row'
import { useShortcutEditor } from './use-shortcut-editor'

export function CommandsShortcutsSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.shared.commandsShortcuts')}>
      <SettingsSection title={t('common.shared.commandPalette')}>
        <CommandRow name={t('commands.palette.enterCommandMode')}>
          <Kbd>{'>'}</Kbd>
        </CommandRow>
        <CommandRow name={t('commands.palette.closePalette')}>
          <Kbd>Esc</Kbd>
        </CommandRow>
      </SettingsSection>
      <PageCommands />
      <Shortcuts />
      <EditorKeys />
    </SettingsPageFrame>
  )
}

/**
 * Shows each page command with what to type for it in the palette: the ">" that starts command
 * mode, then the label in lower case. A label "Open Settings" becomes "> open settings".
 */
function PageCommands() {
  const { t } = useTranslation()
  return (
    <SettingsSection title={t('commands.pageCommands.title')}>
      {usePageCommands().map(({ id, icon, label }) => (
        <CommandRow
          key={id}
          name={
            <>
              <span className="flex-none text-muted-foreground">{icon}</span>
              <span className="truncate">{label}</span>
            </>
          }
        >
          <code className="text-muted-foreground text-xs">{`> ${label.toLowerCase()}`}</code>
        </CommandRow>
      ))}
    </SettingsSection>
  )
}

function Shortcuts() {
  const { t } = useTranslation()
  // One editor for all rows: it holds a single recordingId, so that no two rows record at once,
  // and its busy state disables the buttons of every row together.
  const editor = useShortcutEditor()
  // The rows are rendered even if the preferences fail to load; the failure is told above them.
  return (
    <SettingsSection title={t('commands.shortcuts.title')}>
      <InlineLoadFailure
        className="pb-2"
        queries={[editor.preferences]}
        text={t('commands.shortcuts.loadFailed')}
      />
      {APP_SHORTCUTS.map(shortcut => (
        <ShortcutRow key={shortcut.id} shortcut={shortcut} editor={editor} />
      ))}
    </SettingsSection>
  )
}

/** Keys of the editor that can't be changed, and that no button or tooltip tells. */
function EditorKeys() {
  const { t } = useTranslation()
  // "as const" keeps the names as literal types, so that the text keys built from them below can
  // be checked. A new entry needs a text under commands.editorKeys with the same name.
  const keys = [
    ['leave', 'Esc, Tab'],
    ['toolbar', 'Alt+F10'],
    ['open', 'Alt+Enter'],
    ['toggle', formatShortcut('Enter')],
  ] as const
  return (
    <SettingsSection title={t('commands.editorKeys.title')}>
      {keys.map(([name, hotkey]) => (
        <CommandRow key={name} name={t(`commands.editorKeys.${name}`)}>
          <KeyboardShortcut>{hotkey}</KeyboardShortcut>
        </CommandRow>
      ))}
    </SettingsSection>
  )
}
