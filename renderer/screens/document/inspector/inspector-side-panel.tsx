import { useTranslation } from '@pages/foundation/texts/translate'
import { SidebarResizeHandle } from '@pages/sidebar/frame/sidebar-resize-handle'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { InspectorCloseContext } from './inspector-close-context'
import { placeInspector } from './inspector-placement'
import './inspector.css'

type InspectorSidePanelProps = {
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  /** The writer's choice; a narrow screen may show another. */
  readonly width: number
  readonly setWidth: (width: number) => void
  readonly minWidth?: number
  readonly maxWidth?: number
  readonly defaultWidth?: number
  readonly children: ReactNode
}

/** The slate beside a page. Where there is no room for both, it lies over the page until it is closed. */
export function InspectorSidePanel({
  isOpen,
  onOpenChange,
  width: chosenWidth,
  setWidth,
  minWidth = 160,
  maxWidth = 600,
  defaultWidth = 400,
  children,
}: InspectorSidePanelProps) {
  const { t } = useTranslation()
  const panel = useRef<HTMLElement>(null)
  const hostWidth = useHostWidth(panel)
  const [draggedWidth, setDraggedWidth] = useState<number | null>(null)
  const bounds = placeInspector(hostWidth, chosenWidth, { minWidth, maxWidth })
  const isOverlay = isOpen && bounds.placement === 'overlay'
  const close = useCloseOverlay(panel, isOverlay, () => onOpenChange(false))
  const width = draggedWidth ?? bounds.width

  return (
    <>
      {isOverlay && (
        <button
          type="button"
          tabIndex={-1}
          className="inspector-backdrop"
          aria-label={t('common.editorSave.closeInspector')}
          onMouseDown={event => event.preventDefault()}
          onClick={close}
        />
      )}
      <aside
        ref={panel}
        className="inspector-panel"
        aria-label={t('common.editorSave.inspector')}
        data-state={isOpen ? 'open' : 'closed'}
        data-placement={bounds.placement}
        data-resizing={draggedWidth !== null || undefined}
        style={{ width: isOpen ? width : 0 }}
      >
        {isOpen && (
          <>
            <SidebarResizeHandle
              side="left"
              variant="border"
              width={bounds.width}
              isOpen={isOpen}
              setWidth={setWidth}
              onWidthPreview={setDraggedWidth}
              setDragging={isDragging => !isDragging && setDraggedWidth(null)}
              onOpenChange={onOpenChange}
              minWidth={bounds.minWidth}
              maxWidth={bounds.maxWidth}
              defaultWidth={defaultWidth}
            />
            <div className="inspector-content" style={{ width }}>
              <InspectorCloseContext value={isOverlay ? close : null}>
                {children}
              </InspectorCloseContext>
            </div>
          </>
        )}
      </aside>
    </>
  )
}

function useHostWidth(panel: { readonly current: HTMLElement | null }) {
  const [width, setWidth] = useState<number | null>(null)
  useLayoutEffect(() => {
    const host = panel.current?.parentElement
    if (!host) return
    setWidth(host.clientWidth)
    const observer = new ResizeObserver(() => setWidth(host.clientWidth))
    observer.observe(host)
    return () => observer.disconnect()
  }, [panel])
  return width
}

/** Closes the panel, also by Escape, and gives the focus back to where the writer came from. */
function useCloseOverlay(
  panel: { readonly current: HTMLElement | null },
  isOverlay: boolean,
  onClose: () => void,
) {
  const returnTarget = useRef<HTMLElement | null>(null)
  const close = () => {
    const hadFocus = panel.current?.contains(document.activeElement)
    onClose()
    const target = returnTarget.current
    if (hadFocus && target?.isConnected) target.focus({ preventScroll: true })
  }
  const closeByKey = useEffectEvent((event: KeyboardEvent) => {
    const host = panel.current?.parentElement
    const isMeant = event.key === 'Escape' && !event.defaultPrevented
    if (!isMeant || !host?.contains(event.target as Node)) return
    event.preventDefault()
    close()
  })
  useEffect(() => {
    if (!isOverlay) return
    const isInside = panel.current?.contains(document.activeElement)
    const text = panel.current?.parentElement?.querySelector('[contenteditable="true"]')
    returnTarget.current = (isInside ? text : document.activeElement) as HTMLElement | null
    document.addEventListener('keydown', closeByKey)
    return () => document.removeEventListener('keydown', closeByKey)
  }, [isOverlay, panel])
  return close
}
