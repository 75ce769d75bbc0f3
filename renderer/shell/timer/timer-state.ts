import { useAtom } from 'jotai'
import { atomWithStorage, createJSONStorage } from 'jotai/utils'

/** From a start to the pause after it; the running one has no end. */
export type Run = readonly [start: number, end?: number]

type TimerState = {
  /** Seconds; while the timer stands, the duration that it will run. */
  readonly timeLeft: number
  /** Null while the timer stands. */
  readonly timerEndsAt: number | null
  /** Of this session. The words that count are those written in them. */
  readonly runs: readonly Run[]
}

const IDLE: TimerState = { timeLeft: 0, timerEndsAt: null, runs: [] }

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
      setState(({ timeLeft, runs }) => ({
        timeLeft,
        timerEndsAt: Date.now() + timeLeft * 1000,
        runs: [...runs, [Date.now()]],
      })),
    pauseTimer: () =>
      setState(({ timeLeft, runs }) => ({
        timeLeft,
        timerEndsAt: null,
        runs: runs.map(([start, end = Date.now()]) => [start, end]),
      })),
    /** Also ends the session, or the next run would count its words again. */
    completeTimer: () => setState(IDLE),
  }
}
