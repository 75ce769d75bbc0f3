import { expect, test } from 'vitest'
import { filterGallery, type GalleryFilters, NO_FILTERS } from './gallery-filters'

const tag = (id: number, name: string) => ({ id, name, scope: 'image', color: '#000000' })
const [pets, food] = [tag(1, 'Pets'), tag(2, 'Pantry')]
const file = { file_name: 'a.png', mime_type: null, width: 1000, height: 950 }
const images = [
  { ...file, name: 'cat food', labels: [pets, food] },
  { ...file, name: 'tomcat', labels: [pets], height: 1000 },
  { ...file, name: 'harbour', labels: [], mime_type: 'image/webp', width: null },
]

test.each<[Partial<GalleryFilters>, string]>([
  [{ query: 'cat ' }, 'cat food'],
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
