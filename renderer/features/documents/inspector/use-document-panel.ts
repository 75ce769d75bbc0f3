import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import type { DocumentKind } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useAtom, useAtomValue } from 'jotai'
import { useCallback, useState } from 'react'
import { useYieldingPanel } from './use-yielding-panel'

/** Shared by all documents of a kind: the next one opens with the panel in the same state. */
const panels = {
  segment: {
    isOpen: storedAtom('segment-sidebar-open', false),
    tab: storedAtom('segment-sidebar-tab', 'notes'),
  },
  concept: {
    isOpen: storedAtom('concept-sidebar-open', true),
    tab: storedAtom('concept-sidebar-tab', 'content'),
  },
}

export const useIsDocumentPanelOpen = (kind: DocumentKind) => useAtomValue(panels[kind].isOpen)

export type DocumentPanelState = ReturnType<typeof useDocumentPanel>

/** The side panel of a segment or concept. In both, the tab "notes" holds the notes. */
export function useDocumentPanel({ type: kind, id }: DocumentOwner) {
  const [isLeftOpen, storeOpen] = useAtom(panels[kind].isOpen)
  const { isOpen, setOpen, setCoversPage } = useYieldingPanel(id, isLeftOpen, storeOpen)
  const [tab, setTab] = useAtom(panels[kind].tab)
  const [focusedNoteId, setFocusedNoteId] = useState<number | null>(null)
  const showNote = useCallback(
    (noteId: number) => {
      setOpen(true)
      setTab('notes')
      setFocusedNoteId(noteId)
    },
    [setOpen, setTab],
  )
  const onFocusedNoteHandled = useCallback(() => setFocusedNoteId(null), [])
  return {
    kind,
    isOpen,
    setOpen,
    setCoversPage,
    tab,
    setTab,
    showNote,
    focusedNoteId,
    onFocusedNoteHandled,
  }
}
