import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'

/** A grey bar in the shape of what comes. */
export const Skeleton = ({ className, ...props }: PartProps<'div'>) => (
  <div
    data-slot="skeleton"
    aria-hidden="true"
    className={mergeClassNames('skeleton', className)}
    {...props}
  />
)
