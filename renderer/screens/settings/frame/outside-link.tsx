import type { ComponentProps } from 'react'

/** A link that opens in the system's browser or mail program, never in this window. */
export const OutsideLink = ({
  href,
  ...props
}: ComponentProps<'a'> & { readonly href: string }) => (
  <a
    href={href}
    className="wrap-anywhere w-fit rounded-xs text-primary-text underline underline-offset-3"
    onClick={event => {
      event.preventDefault()
      void window.api.openExternalLinkInBrowser(href)
    }}
    {...props}
  />
)
