// @vitest-environment happy-dom
import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { cleanup, renderHook } from '@testing-library/react'
import { createStore, Provider } from 'jotai'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { useSidebarGivesWay } from './use-sidebar-gives-way'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('a book that opens in a narrow window has its sidebar once there is room', () => {
  // Already narrow before the hook mounts, so the closing below comes from its first check and not
  // from a change event.
  const narrow = Object.assign(new EventTarget(), { matches: true })
  vi.stubGlobal('matchMedia', () => narrow)
  const store = createStore()
  store.set(primarySidebarStateAtom, 'open')
  const wrapper = ({ children }: { readonly children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  renderHook(useSidebarGivesWay, { wrapper })
  expect(store.get(primarySidebarStateAtom)).toBe('closed')

  // The value changes before the event is sent, because the handler reads matches from the list
  // and not from the event. The sidebar reopens since the hook had closed it.
  narrow.matches = false
  narrow.dispatchEvent(new Event('change'))
  expect(store.get(primarySidebarStateAtom)).toBe('open')
})
