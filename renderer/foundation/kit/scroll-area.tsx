import { ScrollArea as Primitive } from '@base-ui/react/scroll-area'
import { mergeClassNames } from './class-names'
import type { PartProps } from './part'

/** A region that scrolls under a thin bar, which shows only while it is of use. */
export const ScrollArea = ({ className, children, ...props }: PartProps<typeof Primitive.Root>) => (
  <Primitive.Root
    data-slot="scroll-area"
    className={mergeClassNames('relative min-h-0', className)}
    {...props}
  >
    <Primitive.Viewport className="size-full overscroll-contain">{children}</Primitive.Viewport>
    <Primitive.Scrollbar className="scrollbar">
      <Primitive.Thumb className="scrollbar-thumb" />
    </Primitive.Scrollbar>
  </Primitive.Root>
)
