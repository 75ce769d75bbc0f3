// @vitest-environment happy-dom
import { Dialog, DialogContent } from '@pages/foundation/kit/popups/dialog'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { registerEditorChange, retryEditorSave } from '@pages/foundation/saves/save-registry'
import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { EditorSaveStatus } from './save-status'

it('tells a screen reader of each pause of typing once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const key = noteSaveKey(1)
  // Each call of `save` queues a function that settles its promise, so the test decides when and
  // how a save ends, oldest first.
  const answers: ((error?: Error) => void)[] = []
  const save = () =>
    new Promise<void>((resolve, reject) => {
      answers.push(error => (error ? reject(error) : resolve()))
    })
  // The pause of 60,000 ms is far longer than the test runs, so the saves come from the explicit
  // 'save' steps.
  const write = () =>
    registerEditorChange(key, { content: () => ({ type: 'text' }), save, pauseMs: 60_000 })
  const steps = {
    write,
    save: () => void retryEditorSave(key),
    stored: () => answers.shift()?.(),
    'disk full': () => answers.shift()?.(new Error('disk full')),
  }
  render(<EditorSaveStatus saveKey={key} />)
  const told = [screen.getByRole('status').textContent]
  const order = ['write', 'save', 'stored', 'write', 'save', 'disk full'] as const
  for (const step of order) {
    await act(async () => steps[step]())
    told.push(screen.getByRole('status').textContent)
  }
  // One reading before the first step, then one after each of the six: 'stored' gives 'Saved', the
  // second 'write' clears it, and 'disk full' gives the error text.
  expect(told).toEqual(['', '', '', 'Saved', '', '', 'Could not save changes'])
})

it('stays readable beside a dialog, as it would otherwise be announced again once that closes', async () => {
  render(
    <>
      <EditorSaveStatus saveKey={noteSaveKey(2)} />
      <time>today</time>
      <Dialog open>
        <DialogContent aria-label="Settings" />
      </Dialog>
    </>,
  )
  await screen.findByRole('dialog')
  // Once `time` is gone from the role queries, the dialog has hidden its surroundings, and only
  // then does the next lookup prove anything.
  await vi.waitFor(() => expect(screen.queryByRole('time')).toBeNull())
  // `getByRole` throws when nothing matches, so this lookup is the assertion.
  screen.getByRole('status')
})
