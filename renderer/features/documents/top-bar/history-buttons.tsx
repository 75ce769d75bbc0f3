/*
 * Renders the undo and redo buttons from an `EditorHistory`, which carries both the availability
 * flags and the functions to run. A button is disabled when the caller disables the pair or when
 * its own direction has nothing to run.
 */
import RedoIcon from '@hugeicons/core-free-icons/RedoIcon'
import UndoIcon from '@hugeicons/core-free-icons/UndoIcon'
import { formatShiftShortcut, formatShortcut } from '@pages/foundation/format/shortcuts'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo } from 'react'
import { IconAction } from './icon-action'
import type { EditorHistory } from './use-editor-undo-redo'

type HistoryButtonsProps = { readonly history: EditorHistory; readonly disabled: boolean }

/**
 * `memo` helps here because `useEditorUndoRedo` keeps returning the same object until the
 * availability changes.
 */
export const HistoryButtons = memo(function HistoryButtons({
  history,
  disabled,
}: HistoryButtonsProps) {
  const { t } = useTranslation()
  // Passed as `tooltip`, this replaces the default of `IconAction`, while `aria-label` stays the
  // plain name without the keys.
  const tip = (name: string, keys: string) => (
    <span className="inline-flex items-center gap-2">
      {name}
      <KeyboardShortcut>{keys}</KeyboardShortcut>
    </span>
  )
  const undo = t('editor.contextMenu.undo')
  const redo = t('editor.contextMenu.redo')
  return (
    <>
      <IconAction
        icon={UndoIcon}
        className="only-with-room"
        aria-label={undo}
        tooltip={tip(undo, formatShortcut('Z'))}
        disabled={disabled || !history.canUndo}
        onClick={history.undo}
      />
      <IconAction
        icon={RedoIcon}
        className="only-with-room"
        aria-label={redo}
        tooltip={tip(redo, formatShiftShortcut('Z'))}
        disabled={disabled || !history.canRedo}
        onClick={history.redo}
      />
    </>
  )
})
