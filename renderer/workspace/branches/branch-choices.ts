import type { DocumentOwner } from '@shared/documents/document-owner'
import type { PaneId } from '../pane'
import { splitOf } from '../tabs/normalize-tabs'
import type { WorkspaceTab } from '../tabs/workspace-tab'

type Tree<Leaf> = { readonly [key: string]: Leaf }

/**
 * Branch ids by project, tab, pane, kind of document and document. Documents without an entry show their primary
 * branch.
 */
export type BranchChoices = Tree<Tree<Tree<Tree<Tree<number>>>>>

export type BranchPlace = {
  readonly project: string
  readonly tab: string
  readonly pane: PaneId
}

/** Stands for a missing project, tab or pane. */
export const NOWHERE = 'none'

export const chosenBranch = (
  choices: BranchChoices,
  { project, tab, pane }: BranchPlace,
  { type, id }: DocumentOwner,
): number | null => choices[project]?.[tab]?.[pane]?.[type]?.[id] ?? null

/** Gives each chosen branch the id that it has now. One without any is no longer chosen. */
export const withBranchIds = (
  choices: BranchChoices,
  findId: (branchId: number) => number | null | undefined,
): BranchChoices =>
  JSON.parse(JSON.stringify(choices), (_, value) =>
    typeof value === 'number' ? (findId(value) ?? undefined) : value,
  )

/** Records which branch a pane shows. Choices of tabs that were closed go at the same time. */
export function withBranchChoice(
  choices: BranchChoices,
  { project, tab, pane }: BranchPlace,
  { type, id }: DocumentOwner,
  branchId: number | null,
  openTabs: readonly string[],
): BranchChoices {
  const tabs = Object.fromEntries(
    Object.entries(choices[project] ?? {}).filter(([key]) => openTabs.includes(key)),
  )
  const panes = tabs[tab] ?? {}
  const documents = panes[pane]?.[type] ?? {}
  const { [id]: _, ...others } = documents
  const chosen = branchId === null ? others : { ...documents, [id]: branchId }
  const paneChoices = { ...panes[pane], [type]: chosen }
  return { ...choices, [project]: { ...tabs, [tab]: { ...panes, [pane]: paneChoices } } }
}

/**
 * Call when a tab was split or unsplit. The remaining page keeps its branches in its new pane, and the other one
 * starts with the primary branches.
 */
export function withChoicesOfPane(
  choices: BranchChoices,
  { project, tab }: Omit<BranchPlace, 'pane'>,
  from: PaneId,
  to: PaneId,
): BranchChoices {
  const tabs = choices[project]
  const panes = tabs?.[tab]
  if (!panes) return choices
  return { ...choices, [project]: { ...tabs, [tab]: { [to]: panes[from] ?? {} } } }
}

/** The pane of a tab that shows a path; the focused one where none or both do. */
export function paneShowing(tab: WorkspaceTab | undefined, path: string): PaneId {
  const split = splitOf(tab)
  if (!split) return 'single'
  const side = (['left', 'right'] as const).find(one => split[one].url === path)
  return split[split.focused].url === path ? split.focused : (side ?? split.focused)
}
