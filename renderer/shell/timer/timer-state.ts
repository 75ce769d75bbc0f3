import { useAtom } from 'jotai'
import { atomWithStorage, createJSONStorage } from 'jotai/utils'

type TimerState = {
  /** Seconds; while the timer stands, the duration that it will run. */
  readonly timeLeft: number
  /** Null while the timer stands. */
  readonly timerEndsAt: number | null
  /** Kept through pauses: the words are counted from here. */
  readonly sessionStartedAt: number | null
}

const IDLE: TimerState = { timeLeft: 0, timerEndsAt: null, sessionStartedAt: null }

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
    /** A new time begins a new session; a paused one goes on only with the time that was left. */
    setDuration: (timeLeft: number) => {
      if (timeLeft !== state.timeLeft) setState({ ...IDLE, timeLeft })
    },
    startTimer: () =>
      setState(({ timeLeft, sessionStartedAt }) => ({
        timeLeft,
        timerEndsAt: Date.now() + timeLeft * 1000,
        sessionStartedAt: sessionStartedAt ?? Date.now(),
      })),
    pauseTimer: () => setState(timer => ({ ...timer, timerEndsAt: null })),
    /** Also ends the session, or the next run would count its words again. */
    completeTimer: () => setState(IDLE),
  }
}
