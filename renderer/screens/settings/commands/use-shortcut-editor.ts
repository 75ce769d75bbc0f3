/*
 * Holds the state and the steps for giving a command new keys. record marks a command and starts
 * listening; the recorded hotkey goes through change, which plans the new map of overrides, asks
 * before taking keys from another command, and saves. Recording ends once change returns true, and
 * starts again for the same command when the writer declines.
 */
import { isMac } from '@pages/foundation/format/shortcuts'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { translate } from '@pages/foundation/texts/translate'
import type { AppShortcut, AppShortcutId } from '@pages/workspace/shortcuts/app-shortcuts'
import {
  useShortcutPreferences,
  useUpdateShortcutPreferences,
} from '@pages/workspace/shortcuts/use-app-shortcut'
import { formatForDisplay, type Hotkey, useHotkeyRecorder } from '@tanstack/react-hotkeys'
import { useState } from 'react'
import { hasModifier, planShortcutChange, type ShortcutEntry } from './shortcut-changes'

/**
 * Every system other than a Mac counts as windows. Display, planning and recording all use this
 * value, so they agree on what a hotkey means.
 */
const platform = () => (isMac() ? 'mac' : 'windows')

export const displayHotkey = (hotkey: Hotkey) => formatForDisplay(hotkey, { platform: platform() })

type Named = Pick<AppShortcut, 'labelKey' | 'tabNumber'>

/**
 * Commands without a tab number pass 0 as the number for the translation; one with tabNumber 3
 * passes 3.
 */
export const shortcutName = ({ labelKey, tabNumber = 0 }: Named) =>
  translate(labelKey, { number: tabNumber })

const askToReassign = (hotkey: Hotkey, holder: Named) =>
  askToConfirm({
    title: translate('commands.shortcuts.reassignTitle'),
    description: translate('commands.shortcuts.reassignQuestion', {
      keys: displayHotkey(hotkey),
      command: shortcutName(holder),
    }),
    confirmText: translate('commands.shortcuts.reassign'),
  })

export type ShortcutEditor = ReturnType<typeof useShortcutEditor>

export function useShortcutEditor() {
  const preferences = useShortcutPreferences()
  const update = useUpdateShortcutPreferences()
  const [recordingId, setRecordingId] = useState<AppShortcutId | null>(null)
  const overrides = preferences.data?.overrides

  /** False when the writer declines to take the keys from another command. */
  const change = async (id: AppShortcutId, entry: ShortcutEntry) => {
    // The whole map is sent: without the stored one, every other change would be lost.
    if (!overrides) return true
    const plan = planShortcutChange(overrides, id, entry, platform())
    // The question names the first conflict only, but the plan that is saved covers the whole
    // change.
    const [conflict] = plan.conflicts
    if (conflict && !(await askToReassign(conflict.hotkey, conflict.shortcut))) return false
    await attempt(
      () => update.mutateAsync(plan.overrides),
      translate('commands.shortcuts.saveFailed'),
    )
    // True means that nobody declined, not that the save succeeded: it is returned whatever comes
    // back from attempt.
    return true
  }

  const stop = () => setRecordingId(null)
  const recorder = useHotkeyRecorder({
    recordBy: 'key',
    platform: platform(),
    ignoreInputs: false,
    validate: (_, { parsedChord }) => hasModifier(parsedChord),
    onRecord: async hotkey => {
      // recordingId stays set while the question is open, so after a refusal the next keys still
      // belong to the same command.
      if (recordingId && !(await change(recordingId, [hotkey]))) recorder.startRecording()
      else stop()
    },
    onCancel: stop,
    onClear: stop,
  })

  return {
    preferences,
    overrides: overrides ?? {},
    isBusy: !overrides || update.isPending,
    recordingId,
    change,
    record: (id: AppShortcutId) => {
      setRecordingId(id)
      recorder.startRecording()
    },
    /** Ends the recording when the focus moves elsewhere, but not for the dialog about keys that are already in use. */
    leave: () => {
      if (recorder.isRecording) recorder.cancelRecording()
    },
  }
}
