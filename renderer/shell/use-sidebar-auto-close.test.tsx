// @vitest-environment happy-dom
import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { cleanup, renderHook } from '@testing-library/react'
import { createStore, Provider } from 'jotai'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { useSidebarAutoClose } from './use-sidebar-auto-close'

afterEach(() => {
  // Unmounts the hook, which removes its focusin listener from the window; left there, it would
  // react to the events of a later test.
  cleanup()
  vi.unstubAllGlobals()
})

test('in a narrow window the sidebar covers the page only while it is used, and is back once there is room', () => {
  // Stands for the media query list. It is a real EventTarget, so the hook can listen to it, and
  // matches can be changed by hand before a change event is sent.
  const narrow = Object.assign(new EventTarget(), { matches: true })
  vi.stubGlobal('matchMedia', () => narrow)
  const store = createStore()
  store.set(primarySidebarStateAtom, 'open')
  const wrapper = ({ children }: { readonly children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  renderHook(useSidebarAutoClose, { wrapper })
  expect(store.get(primarySidebarStateAtom)).toBe('closed')

  // The hook recognises the page by its main element, so the focus event has to come from inside
  // one.
  const page = document.body.appendChild(document.createElement('main'))
  store.set(primarySidebarStateAtom, 'open')
  // Focus outside main, as in the sidebar itself, must not close it. The events bubble because the
  // hook listens on the window.
  document.body.dispatchEvent(new Event('focusin', { bubbles: true }))
  expect(store.get(primarySidebarStateAtom)).toBe('open')
  page.dispatchEvent(new Event('focusin', { bubbles: true }))
  expect(store.get(primarySidebarStateAtom)).toBe('closed')

  // It reopens although the focus closed it last: the hook still remembers that it closed the
  // sidebar itself at the start.
  narrow.matches = false
  narrow.dispatchEvent(new Event('change'))
  expect(store.get(primarySidebarStateAtom)).toBe('open')
})
