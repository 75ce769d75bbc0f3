/** What the order of a tree looks at. Rows come with times as dates, or as texts from a page's cache. */
export type TreeRow = {
  readonly id?: number
  readonly name?: string | null
  readonly position?: number | null
  readonly created_at?: TreeTime
  readonly updated_at?: TreeTime
}

export type TreeTime = Date | number | string | null | undefined

/** Concepts that were read with their type and picture carry their own row one level down. */
export type TreeItem = TreeRow & {
  readonly itemType?: string
  readonly concepts?: TreeRow | null
}

// One fixed locale: the pages and the main process may run in different ones, and must agree.
const names = new Intl.Collator('en')

/**
 * The order of children under one parent, in every tree and in both processes: by position, items
 * without one last; then the containers (`primaryKind`), then by age, name and id.
 */
export function compareTreeItems(a: TreeItem, b: TreeItem, primaryKind?: string): number {
  const left = getRow(a)
  const right = getRow(b)
  return (
    comparePositions(left.position, right.position) ||
    compareKinds(a.itemType, b.itemType, primaryKind) ||
    getMilliseconds(left.created_at) - getMilliseconds(right.created_at) ||
    getMilliseconds(left.updated_at) - getMilliseconds(right.updated_at) ||
    names.compare(left.name ?? '', right.name ?? '') ||
    (left.id ?? 0) - (right.id ?? 0)
  )
}

export function sortItems<Item extends TreeItem>(
  items: readonly Item[],
  primaryKind?: string,
): Item[] {
  return [...items].sort((a, b) => compareTreeItems(a, b, primaryKind))
}

function getRow(item: TreeItem): TreeRow {
  return item.concepts?.name ? item.concepts : item
}

function comparePositions(a: number | null | undefined, b: number | null | undefined): number {
  const hasA = typeof a === 'number'
  const hasB = typeof b === 'number'
  if (hasA && hasB) return a - b
  return Number(hasB) - Number(hasA)
}

function compareKinds(a: string | undefined, b: string | undefined, primary?: string): number {
  if (a === b || primary === undefined) return 0
  return Number(b === primary) - Number(a === primary)
}

function getMilliseconds(time: TreeTime): number {
  if (time === null || time === undefined) return 0
  const milliseconds = new Date(time).getTime()
  return Number.isNaN(milliseconds) ? 0 : milliseconds
}
