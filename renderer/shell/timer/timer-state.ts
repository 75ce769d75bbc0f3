import { useAtom } from 'jotai'
import { atomWithStorage, createJSONStorage } from 'jotai/utils'

type TimerState = {
  /** Seconds; while the timer stands, the duration that it will run. */
  readonly timeLeft: number
  /** Null while the timer stands. */
  readonly timerEndsAt: number | null
  /** When it was started and paused, in turn. The words that count are those written while it ran. */
  readonly turns: readonly number[]
}

const IDLE: TimerState = { timeLeft: 0, timerEndsAt: null, turns: [] }

/** In session storage, so that a reload of the page, as after a sync, does not end a run. */
const timerAtom = atomWithStorage(
  'writingTimer',
  IDLE,
  createJSONStorage<TimerState>(() => sessionStorage),
  { getOnInit: true },
)

export function useWritingTimerState() {
  const [state, setState] = useAtom(timerAtom)
  return {
    ...state,
    isRunning: state.timerEndsAt !== null,
    setTimeLeft: (timeLeft: number) => {
      if (timeLeft !== state.timeLeft) setState(timer => ({ ...timer, timeLeft }))
    },
    /** A paused session may get more time; without any, it is over. */
    setDuration: (timeLeft: number) =>
      setState(timer => (timeLeft > 0 ? { ...timer, timeLeft } : IDLE)),
    startTimer: () =>
      setState(({ timeLeft, turns }) => ({
        timeLeft,
        timerEndsAt: Date.now() + timeLeft * 1000,
        turns: [...turns, Date.now()],
      })),
    pauseTimer: () =>
      setState(timer => ({ ...timer, timerEndsAt: null, turns: [...timer.turns, Date.now()] })),
    /** Also ends the session, or the next run would count its words again. */
    completeTimer: () => setState(IDLE),
  }
}
