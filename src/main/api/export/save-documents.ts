import type { PrintOptions, Shell } from '@desktop-shell'
import { dialogTexts } from '@main/language-packs/interface-texts'
import {
  readPublicationImage,
  readPublicationImageAsDataUrl,
} from '@main/pictures/publication-images'
import { decodeImageUrl } from '@shared/images/built-in-images'
import { EXPORT_FILE_TYPES, type ExportFile, type ExportPiece } from '@shared/storage/export-file'
import { toFileNameWithExtension } from '@shared/storage/file-name'
import { saveWithDialog } from './save-dialog'

export function saveExportFile(shell: Shell, { kind, fileName, contents }: ExportFile) {
  const { extension, filter } = EXPORT_FILE_TYPES[kind]
  const texts = dialogTexts()
  const target = {
    title: texts.export,
    fileName: toFileNameWithExtension(fileName, 'document', extension),
    filters: [{ name: texts.fileKinds[kind], extensions: filter }],
  }
  const isWhole = typeof contents === 'string' || contents instanceof Uint8Array
  return saveWithDialog(shell, target, () =>
    isWhole ? contents : { [Symbol.asyncIterator]: () => writePieces(contents) },
  )
}

/** One picture after the other: together they may be more than fits into memory. */
async function* writePieces(pieces: readonly ExportPiece[]) {
  for (const piece of pieces) {
    if (typeof piece === 'string') yield piece
    // as it stands in the text when it is missing
    else yield await readPublicationImageAsDataUrl(piece.picture).catch(() => piece.picture)
  }
}

type EpubFile = { readonly data: Uint8Array; readonly defaultFileName: string }

export function exportEpub(shell: Shell, { data, defaultFileName }: EpubFile) {
  const target = {
    title: dialogTexts().exportAsEpub,
    fileName: toFileNameWithExtension(defaultFileName, 'manuscript', '.epub'),
    filters: [{ name: 'EPUB', extensions: ['epub'] }],
  }
  return saveWithDialog(shell, target, () => data)
}

type PrintRequest = {
  readonly title: string
  readonly defaultFileName?: string
  /** A whole document that carries its fonts: the printer has no network, only the stored pictures. */
  readonly html: string
  readonly options?: PrintOptions
}

export function exportPdfFromHtml(
  shell: Shell,
  { title, defaultFileName, html, options }: PrintRequest,
) {
  const target = {
    title: dialogTexts().exportAsPdf,
    fileName: toFileNameWithExtension(defaultFileName?.trim() || title, 'document', '.pdf'),
    filters: [{ name: 'PDF', extensions: ['pdf'] }],
  }
  return saveWithDialog(shell, target, async () =>
    shell.printToPdf(await preparePastedPictures(html), { ...options, readFile }),
  )
}

const PASTED_PICTURE = /(?<= src=")data:image\/(?:png|jpeg);base64,[^"]+/g

/** A printer copies photos as they are, with the place where they were taken. */
async function preparePastedPictures(html: string): Promise<string> {
  const prepared = new Map<string, string>()
  for (const [url] of html.matchAll(PASTED_PICTURE)) {
    // the browser may know a format that we don't
    if (!prepared.has(url))
      prepared.set(url, await readPublicationImageAsDataUrl(url).catch(() => url))
  }
  return html.replace(PASTED_PICTURE, url => prepared.get(url)!)
}

const readFile = async (url: string) =>
  decodeImageUrl(url) === null ? null : readPublicationImage(url)
