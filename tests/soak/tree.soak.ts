/*
 * Puts a test workspace through random edits and reads the whole tree again after each one, to
 * compare it with the reading before and with the number of rows. All choices are drawn from one
 * generator made from the seed. Every action hands back the key of the item it moved, or an empty
 * string, and the order check leaves that one item out. Ids of undo offers gather in a list that
 * belongs to the module, so a run has to empty it before it begins.
 */
import { duplicateSegment } from '@main/api/entity/duplicate-entity'
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { removing, undoRemoval } from '@main/api/removal/removal'
import { deleteSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { fileTree } from '@main/api/tree/file-tree'
import { type FileTreeItemType, moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { getSiblings } from '@main/api/tree/sibling-tree'
import { getDb, getSqliteConnection } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * A manuscript is moved about, thrown away and brought back at random. Whatever is not in the trash must
 * always be found from the top of the tree, exactly once, and in the order in which it stood.
 */
const soak: Soak = { usualTimes: 500, run }
export default soak

async function run({ times, seed }: SoakOptions) {
  const workspace = createTestWorkspace()
  // Ids left by an earlier run belong to another workspace and would mean nothing, or something
  // else, in this one.
  undoIds.length = 0
  const projectId = insertProject().id
  const random = seededRandom(seed)
  for (let index = 0; index < 12; index += 1) createItem(projectId, random)
  let counts = countRows()
  let before = readTree(projectId)
  for (let event = 1; event <= times; event += 1) {
    const moved = await doSomething(projectId, random)
    const after = readTree(projectId)
    const report = (fault: string) => new Error(`${fault} at event ${event}`)
    // Trashed rows count here too: a deletion may mark a row but not remove it. New rows may raise
    // the number.
    if (countRows().all < counts.all) throw report('A row was lost')
    counts = countRows()
    // A live item under a parent that the walk does not reach is counted as a row but is missing
    // from the map, so the two numbers part.
    if (after.size !== counts.live) throw report(`${counts.live} items, ${after.size} in the tree`)
    if (hasOtherOrder(before, after, moved)) throw report('Items changed places by themselves')
    before = after
  }
  workspace.close()
}

/** Where each item stands: its parent and its place among the children. */
type Tree = ReadonlyMap<string, { readonly parentId: number | null; readonly index: number }>

type Item = { readonly itemType: FileTreeItemType; readonly id: number }

const keyOf = ({ itemType, id }: { itemType: string; id: number }) => `${itemType} ${id}`

function readTree(projectId: number): Tree {
  const tree = new Map<string, { parentId: number | null; index: number }>()
  // Null is the parent of the top level. Folders are appended as they are found, and the running
  // loop reaches them later, so the walk goes level by level.
  const parentIds: (number | null)[] = [null]
  // grows while it is walked; an item that comes up twice would never let it end
  for (const parentId of parentIds) {
    const siblings = getSiblings(getDb(), fileTree, projectId, parentId)
    assertOrderedPositions(siblings)
    siblings.forEach((item, index) => {
      if (tree.has(keyOf(item))) throw new Error(`${keyOf(item)} is in the tree twice`)
      tree.set(keyOf(item), { parentId, index })
      if (item.itemType === 'folder') parentIds.push(item.id)
    })
  }
  return tree
}

function assertOrderedPositions(siblings: readonly { readonly position: number | null }[]): void {
  const positions = siblings.map(({ position }) => position ?? Number.POSITIVE_INFINITY)
  // The first is measured against 1, so nothing may stand below that. Equal neighbours pass: 1, 2,
  // 2, null is in order, with null read as infinity, while 2, 1 or a null before a number is not.
  const isOrdered = positions.every((position, index) => position >= (positions[index - 1] ?? 1))
  if (!isOrdered) throw new Error(`Positions out of order: ${positions}`)
}

/** Those that stayed under their parent keep their order, but for the one that was moved. */
function hasOtherOrder(before: Tree, after: Tree, moved: string): boolean {
  // A new item has no earlier place, and undefined equals neither null nor an id, so it drops out
  // just as one with another parent does. The map was filled parent by parent, which leaves
  // siblings side by side.
  const stayed = [...after].filter(
    ([key, { parentId }]) => key !== moved && before.get(key)?.parentId === parentId,
  )
  return stayed.some(([key, place], index) => {
    const [nextKey, next] = stayed[index + 1] ?? []
    if (!nextKey || !next || next.parentId !== place.parentId) return false
    // Order counts, not the index itself. When b leaves a, b, c, the old places of a and c are 0
    // and 2, still rising. Had a and c swapped, 2 > 0 would be reported.
    return (before.get(key)?.index ?? 0) > (before.get(nextKey)?.index ?? 0)
  })
}

/** Returns what was moved to another place. */
async function doSomething(projectId: number, random: Random): Promise<string> {
  // The bounds add up: ten numbers for a move, three for a deletion, two each for restoring,
  // undoing and creating, and from 19 on a copy.
  const action = random.integer(20)
  if (action < 10) return move(pickItem(random, true), random)
  if (action < 13) return throwAway(pickItem(random, true))
  if (action < 15) return bringBack(pickItem(random, false))
  if (action < 17) return undoDeletion(random)
  if (action < 19) return createItem(projectId, random)
  return duplicate(pickItem(random, true))
}

function move(item: Item | undefined, random: Random): string {
  if (!item) return ''
  const parentId = pickFolder(random)
  // Undefined names no slot. Otherwise a draw of 0 gives -1, so places before the first child are
  // tried, as are places past the end of a short folder.
  const slot = random.integer(4) === 0 ? undefined : random.integer(9) - 1
  try {
    moveFileTreeItem(item.itemType, item.id, parentId, slot)
  } catch (error) {
    // The random target may be the folder itself or lie inside it. That refusal is expected and
    // the run goes on; other errors end it.
    if (!String(error).includes('into itself or one of its children')) throw error
  }
  return keyOf(item)
}

/** What the notices of the last deletions undo. */
const undoIds: number[] = []

function throwAway(item: Item | undefined): string {
  if (!item) return ''
  const remove = item.itemType === 'folder' ? deleteFolder : deleteSegment
  const { offer } = removing(() => remove(item.id))
  if (offer) undoIds.push(offer.undoId)
  return ''
}

/** Of the last three, in any order. */
function undoDeletion(random: Random): string {
  // A start of -1, -2 or -3 takes one of the last three. With two ids, -3 begins at the front and
  // takes the first; an empty list yields undefined and nothing is undone.
  const [undoId] = undoIds.splice(-1 - random.integer(3), 1)
  if (undoId) undoRemoval(undoId)
  // With five left the count is 2 and the two oldest go. With two left it is negative, which
  // removes nothing.
  undoIds.splice(0, undoIds.length - 3)
  return ''
}

function bringBack(item: Item | undefined): string {
  if (!item) return ''
  restoreDeletedItem({ entityType: item.itemType, id: item.id })
  return keyOf(item)
}

async function duplicate(item: Item | undefined): Promise<string> {
  // Folders are not copied; such a draw changes nothing, yet the checks still follow.
  if (item?.itemType === 'segment') await duplicateSegment(item.id)
  return ''
}

function createItem(projectId: number, random: Random): string {
  const parentId = pickFolder(random)
  if (random.integer(3) === 0) createFolder(projectId, parentId)
  else createSegment(projectId, parentId)
  return ''
}

/**
 * A folder and a segment may share an id, so the type goes along to keep them apart.
 */
const ITEMS = `SELECT 'folder' AS itemType, id, deleted_at IS NULL AS isLive FROM folders
  UNION ALL SELECT 'segment', id, deleted_at IS NULL FROM segments`

/**
 * Undefined when nothing is in the wanted state, as with an empty trash; the actions then do
 * nothing.
 */
function pickItem(random: Random, isLive: boolean): Item | undefined {
  const items = getSqliteConnection()
    .prepare<[number], Item>(`SELECT itemType, id FROM (${ITEMS}) WHERE isLive = ?`)
    .all(isLive ? 1 : 0)
  return items.length > 0 ? random.pick(items) : undefined
}

/**
 * Null, the top level, is in the list, so there is something to pick even without folders.
 */
function pickFolder(random: Random): number | null {
  const ids = getSqliteConnection()
    .prepare<[], number>('SELECT id FROM folders WHERE deleted_at IS NULL')
    .pluck()
    .all()
  return random.pick([null, ...ids])
}

/**
 * SQLite's sum over no rows is null, hence the coalesce to 0.
 */
function countRows() {
  return getSqliteConnection()
    .prepare(`SELECT count(*) AS "all", coalesce(sum(isLive), 0) AS live FROM (${ITEMS})`)
    .get() as { readonly all: number; readonly live: number }
}
