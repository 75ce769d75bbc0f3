import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { documentBranchesQueryOptions } from '@pages/foundation/data/documents/document-branches'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { Selection } from '@tiptap/pm/state'
import { type RefObject, useState } from 'react'
import { typeBehind } from './type-behind'

type PendingSplit = {
  readonly saveKey: string
  readonly editor: Editor
  readonly document: Node
  readonly selection: Selection
  readonly name?: string
}

type Options = {
  readonly handle: RefObject<EditorHandle | null>
  readonly owner: DocumentOwner
  readonly saveKey: string
  readonly enabled: boolean
  readonly onSplit: (name?: string) => Promise<void>
}

/** A split only changes one branch. If there are others, the writer is asked first. */
export function useSplitRequest({ handle, owner, saveKey, enabled, onSplit }: Options) {
  const client = useQueryClient()
  const [pending, setPending] = useState<PendingSplit | null>(null)

  const requestSplit = async (name?: string) => {
    const editor = handle.current?.getEditor()
    if (!editor || editor.isDestroyed) return
    const { doc: document, selection } = editor.state
    const request = { saveKey, editor, document, selection, name }
    let isOnlyBranch = false
    await typeBehind(editor, async () => {
      // Fetched on request: subscribing to the list would rerender the screen right after it opens.
      const branches = await client
        .fetchQuery({ ...documentBranchesQueryOptions(owner), staleTime: Number.POSITIVE_INFINITY })
        .catch(() => null)
      isOnlyBranch = branches !== null && branches.length <= 1
      if (isOnlyBranch) await split(request)
    })
    if (isOnlyBranch) return
    // text that was typed meanwhile is after the selection
    const { doc } = editor.state
    setPending({ ...request, document: doc, selection: selection.getBookmark().resolve(doc) })
  }

  const split = async ({ editor, document, selection, name }: PendingSplit) => {
    const isSame =
      !editor.isDestroyed && handle.current?.getEditor() === editor && editor.state.doc === document
    if (!isSame) return
    editor.view.dispatch(editor.state.tr.setSelection(selection))
    await onSplit(name)
  }

  return {
    isOpen: enabled && pending?.saveKey === saveKey,
    requestSplit: enabled ? requestSplit : undefined,
    confirmSplit: () => {
      setPending(null)
      if (pending?.saveKey === saveKey) void typeBehind(pending.editor, () => split(pending))
    },
    close: () => setPending(null),
  }
}
