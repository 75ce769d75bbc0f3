// @vitest-environment happy-dom
import { pendingBranchComparisonAtom } from '@pages/features/history/merge/pending-comparison'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { getDefaultStore } from 'jotai'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { useBranchComparison } from './use-branch-comparison'

function usePane(ownerId: number) {
  const [branchId, setBranchId] = useState(2)
  const { isOpen, sourceBranchId } = useBranchComparison(
    { type: 'segment', id: ownerId },
    branchId,
    {
      prepareComparison: async () => true,
      switchBranch: async ({ id }) => setBranchId(id),
    },
  )
  return { branchId, isOpen, sourceBranchId }
}

test('a request to compare the open branch is taken by one pane of its document, on the primary branch', async () => {
  const branches = [
    { id: 1, isPrimary: true },
    { id: 2, isPrimary: false },
  ]
  Object.assign(window, { api: { listDocumentBranches: async () => branches } })
  getDefaultStore().set(pendingBranchComparisonAtom, {
    ownerType: 'segment',
    ownerId: 7,
    sourceBranchId: 2,
  })
  const client = createQueryClient()
  const { result } = renderHook(() => [usePane(6), usePane(7), usePane(7)], {
    wrapper: props => <QueryClientProvider client={client} {...props} />,
  })
  const untouched = { branchId: 2, isOpen: false, sourceBranchId: null }
  await waitFor(() =>
    expect(result.current).toEqual([
      untouched,
      { branchId: 1, isOpen: true, sourceBranchId: 2 },
      untouched,
    ]),
  )
})
