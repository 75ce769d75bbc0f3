/*
 * Provides the common card for folders and segments: icon, name, metadata, excerpt, folding and a
 * context menu. The specific cards pass in their icon, texts and extra menu entries, and the frame
 * adds the entries for updating, excluding from the outline and deleting. Folding and dialogs go
 * through the graph context, while exclusion is saved directly. The hook for the card colour is
 * shared with the image and relationship cards.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import StructureFailIcon from '@hugeicons/core-free-icons/StructureFailIcon'
import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { isInteractiveCardTarget } from '@pages/foundation/kit/drag/card-drag'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { DropdownMenuSwitchItem } from '@pages/foundation/kit/menus/dropdown-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CSSProperties, MouseEvent, ReactNode } from 'react'
import { useUpdateFolder } from '../../folders/use-update-folder'
import { useUpdateSegment } from '../../segments/use-update-segment'
import { useGraph } from '../graph-context'
import { type FolderNode, isComplete, type SegmentNode } from '../layout/outline-tree'

/**
 * The node type is a parameter so that a folder card and a segment card can each read their own
 * fields, while the frame accepts either.
 */
export type TreeCardProps<Node> = {
  readonly node: Node
  readonly color: string | null
  readonly isCollapsed: boolean
  readonly isHighlighted: boolean
}

type FrameProps = TreeCardProps<FolderNode | SegmentNode> & {
  readonly icon: ReactNode
  readonly metadata: string
  readonly footer?: ReactNode
  /** Stand before the entries that all cards have. */
  readonly menuItems?: ReactNode
}

/** The style that gives a card the colour `--card`, made readable. */
export function useCardColor(color: string | null | undefined) {
  // The cast is needed because CSSProperties does not know custom properties such as `--card`. The
  // colour depends on the current surface, which is read through a hook, so this function must
  // follow the rules of hooks as well.
  return { '--card': colorForSurface(color, useSurface('background')) } as CSSProperties
}

/** The card of a folder or segment. A click on it folds what is below it, and so does a double click. */
export function SegmentGraphCardFrame({ node, isCollapsed, ...props }: FrameProps) {
  const { t } = useTranslation()
  const { toggle } = useGraph()
  const hasChildren = node.children.length > 0
  // The browser counts successive clicks in `detail`. A double click arrives as 1 and then 2, and
  // the second is ignored, or it would undo the first. The plus or minus button toggles by itself
  // and its click bubbles up to here, so interactive targets are passed over; otherwise one press
  // would toggle twice.
  const onClick = ({ detail, target, currentTarget }: MouseEvent) => {
    if (hasChildren && detail < 2 && !isInteractiveCardTarget(target, currentTarget)) toggle(node)
  }
  // The data attributes are undefined rather than false when they do not apply, so React omits
  // them. The folding button exists only on a card with children, the same condition under which a
  // click on the card folds.
  return (
    // The root of the outline is the project, which cannot be changed here.
    <ContextMenu disabled={node.id === 0}>
      <ContextMenuTrigger
        role="group"
        tabIndex={0}
        aria-label={node.name}
        className="graph-card"
        data-complete={isComplete(node) || undefined}
        data-highlighted={props.isHighlighted || undefined}
        style={useCardColor(props.color)}
        onClick={onClick}
      >
        <div className="grid min-h-0 flex-1 grid-cols-1 grid-rows-[auto_minmax(0,1fr)] gap-2 p-3">
          <div className="flex items-center gap-2">
            <span className="graph-card-tile">{props.icon}</span>
            <div className="min-w-0 flex-1">
              <p title={node.name} className="truncate font-serif text-base font-medium">
                {node.name}
              </p>
              <p className="truncate text-2xs text-muted-foreground">{props.metadata}</p>
            </div>
            {hasChildren && (
              <button
                type="button"
                className="grid size-6 place-items-center rounded-sm text-muted-foreground"
                aria-label={t('sidebar.toggleSection', { section: node.name })}
                aria-expanded={!isCollapsed}
                onClick={() => toggle(node)}
              >
                <Glyph name={isCollapsed ? 'plus' : 'minus'} />
              </button>
            )}
          </div>
          <div className="graph-card-excerpt text-xs text-muted-foreground">
            <p>{node.excerpt || t('sidebar.preview.empty')}</p>
          </div>
        </div>
        {props.footer}
      </ContextMenuTrigger>
      <ContextMenuContent className="w-56">
        {props.menuItems}
        <NodeMenuItems node={node} />
      </ContextMenuContent>
    </ContextMenu>
  )
}

function NodeMenuItems({ node }: { readonly node: FolderNode | SegmentNode }) {
  const { t } = useTranslation()
  const { openDialog } = useGraph()
  // Both hooks run whatever the node is, since hooks must not be called conditionally. The node's
  // type then selects the mutation by key, so the keys have to match the type names.
  const updates = { folder: useUpdateFolder(), segment: useUpdateSegment() }
  // Exclusion is stored as a number: the switch hands over true or false, and 1 or 0 is saved. In
  // the other direction, just the value 1 shows as checked.
  const exclude = (isExcluded: boolean) =>
    attempt(() =>
      updates[node.type].mutateAsync({ id: node.id, exclude_from_outline: isExcluded ? 1 : 0 }),
    )
  // The switch reflects the node it was given and keeps no state of its own, so it changes once
  // updated node data arrives.
  return (
    <>
      <ContextMenuItem onClick={() => openDialog({ kind: 'update', node })}>
        <LineIcon icon={PencilEdit02Icon} />
        {t('common.update')}
      </ContextMenuItem>
      <DropdownMenuSwitchItem
        closeOnClick
        checked={node.exclude_from_outline === 1}
        onCheckedChange={exclude}
      >
        <LineIcon icon={StructureFailIcon} />
        {t('sidebar.items.excludeFromOutline')}
      </DropdownMenuSwitchItem>
      <ContextMenuSeparator />
      <ContextMenuItem variant="destructive" onClick={() => openDialog({ kind: 'delete', node })}>
        <LineIcon icon={Delete02Icon} />
        {t('common.delete')}
      </ContextMenuItem>
    </>
  )
}
