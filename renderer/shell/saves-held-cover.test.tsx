// @vitest-environment happy-dom
import { holdEditorSaves } from '@pages/foundation/saves/save-hold'
import { act, render } from '@testing-library/react'
import { createPortal } from 'react-dom'
import { expect, it, vi } from 'vitest'
import { SavesHeldCover } from './saves-held-cover'

it('takes no typing while saves are held, and gives the focus back afterwards', () => {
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
  text.blur()
  // React refocuses the body after a commit, which a browser ignores and happy-dom doesn't
  vi.spyOn(document.body, 'focus').mockImplementation(() => {})
  act(() => release(true))
  expect(text.parentElement?.inert).toBe(false)
  expect(document.activeElement).toBe(text)
})
