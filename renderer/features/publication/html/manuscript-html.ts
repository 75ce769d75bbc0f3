/*
 * Turns an export model into one HTML string. Parts are grouped under their sections and rendered
 * to markup, while the style sheet is joined from font faces, rules for the whole manuscript and
 * rules for the single sections. Class names, named pages and page counters are made from section
 * ids and tie the markup to the CSS, so both have to start from the same filtered list of
 * sections.
 */
import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { resolvePhysicalPageSize } from '@shared/manuscript/publication-layout'
import type { PrintedSection, RunningText } from '@shared/manuscript/running-texts'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { clamp } from '@shared/utils/clamp'
import { selectUsedCustomFonts } from '../assets/custom-fonts'
import { markStoredImages } from '../assets/stored-pictures'
import { collectDocumentAssets, fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel } from '../model/export-model'
import type { ManuscriptPart } from '../model/merged-document'
import type { Writer } from '../model/writer'
import { loadDividerMarks } from '../pagination/load-resources'
import { buildHtmlPage } from './html-page'
import { joinSigns } from './join-signs'
import { renderPart } from './part-html'
import { contentRules } from './shared-rules'

/** A whole manuscript as one HTML file that also prints as a book. Its stored pictures are marked. */
export async function buildManuscriptHtml(
  model: ManuscriptExportModel,
  { customFonts, ...writer }: Writer & { readonly customFonts: readonly CustomFont[] },
): Promise<string> {
  // Rendering below is synchronous, so what has to be awaited for it is awaited here.
  await loadDividerMarks(collectDocumentAssets(model.document))
  // A part without nodes gives no markup, and a section left with no parts goes with it. Otherwise
  // it would print an empty page and could hold a page counter that no page shows.
  const parts = model.parts.filter(({ nodes }) => nodes.length > 0)
  const sections = model.sections.filter(({ id }) => parts.some(isIn(id)))
  const body = `<article class="manuscript-document editor-content">
${sections.map(({ id }) => sectionHtml(id, parts.filter(isIn(id)), id === sections.at(-1)?.id, writer)).join('\n')}
</article>`
  const fontFaces = buildFontFaceCss(
    selectUsedCustomFonts(customFonts, fontFamiliesOf(model)),
    face => face.dataUrl,
  )
  return buildHtmlPage({
    title: model.title,
    ...writer,
    css: [fontFaces, buildManuscriptPrintStylesheet(model), sectionRules(sections, model)].join(
      '\n',
    ),
    body,
  })
}

/**
 * Curried, so that the same test serves `some` for the sections and `filter` for the parts.
 */
const isIn =
  (sectionId: number) =>
  ({ entry }: ManuscriptPart) =>
    entry.sectionId === sectionId

/** Each section begins a new page, also one that runs on elsewhere: a browser changes running texts only there. */
function sectionHtml(
  id: number,
  parts: readonly ManuscriptPart[],
  isLast: boolean,
  writer: Writer,
): string {
  const end = parts.at(-1)?.entry
  // The next section begins a new page by the rule `section + section`, so a page break just
  // before it would leave a blank page between the two. The last section has no such successor and
  // keeps its break.
  const endsWithBreak = !isLast && end?.type === 'separator' && end.pageBreak
  const shown = endsWithBreak ? parts.slice(0, -1) : parts
  const html = shown.map(part => partHtml(part, writer)).join('\n')
  return `<section class="manuscript-section-${id}">${html}</section>`
}

/**
 * Empty on purpose: its height on screen and its break in print come from the style sheet.
 */
const PAGE_BREAK = '<div class="manuscript-separator-page-break"></div>'

function partHtml(part: ManuscriptPart, { language }: Writer): string {
  const { entry } = part
  // A separator is drawn from its entry alone. Its nodes only decide, in the filter above, whether
  // the part is kept.
  if (entry.type === 'separator') {
    return entry.pageBreak
      ? PAGE_BREAK
      : `<div class="manuscript-separator-gap" style="min-height:${entry.gapPx}px"></div>`
  }
  // No file name goes before the anchor, so the rows of the contents link within this same file.
  const rendered = renderPart(part, () => '')
  // This step and the next change the elements in place, so the markup is read after both.
  // `innerHTML` leaves out the container, which loses nothing because the id and title class are
  // on its first child.
  joinSigns(rendered, language)
  markStoredImages(rendered)
  return rendered.innerHTML
}

const NUMBER_STYLES = {
  arabic: 'decimal',
  roman_lower: 'lower-roman',
  roman_upper: 'upper-roman',
}

