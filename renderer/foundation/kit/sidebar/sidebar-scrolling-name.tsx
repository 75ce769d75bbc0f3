import { type CSSProperties, useLayoutEffect, useRef } from 'react'
import { mergeClassNames } from '../class-names'
import { measureNameOverflow, watchNameOverflow } from './name-overflow'

interface SidebarScrollingNameProps {
  name: string
  /** A CSS image that the text is painted with. */
  gradient?: string
  className?: string
  style?: CSSProperties
}

/** A name on one line. One that does not fit fades at its end and slides into view under the pointer. */
export function SidebarScrollingName({
  name,
  gradient,
  className,
  style,
}: SidebarScrollingNameProps) {
  const box = useRef<HTMLSpanElement>(null)
  // it also measures the first time, for all new names at once
  useLayoutEffect(() => (box.current ? watchNameOverflow(box.current) : undefined), [])
  const measuredName = useRef(name)
  useLayoutEffect(() => {
    if (measuredName.current === name) return
    measuredName.current = name
    if (box.current) measureNameOverflow(box.current)
  }, [name])
  return (
    <span
      ref={box}
      dir="auto"
      className={mergeClassNames('sidebar-name', className)}
      style={style}
      onPointerEnter={event => measureNameOverflow(event.currentTarget)}
    >
      <span
        className={gradient ? 'sidebar-name-painted' : undefined}
        style={gradient ? { backgroundImage: gradient } : undefined}
      >
        {name}
      </span>
    </span>
  )
}
