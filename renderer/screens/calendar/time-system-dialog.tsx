/*
 * Shows the calendar editor in a dialog, with a sidebar of sections, the chosen section and, in a
 * wide window, a preview of the calendar. The dialog is open for as long as it is mounted, so
 * closing means calling onClose and leaving it to the parent to remove it. The choice of section
 * is local state, so each opening starts with the first section of the first group. A request to
 * close first passes isDragCancel, since Escape may be meant for a dragged row.
 */
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { Dialog, DialogContent, DialogTitle } from '@pages/foundation/kit/popups/dialog'
import {
  SidebarItem,
  SidebarItemButton,
  SidebarItemIcon,
  SidebarItemLabel,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import { useMediaQuery } from '@pages/foundation/kit/watch/use-media-query'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ProjectBannerStrip } from '@pages/workspace/page-frame/project-banner-strip'
import { Suspense, useState } from 'react'
import { type EditorSection, SECTION_GROUPS } from './editor-sections'
import type { SectionProps } from './sections/section-frame'

/**
 * The dynamic import keeps the preview apart from this module's own imports. Until it has arrived,
 * the Suspense boundary in the editor shows a skeleton in its place.
 */
const CalendarView = onDemand(
  () => import('./preview/calendar-view'),
  module => module.CalendarView,
)

/** The calendar editor. It has no save button: every change is written at once. */
export const TimeSystemDialog = ({
  projectId,
  onClose,
}: SectionProps & { readonly onClose: () => void }) => (
  <Dialog
    open
    onOpenChange={(_, details) => {
      if (!isDragCancel(details.event)) return onClose()
      // Both calls are needed. Cancelling keeps the dialog open, and allowing propagation lets the
      // same key press travel on to the document, where dnd-kit has to hear it to end the drag.
      details.cancel()
      details.allowPropagation()
    }}
  >
    <DialogContent className="h-[min(750px,95vh)] max-w-7xl overflow-hidden p-0">
      <TimeSystemEditor projectId={projectId} />
    </DialogContent>
  </Dialog>
)

/**
 * Escape on the handle of a dragged row cancels the drag and must not close the dialog. dnd-kit listens for it on the
 * document.
 */
const isDragCancel = ({ type, target }: Event) =>
  type === 'keydown' &&
  target instanceof Element &&
  target.matches('[aria-roledescription][aria-pressed="true"]')

function TimeSystemEditor({ projectId }: SectionProps) {
  const { t } = useTranslation()
  // Holds the section object itself, not its id. The sidebar can therefore compare by identity,
  // and the content is rendered straight from it.
  const [active, setActive] = useState<EditorSection>(SECTION_GROUPS[0].sections[0])
  // In a narrower window the preview is not merely hidden but not mounted, so it isn't rendered or
  // loaded for nothing.
  const isWide = useMediaQuery('(min-width: 1024px)')
  // Choosing a section with another Content component unmounts the one before. Text that is typed
  // but not yet written has to be saved by its field at that moment, as nothing here asks for it.
  return (
    <div
      data-testid="time-system-editor"
      className="flex h-full divide-x divide-border max-sm:flex-col"
    >
      <nav className="w-56 flex-none overflow-y-auto bg-sidebar p-2 text-sidebar-foreground max-sm:h-2/5 max-sm:w-full">
        <ProjectBannerStrip projectId={projectId} className="max-sm:pe-10" />
        <DialogTitle className="px-2 pt-3">{t('timeSystem.editor.title')}</DialogTitle>
        {SECTION_GROUPS.map(({ title, sections }) => (
          <section key={title} className="pt-3">
            <h3 className="px-2 pb-1 font-medium text-muted-foreground text-xs">{t(title)}</h3>
            {sections.map(section => (
              <SidebarItem key={section.id} variant="nav">
                <SidebarItemButton
                  active={section === active}
                  aria-current={section === active || undefined}
                  data-testid={`time-system-section-${section.id}`}
                  onClick={() => setActive(section)}
                >
                  <SidebarItemIcon>
                    <LineIcon icon={section.icon} />
                  </SidebarItemIcon>
                  <SidebarItemLabel name={t(section.label)} />
                </SidebarItemButton>
              </SidebarItem>
            ))}
          </section>
        ))}
      </nav>
      {isWide && (
        <div data-testid="calendar-preview" className="min-w-0 flex-4 overflow-y-auto">
          <Suspense
            fallback={
              <RouteSkeleton layout="calendar" showTopBar={false} className="bg-transparent" />
            }
          >
            <CalendarView projectId={projectId} />
          </Suspense>
        </div>
      )}
      <div className="flex min-h-0 min-w-0 flex-5 flex-col">
        <active.Content projectId={projectId} />
      </div>
    </div>
  )
}
