import { Switch as Primitive } from '@base-ui/react/switch'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'

interface SwitchProps extends PartProps<typeof Primitive.Root> {
  size?: 'default' | 'sm'
}

export const Switch = ({ size = 'default', className, ...props }: SwitchProps) => (
  <Primitive.Root
    data-slot="switch"
    data-size={size}
    className={mergeClassNames('switch', className)}
    {...props}
  >
    <Primitive.Thumb />
  </Primitive.Root>
)

/** A switch that only shows the state of the row around it, which is the control. */
export const SwitchMark = () => (
  <span className="switch" data-size="sm" aria-hidden="true">
    <span />
  </span>
)
