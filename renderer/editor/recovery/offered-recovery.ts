import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import type { WindowApi } from '@pages/foundation/data/window-api'

/** A text that could not be saved, and is kept until the writer decides. */
export type EditorRecovery = Awaited<ReturnType<WindowApi['getEntityEditorRecoveries']>>[number]

export type OfferedRecovery =
  | { readonly kind: 'here'; readonly copy: EditorRecovery }
  | { readonly kind: 'other-branch'; readonly branch: Branch }

type Branch = Pick<DocumentBranch, 'id' | 'name' | 'isPrimary'>

type View = {
  /** Newest first. */
  readonly copies: readonly EditorRecovery[]
  /** None for notes, which have no branches. */
  readonly branches: readonly Branch[] | null
  /** The branch that the screen shows; none stands for the primary one. */
  readonly openBranchId: number | null
  /** While a document is edited here, its editor already has what was kept last. */
  readonly isEditedHere: boolean
}

/** What to offer above an open document. Restoring a text onto another branch would mix two versions. */
export function offeredRecovery(view: View): OfferedRecovery | null {
  const { copies, branches, openBranchId, isEditedHere } = view
  const primary = branches?.find(({ isPrimary }) => isPrimary)
  const branchOf = ({ branchId }: EditorRecovery) =>
    branches?.find(({ id }) => id === branchId) ?? primary
  const belongsHere = (copy: EditorRecovery) =>
    branches === null || branchOf(copy)?.id === (openBranchId ?? primary?.id)

  const here = copies.find(copy => belongsHere(copy) && (!copy.currentSession || !isEditedHere))
  if (here) return { kind: 'here', copy: here }
  const elsewhere = copies.find(copy => !belongsHere(copy) && !copy.currentSession)
  const branch = elsewhere && branchOf(elsewhere)
  return branch ? { kind: 'other-branch', branch } : null
}

/**
 * The kept words from the first one that the stored text lacks, without the sentences that it has further
 * on: the writer may have changed its beginning since.
 */
export function unsavedWords(kept: string, stored: string): string {
  let same = 0
  while (same < kept.length && kept[same] === stored[same]) same += 1
  if (same === kept.length) return ''
  const saved = new Set(sentencesOf(stored))
  return sentencesOf(kept.slice(kept.lastIndexOf(' ', same) + 1))
    .filter((sentence, at) => at === 0 || !saved.has(sentence))
    .join(' ')
}

/** Whether the stored text has words that would go if the kept one took its place. */
export function lacksWords(kept: string, stored: string): boolean {
  const sentences = new Set(sentencesOf(kept))
  return sentencesOf(stored).some(each => !sentences.has(each) && !kept.includes(each))
}

const sentencesOf = (text: string) => text.split(/(?<=[.!?…。！？]\p{P}{0,2})\s+/u)
