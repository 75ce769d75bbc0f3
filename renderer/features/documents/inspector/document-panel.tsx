import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { SlideInPanel } from '@pages/workspace/panels/slide-in-panel'
import { type ReactNode, Suspense, useState } from 'react'
import { InspectorSidePanel } from './inspector-side-panel'
import type { DocumentPanelState } from './use-document-panel'

type Props = {
  readonly panel: DocumentPanelState
  readonly isZenMode?: boolean
  readonly children: ReactNode
}

/** The side panel of a document. In zen mode it slides in from the edge of the window. */
export function DocumentPanel({ panel, isZenMode, children }: Props) {
  const sizes = useSidebarWidth(panel.kind)
  const [isSlidIn, setIsSlidIn] = useState(false)
  const [shownNoteId, setShownNoteId] = useState(panel.focusedNoteId)
  // only once per requested note, since the writer may close the panel again
  if (panel.focusedNoteId !== shownNoteId) {
    setShownNoteId(panel.focusedNoteId)
    if (isZenMode && panel.focusedNoteId !== null) setIsSlidIn(true)
  }
  const content = (
    <Suspense fallback={<div className="secondary-sidebar-surface h-full" />}>{children}</Suspense>
  )
  return isZenMode ? (
    <SlideInPanel side="right" width={sizes.width} open={isSlidIn} onOpenChange={setIsSlidIn}>
      <div className="flex h-full flex-col *:min-h-0 *:flex-1">{content}</div>
    </SlideInPanel>
  ) : (
    <InspectorSidePanel
      isOpen={panel.isOpen}
      onOpenChange={panel.setOpen}
      onCoversPage={panel.setCoversPage}
      {...sizes}
    >
      {content}
    </InspectorSidePanel>
  )
}
