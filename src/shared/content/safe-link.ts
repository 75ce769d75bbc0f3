const UNSAFE_PROTOCOLS = ['javascript:', 'vbscript:', 'data:', 'file:']

/**
 * Whether a link may stand in a file that leaves the program. A pasted or imported text can hold links
 * that run a script, or open a file, on the computer of whoever reads it.
 */
export const isSafeLink = (href: string) =>
  !URL.canParse(href) || !UNSAFE_PROTOCOLS.includes(new URL(href).protocol)
