import { type PaneId, usePane } from '@pages/workspace/pane'
import type { DialogueLine } from '@shared/dialogue/dialogue-lines'
import { atom, useAtom } from 'jotai'

type PendingLine = { readonly segmentId: number; readonly line: DialogueLine } | null

const slots = {
  single: atom<PendingLine>(null),
  left: atom<PendingLine>(null),
  right: atom<PendingLine>(null),
} satisfies Record<PaneId, unknown>

/** The line that the caller's pane selects as soon as it shows that segment. */
export const usePendingDialogueLine = () => useAtom(slots[usePane().paneId])
