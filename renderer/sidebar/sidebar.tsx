import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { SlideInPanel } from '@pages/workspace/panels/slide-in-panel'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { type CSSProperties, memo, Suspense, useState } from 'react'
import { PrimaryResizeHandle } from './frame/primary-resize-handle'
import { SidebarSectionPanel } from './frame/sidebar-section-panel'
import { useLeaving } from './frame/use-leaving'
import { useSidebarHoverPeek } from './frame/use-sidebar-hover-peek'
import { type SidebarSectionId, sidebarPanels, sidebarSectionAt } from './panel-table'
import { MainNavigationList } from './rail/main-navigation-list'
import { SidebarSectionsNav } from './rail/sidebar-sections-nav'
import { SidebarDragGhost } from './tree/drag/sidebar-drag-ghost'
import './sidebar.css'

export function Sidebar() {
  const isZen = useIsZenShown()
  return (
    <>
      <SidebarDragGhost />
      {isZen ? <ZenSidebar /> : <DeskSidebar />}
    </>
  )
}

/** The way to the other chapters while a text fills the window. */
function ZenSidebar() {
  const [isOpen, setOpen] = useState(false)
  const { width } = useSidebarWidth('primary')
  return (
    <SlideInPanel side="left" width={width} open={isOpen} onOpenChange={setOpen}>
      <SidebarSectionPanel section="project" preview={false}>
        <SectionContent section="project" />
      </SidebarSectionPanel>
    </SlideInPanel>
  )
}

/** The rail with the ways through the program, and beside it the panel of the section that is open. */
function DeskSidebar() {
  const projectId = useOpenProjectId()
  const isOpen = useAtomValue(primarySidebarStateAtom) === 'open'
  const path = useLocation({ select: ({ pathname }) => pathname })
  const [isResizing, setResizing] = useState(false)
  const { rootRef, section: peeked, handlers } = useSidebarHoverPeek(path, projectId, isResizing)
  return (
    <div ref={rootRef} className="sidebar-frame" {...handlers}>
      <Rail projectId={projectId} isPeeking={peeked !== null} />
      <aside className="sidebar-area" style={usePanelWidth()}>
        {(isOpen || isResizing) && (
          <SidebarSectionPanel
            section={sidebarSectionAt(path)}
            preview={false}
            obscured={peeked !== null}
          >
            <SectionContent section={sidebarSectionAt(path)} />
          </SidebarSectionPanel>
        )}
        <PeekedPanel peeked={peeked} />
      </aside>
      <PrimaryResizeHandle root={rootRef} isResizing={isResizing} setResizing={setResizing} />
    </div>
  )
}

/** A panel that is only looked at is as wide as the sidebar would be, also while that is closed. */
const usePanelWidth = () =>
  ({ '--panel-width': `${useSidebarWidth('primary').width}px` }) as CSSProperties

type RailProps = { readonly projectId: number | null; readonly isPeeking: boolean }

const Rail = memo(function Rail({ projectId, isPeeking }: RailProps) {
  const { t } = useTranslation()
  return (
    <div className="rail" data-bar="">
      <nav aria-label={t('navigation.projectPages')} className="rail-pages">
        {projectId && <MainNavigationList projectId={projectId} sidebarPreviewOpen={isPeeking} />}
      </nav>
      <SidebarSectionsNav previewOpen={isPeeking} />
    </div>
  )
})

function PeekedPanel({ peeked }: { readonly peeked: SidebarSectionId | null }) {
  const leaving = useLeaving(peeked)
  const section = peeked ?? leaving
  return (
    section && (
      <SidebarSectionPanel key={section} section={section} preview leaving={peeked === null}>
        <SectionContent section={section} />
      </SidebarSectionPanel>
    )
  )
}

/** Memoized, so that opening a page does not re-render the panel. */
const SectionContent = memo(function SectionContent({
  section,
}: {
  readonly section: SidebarSectionId
}) {
  const Panel = sidebarPanels[section]
  return (
    <Suspense fallback={null}>
      <Panel />
    </Suspense>
  )
})
