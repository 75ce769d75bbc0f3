// @vitest-environment happy-dom
import { customThemesQueryOptions } from '@pages/foundation/data/preferences/custom-themes'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import {
  currentProjectIdAtom,
  globalThemeAppearanceAtom,
  selectedThemeAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { createStore, Provider } from 'jotai'
import { expect, it } from 'vitest'
import { useSelectedTheme } from './use-selected-theme'

/**
 * Used with the override both off and on: the same columns must be ignored in one case and win in
 * the other.
 */
const own = { appearance_mode: 'dark', appearance_dark_theme: 'goblin' }

// Each source has a theme of its own: `forest` was shown last, `sakura` is the workspace's light
// theme and `goblin` the project's dark one. The result therefore tells which source was used.
// With the flag at 0, for instance, `goblin` would mean that the project's columns were read
// although they are switched off.
it.each([
  ['of the workspace without a project', null, undefined, 'sakura'],
  ['shown last until the project is read', 1, undefined, 'forest'],
  ['of the workspace in most projects', 1, { appearance_override_enabled: 0, ...own }, 'sakura'],
  ['of the project that has its own', 1, { appearance_override_enabled: 1, ...own }, 'goblin'],
  [
    'that its side begins with while the chosen one is deleted',
    1,
    { appearance_override_enabled: 1, ...own, appearance_dark_theme: 'custom:dusk' },
    'beta-dark',
  ],
])('the theme is the one %s', (_, projectId, project, theme) => {
  const store = createStore()
  store.set(selectedThemeAtom, 'forest')
  store.set(currentProjectIdAtom, projectId)
  store.set(globalThemeAppearanceAtom, {
    mode: 'light',
    lightTheme: 'sakura',
    darkTheme: 'beta-dark',
  })
  // Disabled queries fetch nothing, so whatever is not put into the cache stays pending.
  const client = new QueryClient({ defaultOptions: { queries: { enabled: false } } })
  // A loaded but empty list, which is not the same as none: it shows that `custom:dusk` no longer
  // exists.
  client.setQueryData(customThemesQueryOptions.queryKey, [])
  // The case is spread last, so its columns win over these defaults.
  const projects = project && { appearance_light_theme: 'beta', appearance_theme: null, ...project }
  // Left out in the second case, where a project is open but not yet read.
  if (projects) client.setQueryData(projectKeys.project(projectId), { projects })
  const { result } = renderHook(() => useSelectedTheme(), {
    wrapper: ({ children }) => (
      <Provider store={store}>
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      </Provider>
    ),
  })
  expect(result.current).toBe(theme)
})
