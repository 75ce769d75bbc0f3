/*
 * Filters gallery images by text, tags and aspect, and keeps the chosen filters in storage. The
 * hook reads the stored filters, drops tags that no longer exist, waits for the typing to pause
 * and then filters. It returns the filters as they stand now for the controls, next to a result
 * that may lag behind them by the pause.
 */
import {
  type AspectClass,
  aspectClassOf,
  labelsOfImages,
} from '@pages/features/images/filter-images'
import { matchesTags, type TagLogic } from '@pages/features/tags/tag'
import type { ProjectImage } from '@pages/foundation/data/images/project-images'
import { useProjectLabels } from '@pages/foundation/data/labels/project-labels'
import { useSettledValue } from '@pages/foundation/data/use-settled-value'
import { bookAtom } from '@pages/workspace/book-atom'
import { findNames } from '@shared/search/find-names'
import { useAtom } from 'jotai'
import { useMemo } from 'react'

const TYPING_PAUSE_MS = 300

export type GalleryFilters = Readonly<{
  query: string
  selectedTagIds: readonly number[]
  logicalOperator: TagLogic
  aspectRatioFilter: AspectClass | null
}>

export const NO_FILTERS: GalleryFilters = {
  query: '',
  selectedTagIds: [],
  logicalOperator: 'AND',
  aspectRatioFilter: null,
}

type Filterable = Pick<
  ProjectImage,
  'name' | 'file_name' | 'mime_type' | 'width' | 'height' | 'labels'
>

export function filterGallery<Image extends Filterable>(
  images: readonly Image[],
  { query, selectedTagIds, logicalOperator, aspectRatioFilter: aspect }: GalleryFilters,
): Image[] {
  // The texts that a query is matched against. Tag names are among them, so typing a tag's name
  // finds its images without selecting it.
  const textsOf = ({ name, file_name, mime_type, labels }: Image) => [
    name,
    file_name,
    mime_type ?? '',
    ...labels.map(label => label.name),
  ]
  return findNames(images, textsOf, query).shown.filter(
    image =>
      matchesTags(image.labels, selectedTagIds, logicalOperator) &&
      (!aspect || aspectClassOf(image.width, image.height) === aspect),
  )
}

const storedFiltersAtom = bookAtom<Partial<GalleryFilters>>('gallery-search-state', NO_FILTERS)

/** The filters are kept for each project, across restarts. */
export function useGalleryFilters(projectId: number, images: readonly ProjectImage[]) {
  const [stored, store] = useAtom(storedFiltersAtom)
  const { data: labels } = useProjectLabels(projectId)
  // Stored filters may be partial, so NO_FILTERS fills the gaps. While the labels are still
  // loading, each id passes; otherwise a kept selection would be empty until they arrive.
  const filters = useMemo(() => {
    const kept = { ...NO_FILTERS, ...stored }
    const isLive = (id: number) => !labels || labels.some(label => label.id === id)
    // a deleted tag would hide images without being in the menu that could take it back
    return { ...kept, selectedTagIds: kept.selectedTagIds.filter(isLive) }
  }, [stored, labels])
  const { selectedTagIds, logicalOperator, aspectRatioFilter } = filters
  // Only the text waits for the pause. Tags, operator and aspect apply at once.
  const query = useSettledValue(filters.query, TYPING_PAUSE_MS)
  // The key spells out the filters behind this result, so equal filters give an equal key even
  // when the images change.
  const result = useMemo(() => {
    const applied = { query, selectedTagIds, logicalOperator, aspectRatioFilter }
    return { images: filterGallery(images, applied), key: JSON.stringify(applied) }
  }, [images, query, selectedTagIds, logicalOperator, aspectRatioFilter])
  const offeredLabels = useMemo(
    () =>
      labelsOfImages(
        images,
        labels?.filter(({ id }) => selectedTagIds.includes(id)),
      ),
    [images, labels, selectedTagIds],
  )
  return {
    filters,
    offeredLabels,
    result,
    hasActiveFilters: Boolean(filters.query.trim() || selectedTagIds.length || aspectRatioFilter),
    // Merges the change into the cleaned filters, so the next change also removes deleted tags
    // from storage.
    update: (change: Partial<GalleryFilters>) => store({ ...filters, ...change }),
    clearFilters: () => store(NO_FILTERS),
  }
}
