import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { parseEntityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { atom, type Getter, useAtomValue, useStore } from 'jotai'
import { useCallback, useMemo } from 'react'
import { bookAtom } from '../book-atom'
import { type PaneId, usePane } from '../pane'
import { activeTabAtom, workspaceTabsAtom } from '../tabs/tab-store'
import {
  type BranchChoices,
  type BranchPlace,
  chosenBranch,
  NOWHERE,
  paneShowing,
  withBranchChoice,
  withChoicesOfPane,
} from './branch-choices'

export const documentBranchSelectionAtom = bookAtom<BranchChoices>('documentBranchSelection', {})

const projectKeyAtom = atom(get => String(get(currentProjectIdAtom) ?? NOWHERE))
const tabKeyAtom = atom(get => String(get(activeTabAtom)?.id ?? NOWHERE))

/** Moves the branch choices of a page to another pane of its tab, as when the tab is split. */
export const moveBranchChoicesAtom = atom(
  null,
  (get, set, tabId: number, from: PaneId, to: PaneId) => {
    const place = { project: get(projectKeyAtom), tab: String(tabId) }
    set(documentBranchSelectionAtom, choices => withChoicesOfPane(choices, place, from, to))
  },
)

const chooseBranchAtom = atom(
  null,
  (get, set, place: BranchPlace, owner: DocumentOwner, branchId: number | null) => {
    const openTabs = get(workspaceTabsAtom).map(tab => String(tab.id))
    set(documentBranchSelectionAtom, choices =>
      withBranchChoice(choices, place, owner, branchId, [...openTabs, NOWHERE]),
    )
  },
)

/** The document that a page shows, and where in the active tab. */
function findOnPage(get: Getter, path: string) {
  const { type, id } = parseEntityPath(path) ?? {}
  if (!id || (type !== 'segment' && type !== 'concept')) return null
  const pane = paneShowing(get(activeTabAtom), path)
  const place: BranchPlace = { project: get(projectKeyAtom), tab: get(tabKeyAtom), pane }
  const owner: DocumentOwner = { type, id }
  return { place, owner, shown: chosenBranch(get(documentBranchSelectionAtom), place, owner) }
}

/** The branch on the active page; null is the primary one. */
export const activeBranchAtom = atom(
  get => findOnPage(get, get(activeTabAtom)?.url ?? '')?.shown ?? null,
)

/** Chooses the branch for the pane that is about to show the page of a document; null is the primary one. */
export const openBranchAtom = atom(null, (get, set, path: string, branchId: number | null) => {
  const page = findOnPage(get, path)
  if (page && page.shown !== branchId) set(chooseBranchAtom, page.place, page.owner, branchId)
})

/** Names another tab or pane than the one that the caller is about. */
export type BranchTarget = { readonly tabId?: number; readonly paneId?: PaneId }
export type SetOpenBranchId = (branchId: number | null, target?: BranchTarget) => void

/**
 * Which branch of a document a pane shows; null is the primary one. The pane is the caller's own, or
 * for callers outside the panes the one that shows `path`.
 */
export function useDocumentBranchSelection(owner: DocumentOwner | null, path?: string) {
  const store = useStore()
  const { paneId } = usePane()
  const { type, id } = owner ?? {}
  const { openBranchAtom, placeAtom } = useMemo(() => {
    const placeAtom = atom(
      (get): BranchPlace => ({
        project: get(projectKeyAtom),
        tab: get(tabKeyAtom),
        pane: path === undefined ? paneId : paneShowing(get(activeTabAtom), path),
      }),
    )
    const openBranchAtom = atom(get =>
      type && id
        ? chosenBranch(get(documentBranchSelectionAtom), get(placeAtom), { type, id })
        : null,
    )
    return { openBranchAtom, placeAtom }
  }, [type, id, path, paneId])

  const setOpenBranchId = useCallback<SetOpenBranchId>(
    (branchId, { tabId, paneId } = {}) => {
      if (!type || !id) return
      const place = store.get(placeAtom)
      const target = {
        project: place.project,
        tab: tabId === undefined ? place.tab : String(tabId),
        pane: paneId ?? place.pane,
      }
      store.set(chooseBranchAtom, target, { type, id }, branchId)
    },
    [store, placeAtom, type, id],
  )
  return { openBranchId: useAtomValue(openBranchAtom), setOpenBranchId }
}
