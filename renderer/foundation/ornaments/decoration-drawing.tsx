import type { ComponentProps } from 'react'
import { type DecorationEntry, decorationSvgMarkup } from './decoration-catalog'

/** Fills its box, in the colour of the text around it. */
export const DecorationDrawing = ({
  entry,
  ...props
}: ComponentProps<'div'> & { readonly entry: DecorationEntry }) => (
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are part of the program
  <div {...props} dangerouslySetInnerHTML={{ __html: decorationSvgMarkup(entry) }} />
)
