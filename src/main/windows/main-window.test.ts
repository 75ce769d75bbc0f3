/*
 * Checks that a page that refuses to unload brings up one question at a time, with a fake window
 * and a shell whose dialogs stay open until the test answers them.
 */
import type { Shell } from '@desktop-shell'
import { afterEach, expect, it, vi } from 'vitest'
import { openMainWindow } from './main-window'
import { createFakeWindow } from './testing/fake-window'

afterEach(() => void vi.restoreAllMocks())

it('asks once about text that failed to save, however often the writer presses close', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const fake = createFakeWindow()
  // Collects the resolvers of the open dialogs. Calling one with 0 or 1 stands for pressing that
  // button.
  const answers: ((button: number) => void)[] = []
  const shell = {
    whenReady: async () => {},
    openWindow: async () => fake.window,
    addressOf: () => 'http://127.0.0.1/index.html',
    displays: { onChanged: () => () => {} },
    dialogs: { message: () => new Promise<number>(resolve => answers.push(resolve)) },
  }
  const [onCloseCancelled, closeAnyway] = [vi.fn(), vi.fn()]
  await openMainWindow(shell as unknown as Shell, {
    placementFile: '',
    isQuitting: () => false,
    quit: () => {},
    onCloseCancelled,
  })
  const pressClose = () => fake.emitOfPage('unloadRefused', { closeAnyway })
  pressClose()
  pressClose()
  expect(answers).toHaveLength(1)

  answers[0]?.(0)
  // The answer passes through several promises before the callback runs. By then the question is
  // released, so the next press may ask a second time.
  await vi.waitFor(() => expect(onCloseCancelled).toHaveBeenCalledOnce())
  pressClose()
  answers[1]?.(1)
  await vi.waitFor(() => expect(closeAnyway).toHaveBeenCalledOnce())
})
