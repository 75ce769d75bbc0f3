import { UNUSED_ESCAPE } from '@pages/editor/extensions/keys/tab-key'
import { focusTextOf } from '@pages/foundation/kit/focus/steady-focus'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SidebarResizeHandle } from '@pages/workspace/panels/sidebar-resize-handle'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { InspectorCloseContext } from './inspector-close-context'
import { firstInspectorWidth, placeInspector } from './inspector-placement'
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
  /** Told whether there is no room for both. Not needed for a folder, whose text is in the panel. */
  readonly onCoversPage?: (coversPage: boolean) => void
  readonly children: ReactNode
}

/** The side panel of a page. Where there is no room for both, it covers the page until it is closed. */
export function InspectorSidePanel({
  isOpen,
  onOpenChange,
  width: chosenWidth,
  setWidth,
  minWidth = 160,
  maxWidth = 600,
  defaultWidth = 400,
  onCoversPage,
  children,
}: InspectorSidePanelProps) {
  const { t } = useTranslation()
  const panel = useRef<HTMLElement>(null)
  const hostWidth = useHostWidth(panel)
  const [draggedWidth, setDraggedWidth] = useState<number | null>(null)
  const bounds = placeInspector(hostWidth, chosenWidth, { minWidth, maxWidth })
  const isOverlay = isOpen && bounds.placement === 'overlay'
  const close = () => onOpenChange(false)
  const goOnBelow = () => {
    focusTextOf(panel.current?.parentElement)
    close()
  }
  useCloseByEscape(panel, isOverlay, close)
  useReport(bounds.placement === 'overlay', onCoversPage)
  useFocusByKeyboard(panel, isOpen)
  const width = draggedWidth ?? bounds.width
  const openWidth = hostWidth === null ? firstInspectorWidth(chosenWidth) : width

  return (
    <>
      {isOverlay && (
        <button
          type="button"
          tabIndex={-1}
          className="inspector-backdrop"
          aria-label={t('common.editorSave.closeInspector')}
          data-keeps-focus=""
          onClick={goOnBelow}
        />
      )}
      <aside
        ref={panel}
        className="inspector-panel"
        aria-label={t('common.editorSave.inspector')}
        data-state={isOpen ? 'open' : 'closed'}
        data-placement={bounds.placement}
        data-resizing={draggedWidth !== null || undefined}
        style={{ width: isOpen ? openWidth : (draggedWidth ?? 0) }}
      >
        <SidebarResizeHandle
          side="left"
          variant="border"
          width={isOpen ? bounds.width : 0}
          isOpen={isOpen}
          setWidth={setWidth}
          onWidthPreview={setDraggedWidth}
          setDragging={isDragging => !isDragging && setDraggedWidth(null)}
          onOpenChange={onOpenChange}
          minWidth={bounds.minWidth}
          maxWidth={bounds.maxWidth}
          defaultWidth={defaultWidth}
        />
        {isOpen && (
          <div className="inspector-content outline-none" style={{ width }}>
            <InspectorCloseContext value={isOverlay ? close : null}>
              {children}
            </InspectorCloseContext>
          </div>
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

/**
 * Moves the focus into the panel if it covers its page. By Tab it couldn't be reached: the next tab stop is the text,
 * which is left by Escape, and that closes the overlay.
 */
export function enterOverlay(page: Element | null | undefined): void {
  const content = page?.querySelector<HTMLElement>(
    '[data-placement="overlay"] > .inspector-content',
  )
  if (!content) return
  content.tabIndex = -1
  content.focus({ preventScroll: true })
  // a later click on an empty area focuses the page
  content.addEventListener('blur', () => content.removeAttribute('tabindex'), { once: true })
}

/** Enters an overlay whose button was pressed by keyboard. */
function useFocusByKeyboard(panel: { readonly current: HTMLElement | null }, isOpen: boolean) {
  const wasOpen = useRef(isOpen)
  useEffect(() => {
    const isByKeyboard = document.activeElement?.matches('button:focus-visible')
    if (isOpen && !wasOpen.current && isByKeyboard) enterOverlay(panel.current?.parentElement)
    wasOpen.current = isOpen
  }, [isOpen, panel])
}

/** Before the panel is painted. */
function useReport(coversPage: boolean, onCoversPage?: (coversPage: boolean) => void) {
  const report = useEffectEvent((coversPage: boolean) => onCoversPage?.(coversPage))
  // what a listener returns is no cleanup
  useLayoutEffect(() => void report(coversPage), [coversPage])
}

function useCloseByEscape(
  panel: { readonly current: HTMLElement | null },
  isOverlay: boolean,
  close: () => void,
) {
  const closeFrom = useEffectEvent((event: Event) => {
    if (!panel.current?.parentElement?.contains(event.target as Node)) return
    event.preventDefault()
    close()
  })
  useEffect(() => {
    if (!isOverlay) return
    const closeByKey = (event: KeyboardEvent) =>
      event.key === 'Escape' && !event.defaultPrevented && closeFrom(event)
    const listeners = new AbortController()
    document.addEventListener('keydown', closeByKey, listeners)
    document.addEventListener(UNUSED_ESCAPE, closeFrom, listeners)
    return () => listeners.abort()
  }, [isOverlay])
}
