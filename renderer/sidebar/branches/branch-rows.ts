/**
 * The row above or below another. Branches stand between the rows of a tree without being among its
 * items, so only the page knows the order of both.
 */
export function rowBeside(inRow: Element, step: 1 | -1): HTMLElement | undefined {
  const all = inRow.closest('[role="tree"]')?.querySelectorAll<HTMLElement>('[role="treeitem"]')
  const rows = [...(all ?? [])]
  return rows[rows.findIndex(row => row.contains(inRow)) + step]
}

/** What takes the focus in the row of a branch; other rows take it themselves. */
export const branchLinkIn = (row: HTMLElement | undefined) =>
  row?.querySelector<HTMLElement>('[data-branch-link]')
