import { replaceDocument } from '@pages/editor/extensions/program-edit'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { htmlToDocument } from '@pages/editor/import/html-to-document'
import { wordToHtml } from '@pages/editor/import/word-to-html'
import { queryKeys } from '@pages/foundation/data/query-keys'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import type { RefObject } from 'react'
import type { DocumentAutosave } from '../saves/document-autosave'
import type { ImportFormat } from '../settings/import-buttons'
import { storePictures } from './store-pictures'

type Options = {
  readonly projectId: number
  readonly isReadOnly: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'saveDescription'>
}

/** Puts a file in the place of the text below the title, as an edit that can be undone, and stores it. */
export function useDocumentImport({ projectId, isReadOnly, handle, autosave }: Options) {
  const client = useQueryClient()
  return async (file: File, format: ImportFormat) => {
    const editor = handle.current?.getEditor()
    const document = await storePictures(await readFile(file, format), projectId)
    void client.invalidateQueries({ queryKey: queryKeys.projectImages(projectId) })
    const isSameText = editor && handle.current?.getEditor() === editor
    if (!isSameText || isReadOnly) throw new Error('The document cannot be changed')
    const title = editor.state.doc.firstChild?.toJSON() as RichContentNode
    replaceDocument(editor, { type: 'doc', content: [title, ...(document.content ?? [])] })
    await autosave.saveDescription(editor.state.doc.toJSON())
  }
}

async function readFile(file: File, format: ImportFormat): Promise<RichContentNode> {
  if (format === 'Word') return htmlToDocument(await wordToHtml(file))
  const { markdownToDocument } = await import('@pages/editor/import/markdown-to-document')
  return markdownToDocument(await file.text())
}
