/*
 * Places a book on a shelf, upright or leaning, and hands its colours and size to the stylesheet
 * as custom properties. The outer box takes the room that the leaning book needs, and the inner
 * one is rotated within it.
 */
import { useRender } from '@base-ui/react/use-render'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import type { ShelfFace } from '@shared/library/book-look'
import type { CSSProperties, ReactNode } from 'react'
import { clothColor } from './book-colors'
import { type BookShape, leaningBox } from './book-shape'
import './books.css'

type ShelfBookProps = Omit<useRender.ComponentProps<'div'>, 'color'> & {
  readonly shape: BookShape
  readonly face: ShelfFace
  readonly color: string | null
  readonly hue: number
  /** Shows a ribbon, as on the open project's book. */
  readonly isOpen?: boolean
  /** Rendered beside the book's element and tilted with it. */
  readonly accessory?: ReactNode
}

/** A book in cloth. Its children are its artwork. */
export function ShelfBook({
  shape,
  face,
  color,
  hue,
  isOpen,
  accessory,
  render,
  className,
  ...props
}: ShelfBookProps) {
  // The box of a book of 52 by 188 px that leans by 16 degrees is about 102 px wide, so its
  // neighbours keep clear of it.
  const { width, height, left, bottom } = leaningBox(shape)
  // A caller can swap the div for another element through render. Ribbon and accessory stay
  // outside that element.
  const book = useRender({
    defaultTagName: 'div',
    render,
    props: { ...props, className: mergeClassNames('book', className) },
  })
  const style = {
    left,
    bottom,
    '--book-width': `${shape.width}px`,
    '--book-height': `${shape.height}px`,
    '--book-cloth': clothColor(color, hue),
    '--book-focus': color || `hsl(${hue} 45% 58%)`,
    rotate: `${shape.lean}deg`,
  } as CSSProperties
  return (
    <div className="relative flex-none" style={{ width, height }}>
      <div className="book-leaning" data-face={face} style={style}>
        {book}
        {isOpen && <span className="book-ribbon" />}
        {accessory}
      </div>
    </div>
  )
}
