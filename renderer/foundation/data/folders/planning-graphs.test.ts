/*
 * Checks that a concept's new excerpt reaches each cached plan, both in nested folders and at the
 * top level.
 */
import { createQueryClient } from '@pages/foundation/data/query-client'
import { expect, test } from 'vitest'
import { folderKeys } from './folder-keys'
import { patchRelatedConcepts } from './planning-graphs'

test('plans show the new opening of a concept beside each segment that is related to it', () => {
  const client = createQueryClient()
  const segment = (id: number, ...related: readonly [id: number, excerpt: string][]) => ({
    type: 'segment',
    id,
    word_count: 1,
    excerpt: 'Ebb',
    relatedConcepts: related.map(([id, excerpt]) => ({ id, excerpt })),
  })
  // Concept 7 appears under segment 5 inside folder 3 and under segment 6 at the root, next to
  // concept 8, which must stay as it is.
  const planOf = (excerpt: string) => {
    const part = {
      type: 'folder',
      id: 3,
      word_count: 1,
      excerpt: 'Ebb',
      children: [segment(5, [7, excerpt])],
    }
    const children = [part, segment(6, [8, 'A town'], [7, excerpt])]
    // A patch recomputes the totals of the folders above a changed segment, so these must already
    // agree with the children: 1 + 1 = 2 words, and "Ebb" twice.
    return { graphRoot: { type: 'folder', id: 0, word_count: 2, excerpt: 'Ebb Ebb', children } }
  }
  const keys = [folderKeys.segmentGraphOfProject(1), folderKeys.segmentGraphOfFolder(3)]
  for (const key of keys) client.setQueryData(key, planOf('A boy'))

  patchRelatedConcepts(client, { id: 7, excerpt: 'A man' })
  for (const key of keys) expect(client.getQueryData(key)).toEqual(planOf('A man'))
})
