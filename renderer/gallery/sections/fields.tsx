/*
 * Shows form fields in fixed states, such as filled, focused, invalid and disabled, for comparison
 * by eye.
 */
import { Field, FieldDescription, FieldError, FieldLabel } from '@pages/foundation/kit/field'
import { Input, Textarea } from '@pages/foundation/kit/input'
import { held, Specimen } from '../specimen'

/**
 * The states come from props, not from validation or use: invalid and disabled on the Field,
 * held's props on one input. No input is controlled, so typed text lives in the element alone.
 */
export const Fields = () => (
  <Specimen name="Fields">
    <Field>
      <FieldLabel>Workspace name</FieldLabel>
      <Input defaultValue="Harrowmouth" />
      <FieldDescription>The folder gets this name too.</FieldDescription>
    </Field>
    <Field>
      <FieldLabel>Author name</FieldLabel>
      <Input placeholder="Your name" {...held('focus-visible')} />
    </Field>
    <Field invalid>
      <FieldLabel>Type</FieldLabel>
      <Input placeholder="Characters, places, customs…" />
      <FieldError match>Name is required</FieldError>
    </Field>
    <Field disabled>
      <FieldLabel>Folder</FieldLabel>
      <Input defaultValue="Documents" />
    </Field>
    <Field>
      <FieldLabel>Description</FieldLabel>
      <Textarea defaultValue="Nineteen bells on the list, fourteen of them heard." />
    </Field>
  </Specimen>
)
