import { firstFree } from '../utils/first-free'
import { isSameName } from '../utils/same-name'

const LONGEST_NAME = 80

type NamedBranch = { readonly id: number; readonly name: string }

/** Null when nothing usable remains. */
export function normalizeDocumentBranchName(name: string): string | null {
  const normalized = name.replace(/\s+/g, ' ').trim()
  return normalized && normalized.length <= LONGEST_NAME ? normalized : null
}

export const isDocumentBranchNameTaken = (
  name: string,
  branches: readonly NamedBranch[],
  exceptId?: number,
) => branches.some(branch => branch.id !== exceptId && isSameName(branch.name, name))

/** The name itself, or the first numbered one that is free: "Ending", "Ending 2", "Ending 3". */
export const availableDocumentBranchName = (name: string, branches: readonly NamedBranch[]) =>
  firstFree(
    name,
    candidate => isDocumentBranchNameTaken(candidate, branches),
    number => `${name.slice(0, LONGEST_NAME - ` ${number}`.length).trimEnd()} ${number}`,
  )