/**
 * What runs above and below the pages of each section, in their margins. A browser can't restart its own page
 * counter, so sections that restart have one of their own.
 */
function sectionRules(
  sections: readonly PrintedSection[],
  { format: { style } }: ManuscriptExportModel,
): string {
  // The first section counts as a restart whatever its mode says, so the search for a counter
  // below finds one for each section.
  const restarts = ({ pageNumbering }: PrintedSection, index: number) =>
    index === 0 || pageNumbering.mode === 'restart'
  // A page raises its counter before showing it, hence the one less: a section that starts at 1 is
  // reset to 0 and its first page shows 1.
  const starts = sections
    .filter(restarts)
    .map(({ id, pageNumbering }) => `pages-${id} ${pageNumbering.startAt - 1}`)
  const pages = sections.map(({ id, pageNumbering, header, footer }, index) => {
    // The nearest restart at or before this section names the counter. If sections 3, 4 and 5
    // follow each other and only 5 restarts, 3 and 4 share `pages-3`, so 4 counts on, and 5 uses
    // `pages-5`.
    const counter = `pages-${sections.slice(0, index + 1).findLast(restarts)?.id}`
    const number = ` counter(${counter}, ${NUMBER_STYLES[pageNumbering.style]}) `
    // The page number stands wherever two pieces meet: two pieces print as text, number, text, and
    // a single piece prints no number. The factor 0.75 turns CSS pixels into points, 16px into
    // 12pt.
    const marginBox = (edge: 'top' | 'bottom', { textAlign, pieces }: RunningText) =>
      `@${edge}-${textAlign} { content: ${pieces.map(cssString).join(number)}; font: ${style.fontSizePx * 0.75}pt ${style.fontFamily}; }`
    return `
.manuscript-section-${id} { page: section-${id}; }
@page section-${id} { counter-increment: ${counter}; ${header ? marginBox('top', header) : ''} ${footer ? marginBox('bottom', footer) : ''} }`
  })
  return [`html { counter-reset: ${starts.join(' ')}; }`, ...pages].join('')
}

/**
 * Quotes, backslashes and line breaks would end or garble a CSS string, so they become hexadecimal
 * escapes: a quote is written as \22 and a space. The space ends the escape, or a following letter
 * such as "a" would be read as part of the number.
 */
const cssString = (text: string) =>
  `"${text.replace(/["\\\n]/g, character => `\\${character.charCodeAt(0).toString(16)} `)}"`

function buildManuscriptPrintStylesheet({
  format: { style, config },
}: ManuscriptExportModel): string {
  const paper = resolvePhysicalPageSize(config.pageWidthPx, config.pageHeightPx)
  // The column on screen is the page less 64px, within bounds: a 600px page gives 536px, an 800px
  // page 700px and a 300px page 296px.
  const columnWidth = clamp(config.pageWidthPx - 64, 296, 700)
  return `
@page { size: ${paper.width}mm ${paper.height}mm; margin: ${config.marginTopPx}px ${config.marginRightPx}px ${config.marginBottomPx}px ${config.marginLeftPx}px; }
html, body { margin: 0; padding: 0; background: #ffffff; color: #171717; font-family: ${style.fontFamily}; font-size: ${style.fontSizePx * 0.75}pt; font-weight: ${style.fontWeight}; line-height: ${style.lineHeight}; hyphens: ${style.hyphenation ? 'auto' : 'none'}; print-color-adjust: exact; }
${contentRules('#d1d5db')}
.manuscript-document { max-width: ${columnWidth}px; margin: 0 auto; padding: ${config.marginTopPx}px 16px; }
section + section { break-before: page; }
p { margin: ${style.paragraphSpacingPx}px 0; }
p.indent-first-line { text-indent: ${style.firstLineIndentEm}em; }
h1, h2, h3, h4, h5, h6 { margin: 1.2em 0 0.4em; font-family: ${style.titleFontFamily}; break-after: avoid; }
.manuscript-export-title, .manuscript-export-segment-title { margin-bottom: ${style.titleSpacingPx}px; font-size: ${style.titleFontSizePx * 0.75}pt; font-weight: ${style.titleFontWeight}; text-align: ${style.titleTextAlign}; }
.manuscript-export-contents { padding: 0; list-style: none; }
.manuscript-separator-gap { break-inside: avoid; }
.manuscript-separator-page-break { break-before: page; }
@media screen { .manuscript-separator-page-break { height: 4rem; } }
@media print { .manuscript-document { padding: 0 1px; } }`
}
