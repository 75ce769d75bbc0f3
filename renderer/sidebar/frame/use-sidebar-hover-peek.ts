/*
 * Decides which section's panel is shown as a passing preview, from pointer, focus, key and click
 * events. Resting on a rail button stores a peek after a delay, and that peek counts while path
 * and project stay those it was opened on. All delayed steps share one timer, so a newer one
 * replaces the one before. The caller has to put the ref and the handlers on an element around
 * both buttons and preview.
 */
import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useSetAtom } from 'jotai'
import {
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useRef,
  useState,
} from 'react'
import { type SidebarSectionId, sidebarSectionAt } from '../panel-table'

const OPEN_DELAY_MS = 100
/**
 * Longer than the opening delay: a pointer that crosses another button and reaches the panel
 * within 300 ms keeps the peek it had.
 */
const SWITCH_DELAY_MS = 300
const CLOSE_DELAY_MS = 100

const TRIGGER = '[data-sidebar-section]'
const PREVIEW = '[data-sidebar-preview="true"]'
const KEEPS_PEEK = '[data-sidebar-section-panel], [data-sidebar-project-header]'

type Peek = {
  readonly section: SidebarSectionId
  readonly path: string
  readonly projectId: number | null
}

/**
 * The target itself counts as a match too; null and targets that are no elements, such as text
 * nodes, give null.
 */
const within = (target: EventTarget | null, selector: string) =>
  target instanceof Element ? target.closest<HTMLElement>(selector) : null

/** Whether the pointing device can hover. */
const canHover = () => window.matchMedia('(hover: hover) and (pointer: fine)').matches

const isPlainClick = (event: MouseEvent) =>
  event.button === 0 && !event.ctrlKey && !event.metaKey && !event.shiftKey && !event.altKey

/** Shows another section's panel while the mouse rests on that section's button in the rail. */
export function useSidebarHoverPeek(path: string, projectId: number | null, disabled: boolean) {
  const openSidebar = useSetAtom(primarySidebarStateAtom)
  const rootRef = useRef<HTMLDivElement>(null)
  const [peek, setPeek] = useState<Peek | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Kept so that Escape can hand the focus back to the button the peek came from.
  const trigger = useRef<HTMLElement>(null)
  const isPointerInside = useRef(false)
  /** True while the preview, or a menu that it has opened, has the focus. */
  const holdsFocus = useRef(false)

  const current = sidebarSectionAt(path)
  const isValid = peek?.path === path && peek.projectId === projectId && !disabled
  // or it would be shown again when the writer returns to its page
  if (peek && !isValid) setPeek(null)
  const section = isValid && peek.section !== current ? peek.section : null

  const cancelTimer = () => clearTimeout(timer.current)
  const after = (delay: number, act: () => void) => {
    cancelTimer()
    timer.current = setTimeout(act, delay)
  }
  const dismiss = () => {
    cancelTimer()
    holdsFocus.current = false
    setPeek(null)
  }
  // Focus in a menu can lie outside the preview's own markup, hence the flag; focus that has
  // dropped to the body holds nothing open.
  const isHeldOpen = () => {
    const focused = document.activeElement
    return Boolean(within(focused, PREVIEW)) || (holdsFocus.current && focused !== document.body)
  }
  // The check runs when the timer fires, so focus that enters the preview within the 100 ms still
  // saves it.
  const closeSoon = () => after(CLOSE_DELAY_MS, () => isHeldOpen() || dismiss())
  useEffect(() => () => clearTimeout(timer.current), [])

  const considerTrigger = (hovered: HTMLElement) => {
    const wanted = hovered.dataset.sidebarSection as SidebarSectionId
    if (wanted === current) return dismiss()
    if (wanted === section) return cancelTimer()
    trigger.current = hovered
    after(section ? SWITCH_DELAY_MS : OPEN_DELAY_MS, () => {
      holdsFocus.current = false
      setPeek({ section: wanted, path, projectId })
    })
  }
  // Without a dependency list this subscribes anew after each render, so the listener works with
  // the current closures.
  useEffect(() => {
    if (!section) return
    const dismissOutside = ({ target }: globalThis.PointerEvent) => {
      const isOutside = target instanceof Node && !rootRef.current?.contains(target)
      if (isOutside && !isHeldOpen()) dismiss()
    }
    const shell = rootRef.current?.closest<HTMLElement>('.shell')
    shell?.addEventListener('pointerdown', dismissOutside)
    return () => shell?.removeEventListener('pointerdown', dismissOutside)
  })

  const handlers = {
    onPointerOver: (event: PointerEvent) => {
      // Set before the early return, because the blur handler needs it for every kind of pointer.
      isPointerInside.current = true
      const isMouse = event.pointerType === 'mouse' && event.buttons === 0
      if (!isMouse || disabled || !canHover()) return
      const hovered = within(event.target, TRIGGER)
      if (hovered) considerTrigger(hovered)
      else if (within(event.target, KEEPS_PEEK)) cancelTimer()
    },
    onPointerLeave: () => {
      isPointerInside.current = false
      closeSoon()
    },
    onFocus: ({ target }: { readonly target: EventTarget }) => {
      cancelTimer()
      holdsFocus.current = section !== null && !within(target, TRIGGER)
    },
    // Blur comes before the focus event of the next element, so a move within the frame starts the
    // close timer and the focus handler cancels it.
    onBlur: () => {
      holdsFocus.current = false
      if (!isPointerInside.current) closeSoon()
    },
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || !section || event.defaultPrevented) return
      event.preventDefault()
      event.stopPropagation()
      // Focus has to move before the peek goes, or it would be lost with the removed element.
      if (within(document.activeElement, PREVIEW)) trigger.current?.focus({ preventScroll: true })
      dismiss()
    },
    onClick: (event: MouseEvent) => {
      if (!isPlainClick(event)) return
      cancelTimer()
      const clicked = within(event.target, TRIGGER)
      const isOtherSection = clicked !== null && clicked.dataset.sidebarSection !== current
      const isLinkInPreview = section !== null && within(event.target, `${PREVIEW} a`) !== null
      if (isOtherSection || isLinkInPreview) openSidebar('open')
    },
  }
  return { rootRef, section, handlers }
}
