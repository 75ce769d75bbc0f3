/*
 * Keeps diagnostic entries in a bounded buffer, repeats them on the console and times the steps of
 * the start-up. The shorthands and the two wrappers all end in `log`, which drops everything but
 * warnings and errors unless debug mode is on. A kept entry stores a plain copy of its details,
 * while the console gets the original. The start-up functions write info entries through the one
 * shared logger, so without debug mode they record nothing but still run the work.
 */
import { messageOf } from '@shared/utils/message-of'

export type LogLevel = 'info' | 'warn' | 'error' | 'success' | 'debug'

export type LogEntry = {
  readonly id: string
  readonly level: LogLevel
  readonly category: string
  readonly message: string
  readonly details: unknown
  readonly timestamp: Date
}

/**
 * Maps the name of a shorthand to the category written into its entries. Only `update` differs: it
 * is logged as `updater`.
 */
const areas = {
  database: 'database',
  backup: 'backup',
  update: 'updater',
  ipc: 'ipc',
  system: 'system',
  window: 'window',
  file: 'file',
} as const

type Area = keyof typeof areas

/** Keeps the newest entries for the settings page and repeats them on the console. */
export class DebugLogger {
  readonly maxBufferSize = 300
  private logBuffer: LogEntry[] = []
  private nextId = 0

  log(level: LogLevel, category: string, message: string, details?: unknown): void {
    // The variable is read on every call, so a change takes effect without a new logger. An entry
    // that is not kept uses up no id and is not printed either.
    const isKept = level === 'warn' || level === 'error' || process.env.LARKSPINE_DEBUG === '1'
    if (!isKept) return
    this.nextId += 1
    this.addToBuffer({
      id: String(this.nextId),
      level,
      category,
      message,
      details: serializeDetails(details),
      timestamp: new Date(),
    })
    printEntry(level, `[${category.toUpperCase()}] ${message}`, details)
  }

  /**
   * Each of these fields holds an arrow function bound to this logger, so it can be handed on
   * without its object. `at` and `in` are methods of the prototype and therefore exist when the
   * fields are initialised.
   */
  info = this.at('info')
  warn = this.at('warn')
  error = this.at('error')
  success = this.at('success')
  debug = this.at('debug')

  database = this.in('database')
  backup = this.in('backup')
  update = this.in('update')
  ipc = this.in('ipc')
  system = this.in('system')
  window = this.in('window')
  file = this.in('file')

  async wrapAsync<T>(category: string, operation: string, work: () => Promise<T>): Promise<T> {
    this.info(category, `Starting: ${operation}`)
    try {
      // The await has to stay inside the try: if the promise were returned as it is, a rejection
      // would pass by the catch and no failure would be logged.
      const result = await work()
      this.success(category, `Completed: ${operation}`)
      return result
    } catch (error) {
      this.logFailure(category, operation, error)
      throw error
    }
  }

  wrapSync<T>(category: string, operation: string, work: () => T): T {
    this.info(category, `Starting: ${operation}`)
    try {
      const result = work()
      this.success(category, `Completed: ${operation}`)
      return result
    } catch (error) {
      this.logFailure(category, operation, error)
      throw error
    }
  }

  getLogs(): LogEntry[] {
    // A new array, so a caller may sort or empty it without touching the buffer. The entries in it
    // are the same objects.
    return [...this.logBuffer]
  }

  getLogsByLevel(level: LogLevel): LogEntry[] {
    return this.logBuffer.filter(entry => entry.level === level)
  }

  clearLogs(): void {
    this.logBuffer = []
    // Logged after the buffer is replaced, so in debug mode it is the first entry of the new one.
    // Otherwise this info is dropped and the buffer stays empty.
    this.system('info', 'Debug logs cleared')
  }

  private addToBuffer(entry: LogEntry): void {
    this.logBuffer.push(entry)
    if (this.logBuffer.length > this.maxBufferSize) {
      // The negative start counts from the end: at 301 entries the last 300 stay and the oldest
      // goes.
      this.logBuffer = this.logBuffer.slice(-this.maxBufferSize)
    }
  }

  private at(level: LogLevel) {
    return (category: string, message: string, details?: unknown) =>
      this.log(level, category, message, details)
  }

  private in(area: Area) {
    return (level: LogLevel, message: string, details?: unknown) =>
      this.log(level, areas[area], message, details)
  }

  private logFailure(category: string, operation: string, error: unknown): void {
    this.error(category, `Failed: ${operation}`, {
      error: messageOf(error),
      stack: error instanceof Error ? error.stack : undefined,
    })
  }
}

/** A plain copy that can be sent to a page. What contains itself is named, not followed. */
export function serializeDetails(value: unknown, above: readonly object[] = []): unknown {
  if (typeof value === 'function' || typeof value === 'symbol' || typeof value === 'bigint') {
    return String(value)
  }
  if (!value || typeof value !== 'object') return value
  if (value instanceof Date) return value
  if (above.includes(value)) return '[circular]'
  // Holds only the objects on the way down to this value. One that appears twice side by side is
  // therefore copied twice, and only one found inside itself becomes `[circular]`.
  const inside = [...above, value]
  if (Array.isArray(value)) return value.map(item => serializeDetails(item, inside))
  if (value instanceof Error) return serializeError(value, inside)
  const copy: Record<string, unknown> = {}
  for (const key in value) copy[key] = serializeDetails(Reflect.get(value, key), inside)
  return copy
}

function serializeError(error: Error, inside: readonly object[]): Record<string, unknown> {
  const copy: Record<string, unknown> = {
    name: error.name,
    message: error.message,
    stack: error.stack,
  }
  // Own names include those that can't be enumerated, such as `cause`, which a `for...in` loop
  // would miss. The nested error goes through `serializeDetails` again, so a chain of causes is
  // copied to its end.
  for (const key of Object.getOwnPropertyNames(error)) {
    if (!(key in copy)) copy[key] = serializeDetails(Reflect.get(error, key), inside)
  }
  return copy
}

function printEntry(level: LogLevel, line: string, details: unknown): void {
  const print = level === 'error' ? console.error : level === 'warn' ? console.warn : console.log
  try {
    print(line, details || '')
  } catch {
    // a console that has gone takes no part in the work that logs
  }
}

export const debugLogger = new DebugLogger()

const loadedAt = performance.now()
/**
 * Rounds to a tenth of a millisecond: 12.345 becomes 123.45, then 123, then 12.3.
 */
const millisecondsSince = (moment: number) => Math.round((performance.now() - moment) * 10) / 10

type Details = Readonly<Record<string, unknown>>

/** One line of the start-up record: run with `LARKSPINE_DEBUG=1` to read where the time goes. */
export function markStartup(step: string, details: Details = {}): void {
  // The time is spread in last, so a detail that is also called `elapsedMs` can't replace it. It
  // counts from the loading of this module, not from the start of the step.
  debugLogger.info('startup', step, { ...details, elapsedMs: millisecondsSince(loadedAt) })
}

/** Marks the start of a step. Returns a function that marks its end. */
export function beginStartupStep(step: string): (details?: Details) => void {
  const startedAt = performance.now()
  markStartup(`${step} started`)
  return details =>
    markStartup(`${step} completed`, { ...details, durationMs: millisecondsSince(startedAt) })
}

export async function startupStep<Result>(
  step: string,
  work: () => Result | Promise<Result>,
): Promise<Result> {
  const finish = beginStartupStep(step)
  try {
    // Awaited so that the end is marked after the work has settled. It is marked after a failure
    // too, so "completed" says that the step ended, not that it succeeded.
    return await work()
  } finally {
    finish()
  }
}
