import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'

/** The book's type as the custom properties that `pages.css` reads, on pages and when measuring. */
export const columnStyle = (style: PublicationDocumentStyle, contentHeight: number) => ({
  '--pag-font': style.fontFamily,
  '--pag-font-size': `${style.fontSizePx}px`,
  '--pag-font-weight': style.fontWeight,
  '--pag-line-height': style.lineHeight,
  '--pag-title-font': style.titleFontFamily,
  '--pag-title-weight': style.titleFontWeight,
  '--pag-spacing': `${style.paragraphSpacingPx}px`,
  '--pag-indent': `${style.firstLineIndentEm}em`,
  '--pag-column-height': `${contentHeight}px`,
})
