import { ScrollArea as Primitive } from '@base-ui/react/scroll-area'
import type { ReactElement } from 'react'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'

type ScrollAreaProps = PartProps<typeof Primitive.Root> & {
  /** The scrolling element, to be found or laid out by the caller. */
  readonly viewport?: ReactElement
}

/** A region that scrolls under a thin bar, which shows only while it is of use. */
export const ScrollArea = ({ className, viewport, children, ...props }: ScrollAreaProps) => (
  <Primitive.Root
    data-slot="scroll-area"
    className={mergeClassNames('relative min-h-0', className)}
    {...props}
  >
    <Primitive.Viewport className="size-full overscroll-contain" render={viewport}>
      {children}
    </Primitive.Viewport>
    <Primitive.Scrollbar className="scrollbar">
      <Primitive.Thumb className="scrollbar-thumb" />
    </Primitive.Scrollbar>
  </Primitive.Root>
)
