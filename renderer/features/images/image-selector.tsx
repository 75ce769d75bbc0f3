import ImageAdd02Icon from '@hugeicons/core-free-icons/ImageAdd02Icon'
import {
  useProjectImages,
  useUploadProjectImages,
} from '@pages/foundation/data/images/project-images'
import { useSettledValue } from '@pages/foundation/data/use-settled-value'
import { useWorkspaceImages } from '@pages/foundation/data/workspace/workspace-profile'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { toggled } from '@shared/utils/toggled'
import { type ReactNode, useRef, useState } from 'react'
import type { TagLogic } from '../tags/tag'
import { TagFilter } from '../tags/tag-filter'
import {
  type AspectClass,
  filterImages,
  labelsOfImages,
  type SelectableImage,
} from './filter-images'
import { ImageFilterBar } from './image-filter-bar'
import { ImageGrid } from './image-grid'
import './image-selector.css'

const TYPING_PAUSE_MS = 300

export type ImageSelection = {
  readonly projectId: number | null
  readonly selectedImageId?: number | null
  readonly onImageChange?: (imageId: number | null) => void
  /** Several images, in the order in which they were chosen. */
  readonly multiSelect?: boolean
  readonly existingImageIds?: readonly number[]
  readonly onMultiSelectChange?: (imageIds: readonly number[]) => void
  /** Offers the images of every project, not only those of this one. */
  readonly ofAllProjects?: boolean
  /** A way to bring in images that replaces the built-in one. */
  readonly upload?: { readonly onUpload: () => void; readonly isPending: boolean }
}

type ImageSelectorProps = ImageSelection & { readonly onClose: () => void }

/** The inside of the image selector. It forgets everything when it closes. */
export function ImageSelector({ onClose, ...selection }: ImageSelectorProps) {
  const { t } = useTranslation()
  const { multiSelect = false, onMultiSelectChange, onImageChange } = selection
  const offered = useOfferedImages(selection)
  const images: readonly SelectableImage[] = offered.data ?? []
  const body = useRef<HTMLDivElement>(null)
  const [selected, setSelected] = useState(() => initialSelection(selection))
  const [text, setText] = useState('')
  const [aspect, setAspect] = useState<AspectClass | null>(null)
  const [labelIds, setLabelIds] = useState<readonly number[]>([])
  const [labelLogic, setLabelLogic] = useState<TagLogic>('OR')
  const settledText = useSettledValue(text, TYPING_PAUSE_MS)
  const shown = filterImages(images, { text: settledText, aspect, labelIds, labelLogic })
  const isFiltered = text.trim() !== '' || aspect !== null || labelIds.length > 0

  const select = (id: number) => {
    if (!multiSelect) setSelected([id])
    else setSelected(ids => toggled(ids, id))
  }
  const confirm = () => {
    if (multiSelect && onMultiSelectChange) onMultiSelectChange(selected)
    else onImageChange?.(selected[0] ?? null)
    onClose()
  }
  const clearFilters = () => {
    setText('')
    setAspect(null)
    setLabelIds([])
  }
  const upload = useUpload(selection, added => {
    // the newest come first, where no filter hides them
    clearFilters()
    body.current?.scrollTo(0, 0)
    setSelected(ids => (multiSelect ? [...ids, ...added] : added.slice(0, 1)))
  })
  const uploadButton = upload && (
    <Button
      variant="outline"
      focusableWhenDisabled
      disabled={upload.isPending}
      onClick={upload.onUpload}
    >
      <LineIcon icon={ImageAdd02Icon} />
      {t(upload.isPending ? 'imageSelector.uploading' : 'common.shared.uploadImage')}
    </Button>
  )

  return (
    <div className="image-selector">
      <ImageFilterBar
        text={text}
        aspect={aspect}
        labelFilter={
          <TagFilter
            availableLabels={labelsOfImages(images)}
            allowedScopes={['unscoped', 'image']}
            selectedTagIds={labelIds}
            logicalOperator={labelLogic}
            onSelectionChange={setLabelIds}
            onLogicalOperatorChange={setLabelLogic}
          />
        }
        onTextChange={setText}
        onAspectChange={setAspect}
        onClear={isFiltered ? clearFilters : undefined}
      />
      <div ref={body} className="image-selector-body">
        <InlineLoadFailure
          queries={[offered]}
          text={t('concept.referenceImages.loadError')}
          className="m-auto"
        />
        {/* there before its words, or nobody would hear what a filter leaves */}
        <div role="status" className="contents">
          {offered.isLoading && <Note>{t('imageSelector.loadingImages')}</Note>}
          {!offered.isLoading && !offered.isError && images.length === 0 && (
            <Note action={uploadButton}>{t('common.shared.noImagesFound')}</Note>
          )}
          {images.length > 0 && shown.length === 0 && (
            <Note
              title={t('common.shared.noImagesFound')}
              action={
                isFiltered && (
                  <Button variant="secondary" onClick={clearFilters}>
                    {t('common.shared.clearFilters')}
                  </Button>
                )
              }
            >
              {t('imageSelector.tryAdjustingFilters')}
            </Note>
          )}
        </div>
        <ImageGrid images={shown} selected={selected} onSelect={select} />
      </div>
      <div className="flex items-center gap-2">
        {images.length > 0 && uploadButton}
        <Button variant="ghost" className="ms-auto" onClick={onClose}>
          {t('common.cancel')}
        </Button>
        <Button disabled={selected.length === 0} onClick={confirm}>
          {!multiSelect && t('common.confirm')}
          {/* the images from before can be taken out, too */}
          {multiSelect &&
            (initialSelection(selection).length > 0
              ? t('common.save')
              : t('imageSelector.addSelected', { count: selected.length }))}
        </Button>
      </div>
    </div>
  )
}

const Note = ({
  title,
  action,
  children,
}: {
  readonly title?: string
  readonly action?: ReactNode
  readonly children: ReactNode
}) => (
  <div className="m-auto grid justify-items-center gap-2 text-center">
    {title && <h3 className="font-semibold">{title}</h3>}
    <p className="text-muted-foreground">{children}</p>
    {action}
  </div>
)

function initialSelection({ multiSelect, existingImageIds, selectedImageId }: ImageSelection) {
  if (multiSelect) return existingImageIds ?? []
  return selectedImageId ? [selectedImageId] : []
}

function useOfferedImages({ ofAllProjects = false, projectId }: ImageSelection) {
  const project = useProjectImages(ofAllProjects ? null : projectId)
  const workspace = useWorkspaceImages(ofAllProjects)
  return ofAllProjects ? workspace : project
}

function useUpload(
  { upload, projectId }: ImageSelection,
  onAdded: (imageIds: readonly number[]) => void,
) {
  const { mutate, isPending } = useUploadProjectImages(projectId)
  if (upload) return upload
  const onUpload = () =>
    mutate(undefined, {
      onSuccess: added => added.length > 0 && onAdded(added.map(({ id }) => id)),
      onError: ({ message }) => void toast.error(message),
    })
  return projectId ? { onUpload, isPending } : null
}
