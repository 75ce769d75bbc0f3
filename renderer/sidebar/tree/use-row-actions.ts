import { type FocusEvent, type MouseEvent, useMemo, useState } from 'react'

/**
 * The actions of a row are made when the pointer or the focus comes to it: a tree that scrolls past has
 * no time for menus that nobody asked for.
 */
export function useRowActions() {
  const [isNear, setIsNear] = useState(false)
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const rowProps = useMemo(
    () => ({
      onPointerEnter: () => setIsNear(true),
      onPointerLeave: () => setIsNear(false),
      onFocus: () => setIsNear(true),
      onBlur: ({ currentTarget, relatedTarget }: FocusEvent) =>
        setIsNear(currentTarget.contains(relatedTarget as Node | null)),
      onContextMenu: (event: MouseEvent) => {
        event.preventDefault()
        setIsMenuOpen(true)
      },
    }),
    [],
  )
  return { isWanted: isNear || isMenuOpen, isMenuOpen, setIsMenuOpen, rowProps }
}
