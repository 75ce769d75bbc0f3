import { Checkbox as Primitive } from '@base-ui/react/checkbox'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import type { PartProps } from '../part'

export const Checkbox = ({ className, ...props }: PartProps<typeof Primitive.Root>) => (
  <Primitive.Root
    data-slot="checkbox"
    className={mergeClassNames('checkbox', className)}
    {...props}
  >
    <Primitive.Indicator>
      <Glyph name={props.indeterminate ? 'minus' : 'check'} size={12} />
    </Primitive.Indicator>
  </Primitive.Root>
)
