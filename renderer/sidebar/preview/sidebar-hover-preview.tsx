import { createContext, type ReactNode, useContext } from 'react'
import {
  getHoverPreviewPosition,
  HOVER_PREVIEW_WIDTH_PX,
  toHoverPreviewTransform,
} from './hover-preview-position'
import { SidebarHoverPreviewContent } from './sidebar-hover-preview-content'
import { type PreviewControls, type PreviewState, usePreviewState } from './use-preview-state'

const PreviewContext = createContext<PreviewControls | null>(null)

/** Nothing outside of a sidebar. */
export const useSidebarHoverPreview = () => useContext(PreviewContext)

/** Shows a card beside the row of a segment or concept on which the pointer rests. */
export function SidebarHoverPreviewProvider({ children }: { readonly children: ReactNode }) {
  const { state, controls } = usePreviewState()
  return (
    <PreviewContext value={controls}>
      {children}
      <SidebarHoverPreview {...state} />
    </PreviewContext>
  )
}

/** It takes no presses, and is not read out: everything it says stands on the page of its target. */
function SidebarHoverPreview({ open, animatePosition, target, anchor }: PreviewState) {
  const isVisible = open && target !== null
  return (
    <div
      className="hover-preview"
      data-state={isVisible ? 'open' : 'closed'}
      data-preview-type={target?.entityType}
      data-entity-preview-surface="bordered"
      data-gliding={animatePosition || undefined}
      style={{
        width: HOVER_PREVIEW_WIDTH_PX,
        transform: toHoverPreviewTransform(getHoverPreviewPosition(anchor)),
      }}
      aria-hidden="true"
    >
      {target && <SidebarHoverPreviewContent target={target} active={isVisible} />}
    </div>
  )
}
