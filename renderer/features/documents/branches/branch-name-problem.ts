import type { Translate } from '@pages/foundation/texts/text-keys'
import {
  isDocumentBranchNameTaken,
  normalizeDocumentBranchName,
} from '@shared/documents/document-branch-name'

export const BRANCH_NAME_LENGTH = 80

type NamedBranch = { readonly id: number; readonly name: string }

/** Why a typed name is refused, as a sentence for the writer; null for a valid one. */
export function branchNameProblem(
  t: Translate,
  typed: string,
  branches: readonly NamedBranch[],
  exceptId?: number,
): string | null {
  const name = normalizeDocumentBranchName(typed)
  if (!name) return t('documentBranches.nameMissing')
  const isTaken = isDocumentBranchNameTaken(name, branches, exceptId)
  return isTaken ? t('documentBranches.nameTaken') : null
}
