import { replaceDocument } from '@pages/editor/extensions/program-edit'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { hasSpacedParagraphs } from '@pages/editor/import/blank-lines'
import { readFile, type SourceFormat } from '@pages/editor/import/file-to-document'
import { readReplacement } from '@pages/editor/import/import-document'
import { type FormerNames, keepUnchanged } from '@pages/editor/import/keep-unchanged'
import { finishNotes } from '@pages/editor/import/place-notes'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { useCreateNote } from '@pages/foundation/data/notes/notes'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import { translate } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { parseEntityHref } from '@shared/content/entity-href'
import { mentionsIn } from '@shared/content/entity-mentions'
import { entityPath } from '@shared/content/entity-path'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { messageOf } from '@shared/utils/message-of'
import { useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { RefObject } from 'react'
import type { DocumentAutosave } from '../saves/document-autosave'
import { hasDocumentContent } from '../saves/document-content'
import { storeAsRestored } from '../saves/use-restore-document-content'
import { placeCaret } from '../surface/begin-writing'
import { whileLocked } from '../surface/while-locked'
import { countUnreadPictures, readExportedPictures, storePictures } from './store-pictures'

/** Puts a file into the document. Resolves once it is stored, or with false when the writer declines. */
export type ImportFile = (file: File, format: SourceFormat) => Promise<boolean>

/** Its message tells the writer why a file can't be taken. */
export class RefusedImportError extends Error {}

const readText = (file: File, format: SourceFormat, isStory: boolean, present: Node) =>
  readFile(file, format, {
    isStory,
    isSpacingKept: hasSpacedParagraphs(present),
  }).catch(cause => {
    throw new RefusedImportError(messageOf(cause), { cause })
  })

type Options = {
  readonly projectId: number
  readonly owner: DocumentOwner
  readonly isReadOnly: boolean
  readonly saveKey: string
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'saveDescription'>
}

/**
 * Puts a file in the place of the text below the title, as an edit that can be undone. A document that
 * cannot be changed has no way to.
 */
export function useDocumentImport(options: Options): ImportFile | undefined {
  const { projectId, owner, isReadOnly, saveKey, handle, autosave } = options
  const client = useQueryClient()
  const { mutateAsync: createNote } = useCreateNote(projectId)
  const isStory = owner.type === 'segment'
  if (isReadOnly) return undefined
  return async (file, format) => {
    const editor = handle.current?.getEditor()
    // A long file or a question leaves the writer time to lock the text, or to open another.
    const changeable = () => {
      if (editor?.isEditable && handle.current?.getEditor() === editor) return editor
      throw new Error('The document cannot be changed')
    }
    const source = await readText(file, format, isStory, changeable().state.doc)
    const present: RichContentNode = changeable().state.doc.toJSON()
    const { document, note, otherTitle } = readReplacement(source, present, isStory)
    const read = finishNotes(document)
    if (!hasDocumentContent(changeable().schema.nodeFromJSON(read)))
      throw new RefusedImportError(translate('editor.importReplace.empty'))
    if (hasDocumentContent(changeable().state.doc) && !(await confirmReplace(file))) return false
    const store = async () => {
      const { content = [] } = await storePictures(
        read,
        projectId,
        file.name.replace(/\.\w+$/, ''),
        await readExportedPictures(changeable().state.doc.toJSON()),
      )
      void refreshAfter(client, 'imagesAdded', { projectId })
      // Shown only once it is stored: a failed import must leave nothing for autosave to retry.
      const shown = changeable()
      return whileLocked(shown, async () => {
        await keepAsRevision(shown, saveKey, handle.current!)
        const title = shown.state.doc.firstChild?.toJSON() as RichContentNode
        const names = await readFormerNames(shown.state.doc)
        const kept = keepUnchanged(shown, content, format, names)
        const document = { type: 'doc', content: [title, ...kept] }
        await autosave.saveDescription(document, 'import')
        return document
      })
    }
    const replace = async () => {
      const imported = await store()
      if (editor && !editor.isDestroyed) {
        const before = editor.state.doc
        replaceDocument(editor, imported)
        storeAsRestored(editor, [before, editor.state.doc], autosave)
        const { doc, selection } = editor.state
        // the line that an empty text had may be the first scene break now
        const at = hasDocumentContent(before) ? selection.head : doc.content.size
        // what differs may end within a word
        placeCaret(editor, { at })
      }
      return imported
    }
    const unread = countUnreadPictures(
      await typeMeanwhile(replace, { into: { path: entityPath(owner.type, owner.id) } }),
    )
    if (note && !(await hasNote(owner, note))) await createNote({ content: note, entity: owner })
    if (unread > 0) toast.warning(translate('importSettings.unreadPictures', { count: unread }))
    if (source.isDamaged) toast.warning(translate('importSettings.damaged'))
    if (otherTitle)
      toast.warning(translate('editor.importReplace.otherTitle', { title: otherTitle }))
    return true
  }
}

/** A chapter that is replaced again and again has the same head each time. */
async function hasNote({ type, id }: DocumentOwner, note: RichContentNode): Promise<boolean> {
  const notes = await window.api.getNotesByEntity(type, id)
  const wordsOf = (content: unknown) => safeExtractTextFromContent(content, 'asWritten')
  return notes.some(({ content }) => wordsOf(content) === wordsOf(note))
}

const confirmReplace = ({ name }: File) =>
  askToConfirm({
    title: translate('editor.importReplace.title'),
    description: translate('editor.importReplace.description', { name }),
    confirmText: translate('editor.importReplace.confirm'),
  })

async function readFormerNames(text: Node): Promise<FormerNames> {
  const addresses = new Set(mentionsIn(text.toJSON()).map(({ href }) => String(href)))
  const names = new Map<string, readonly string[]>()
  for (const address of addresses) {
    const owner = parseEntityHref(address)
    if (!owner) continue
    const { entityType: type, entityId: id } = owner
    names.set(address, await window.api.getFormerNames({ type, id }))
  }
  return names
}

/** Stores what was typed last, as a milestone: it stays easy to find in the history. */
async function keepAsRevision(editor: Editor, saveKey: string, handle: EditorHandle) {
  if ((await waitForEditorSave(saveKey)) !== 'saved' || editor.isDestroyed) {
    throw new Error('The text that the import replaces could not be stored')
  }
  const { head } = handle.getDocumentSaveSession()
  if (head && hasDocumentContent(editor.state.doc)) {
    await window.api.setRevisionMilestone(head.headId, true)
  }
}
