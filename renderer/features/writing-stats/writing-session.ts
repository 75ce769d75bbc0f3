import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'

const STORAGE_KEY = 'writingSession'
const SESSION_GAP_MS = 30 * 60_000
const PAUSE_MS = 2 * 60_000

const NUMBER_FIELDS = [
  'projectId',
  'startedAt',
  'lastActivityAt',
  'intervalStart',
  'completedMs',
  'wordsAdded',
  'wordsRemoved',
] as const

type Session = Record<(typeof NUMBER_FIELDS)[number], number> & {
  readonly currentWords: Map<string, number>
  readonly titles: Map<string, string>
}

const listeners = new Set<() => void>()
let session = restoreWritingSession()
let snapshot = readWritingSessionSnapshot()

/**
 * Counts one save of a document. Saves come at most once per pause in typing, so each is published at
 * once. `wordsBefore` is used for the document's first save in the session only.
 */
export function recordWritingSessionActivity(
  projectId: number,
  documentKey: string,
  wordsBefore: number,
  wordsAfter: number,
  now = Date.now(),
  title = documentKey,
): void {
  const rest = session ? now - session.lastActivityAt : 0
  if (session?.projectId !== projectId || rest >= SESSION_GAP_MS) {
    session = startSession(projectId, now)
    // Less than none: the system's clock was put back, and measured across that the time would be negative.
  } else if (rest >= PAUSE_MS || rest < 0) {
    session.completedMs += session.lastActivityAt - session.intervalStart
    session.intervalStart = now
  }
  const change = wordsAfter - (session.currentWords.get(documentKey) ?? wordsBefore)
  session.wordsAdded += Math.max(0, change)
  session.wordsRemoved += Math.max(0, -change)
  session.currentWords.set(documentKey, wordsAfter)
  session.titles.set(documentKey, title)
  session.lastActivityAt = now
  storeSession(session)
  snapshot = readWritingSessionSnapshot()
  for (const listener of listeners) listener()
}

/**
 * Called when a document got other words than those that were typed, as by a split or a restore: its next
 * save is counted against the stored text.
 */
export function forgetCountedWords(documentKey: string): void {
  session?.currentWords.delete(documentKey)
}

/** The minutes include the last interval also during a pause, so they never drop. */
export function readWritingSessionSnapshot() {
  if (!session) return null
  const { projectId, startedAt, wordsAdded, wordsRemoved } = session
  return {
    projectId,
    startedAt,
    activeMs: session.completedMs + session.lastActivityAt - session.intervalStart,
    wordsAdded,
    wordsRemoved,
    wordDelta: wordsAdded - wordsRemoved,
    editedFiles: [...session.titles].map(([id, title]) => ({ id, title })),
  }
}

/** For `useSyncExternalStore`. */
export const writingSessionStore = {
  getSnapshot: () => snapshot,
  subscribe(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

/**
 * The session before the page was reloaded; null when there is none or it is damaged. The texts may be
 * others since, as when another computer's version was loaded, so no counts are kept.
 */
export function restoreWritingSession(): Session | null {
  const stored = parseJson(sessionStorage.getItem(STORAGE_KEY))
  if (!isRecord(stored) || !NUMBER_FIELDS.every(field => Number.isFinite(stored[field])))
    return null
  const { titles } = stored
  if (!isPairList(titles)) return null
  return { ...stored, currentWords: new Map(), titles: new Map(titles) } as Session
}

const startSession = (projectId: number, now: number): Session => ({
  projectId,
  startedAt: now,
  lastActivityAt: now,
  intervalStart: now,
  completedMs: 0,
  wordsAdded: 0,
  wordsRemoved: 0,
  currentWords: new Map(),
  titles: new Map(),
})

function storeSession({ currentWords, titles, ...numbers }: Session) {
  const stored = { ...numbers, titles: [...titles] }
  try {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(stored))
  } catch {
    // A full storage must not make the save that is being counted look failed.
  }
}

function isPairList(value: unknown): value is [unknown, unknown][] {
  return Array.isArray(value) && value.every(Array.isArray)
}
