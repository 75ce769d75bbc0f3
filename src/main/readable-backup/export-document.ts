import { withCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { hashString } from '@main/utils/hash'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import { readStoredDocument } from '@shared/content/read-stored-document'
import { emptyDocument, type RichContentNode } from '@shared/content/rich-content'
import { withoutLeadingTitle } from '@shared/content/title'
import { isRecord } from '@shared/utils/is-record'
import { readLiveDocument } from './documents'
import { type MetadataSection, readMentionedNames, readMetadata } from './metadata'
import { copyPictures, holdsPictures, PICTURES_FOLDER, readDocxPictures } from './pictures'
import type { ProjectFolder } from './project-folder'
import type { QueueItem } from './queue'

export type ExportDocument = NonNullable<ReturnType<typeof buildExportDocument>>

/** Undefined for a document that is missing or in the trash. */
export function buildExportDocument({ getCalendar }: ProjectFolder, item: QueueItem) {
  const document = readLiveDocument(item)
  if (!document) return undefined
  const metadata = readMetadata(item, getCalendar)
  const names = readMentionedNames(item)
  // Copies that were written without their pictures are out of date.
  const pictures = holdsPictures(document.text ?? '') ? [PICTURES_FOLDER] : []
  return {
    ...document,
    projectId: item.projectId,
    metadata,
    contentHash:
      document.contentHash || hashString(stableStringify(readStoredDocument(document.text))),
    metadataHash: hashString(
      stableStringify([...metadata.flatMap(metadataLines), ...names, ...pictures]),
    ),
  }
}

export async function renderMarkdown(
  document: ExportDocument,
  folder: ProjectFolder,
  textFolder: string,
): Promise<string> {
  const blocks = [
    `# ${titleOf(document)}`,
    ...document.metadata.map(section => metadataLines(section).join('\n')),
    richContentToMarkdown(await copyPictures(folder, textFolder, bodyOf(document))).trim(),
  ]
  return `${blocks.filter(Boolean).join('\n\n')}\n`
}

export async function renderDocx(document: ExportDocument): Promise<Uint8Array> {
  // Loaded on first use: most sessions write no Word file.
  const { buildRichContentDocx } = await import('@shared/docx/rich-content-docx')
  const body = bodyOf(document)
  const content = [
    textBlock('heading', titleOf(document), 1),
    ...document.metadata.flatMap(({ heading, items }) => [
      textBlock('heading', heading, 2),
      ...items.map(item => textBlock('paragraph', item)),
    ]),
    ...(body.content ?? []),
  ]
  return buildRichContentDocx(
    { type: 'doc', content },
    { title: document.title, images: await readDocxPictures(body), missingImages: 'omit' },
  )
}

const titleOf = ({ title }: ExportDocument) => title.trim() || 'Untitled'

function bodyOf({ projectId, text, isTitled }: ExportDocument): RichContentNode {
  const document = withCurrentNames(getDb(), projectId, readStoredDocument(text))
  return isTitled ? withoutLeadingTitle(document) : ((document ?? emptyDocument) as RichContentNode)
}

const metadataLines = ({ heading, items }: MetadataSection) => [
  `## ${heading}`,
  ...items.map(item => `- ${item}`),
]

const textBlock = (type: string, text: string, level?: number): RichContentNode => ({
  type,
  attrs: { level },
  content: [{ type: 'text', text }],
})

/** JSON with sorted keys, so that equal values hash alike. */
function stableStringify(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(stableStringify).join(',')}]`
  if (!isRecord(value)) return JSON.stringify(value)
  const members = Object.keys(value)
    .sort()
    .map(key => `${JSON.stringify(key)}:${stableStringify(value[key])}`)
  return `{${members.join(',')}}`
}
