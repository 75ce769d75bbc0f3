import { Input as Primitive } from '@base-ui/react/input'
import { mergeClassNames } from '../class-names'
import { type PartProps, part } from '../part'

export const Input = part(Primitive, 'input', 'field')

/** A text area that takes its label and description from the `Field` around it, as `Input` does. */
export const Textarea = ({ className, ...props }: PartProps<'textarea'>) => (
  <Primitive
    render={<textarea />}
    data-slot="textarea"
    className={mergeClassNames('field', className)}
    {...(props as PartProps<typeof Primitive>)}
  />
)
