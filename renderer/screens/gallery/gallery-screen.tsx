/*
 * Loads the images of the open project and shows them in a grid with a floating filter bar, an
 * upload button and a details dialog. The filter hook holds the filters and their result; the
 * title reads that result directly, while the grid takes a deferred copy so that typing stays
 * responsive. Filters and uploads both feed the grid's key, so either one mounts a fresh grid.
 */
import ImageAdd02Icon from '@hugeicons/core-free-icons/ImageAdd02Icon'
import { ImageFilterBar } from '@pages/features/images/image-filter-bar'
import { TagFilter } from '@pages/features/tags/tag-filter'
import {
  type ProjectImage,
  useProjectImages,
  useUploadProjectImages,
} from '@pages/foundation/data/images/project-images'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { useDeferredValue, useState } from 'react'
import { GalleryEmptyState } from './gallery-empty-state'
import { useGalleryFilters } from './gallery-filters'
import { GalleryGrid } from './gallery-grid'
import { ImageDetailsDialog } from './image-details-dialog'

/** All images of the open project. */
export function GalleryScreen() {
  const projectId = useOpenProjectId()
  const { data: images, error, refetch } = useProjectImages(projectId)
  // Images are tested before the error, so a refetch that fails leaves the gallery on screen. The
  // key gives each project its own gallery state, such as the open image.
  if (projectId && images) return <Gallery key={projectId} projectId={projectId} images={images} />
  return error ? (
    <LoadFailure error={error} onRetry={refetch} />
  ) : (
    <RouteSkeleton layout="gallery" />
  )
}

type Props = { readonly projectId: number; readonly images: readonly ProjectImage[] }

function Gallery({ projectId, images }: Props) {
  const { t } = useTranslation()
  const filtering = useGalleryFilters(projectId, images)
  const { result, hasActiveFilters } = filtering
  // Lags behind the result while React renders the new grid at low priority. As long as the two
  // differ, the old grid stays visible but dimmed.
  const shown = useDeferredValue(result)
  const [openId, setOpenId] = useState<number | null>(null)
  // Searched among all images rather than the shown ones, so a filter that hides the open image
  // doesn't close its dialog. If the image leaves the project's list, nothing is found and the
  // dialog goes away.
  const openImage = images.find(({ id }) => id === openId)
  const { mutateAsync, isPending } = useUploadProjectImages(projectId)
  // Counts uploads that added images. Filters that were already clear leave the result's key as it
  // was, so this number is what changes the grid's key, for instance from 0 to 1 at the end.
  const [uploads, setUploads] = useState(0)
  const upload = () =>
    attempt(async () => {
      const added = await mutateAsync()
      // Nothing was added, so the filters and the scroll position stay as they are.
      if (added.length === 0) return
      // Active filters could hide the images just added.
      filtering.clearFilters()
      setUploads(count => count + 1)
    })
  const total = images.length
  // Counts come from the current result, not the deferred one, so the title may be ahead of the
  // grid. With 3 matches among 12 images, count is 3 and total is 12.
  const title = hasActiveFilters
    ? t('gallery.breadcrumb.filtered', { count: result.images.length, total })
    : t('gallery.breadcrumb.all', { total })

  return (
    <section className="relative flex size-full flex-col bg-background">
      <PageTopBar
        heading
        items={[{ title, icon: <LineIcon icon={pages.gallery.icon} /> }]}
        actions={
          <Button variant="ghost" size="sm" disabled={isPending} onClick={upload}>
            <LineIcon icon={ImageAdd02Icon} />
            {t('common.shared.addImage')}
          </Button>
        }
      />
      <div className={shown === result ? 'min-h-0 flex-1' : 'min-h-0 flex-1 opacity-70'}>
        {total === 0 && <GalleryEmptyState onUpload={upload} />}
        {/* rendered before its text, since screen readers only announce changes */}
        <div role="status" className="contents">
          {total > 0 && shown.images.length === 0 && <NoMatches onClear={filtering.clearFilters} />}
        </div>
        {shown.images.length > 0 && (
          // begins at the top again, where new images are
          <GalleryGrid key={`${shown.key} ${uploads}`} images={shown.images} onOpen={setOpenId} />
        )}
      </div>
      {total > 0 && <FilterBar filtering={filtering} />}
      {openImage && <ImageDetailsDialog image={openImage} onClose={() => setOpenId(null)} />}
    </section>
  )
}

/**
 * Derived from the hook's return type, so the bar follows changes to the hook without a second
 * declaration.
 */
type FilterBarProps = { readonly filtering: ReturnType<typeof useGalleryFilters> }

/**
 * Each control sends only the field it changes, and update merges it into the rest. The text field
 * shows the immediate query, not the settled one, so typed letters appear at once.
 */
function FilterBar({ filtering }: FilterBarProps) {
  const { t } = useTranslation()
  // Without active filters the bar receives undefined instead of a clear function.
  const { filters, update, clearFilters, hasActiveFilters } = filtering
  return (
    <search className="popup absolute inset-x-4 bottom-4 mx-auto max-w-xl p-1.5">
      <ImageFilterBar
        text={filters.query}
        placeholder={t('gallery.searchPlaceholder')}
        aspect={filters.aspectRatioFilter}
        labelFilter={
          <div data-tutorial="tags">
            <TagFilter
              availableLabels={filtering.offeredLabels}
              allowedScopes={['unscoped', 'image']}
              selectedTagIds={filters.selectedTagIds}
              logicalOperator={filters.logicalOperator}
              onSelectionChange={selectedTagIds => update({ selectedTagIds })}
              onLogicalOperatorChange={logicalOperator => update({ logicalOperator })}
            />
          </div>
        }
        onTextChange={query => update({ query })}
        onAspectChange={aspectRatioFilter => update({ aspectRatioFilter })}
        onClear={hasActiveFilters ? clearFilters : undefined}
      />
    </search>
  )
}

/**
 * Stands in for the grid when the project has images but none pass the filters. A project without
 * images gets GalleryEmptyState instead, where clearing filters would be no help.
 */
function NoMatches({ onClear }: { readonly onClear: () => void }) {
  const { t } = useTranslation()
  return (
    <div className="grid h-full place-content-center justify-items-center gap-2">
      <Glyph name="search" size={20} className="text-muted-foreground" />
      <h2 className="font-semibold">{t('common.shared.noImagesFound')}</h2>
      <p className="text-muted-foreground">{t('gallery.empty.withFilters')}</p>
      <Button variant="secondary" size="sm" onClick={onClear}>
        {t('common.shared.clearFilters')}
      </Button>
    </div>
  )
}
