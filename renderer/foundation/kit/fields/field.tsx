import { Field as Primitive } from '@base-ui/react/field'
import { part } from '../part'

/** A control with its label above and a description below. Base UI sets the ids that connect them. */
export const Field = part(Primitive.Root, 'field', 'grid gap-1.5')
export const FieldLabel = part(Primitive.Label, 'field-label', 'w-fit font-semibold')
export const FieldDescription = part(
  Primitive.Description,
  'field-description',
  'text-xs text-muted-foreground',
)
export const FieldError = part(Primitive.Error, 'field-error', 'text-xs text-destructive')
