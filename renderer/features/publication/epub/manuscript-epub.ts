import type { CustomFont } from '@shared/typography/custom-fonts'
import { withoutIllegalXmlCharacters } from '@shared/utils/xml-characters'
import { strToU8, type Zippable, zipSync } from 'fflate'
import { selectUsedCustomFonts } from '../assets/custom-fonts'
import { joinSigns } from '../html/join-signs'
import { collectDocumentAssets, fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel, ReaderCover } from '../model/export-model'
import type { Writer } from '../model/writer'
import { loadDividerMarks } from '../pagination/load-resources'
import { cleanEpubXhtml } from './clean-xhtml'
import { packageFonts, packageImages } from './epub-assets'
import {
  CONTAINER_XML,
  COVER_CSS,
  epubStylesheet,
  navigationPage,
  type PackageItem,
  packageDocument,
  XHTML,
  xhtmlPage,
} from './epub-documents'
import { buildManuscriptEpubSections, type EpubSection } from './epub-sections'

export type EpubOptions = Writer & {
  readonly updatedAt: Date
  readonly cover?: ReaderCover
  readonly customFonts: readonly CustomFont[]
}

export async function buildManuscriptEpub(
  model: ManuscriptExportModel,
  options: EpubOptions,
): Promise<Uint8Array> {
  await loadDividerMarks(collectDocumentAssets(model.document))
  const text = buildManuscriptEpubSections(model)
  const { sections } = text
  const images = await packageImages(sections)
  const contentsPage = model.parts.find(({ entry }) => entry.type === 'toc')
  const fonts = await packageFonts(
    selectUsedCustomFonts(options.customFonts, fontFamiliesOf(model)),
  )
  const items: PackageItem[] = [
    {
      id: 'nav',
      href: 'nav.xhtml',
      mediaType: XHTML,
      properties: 'nav',
      // in the book's own language: the writer has named both
      contents: navigationPage(text, {
        title: contentsPage?.entry.title ?? model.title,
        language: options.language,
      }),
    },
    {
      id: 'css',
      href: 'css/epub.css',
      mediaType: 'text/css',
      contents: `${fonts.css}\n${epubStylesheet(model.format.style)}`,
    },
    ...(options.cover ? await coverItems(options.cover, options.language) : []),
    ...sections.map((section, index) =>
      sectionItem(section, index, options.language, model.format.style.fontSizePx),
    ),
    ...images,
    ...fonts.items,
  ]
  return zip(items, packageDocument({ ...options, title: model.title }, items))
}

function sectionItem(
  { title, fileName, content }: EpubSection,
  index: number,
  language: string,
  textSizePx: number,
): PackageItem {
  joinSigns(content, language)
  return {
    id: `section-${index + 1}`,
    href: `text/${fileName}`,
    mediaType: XHTML,
    properties: content.querySelector('svg') ? 'svg' : undefined,
    isInSpine: true,
    contents: xhtmlPage({
      title,
      language,
      body: `<body><main>${cleanEpubXhtml(content, textSizePx)}</main></body>`,
      stylesheet: 'epub.css',
    }),
  }
}

async function coverItems(cover: ReaderCover, language: string): Promise<PackageItem[]> {
  const body =
    '<body class="cover"><main><img class="cover-image" src="../images/cover.png" alt=""/></main></body>'
  return [
    { id: 'cover-css', href: 'css/cover.css', mediaType: 'text/css', contents: COVER_CSS },
    {
      id: 'cover',
      href: 'text/cover.xhtml',
      mediaType: XHTML,
      isInSpine: true,
      contents: xhtmlPage({ title: 'Cover', language, body, stylesheet: 'cover.css' }),
    },
    {
      id: 'cover-image',
      href: 'images/cover.png',
      mediaType: 'image/png',
      properties: 'cover-image',
      contents: await window.api.renderEpubCover(cover),
    },
  ]
}

/** `mimetype` has to come first, and uncompressed. Pictures are compressed already. */
function zip(items: readonly PackageItem[], packageXml: string): Uint8Array {
  const encode = (text: string) => strToU8(withoutIllegalXmlCharacters(text))
  const files: Zippable = {
    mimetype: [encode('application/epub+zip'), { level: 0 }],
    'META-INF/container.xml': encode(CONTAINER_XML),
    'OEBPS/package.opf': encode(packageXml),
  }
  for (const { href, contents, mediaType } of items) {
    files[`OEBPS/${href}`] =
      typeof contents === 'string'
        ? encode(contents)
        : [contents, { level: mediaType.startsWith('image/') ? 0 : 6 }]
  }
  return zipSync(files, { level: 6 })
}
