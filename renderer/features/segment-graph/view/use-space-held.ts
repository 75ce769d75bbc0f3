import { type RefObject, useEffect, useState } from 'react'
import { isInside } from './card-elements'

/** Whether Space is held while the pointer is over an element and no control has the key. */
export function useSpaceHeld(element: RefObject<Element | null>): boolean {
  const [isHeld, setHeld] = useState(false)
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    const press = ({ key, target }: KeyboardEvent) => {
      const isForControl = isInside(target, 'input, button, [contenteditable], [role^="menu"]')
      if (key === ' ' && !isForControl && element.current?.matches(':hover')) setHeld(true)
    }
    window.addEventListener('keydown', press, { signal })
    window.addEventListener('keyup', () => setHeld(false), { signal })
    window.addEventListener('blur', () => setHeld(false), { signal })
    return () => listening.abort()
  }, [element])
  return isHeld
}
