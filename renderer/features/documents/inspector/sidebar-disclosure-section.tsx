import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InspectorSection } from '@pages/foundation/kit/inspector'
import { SortableSectionContext } from '@pages/foundation/kit/sections/sortable-section-context'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, type SyntheticEvent, useContext } from 'react'
import {
  SidebarSectionVisibilityOverlay,
  type SidebarSectionVisibilityOverlayProps,
} from './sidebar-section-visibility-overlay'

type SidebarDisclosureSectionProps = {
  readonly title: string
  readonly children?: ReactNode
  readonly collapsed?: boolean
  readonly onToggleCollapsed?: () => void
  /** Controls at the end of the header. */
  readonly headerAction?: ReactNode
  readonly contentId?: string
  readonly variant?: 'primary' | 'secondary'
  /** Covers the section while the writer chooses what to hide. */
  readonly visibilityOverlay?: SidebarSectionVisibilityOverlayProps
  /** What is said while there is nothing to show. */
  readonly emptyDescription?: string
  readonly empty?: boolean
  readonly renderChildrenWhenEmpty?: boolean
}

/** The header drags the section; its controls do not. By keyboard only the header itself can. */
const keepFromDragging = (event: SyntheticEvent) => event.stopPropagation()

/** One folding section of an inspector. Who folds it, or adds something to it, writes on in the text. */
export function SidebarDisclosureSection({
  title,
  children,
  collapsed = false,
  onToggleCollapsed,
  headerAction,
  contentId,
  variant = 'primary',
  visibilityOverlay,
  empty = false,
  emptyDescription,
  renderChildrenWhenEmpty = false,
}: SidebarDisclosureSectionProps) {
  const { t } = useTranslation()
  const sortable = useContext(SortableSectionContext)
  const isDropTarget = sortable?.isDragActive && !sortable.isDragging
  const isCovered = visibilityOverlay !== undefined
  return (
    <InspectorSection
      variant={variant}
      collapsed={collapsed}
      className="disclosure-section"
      data-focus-in-place=".disclosure-header"
    >
      <div
        ref={sortable?.setActivatorNodeRef}
        {...(sortable && { ...sortable.attributes, 'aria-label': title })}
        {...sortable?.listeners}
        className="disclosure-header"
        inert={isCovered}
      >
        <h3 title={title}>{title}</h3>
        {onToggleCollapsed && (
          <Button
            variant="ghost"
            size="iconXs"
            className="disclosure-toggle"
            data-bar=""
            aria-label={t('sidebar.toggleSection', { section: title })}
            aria-expanded={!collapsed}
            aria-controls={contentId}
            onPointerDown={keepFromDragging}
            onClick={onToggleCollapsed}
          >
            <Glyph name="chevronDown" />
          </Button>
        )}
        {headerAction && (
          <span
            className="section-action ms-auto flex items-center"
            data-bar=""
            onPointerDown={keepFromDragging}
          >
            {headerAction}
          </span>
        )}
      </div>
      {!collapsed && (
        <div id={contentId} className="mt-1.5" inert={isCovered}>
          {empty && emptyDescription && <p className="text-muted-foreground">{emptyDescription}</p>}
          {(!empty || renderChildrenWhenEmpty) && children}
        </div>
      )}
      {visibilityOverlay && <SidebarSectionVisibilityOverlay {...visibilityOverlay} />}
      {!visibilityOverlay && isDropTarget && <span className="section-cover" />}
    </InspectorSection>
  )
}
