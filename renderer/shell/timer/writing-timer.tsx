/*
 * Shows the timer button with its popover and, when a run ends, a dialog with the words written
 * during it. The timer state supplies the end time and the seconds left, and the countdown hook
 * writes the seconds back and signals the end. That signal completes the timer, closes the popover
 * and starts an async chain: wait for a typing pause, open the dialog, then load the totals into
 * it.
 */
import Timer02Icon from '@hugeicons/core-free-icons/Timer02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { whenTypingPauses } from '@pages/foundation/saves/typing-pause'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { Suspense, useState } from 'react'
import { TimerCompleteDialog, type WordTotals } from './timer-complete-dialog'
import { type Run, useWritingTimerState } from './timer-state'
import { useCountdown } from './use-countdown'

/**
 * The panel is a chunk of its own. Moving the pointer onto the trigger preloads it, so loading can
 * start before the click.
 */
const TimerPanel = onDemand(
  () => import('./timer-panel'),
  module => module.TimerPanel,
)

/** A countdown in the header, which ends with the words that were written meanwhile. */
export function WritingTimer() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const timer = useWritingTimerState()
  const { timeLeft } = timer
  const [isOpen, setOpen] = useState(false)
  const [isComplete, setComplete] = useState(false)
  // Null both while the totals load and when they could not be had, so the dialog has to cope with
  // having no numbers.
  const [totals, setTotals] = useState<WordTotals | null>(null)
  useCountdown({
    ...timer,
    onComplete: () => {
      timer.completeTimer()
      setOpen(false)
      // Cleared before the dialog opens again, or it would show the totals of the run before until
      // the new ones arrive.
      setTotals(null)
      void announceEnd(timer.runs)
    },
  })
  // The dialog takes the focus, so wait for a pause in typing.
  const announceEnd = async (runs: readonly Run[]) => {
    // With no upper limit on the wait, the dialog is held back for as long as the writer keeps
    // typing without a pause of two seconds.
    await whenTypingPauses({ pauseMs: 2000, longestWaitMs: Number.POSITIVE_INFINITY })
    // Opened before the totals are loaded, since loading waits for saves and may take a while.
    setComplete(true)
    setTotals(await loadTotals(projectId, runs))
  }
  // left open, it would take the first words, and each blank would press "Pause"
  const startAndWrite = () => {
    timer.startTimer()
    setOpen(false)
  }
  const label = t('common.shared.timer')
  // Minutes are not carried into hours: 125 seconds read 2:05, and 3900 read 65:00.
  const countdown = `${Math.floor(timeLeft / 60)}:${String(timeLeft % 60).padStart(2, '0')}`
  return (
    <>
      <Popover open={isOpen} onOpenChange={setOpen}>
        <PopoverTrigger
          aria-label={timeLeft > 0 ? `${label} ${countdown}` : label}
          onPointerEnter={TimerPanel.preload}
          render={
            <Button
              variant={timeLeft > 0 ? 'ghost' : 'icon'}
              className={timeLeft > 0 ? 'gap-1 px-2' : undefined}
              tooltip={label}
              tooltipPosition="bottom"
            />
          }
        >
          <LineIcon icon={Timer02Icon} />
          {timeLeft > 0 && <span className="text-xs tabular-nums">{countdown}</span>}
        </PopoverTrigger>
        <PopoverContent aria-label={label} className="min-h-32">
          <Suspense>
            <TimerPanel
              timeLeft={timeLeft}
              isRunning={timer.isRunning}
              onTimeLeftChange={timer.setDuration}
              onStart={startAndWrite}
              onPause={timer.pauseTimer}
            />
          </Suspense>
        </PopoverContent>
      </Popover>
      <TimerCompleteDialog open={isComplete} onOpenChange={setComplete} totals={totals} />
    </>
  )
}

/**
 * Adds up the word counts of all runs, as a timer that was paused has several stretches. Gives
 * null without a project or on a failure, which is logged and not thrown, so the caller needs no
 * catch.
 */
async function loadTotals(projectId: number | null, runs: readonly Run[]) {
  if (projectId === null) return null
  try {
    // The last words may not be saved yet, so the count waits for that.
    await waitForEditorSaves()
    // Each run is spread into the arguments after the project id. One failed request rejects the
    // whole batch, so a partial sum is never shown as the total.
    const counts = await Promise.all(
      runs.map(run => window.api.getWordCountActivitySince(projectId, ...run)),
    )
    // Starts at 0, so an empty list of runs gives zeros and not null.
    const sumOf = (field: keyof WordTotals) => counts.reduce((sum, count) => sum + count[field], 0)
    return {
      wordsAdded: sumOf('wordsAdded'),
      wordsRemoved: sumOf('wordsRemoved'),
      netWords: sumOf('netWords'),
    }
  } catch (error) {
    console.error('Failed to load timer word activity summary', error)
    return null
  }
}
