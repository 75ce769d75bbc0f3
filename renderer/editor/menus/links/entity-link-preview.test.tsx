// @vitest-environment happy-dom
import { createQueryClient } from '@pages/foundation/data/query-client'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { notFound } from '@shared/utils/not-found'
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen } from '@testing-library/react'
import { getDefaultStore } from 'jotai'
import { afterEach, expect, it, vi } from 'vitest'
import { EntityLinkPreview } from './entity-link-preview'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

it.each([
  ['concept', 1, 'This concept is in the trash.'],
  ['concept', 2, 'This concept is no longer here'],
  ['segment', 1, 'This segment is in the trash.'],
  ['segment', 2, 'This segment is no longer here'],
] as const)('tells where the %s %i has gone', async (entityType, entityId, message) => {
  vi.stubGlobal('api', {
    getConceptById: async (id: number) => (id === 1 ? { deleted_at: new Date() } : null),
    getSegmentById: async () => {
      throw notFound('Segment')
    },
    getDeletedItems: async () => [{ type: 'segment', id: 1 }],
  })
  getDefaultStore().set(currentProjectIdAtom, 1)
  const link = { kind: 'entity', entityType, entityId, href: '', isSpeaker: false } as const
  render(
    <QueryClientProvider client={createQueryClient()}>
      <EntityLinkPreview link={link} />
    </QueryClientProvider>,
  )
  expect((await screen.findByText(message)).parentElement?.textContent).toBe(message)
})
