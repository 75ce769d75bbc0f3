const LONGEST_NAME = 80

type NamedBranch = { readonly id: number; readonly name: string }

/** Null when nothing usable remains. */
export function normalizeDocumentBranchName(name: string): string | null {
  const normalized = name.replace(/\s+/g, ' ').trim()
  return normalized && normalized.length <= LONGEST_NAME ? normalized : null
}

/** Names that differ only by case are one name to a reader. */
export function isDocumentBranchNameTaken(
  name: string,
  branches: readonly NamedBranch[],
  exceptId?: number,
): boolean {
  const wanted = name.toLocaleLowerCase()
  return branches.some(
    branch => branch.id !== exceptId && branch.name.toLocaleLowerCase() === wanted,
  )
}

/** The name itself, or the first numbered one that is free: "Ending", "Ending 2", "Ending 3". */
export function availableDocumentBranchName(
  name: string,
  branches: readonly NamedBranch[],
): string {
  let candidate = name
  for (let number = 2; isDocumentBranchNameTaken(candidate, branches); number += 1) {
    const suffix = ` ${number}`
    candidate = name.slice(0, LONGEST_NAME - suffix.length).trimEnd() + suffix
  }
  return candidate
}
