/*
 * Shows an image of a segment as a card in the graph, with a context menu to replace or remove it.
 * Replacing goes through the shared graph dialog, while removing is carried out at once. An image
 * used more than once bears a badge with the count, and hovering over that badge reports the image
 * to the parent.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { useRemoveSegmentImage } from '@pages/foundation/data/images/segment-images'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { scopeIcons } from '../../tags/scope-icons'
import { useGraph } from '../graph-context'
import type { ImageCard } from '../layout/graph-cards'
import { useCardColor } from './tree-card-frame'

/**
 * The hover callback gets the image's id when the pointer enters the badge and null when it
 * leaves. A card without a badge does not call it.
 */
type ImageCardProps = {
  readonly card: ImageCard
  readonly onHover: (imageId: number | null) => void
}

export function SegmentGraphImageCard({ card, onHover }: ImageCardProps) {
  const { t } = useTranslation()
  const { openDialog } = useGraph()
  const { mutateAsync: remove } = useRemoveSegmentImage()
  const { image, segment, sharedUseCount: count } = card
  const { name } = image
  // The count enters the label and the badge from 2 upwards; with 1, the label is the bare name.
  // The inner picture has an empty alt because the trigger already carries the name. An empty
  // thumbnail address falls back to the full image. Removal passes the segment's id along with the
  // image's, since the same image can be in use elsewhere.
  return (
    // An image in the segment's text is changed there.
    <ContextMenu disabled={!image.isReference}>
      <ContextMenuTrigger
        role="img"
        tabIndex={0}
        aria-label={count > 1 ? t('segmentGraph.image.shared', { name, count }) : name}
        title={name}
        className="graph-card overflow-hidden"
        style={useCardColor(segment.color)}
      >
        <img
          src={image.thumbnail_url || image.url}
          alt=""
          draggable={false}
          className="size-full object-contain"
        />
        {count > 1 && (
          <span
            data-layout-selection-through="true"
            title={t('segmentGraph.image.usedBy', { count })}
            className="graph-image-badge"
            onPointerEnter={() => onHover(image.id)}
            onPointerLeave={() => onHover(null)}
          >
            {count}
          </span>
        )}
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={() => openDialog({ kind: 'replaceImage', card })}>
          <LineIcon icon={scopeIcons.image} />
          {t('segmentGraph.image.replace')}
        </ContextMenuItem>
        <ContextMenuSeparator />
        <ContextMenuItem
          variant="destructive"
          onClick={() => attempt(() => remove({ segmentId: segment.nodeId, imageId: image.id }))}
        >
          <LineIcon icon={Delete02Icon} />
          {t('segmentGraph.image.remove')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}
