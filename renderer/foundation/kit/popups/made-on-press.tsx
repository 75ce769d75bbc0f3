import { type ComponentProps, type MouseEvent, type ReactNode, useRef, useState } from 'react'
import { flushSync } from 'react-dom'

interface MadeOnPressProps extends Omit<ComponentProps<'button'>, 'type' | 'onClick'> {
  'aria-haspopup': 'menu' | 'dialog'
  /** The same button with its popup. */
  made: ReactNode
}

/**
 * Renders a plain button until it is first clicked, since hundreds of unused popups would slow the program's start.
 * Then it renders `made` and passes the click on to it.
 */
export function MadeOnPress({ made, ...button }: MadeOnPressProps) {
  const [isUsed, setUsed] = useState(false)
  const place = useRef<HTMLSpanElement>(null)
  const press = ({ nativeEvent }: MouseEvent) => {
    flushSync(() => setUsed(true))
    const real = place.current?.querySelector('button')
    real?.focus()
    // with the details of the first click: a menu opened by keyboard focuses its first item
    real?.dispatchEvent(new PointerEvent('click', nativeEvent))
  }
  if (!isUsed) return <button type="button" aria-expanded={false} {...button} onClick={press} />
  return (
    <span ref={place} className="contents">
      {made}
    </span>
  )
}
