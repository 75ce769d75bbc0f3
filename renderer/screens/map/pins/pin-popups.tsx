import ArrowRight02Icon from '@hugeicons/core-free-icons/ArrowRight02Icon'
import { NoteById } from '@pages/features/notes/note-by-id'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import { useConcept } from '@pages/foundation/data/documents/entity-records'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { ConceptPreviewImage } from '@pages/foundation/previews/concept-preview-image'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { isNotFoundError } from '@shared/utils/not-found'
import { useMapEditor, useToolState } from '../editing/map-editor'
import { deletePin } from '../editing/pin-edits'
import type { Point } from '../geometry/points'

const anchorAt = ({ x, y }: Point) => ({ getBoundingClientRect: () => new DOMRect(x, y) })

/** Popups open on `pointerup`. The click event after it hits the map, and would count as a click outside. */
const isOpeningClick = ({ reason, event }: { reason: string; event: Event }, anchor: Point) =>
  reason === 'outside-press' &&
  event instanceof MouseEvent &&
  event.type === 'click' &&
  Math.hypot(event.clientX - anchor.x, event.clientY - anchor.y) < 2

export function MapPinPreview() {
  const { t } = useTranslation()
  const { tools, document } = useMapEditor()
  const preview = useToolState('pinPreview')
  if (!preview) return null
  const { pin, anchor, takesKeys = false } = preview
  return (
    <Popover
      open
      onOpenChange={(_, details) =>
        isOpeningClick(details, anchor) || tools.set({ pinPreview: null })
      }
    >
      <PopoverContent
        aria-label={pin.label || t(`common.${pin.pin_type}`)}
        anchor={anchorAt(anchor)}
        sideOffset={12}
        initialFocus={takesKeys}
        className="gap-0 p-0"
      >
        {pin.pin_type === 'note' ? (
          <NoteById key={pin.ref_id} id={pin.ref_id} projectId={document.projectId} />
        ) : (
          <MapConceptPreview id={pin.ref_id} />
        )}
      </PopoverContent>
    </Popover>
  )
}

function MapConceptPreview({ id }: { readonly id: number }) {
  const { t } = useTranslation()
  const { data: concept, isPending, error } = useConcept(id)
  const surface = useSurface('popover')
  if (isPending) return <Skeleton className="m-3 h-10" />
  if (!concept || error) {
    return (
      <p className="p-3 text-muted-foreground">
        {error && !isNotFoundError(error)
          ? t('navigation.partFailed')
          : t('mapTools.pin.notFound', { kind: t('common.concept') })}
      </p>
    )
  }
  return (
    <>
      <ConceptPreviewImage concept={concept} />
      <div className="grid grid-cols-[auto_1fr] items-center gap-x-2 p-3">
        <ConceptIcon icon={concept.icon} type={concept.type} surface={surface} />
        <h3
          className="truncate font-serif text-lg font-medium"
          style={conceptColorStyle(concept.color, concept.type?.color, surface)}
        >
          {concept.name}
        </h3>
        <p className="col-start-2 text-xs text-muted-foreground">{concept.type?.name}</p>
      </div>
      <PageLink
        to={entityPath('concept', id)}
        className="flex items-center justify-between border-t border-dashed border-border px-3 py-2 -outline-offset-2 hover:bg-(--wash)"
      >
        {t('mapTools.pin.goToConcept')}
        <LineIcon icon={ArrowRight02Icon} />
      </PageLink>
    </>
  )
}

export function PinContextMenu() {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const menu = useToolState('pinContextMenu')
  if (!menu) return null
  const { pin, anchor } = menu
  const relocate = () => {
    editor.tools.set({ relocatingPinId: pin.id })
    toast.success(t('mapEditor.toasts.clickMapToPlacePin'))
  }
  return (
    <DropdownMenu open onOpenChange={() => editor.tools.set({ pinContextMenu: null })}>
      <DropdownMenuContent anchor={anchorAt(anchor)} className="w-44">
        {pin.pin_type === 'concept' && (
          <DropdownMenuItem render={<PageLink to={entityPath('concept', pin.ref_id)} />}>
            {t('mapTools.pin.goToConcept')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onClick={relocate}>{t('mapEditor.actions.movePin')}</DropdownMenuItem>
        <DropdownMenuItem variant="destructive" onClick={() => deletePin(editor, pin.id)}>
          {t('common.delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
