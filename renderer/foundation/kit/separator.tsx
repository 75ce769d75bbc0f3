import { Separator as Primitive } from '@base-ui/react/separator'
import { mergeClassNames } from './class-names'
import type { PartProps } from './part'

interface SeparatorProps extends PartProps<typeof Primitive> {
  lineStyle?: 'solid' | 'dashed'
}

/** A line between things; assistive technology passes over it. */
export const Separator = ({
  orientation = 'horizontal',
  lineStyle = 'solid',
  className,
  ...props
}: SeparatorProps) => (
  <Primitive
    data-slot="separator"
    orientation={orientation}
    role="none"
    aria-orientation={undefined}
    className={mergeClassNames(
      'flex-none border-border',
      orientation === 'horizontal' ? 'w-full border-t' : 'self-stretch border-l',
      lineStyle === 'dashed' && 'border-dashed',
      className,
    )}
    {...props}
  />
)
