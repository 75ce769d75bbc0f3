// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/toast'
import { holdEditorSaves } from '@pages/foundation/saves/save-hold'
import { allowPageToUnload } from '@pages/foundation/saves/unload-guard'
import { act, render } from '@testing-library/react'
import { createPortal } from 'react-dom'
import { expect, it, onTestFinished, vi } from 'vitest'
import { SavesHeldCover } from './saves-held-cover'

it('keeps typing out of a field while saves are held, and gives back the words and the focus afterwards', () => {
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
  // React refocuses the body after a commit, which a browser ignores and happy-dom doesn't
  vi.spyOn(document.body, 'focus').mockImplementation(() => {})
  const warn = vi.spyOn(toast, 'warning')
  act(() => release(true))
  expect(warn).toHaveBeenCalledWith(
    expect.anything(),
    expect.objectContaining({ description: 'Fog.' }),
  )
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
