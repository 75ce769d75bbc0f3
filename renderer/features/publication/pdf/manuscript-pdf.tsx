import {
  MILLIMETERS_PER_INCH,
  resolvePhysicalPageSize,
} from '@shared/manuscript/publication-layout'
import { renderToStaticMarkup } from 'react-dom/server.browser'
import { collectFontFaces } from '../assets/page-fonts'
import { buildHtmlPage } from '../html/html-page'
import { fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel, ReaderCover } from '../model/export-model'
import type { Writer } from '../model/writer'
import {
  ManuscriptCoverBack,
  ManuscriptCoverPage,
  ManuscriptReaderView,
  PageHost,
} from '../pages/page-view'
import pagesCss from '../pages/pages.css?inline'
import { resolvePageFolios, resolveTocFolios } from '../pagination/folios'
import type { PublicationPage } from '../pagination/page-records'
import { paginateManuscript } from '../pagination/paginate-manuscript'

type PdfOptions = Writer & { readonly cover?: ReaderCover }

/** Prints the reader's own pages, with every font inlined. */
export async function exportManuscriptPdf(
  model: ManuscriptExportModel,
  { cover, ...writer }: PdfOptions,
) {
  const { pages } = await paginateManuscript(model, writer.language)
  const { body } = new DOMParser().parseFromString(
    buildPrintPagesMarkup(model, pages, cover),
    'text/html',
  )
  for (const link of body.querySelectorAll('a:not([href^="#"])')) link.removeAttribute('href')
  for (const preload of body.querySelectorAll('link')) preload.remove()
  const { fontWeight, titleFontWeight } = model.format.style
  const fontFaces = await collectFontFaces(fontFamiliesOf(model), body.textContent ?? '', [
    fontWeight,
    titleFontWeight,
  ])
  const { width, height } = resolvePhysicalPageSize(
    model.format.config.pageWidthPx,
    model.format.config.pageHeightPx,
  )
  const css = [fontFaces, pagesCss, buildPdfPageStylesheet(width, height)].join('\n')
  return window.api.exportPdfFromHtml({
    title: model.title,
    html: buildHtmlPage({
      title: model.title,
      ...writer,
      css,
      body: body.innerHTML,
      isSealed: true,
    }),
    options: {
      pageSize: { width: width / MILLIMETERS_PER_INCH, height: height / MILLIMETERS_PER_INCH },
    },
  })
}

function buildPrintPagesMarkup(
  model: ManuscriptExportModel,
  pages: readonly PublicationPage[],
  cover?: ReaderCover,
): string {
  const folios = resolvePageFolios(pages, model.sections)
  const tocFolios = resolveTocFolios(pages, folios)
  return renderToStaticMarkup(
    <PageHost model={model}>
      {cover && <ManuscriptCoverPage model={model} cover={cover} />}
      {cover && <ManuscriptCoverBack model={model} />}
      {pages.map(page => (
        <ManuscriptReaderView
          key={page.index}
          model={model}
          page={page}
          folio={folios[page.index]!}
          tocFolios={tocFolios}
        />
      ))}
    </PageHost>,
  )
}

/** A page box is whole pixels, slightly larger than its paper; it must not spill onto another sheet. */
const buildPdfPageStylesheet = (widthMm: number, heightMm: number) => `
@page { size: ${widthMm}mm ${heightMm}mm; margin: 0; }
html, body { margin: 0; print-color-adjust: exact; }
.pag-page { max-width: 100vw; max-height: 100vh; contain: strict; }
.pag-page + .pag-page { break-before: page; }`
