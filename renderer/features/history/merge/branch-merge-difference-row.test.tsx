// @vitest-environment happy-dom

import { createQueryClient } from '@pages/foundation/data/query-client'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph } from '@shared/content/testing/documents'
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { getDefaultStore } from 'jotai'
import { expect, it } from 'vitest'
import { BranchMergeDifferenceRow } from './branch-merge-difference-row'

/**
 * The stored label is an old name: the stubbed lookup below calls entity 1 "Jack".
 */
const tom = {
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId: 1, labelSnapshot: 'Tom', displayMode: 'canonical' },
}
/**
 * Reads "Tom lies." as stored, and "Jack lies." once the name is looked up.
 */
const written = doc({ type: 'paragraph', content: [tom, { type: 'text', text: ' lies.' }] })
  .content!

/**
 * The target equals the base, so only the source has changed. `onChoose` is left out, which
 * renders the row as in a plain comparison. Each call makes its own query client, so no names are
 * cached from the test before.
 */
function showRow(base: readonly RichContentNode[], source: readonly RichContentNode[]) {
  Object.assign(window, {
    api: { getCurrentNames: async () => ({ concept: { 1: 'Jack' }, segment: {}, alias: {} }) },
  })
  // The tree has no jotai provider, so its atoms are read from this default store.
  getDefaultStore().set(currentProjectIdAtom, 1)
  render(
    <QueryClientProvider client={createQueryClient()}>
      <BranchMergeDifferenceRow
        difference={{ kind: 'difference', id: 0, base, source, target: base, changedBy: 'source' }}
        label="Changed in Darker"
        choice={undefined}
        active={false}
        sourceName="Darker"
        targetName="Primary"
        onShow={() => {}}
      />
    </QueryClientProvider>,
  )
}

// In the last two cases the source has no words, once for lack of blocks and once with an empty
// paragraph, so the row must quote the target.
it.each([
  ['added', [], written],
  ['removed', written, []],
  ['emptied', written, doc(paragraph('')).content!],
])('calls people by the names of today in words that were %s', async (_, base, source) => {
  showRow(base, source)
  // The names arrive asynchronously, so the text has to be waited for.
  expect(await screen.findByText('Jack lies.')).toBeTruthy()
})

it('says that a picture was removed, which the text below can no longer show', async () => {
  showRow([node('image')], [])
  expect(await screen.findByText('Image')).toBeTruthy()
})
