import { type FocusEvent, type MouseEvent, useEffect, useMemo, useRef, useState } from 'react'
import type { MenuOpenState } from '../menus/menu-open-state'

/** Shorter than the pointer needs to reach a button of the row, longer than it is over a row that scrolls past. */
const REST_MS = 60

/** Renders the actions of a row when it is hovered or focused: rendering all menus while scrolling would be slow. */
export function useRowActions() {
  const [isNear, setIsNear] = useState(false)
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const [anchor, setAnchor] = useState<MenuOpenState['anchor']>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const rowProps = useMemo(() => {
    const setNear = (next: boolean) => {
      clearTimeout(timer.current)
      setIsNear(next)
    }
    return {
      onPointerEnter: () => {
        clearTimeout(timer.current)
        timer.current = setTimeout(setIsNear, REST_MS, true)
      },
      onPointerLeave: () => setNear(false),
      onFocus: () => setNear(true),
      onBlur: ({ currentTarget, relatedTarget }: FocusEvent) =>
        setNear(currentTarget.contains(relatedTarget as Node | null)),
      onContextMenu: (event: MouseEvent) => {
        event.preventDefault()
        const { clientX, clientY, currentTarget, target } = event
        // React also bubbles up presses in the open menu
        if (!currentTarget.contains(target as Node)) return
        setAnchor({
          contextElement: currentTarget,
          getBoundingClientRect: () => new DOMRect(clientX, clientY),
        })
        setIsMenuOpen(true)
      },
    }
  }, [])
  const menu: MenuOpenState = {
    open: isMenuOpen,
    anchor,
    onOpenChange: isOpen => {
      if (isOpen) setAnchor(undefined)
      setIsMenuOpen(isOpen)
    },
  }
  return { isWanted: isNear || isMenuOpen, menu, rowProps }
}
