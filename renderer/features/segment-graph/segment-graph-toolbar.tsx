/*
 * Renders the toolbar of the graph in three groups: navigation buttons, the choice of tool, and
 * the appearance popover. It holds no state of its own: clicks go to the callbacks of the parent,
 * and the pressed tool is whatever the parent passes in.
 */
import ArrowExpandIcon from '@hugeicons/core-free-icons/ArrowExpandIcon'
import ArrowShrinkIcon from '@hugeicons/core-free-icons/ArrowShrinkIcon'
import Cursor01Icon from '@hugeicons/core-free-icons/Cursor01Icon'
import FitToScreenIcon from '@hugeicons/core-free-icons/FitToScreenIcon'
import FourFinger02Icon from '@hugeicons/core-free-icons/FourFinger02Icon'
import HierarchySquare02Icon from '@hugeicons/core-free-icons/HierarchySquare02Icon'
import UndoIcon from '@hugeicons/core-free-icons/UndoIcon'
import { GraphAppearancePopover } from '@pages/foundation/kit/background/graph-appearance-popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ComponentProps } from 'react'
import { GraphButton } from '../graphs/graph-button'
import { ImageSelectorDialog } from '../images/image-selector-dialog'

export type CanvasTool = 'select' | 'hand'

/**
 * Takes over the popover's own props, so a prop added there is asked of the parent here as well.
 * The image selector is left out because the toolbar supplies it.
 */
type ToolbarProps = Omit<ComponentProps<typeof GraphAppearancePopover>, 'renderImageSelector'> & {
  readonly tool: CanvasTool
  readonly onToolChange: (tool: CanvasTool) => void
  readonly onFit: () => void
  readonly onReset: () => void
  readonly onAutoArrange: () => void
  readonly onExpandAll: () => void
  readonly onCollapseAll: () => void
}

/**
 * `tool` and `onToolChange` are split off, and everything else is spread into the popover,
 * including the navigation callbacks.
 */
export function SegmentGraphToolbar({ tool, onToolChange, ...props }: ToolbarProps) {
  const { t } = useTranslation()
  // Each name is both the React key and the end of a translation key: "fit" reads its tooltip from
  // "segmentGraph.fit". A new entry therefore needs a text of that name. `as const` keeps the
  // names literal and each entry a tuple, so the destructuring below has exact types.
  const navigation = [
    ['fit', FitToScreenIcon, props.onFit],
    ['reset', UndoIcon, props.onReset],
    ['autoArrange', HierarchySquare02Icon, props.onAutoArrange],
    ['expandAll', ArrowExpandIcon, props.onExpandAll],
    ['collapseAll', ArrowShrinkIcon, props.onCollapseAll],
  ] as const
  // The image dialog is open whenever it is rendered, so closing it is left to `onClose`. A change
  // to no image is ignored and does not reach `onSelect`.
  return (
    <div className="graph-toolbar">
      <fieldset aria-label={t('segmentGraph.navigation')}>
        {navigation.map(([name, icon, act]) => (
          <GraphButton key={name} icon={icon} tooltip={t(`segmentGraph.${name}`)} onClick={act} />
        ))}
      </fieldset>
      <fieldset aria-label={t('segmentGraph.interactionTools')}>
        <GraphButton
          icon={Cursor01Icon}
          tooltip={t('segmentGraph.selectNodes')}
          aria-pressed={tool === 'select'}
          onClick={() => onToolChange('select')}
        />
        <GraphButton
          icon={FourFinger02Icon}
          tooltip={t('segmentGraph.pan')}
          aria-pressed={tool === 'hand'}
          onClick={() => onToolChange('hand')}
        />
      </fieldset>
      <fieldset aria-label={t('segmentGraph.appearance')}>
        <GraphAppearancePopover
          {...props}
          renderImageSelector={({ onSelect, onClose, ...selection }) => (
            <ImageSelectorDialog
              open
              useDialog
              {...selection}
              onOpenChange={onClose}
              onImageChange={id => id !== null && onSelect(id)}
            />
          )}
        />
      </fieldset>
    </div>
  )
}
