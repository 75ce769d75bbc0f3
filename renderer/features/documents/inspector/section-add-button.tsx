import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'

/** The plus in the header of a section. */
export const SectionAddButton = ({ label, ...props }: ButtonProps & { readonly label: string }) => (
  <Button variant="ghost" size="iconXs" tooltip={label} aria-label={label} {...props}>
    <Glyph name="plus" />
  </Button>
)
