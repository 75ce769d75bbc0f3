/*
 * Checks that a second request for the same dialog, made while the first is open, counts as
 * canceled, with the system's chooser replaced by promises that the test settles itself.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { system } from '../system/system'
import { createDialogs } from './dialogs'

afterEach(() => vi.restoreAllMocks())

it('shows one dialog for a double click, and another once that is closed', async () => {
  const answers: ((paths: string[]) => void)[] = []
  vi.spyOn(system, 'chooseFiles').mockImplementation(
    () => new Promise(resolve => void answers.push(resolve)),
  )
  // Empty objects will do here, because `open` uses none of the three; only `message` does.
  const dialogs = createDialogs({} as never, {} as never, {} as never)
  const ask = () => dialogs.open(null, { title: 'Choose a folder', selects: 'folder' })
  const first = ask()
  expect(await ask()).toEqual({ canceled: true, filePaths: [] })
  answers[0]!(['/books'])
  expect(await first).toEqual({ canceled: false, filePaths: ['/books'] })
  void ask()
  expect(answers).toHaveLength(2)
})
