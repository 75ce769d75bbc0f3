import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { useDocumentBranches } from '@pages/foundation/data/documents/document-branches'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type RefObject, useState } from 'react'

type PendingSplit = {
  readonly saveKey: string
  readonly editor: Editor
  readonly document: Node
  readonly selection: { readonly from: number; readonly to: number }
  readonly name?: string
}

type Options = {
  readonly handle: RefObject<EditorHandle | null>
  readonly owner: DocumentOwner
  readonly saveKey: string
  readonly enabled: boolean
  readonly onSplit: (name?: string) => unknown
}

/** A split changes one branch alone. Where there are others, the writer is asked first. */
export function useSplitRequest({ handle, owner, saveKey, enabled, onSplit }: Options) {
  const [pending, setPending] = useState<PendingSplit | null>(null)
  const { data: branches, isFetching } = useDocumentBranches(enabled ? owner : null)

  const requestSplit = (name?: string) => {
    const editor = handle.current?.getEditor()
    if (!editor || editor.isDestroyed) return
    if (!branches || branches.length <= 1) {
      onSplit(name)
      return
    }
    const { doc, selection } = editor.state
    const { from, to } = selection
    setPending({ saveKey, editor, document: doc, selection: { from, to }, name })
  }

  const confirmSplit = () => {
    setPending(null)
    if (!pending || pending.saveKey !== saveKey) return
    const { editor, document, selection, name } = pending
    const isSame =
      !editor.isDestroyed && handle.current?.getEditor() === editor && editor.state.doc === document
    if (!isSame) return
    editor.commands.setTextSelection(selection)
    onSplit(name)
  }

  return {
    isOpen: enabled && pending?.saveKey === saveKey,
    requestSplit: enabled && branches && !isFetching ? requestSplit : undefined,
    confirmSplit,
    close: () => setPending(null),
  }
}
