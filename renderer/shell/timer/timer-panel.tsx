import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { DurationRuler, MAX_MINUTES } from './duration-ruler'
import { TimeField } from './time-field'

type TimerPanelProps = {
  readonly timeLeft: number
  readonly isRunning: boolean
  readonly onTimeLeftChange: (seconds: number) => void
  readonly onStart: () => void
  readonly onPause: () => void
}

export function TimerPanel({
  timeLeft,
  isRunning,
  onTimeLeftChange,
  onStart,
  onPause,
}: TimerPanelProps) {
  const { t } = useTranslation()
  // clicking "Start" ends the editing of a time, and must also start the timer
  const [isTyping, setIsTyping] = useState(false)
  const [minutes, seconds] = [Math.floor(timeLeft / 60), timeLeft % 60]
  const rulerMinutes = Math.min(Math.ceil(timeLeft / 60), MAX_MINUTES)
  const setTime = (minutes: number, seconds: number) => {
    if (!isRunning) onTimeLeftChange(Math.min(minutes * 60 + seconds, MAX_MINUTES * 60))
  }
  return (
    <>
      <DurationRuler
        minutes={rulerMinutes}
        disabled={isRunning}
        label={t('timer.rulerLabel')}
        onChange={chosen => chosen !== rulerMinutes && setTime(chosen, 0)}
      />
      <div className="flex items-center justify-between">
        <Button
          variant="ghost"
          size="sm"
          disabled={!isRunning && timeLeft === 0 && !isTyping}
          onClick={isRunning ? onPause : onStart}
        >
          {t(isRunning ? 'common.shared.pause' : 'timer.startTimer')}
        </Button>
        <fieldset
          className={mergeClassNames(
            'flex items-center text-xl tabular-nums',
            timeLeft === 0 && 'opacity-70',
          )}
          onFocus={({ target }) => setIsTyping(target instanceof HTMLInputElement)}
          onBlur={() => setIsTyping(false)}
        >
          <TimeField
            label={t('timer.minutes')}
            value={minutes}
            max={MAX_MINUTES}
            disabled={isRunning}
            onChange={value => setTime(value, seconds)}
          />
          <span aria-hidden="true">:</span>
          <TimeField
            padded
            label={t('timer.seconds')}
            value={seconds}
            max={59}
            disabled={isRunning}
            onChange={value => setTime(minutes, value)}
          />
        </fieldset>
      </div>
    </>
  )
}
