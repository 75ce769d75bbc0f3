/*
 * These tests pin down which entries DebugLogger keeps, how it numbers them and how it copies the
 * details it is given. Each test builds its own logger, so the ids start at 1 again. The console
 * methods are silenced before a test and restored after it, together with the environment variable
 * that switches on debug mode.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DebugLogger } from './logger'

describe('DebugLogger', () => {
  beforeEach(() => {
    for (const name of ['log', 'warn', 'error'] as const) {
      vi.spyOn(console, name).mockImplementation(() => {})
    }
  })
  afterEach(() => {
    vi.restoreAllMocks()
    vi.unstubAllEnvs()
  })

  it('keeps the newest 300 warnings and errors, and nothing else', () => {
    const logger = new DebugLogger()
    logger.info('system', 'dropped')
    // Logs 301 warnings, one more than the buffer holds. The dropped info took no id, so `entry 0`
    // has id 1 and is pushed out, which leaves `entry 1` with id 2 in front.
    for (let index = 0; index < 301; index += 1) logger.warn('system', `entry ${index}`)
    const entries = logger.getLogs()
    expect(entries).toHaveLength(300)
    expect(entries[0]).toMatchObject({ id: '2', message: 'entry 1' })
  })

  it('keeps every level in debug mode and goes on counting after a clear', () => {
    vi.stubEnv('LARKSPINE_DEBUG', '1')
    const logger = new DebugLogger()
    logger.update('info', 'looking')
    logger.clearLogs()
    // The update took id 1, and clearing does not reset the counter, so the message that the clear
    // itself logs gets id 2.
    expect(logger.getLogs()).toMatchObject([{ id: '2', message: 'Debug logs cleared' }])
  })

  it('copies an error with its causes and own fields, and survives one that contains itself', () => {
    const logger = new DebugLogger()
    const error = Object.assign(new Error('outer', { cause: new Error('inner') }), { code: 'E1' })
    Object.assign(error, { itself: error })
    logger.error('database', 'failed', error)
    expect(logger.getLogs()[0]?.details).toMatchObject({
      message: 'outer',
      code: 'E1',
      cause: { message: 'inner' },
      itself: '[circular]',
    })
  })

  it('keeps as text what cannot be sent to a page', () => {
    const logger = new DebugLogger()
    logger.warn('system', 'odd', { work: () => 1, mark: Symbol('mark'), rows: 2n })
    const details = logger.getLogs()[0]?.details
    // `structuredClone` throws on functions and symbols, so this line passes only if they have
    // become strings.
    expect(structuredClone(details)).toEqual({ work: '() => 1', mark: 'Symbol(mark)', rows: '2' })
  })

  it('raises the failure of wrapped work unchanged', () => {
    const logger = new DebugLogger()
    const failure = new Error('no')
    expect(() =>
      logger.wrapSync('file', 'Read', () => {
        throw failure
      }),
    ).toThrow(failure)
    expect(logger.getLogs()[0]).toMatchObject({ message: 'Failed: Read' })
  })
})
