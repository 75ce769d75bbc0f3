import type { Revision } from '@pages/foundation/data/history/document-history'
import { type KeyboardEvent, useCallback, useMemo, useState } from 'react'
import { findSessions, sessionJump } from '../timeline/sessions'
import { useHistoryPlayback } from './use-history-playback'
import { useShownRevision } from './use-shown-revision'

export type HistoryPlayer = ReturnType<typeof useHistoryPlayer>

/** Which save is selected, and every way to select another. It starts on the newest. */
export function useHistoryPlayer(revisions: readonly Revision[]) {
  const count = revisions.length
  const [chosen, showIndex] = useState<number | null>(null)
  const index = Math.min(chosen ?? count - 1, count - 1)
  const sessions = useMemo(() => findSessions(revisions), [revisions])
  const { shown, isReady } = useShownRevision(revisions, index)
  const playback = useHistoryPlayback({ index, count, ready: isReady, showIndex })
  const { pause } = playback
  /** The writer's own choice, which ends a replay. */
  const select = useCallback(
    (wanted: number) => {
      if (wanted < 0 || wanted >= count) return
      pause()
      showIndex(wanted)
    },
    [count, pause],
  )
  const step = (direction: -1 | 1) => select(index + direction)
  const jumpSession = (direction: -1 | 1) => select(sessionJump(sessions, index, count, direction))
  const actions: Readonly<Record<string, () => void>> = {
    ' ': playback.togglePlayback,
    ArrowLeft: () => step(-1),
    ArrowRight: () => step(1),
    Home: () => select(0),
    End: () => select(count - 1),
    '[': () => jumpSession(-1),
    ']': () => jumpSession(1),
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const action = actions[event.key]
    if (!action || isTaken(event)) return
    event.preventDefault()
    action()
  }
  return { index, sessions, shown, isReady, playback, select, step, jumpSession, onKeyDown }
}

function isTaken(event: KeyboardEvent) {
  // on many keyboards a bracket needs AltGr, which Windows reports as Control and Alt
  const hasControl = event.ctrlKey && !event.getModifierState('AltGraph')
  const pressesButton = event.key === ' ' && (event.target as Element).closest('button') !== null
  return event.defaultPrevented || event.metaKey || hasControl || pressesButton
}
