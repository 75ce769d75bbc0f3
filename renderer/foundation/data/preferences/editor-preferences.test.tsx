// @vitest-environment happy-dom

import type { EditorViewPreferences } from '@shared/preferences/editor-view-preferences'
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { createQueryClient } from '../query-client'
import {
  defaultEditorViewPreferences,
  useEditorViewPreferences,
  useUpsertEditorAppearancePreferences,
} from './editor-preferences'
import { preferenceKeys } from './preference-keys'

/**
 * Mounts the query next to the mutation, so that the record has an observer and is refetched when
 * it is invalidated.
 */
function useChange() {
  useEditorViewPreferences(1)
  return useUpsertEditorAppearancePreferences().mutate
}

/** A main process that stores at once and answers when told. */
async function openPreferences() {
  // One entry for each call that waits for its answer, oldest first.
  const answers: ((error?: Error) => void)[] = []
  let stored = defaultEditorViewPreferences(1)
  const api = {
    getEditorViewPreferences: async () => stored,
    upsertEditorAppearancePreferences: (change: object) =>
      new Promise((resolve, reject) => {
        // Merged when the call arrives, but `stored` takes it over when the answer comes without
        // an error. A refused change thus leaves `stored` as it was.
        const segmentAppearance = { ...stored.segmentAppearance, ...change }
        answers.push(error => {
          if (error) return reject(error)
          stored = { ...stored, segmentAppearance }
          resolve(segmentAppearance)
        })
      }),
  }
  Object.assign(window, { api })
  const client = createQueryClient()
  const { result } = renderHook(useChange, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  // Lets the first read finish, so the choices start from a loaded record.
  await act(async () => {})
  return {
    choose: (fontSizePx: number) =>
      act(async () => result.current({ projectId: 1, scope: 'segment', fontSizePx })),
    answer: (error?: Error) => act(async () => answers.shift()?.(error)),
    shownSize: () =>
      client.getQueryData<EditorViewPreferences>(preferenceKeys.editorViewPreferences(1))
        ?.segmentAppearance.fontSizePx,
  }
}

const refused = new Error('disk full')

// The size starts at 16, then 20 and 24 are chosen. If the second is refused, the 20 of the first
// remains; if both are, it is 16 again.
it.each([
  ['both are stored', undefined, undefined, 24],
  ['the first is refused', refused, undefined, 24],
  ['the second is refused', undefined, refused, 20],
  ['both are refused', refused, refused, 16],
])('a quick second choice stays in sight, and in the end what is stored: %s', async (...story) => {
  const [, first, second, stored] = story
  const { choose, answer, shownSize } = await openPreferences()
  await choose(20)
  await choose(24)
  await answer(first)
  // The second change is still pending here, so neither an answer nor an error to the first may
  // alter what is shown.
  expect(shownSize()).toBe(24)
  await answer(second)
  // Waits, because after a refused last choice the cache first gets the 20 shown before it, and
  // the refetch then brings the stored value.
  await vi.waitFor(() => expect(shownSize()).toBe(stored), 30_000)
})
