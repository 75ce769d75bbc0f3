// @vitest-environment happy-dom
import { holdEditorSaves } from '@pages/foundation/saves/save-hold'
import { allowPageToUnload } from '@pages/foundation/saves/unload-guard'
import { act, render } from '@testing-library/react'
import { createPortal } from 'react-dom'
import { expect, it, onTestFinished, vi } from 'vitest'
import { SavesHeldCover } from './saves-held-cover'

it('keeps typing out of a field while saves are held, and gives it the words and the focus afterwards', async () => {
  const { container } = render(
    <SavesHeldCover>
      <textarea />
      {createPortal(<dialog />, document.body)}
    </SavesHeldCover>,
  )
  const text = container.querySelector('textarea')!
  text.focus()
  let release = (_mayGoOn: boolean) => {}
  act(() => {
    release = holdEditorSaves()
  })
  expect(text.parentElement?.inert).toBe(true)
  expect(document.querySelector('dialog')?.inert).toBe(true)
  const typed = document.activeElement as HTMLTextAreaElement
  expect(typed).not.toBe(text)
  typed.value = 'Fog.'
  act(() => release(true))
  await vi.waitFor(() => expect(text.value).toBe('Fog.'))
  expect(text.parentElement?.inert).toBe(false)
  expect(document.activeElement).toBe(text)
})

it('opens the window again when the page was to leave and did not', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { container } = render(
    <SavesHeldCover>
      <textarea />
    </SavesHeldCover>,
  )
  const page = container.querySelector('textarea')!.parentElement!
  let release = (_mayGoOn: boolean) => {}
  act(() => {
    release = holdEditorSaves()
  })
  allowPageToUnload()
  act(() => release(false))
  expect(page.inert).toBe(true)
  vi.runAllTimers()
  expect(page.inert).toBe(false)
})
