/** Browsers drop tabs and line ends from an address, which would turn "/\t/host" into "//host". */
export const getSafeMarkdownHref = (href: string): string | undefined =>
  /^(https?:\/\/|mailto:|#|\/(?!\/))/i.test(href) && !/[\\\p{Cc}]/u.test(href) ? href : undefined

export const isDocumentationAssetSrc = (src: string): boolean =>
  /^\/documentation-assets\/[a-z\d][\w/.-]*\.(svg|png|webp|jpg)$/i.test(src) &&
  !src.split('/').includes('..')
