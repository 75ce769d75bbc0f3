/*
 * Shows text inputs in their usual, focused, invalid and disabled looks, bare and inside groups
 * with addons. A Field ties label, input and message together, and the invalid or disabled state
 * is set on the Field rather than on the Input inside it. The group with the address stands
 * outside any Field, so it marks its own input with aria-invalid.
 */
import { Field, FieldDescription, FieldError, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input, Textarea } from '@pages/foundation/kit/fields/input'
import {
  InputGroup,
  InputGroupAddon,
  InputGroupButton,
  InputGroupInput,
} from '@pages/foundation/kit/fields/input-group'
import { Glyph } from '@pages/foundation/kit/glyph'
import { held, Specimen } from '../specimen'

/**
 * Texts are given as defaultValue, which leaves the inputs uncontrolled and open to typing. With
 * value and no onChange, React would hold them at the fixed text.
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
    <InputGroup>
      <InputGroupAddon>
        <Glyph name="search" />
      </InputGroupAddon>
      <InputGroupInput aria-label="Search" defaultValue="bell" />
      <InputGroupAddon align="inline-end">
        3 of 14
        <InputGroupButton size="icon-xs" aria-label="Next">
          <Glyph name="chevronDown" />
        </InputGroupButton>
      </InputGroupAddon>
    </InputGroup>
    <InputGroup>
      <InputGroupInput aria-label="Address" aria-invalid defaultValue="larkspine" />
      <InputGroupAddon align="block-start">https://</InputGroupAddon>
    </InputGroup>
    <Field>
      <FieldLabel>Description</FieldLabel>
      <Textarea defaultValue="Nineteen bells on the list, fourteen of them heard." />
    </Field>
  </Specimen>
)
