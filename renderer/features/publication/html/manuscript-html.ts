import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { resolvePhysicalPageSize } from '@shared/manuscript/publication-layout'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { clamp } from '@shared/utils/clamp'
import { escapeHtml } from '@shared/utils/escape-html'
import { selectUsedCustomFonts } from '../assets/custom-fonts'
import { markStoredImages } from '../assets/stored-pictures'
import { collectDocumentAssets, fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel } from '../model/export-model'
import type { ManuscriptPart } from '../model/merged-document'
import { breakSectionPages } from '../model/section-start'
import type { Writer } from '../model/writer'
import { loadDividerMarks } from '../pagination/load-resources'
import { buildHtmlPage } from './html-page'
import { renderPart } from './part-html'
import { contentRules } from './shared-rules'

/** A whole manuscript as one HTML file that also prints as a book. Its stored pictures are marked. */
export async function buildManuscriptHtml(
  model: ManuscriptExportModel,
  { customFonts, ...writer }: Writer & { readonly customFonts: readonly CustomFont[] },
): Promise<string> {
  await loadDividerMarks(collectDocumentAssets(model.document))
  // Browsers repeat the footer of a table at the foot of every printed page.
  const body = `<table class="manuscript-print-layout" role="presentation">
<tbody><tr><td><article class="document manuscript-document"><div class="manuscript-print-body editor-content">
${breakSectionPages(model)
  .map(({ part, needsBreak }) => (needsBreak ? PAGE_BREAK : '') + partHtml(part))
  .join('\n')}
</div></article></td></tr></tbody>
${footerHtml(model)}</table>`
  const fontFaces = buildFontFaceCss(
    selectUsedCustomFonts(customFonts, fontFamiliesOf(model)),
    face => face.dataUrl,
  )
  return buildHtmlPage({
    title: model.title,
    ...writer,
    css: [fontFaces, buildManuscriptPrintStylesheet(model), numberedFooterRules(model)].join('\n'),
    body,
  })
}

const PAGE_BREAK = '<div class="manuscript-separator-page-break"></div>'

function partHtml(part: ManuscriptPart): string {
  const { entry } = part
  if (entry.type === 'separator') {
    return entry.pageBreak
      ? PAGE_BREAK
      : `<div class="manuscript-separator-gap" style="min-height:${entry.gapPx}px"></div>`
  }
  const rendered = renderPart(part, () => '')
  markStoredImages(rendered)
  return rendered.innerHTML
}

/** The first page number counts the page; any further one only shows it. */
function footerHtml({ runningFooterText, title }: ManuscriptExportModel): string {
  if (!runningFooterText) return ''
  const pieces = runningFooterText.split('{page}').map((piece, index) => {
    const number = `<span class="manuscript-page-number manuscript-page-number--${index === 1 ? 'tick' : 'mirror'}"></span>`
    return (index > 0 ? number : '') + escapeHtml(piece.replaceAll('{title}', () => title))
  })
  return `<tfoot><tr><td><footer class="manuscript-print-footer"><div class="manuscript-running-text">${pieces.join('')}</div></footer></td></tr></tfoot>`
}

/** Browsers repeat a table's footer with the number of its first page. In the margin they count. */
function numberedFooterRules({ runningFooterText, title, format }: ManuscriptExportModel): string {
  const pieces = runningFooterText
    .split('{page}')
    .map(piece => cssString(piece.replaceAll('{title}', () => title)))
  if (pieces.length === 1) return ''
  const { style, config } = format
  return `
@page { @bottom-${config.runningFooterTextAlign} { content: ${pieces.join(' counter(page) ')}; font: ${style.fontSizePx * 0.75}pt ${style.fontFamily}; } }
@media print { .manuscript-print-footer { display: none; } }`
}

const cssString = (text: string) =>
  `"${text.replace(/["\\\n]/g, character => `\\${character.charCodeAt(0).toString(16)} `)}"`

function buildManuscriptPrintStylesheet({
  format: { style, config },
}: ManuscriptExportModel): string {
  const paper = resolvePhysicalPageSize(config.pageWidthPx, config.pageHeightPx)
  const pageWidth = Math.max(360, config.pageWidthPx)
  const columnWidth = clamp(pageWidth - 64, 240, 700)
  return `
@page { size: ${paper.width}mm ${paper.height}mm; margin: ${config.marginTopPx}px ${config.marginRightPx}px ${config.marginBottomPx}px ${config.marginLeftPx}px; }
html { counter-reset: page 0; }
html, body { height: 100%; margin: 0; padding: 0; background: #ffffff; color: #171717; font-family: ${style.fontFamily}; font-size: ${style.fontSizePx * 0.75}pt; font-weight: ${style.fontWeight}; line-height: ${style.lineHeight}; hyphens: ${style.hyphenation ? 'auto' : 'none'}; print-color-adjust: exact; }
${contentRules('#d1d5db')}
.manuscript-print-layout { max-width: ${pageWidth}px; height: 100%; margin: 0 auto; }
.manuscript-print-layout > * > tr > td { padding: 0; border: 0; }
.manuscript-print-layout > tbody > tr > td { height: 100%; }
.manuscript-document { padding: ${config.marginTopPx}px 16px; }
.manuscript-print-body, .manuscript-print-footer { max-width: ${columnWidth}px; margin: 0 auto; }
.manuscript-print-footer { padding-top: ${Math.max(config.marginTopPx, 16) * 0.28}px; text-align: ${config.runningFooterTextAlign}; }
.manuscript-page-number--tick::before { counter-increment: page; content: counter(page); }
.manuscript-page-number--mirror::before { content: counter(page); }
p { margin: 0 0 ${style.paragraphSpacingPx}px; }
p.indent-first-line { text-indent: ${style.firstLineIndentEm}em; }
h1, h2, h3, h4, h5, h6 { margin: 1.2em 0 0.4em; font-family: ${style.titleFontFamily}; break-after: avoid; }
.manuscript-export-title, .manuscript-export-segment-title { margin-bottom: ${style.titleSpacingPx}px; font-size: ${style.titleFontSizePx * 0.75}pt; font-weight: ${style.titleFontWeight}; text-align: ${style.titleTextAlign}; }
.manuscript-export-contents { padding: 0; list-style: none; }
.manuscript-separator-gap { break-inside: avoid; }
.manuscript-separator-page-break { break-before: page; }
@media print { .manuscript-print-layout { max-width: none; } .manuscript-document { padding: 0 1px; } }`
}
