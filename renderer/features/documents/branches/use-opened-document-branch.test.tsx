// @vitest-environment happy-dom
import { paragraph } from '@pages/editor/testing/open-editor'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { registerEditorChange } from '@pages/foundation/saves/save-registry'
import { openSaveSession } from '@pages/foundation/saves/save-session'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'
import { AUTOSAVE_PAUSE_MS } from '../saves/autosave-target'
import { useOpenedDocumentBranch } from './use-opened-document-branch'

const documentOf = (text: string) => ({ type: 'doc', content: [paragraph(text)] })

test('a text that is locked before its last words are stored still shows them', async () => {
  const stored = {
    project_id: 1,
    description: documentOf('One.'),
    content_hash: 'hash-1',
    branchId: 7,
    headId: 3,
    isPrimaryBranch: true,
    readonly: 0,
  } as unknown as SegmentRecord
  const client = new QueryClient()
  const queryKey = ['document']
  // The record is in the cache before the hook first renders, and never counts as stale. So the
  // first render already has it, and `saveKey` below is built from its project and not from a null
  // one.
  client.setQueryData(queryKey, stored)
  const { result } = renderHook(
    () =>
      useOpenedDocumentBranch({ type: 'segment', id: 5 }, () => ({
        queryKey,
        queryFn: () => stored,
        staleTime: Number.POSITIVE_INFINITY,
      })),
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    },
  )
  const unsaved = {
    content: () => documentOf('One. Two.'),
    // Stores nothing, so "Two." exists only in the registered editor change and never reaches the
    // cached record.
    save: async () => {},
    pauseMs: AUTOSAVE_PAUSE_MS,
    session: openSaveSession({ branchId: 7, headId: 3 }),
  }
  registerEditorChange(result.current.saveKey, unsaved)
  // Locks the text and changes nothing else: the description in the cache still ends at "One.",
  // with the same hash, branch and head.
  client.setQueryData(queryKey, { ...stored, readonly: 1 })
  // The query cache tells its observers after `setQueryData` has returned, so the content may only
  // be read once the lock has been rendered.
  await waitFor(() => expect(result.current.documentQuery.data?.readonly).toBe(1))
  expect(result.current.editorContent).toEqual(documentOf('One. Two.'))
})
