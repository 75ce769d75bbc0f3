import { replaceDocument } from '@pages/editor/extensions/program-edit'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { fileToDocument, type SourceFormat } from '@pages/editor/import/file-to-document'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import type { RefObject } from 'react'
import type { DocumentAutosave } from '../saves/document-autosave'
import { storePictures } from './store-pictures'

/** Puts a file into the document, and settles once it is stored. */
export type ImportFile = (file: File, format: SourceFormat) => Promise<void>

type Options = {
  readonly projectId: number
  readonly isReadOnly: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'saveDescription'>
}

/**
 * Puts a file in the place of the text below the title, as an edit that can be undone. A document that
 * cannot be changed has no way to.
 */
export function useDocumentImport(options: Options): ImportFile | undefined {
  const { projectId, isReadOnly, handle, autosave } = options
  const client = useQueryClient()
  if (isReadOnly) return undefined
  const getEditor = () => handle.current?.getEditor()
  return async (file, format) => {
    const editor = getEditor()
    const document = await storePictures(await fileToDocument(file, format), projectId)
    void refreshAfter(client, 'imagesAdded', { projectId })
    // A long file leaves the writer time to lock the text, or to open another.
    if (!editor?.isEditable || getEditor() !== editor) {
      throw new Error('The document cannot be changed')
    }
    const title = editor.state.doc.firstChild?.toJSON() as RichContentNode
    replaceDocument(editor, { type: 'doc', content: [title, ...(document.content ?? [])] })
    await autosave.saveDescription(editor.state.doc.toJSON())
  }
}
