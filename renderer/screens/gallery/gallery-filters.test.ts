// @vitest-environment happy-dom
import type { ProjectImage } from '@pages/foundation/data/images/project-images'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { openProjectUuidAtom } from '@pages/workspace/open-project'
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { getDefaultStore } from 'jotai'
import { createElement, type PropsWithChildren } from 'react'
import { expect, test } from 'vitest'
import {
  filterGallery,
  type GalleryFilters,
  NO_FILTERS,
  useGalleryFilters,
} from './gallery-filters'

const tag = (id: number, name: string) => ({ id, name, scope: 'image', color: '#000000' })
const [pets, food] = [tag(1, 'Pets'), tag(2, 'Pantry')]
/**
 * At 1000x950 a picture is nearly square, yet the 'square' case below expects only the one of
 * 1000x1000.
 */
const file = { file_name: 'a.png', mime_type: null, width: 1000, height: 950 }
const images = [
  { ...file, name: 'cat food', labels: [pets, food] },
  { ...file, name: 'tomcat', labels: [pets], height: 1000 },
  { ...file, name: 'harbour', labels: [], mime_type: 'image/webp', width: null },
]

// Each row overrides some of NO_FILTERS and names the images left, in their original order. 'cat '
// has to find 'tomcat' too, so the space at the end must not count, and a blank query hides
// nothing. 'PETS' matches through a label and 'webp' through the mime type.
test.each<[Partial<GalleryFilters>, string]>([
  [{ query: 'cat ' }, 'cat food,tomcat'],
  [{ query: 'Tomcat' }, 'tomcat'],
  [{ query: '  ' }, 'cat food,tomcat,harbour'],
  [{ query: 'PETS' }, 'cat food,tomcat'],
  [{ query: 'webp' }, 'harbour'],
  [{ selectedTagIds: [1, 2] }, 'cat food'],
  [{ selectedTagIds: [1, 2], logicalOperator: 'OR' }, 'cat food,tomcat'],
  [{ aspectRatioFilter: 'square' }, 'tomcat'],
])('%o shows %s', (filters, names) => {
  const shown = filterGallery(images, { ...NO_FILTERS, ...filters })
  expect(shown.map(({ name }) => name).join()).toBe(names)
})

test('a kept filter forgets a deleted tag, and still offers one that no image carries any more', async () => {
  const gone = 7
  // Has to be set before the hook runs, since the storage key below ends in this value.
  getDefaultStore().set(openProjectUuidAtom, 'atlas')
  const unused = tag(3, 'Unplaced')
  localStorage.setItem(
    'gallery-search-state:atlas',
    JSON.stringify({ selectedTagIds: [pets.id, unused.id, gone], logicalOperator: 'OR' }),
  )
  // The labels lack id 7, which makes it the deleted tag.
  Object.assign(window, { api: { getProjectLabels: async () => [pets, food, unused] } })
  const client = createQueryClient()
  const { result } = renderHook(() => useGalleryFilters(1, images as unknown as ProjectImage[]), {
    wrapper: ({ children }: PropsWithChildren) =>
      createElement(QueryClientProvider, { client }, children),
  })
  // Until the labels have loaded, 7 is still part of the selection, so the test waits for it to
  // go.
  await waitFor(() => expect(result.current.filters.selectedTagIds).toEqual([pets.id, unused.id]))
  // 'Unplaced' is on no image and is offered only because it is selected. The expected order is
  // alphabetical.
  expect(result.current.offeredLabels.map(({ name }) => name)).toEqual([
    'Pantry',
    'Pets',
    'Unplaced',
  ])
})
