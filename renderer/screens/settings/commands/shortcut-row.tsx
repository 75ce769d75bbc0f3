/*
 * Shows one app shortcut with buttons to reset, record and switch it off or on. The row holds no
 * state: what it shows follows from the editor's overrides and recordingId, and each click goes
 * back to the editor as a change or a recording.
 */
import UnavailableIcon from '@hugeicons/core-free-icons/UnavailableIcon'
import UndoIcon from '@hugeicons/core-free-icons/UndoIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  type APP_SHORTCUTS,
  resolveShortcutHotkeys,
} from '@pages/workspace/shortcuts/app-shortcuts'
import { CommandRow } from './command-row'
import { displayHotkey, type ShortcutEditor, shortcutName } from './use-shortcut-editor'

type ShortcutRowProps = {
  readonly shortcut: (typeof APP_SHORTCUTS)[number]
  readonly editor: ShortcutEditor
}

export function ShortcutRow({ shortcut, editor }: ShortcutRowProps) {
  const { t } = useTranslation()
  const { id } = shortcut
  // Three cases: undefined means the default keys, null means disabled, and a list holds the
  // command's own keys. Only the last has something to reset.
  const entry = editor.overrides[id]
  const isDisabled = entry === null
  const isRecording = editor.recordingId === id
  const name = shortcutName(shortcut)
  const keys = resolveShortcutHotkeys(id, editor.overrides).map(displayHotkey).join(', ')
  // While a change is being stored the buttons are disabled but can still hold focus, so a
  // keyboard user doesn't lose their place.
  const shared = { disabled: editor.isBusy, focusableWhenDisabled: true }
  const toggle = isDisabled ? 'commands.shortcuts.enable' : 'commands.shortcuts.disable'
  // Every row has the same buttons, so their accessible names include the command.
  const named = (action: PlainTextKey) => t('common.shared.actionOn', { action: t(action), name })
  // Enabling sends "default", so a command that had its own keys before it was disabled comes back
  // with the default ones. During a recording the toggle is only made invisible, which keeps its
  // space, so the button being recorded on doesn't shift. That button reports its blur to the
  // editor through leave.
  return (
    <CommandRow
      testId={`shortcut-${id}`}
      name={isDisabled ? <s className="text-muted-foreground">{name}</s> : name}
    >
      {entry && !isRecording && (
        <Button
          {...shared}
          variant="ghost"
          size="iconSm"
          tooltip={t('commands.shortcuts.reset')}
          aria-label={named('commands.shortcuts.reset')}
          onClick={() => editor.change(id, 'default')}
        >
          <LineIcon icon={UndoIcon} size={14} />
        </Button>
      )}
      <Button
        {...shared}
        variant={isDisabled ? 'ghost' : 'outline'}
        size="sm"
        className="relative font-normal"
        tooltip={t('commands.shortcuts.change')}
        onClick={() => editor.record(id)}
        onBlur={editor.leave}
      >
        <span className="sr-only">{named('commands.shortcuts.change')}</span>
        {isRecording ? (
          t('commands.shortcuts.pressKeys')
        ) : isDisabled ? (
          <span className="text-muted-foreground text-xs">{t('commands.shortcuts.disabled')}</span>
        ) : (
          <KeyboardShortcut>{keys}</KeyboardShortcut>
        )}
      </Button>
      <Button
        {...shared}
        variant="ghost"
        size="iconSm"
        className={isRecording ? 'invisible' : undefined}
        tooltip={t(toggle)}
        aria-label={named(toggle)}
        onClick={() => editor.change(id, isDisabled ? 'default' : null)}
      >
        {isDisabled ? <Glyph name="check" /> : <LineIcon icon={UnavailableIcon} size={14} />}
      </Button>
    </CommandRow>
  )
}
