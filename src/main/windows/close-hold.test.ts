/*
 * Checks that a closing window is held until its page has answered the request to save, with a
 * fake window and a fake clock. A test presses close, lets the page answer or time pass, and then
 * looks at whether the window has closed and how many requests went out. The window is new for
 * each test, while the option mocks are shared and have their calls cleared afterwards.
 */
import { EDITOR_SAVE_FLUSH_DONE_CHANNEL } from '@shared/bridge/page-events'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { flushEditorSavesBeforeClose, flushEditorSavesBeforeQuit } from './close-hold'
import { expectDocument } from './editor-save-flush'
import { createFakeWindow } from './testing/fake-window'

/**
 * Moves the clock by nothing but lets waiting promise callbacks run, so a decision has taken
 * effect before the test looks at it.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

describe('a window that closes', () => {
  let fake: ReturnType<typeof createFakeWindow>
  const options = {
    isQuitting: vi.fn(() => false),
    quit: vi.fn(),
    confirmCloseWhileSaving: vi.fn(async () => false),
    onCloseCancelled: vi.fn(),
  }

  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    fake = createFakeWindow()
    flushEditorSavesBeforeClose(fake.window, options)
  })
  afterEach(() => {
    vi.useRealTimers()
    vi.restoreAllMocks()
    vi.clearAllMocks()
  })

  // Replies to the newest request unless another id is given.
  const answer = (result: string, id = fake.flushRequests.at(-1)) =>
    fake.answer(EDITOR_SAVE_FLUSH_DONE_CHANNEL, id, result)

  it('asks the page once, however often the writer presses close', async () => {
    fake.window.close()
    fake.window.close()
    expect(fake.flushRequests).toHaveLength(1)
    // This id was never sent out, so the reply must be ignored and the window stay open.
    answer('saved', 99_999)
    await settle()
    expect(fake.isClosed).toBe(false)
    answer('saved')
    await settle()
    expect(fake.isClosed).toBe(true)
  })

  it('stays open when the page is silent for five seconds and the writer waits', async () => {
    fake.window.close()
    // One millisecond short of the limit of 5000, so the writer must not have been asked yet.
    await vi.advanceTimersByTimeAsync(4_999)
    expect(options.confirmCloseWhileSaving).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(options.onCloseCancelled).toHaveBeenCalledOnce()
    expect(fake.isClosed).toBe(false)

    // The decision to stay has ended the first attempt, so this close sends a request of its own.
    fake.window.close()
    expect(fake.flushRequests).toHaveLength(2)
  })

  it('gives a page that is still coming its time', async () => {
    expectDocument(fake.window)
    fake.window.close()
    // Well past the usual 5 seconds but within the 30 that a document still on its way is given.
    // Once it is ready it is asked again, which makes two requests.
    await vi.advanceTimersByTimeAsync(20_000)
    fake.emitOfPage('domReady')
    expect(fake.flushRequests).toHaveLength(2)
    answer('saved')
    await settle()
    expect(options.confirmCloseWhileSaving).not.toHaveBeenCalled()
    expect(fake.isClosed).toBe(true)
  })

  it('repeats a quit as a quit', async () => {
    // True only once, for the check made as the close is held. The mocked quit closes the window
    // again, and this time the close must go through.
    options.isQuitting.mockReturnValueOnce(true)
    options.quit.mockImplementationOnce(() => fake.window.close())
    fake.window.close()
    answer('saved')
    await settle()
    expect(options.quit).toHaveBeenCalledOnce()
    expect(fake.isClosed).toBe(true)
  })

  it('is not asked twice when a restart has asked already, and refuses one over unsaved text', async () => {
    // Not awaited yet: the request is sent before the call returns, so it can be answered on the
    // next line.
    const refused = flushEditorSavesBeforeQuit(fake.window)
    answer('failed')
    await expect(refused).rejects.toThrow('(failed)')

    const flushed = flushEditorSavesBeforeQuit(fake.window)
    answer('saved')
    await flushed
    fake.window.close()
    expect(fake.isClosed).toBe(true)
  })
})
