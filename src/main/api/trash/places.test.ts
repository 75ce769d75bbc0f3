/*
 * Checks that what is restored from the trash returns to its old place in a list sorted by hand.
 * Each entry of `lists` builds one such list and hands back the ids in their first order, with the
 * means to read the order, change it and throw an item away. One test then runs on all of them, so
 * the lists differ only in these adapters. A second group looks at the file tree alone: at
 * chapters that return beside newer ones or have lost their folder, and at rows with equal or
 * missing numbers.
 */
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { updateFolder } from '@main/api/folder/update-folder'
import { createManuscript } from '@main/api/manuscript/change-manuscript'
import { createManuscriptEntry } from '@main/api/manuscript/create-entry'
import { getManuscriptEntries } from '@main/api/manuscript/get-entries'
import { reorderManuscriptEntries } from '@main/api/manuscript/reorder-entries'
import { deleteSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { fileTree } from '@main/api/tree/file-tree'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { getSiblings } from '@main/api/tree/sibling-tree'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { conceptIpcHandlers as concepts } from '@main/routes/concept'
import { kanbanIpcHandlers as board } from '@main/routes/kanban'
import { labelIpcHandlers as labels } from '@main/routes/label'
import { noteIpcHandlers as notes } from '@main/routes/note'
import { relationshipIpcHandlers as relationships } from '@main/routes/relationship'
import { beforeEach, describe, expect, it } from 'vitest'
import { permanentlyDeleteItem } from './delete-item-permanently'
import type { TrashKind } from './list-deleted-items'
import { restoreDeletedItem } from './restore-item'

/**
 * Set before each test, so the helpers below can be called only while a test runs.
 */
let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

/** A list that the writer sorts by hand. */
type List = {
  /**
   * In the order in which they are first shown; the test needs six and calls them a to f.
   */
  readonly ids: readonly number[]
  readonly shown: () => readonly number[]
  /**
   * Gets the complete new order of what is shown, without the trashed items, and the one that
   * moved. A list may need only the first.
   */
  readonly reorder: (ids: readonly number[], moved: number) => unknown
  readonly kind: TrashKind
  readonly trash: (id: number) => unknown
}

const six = [1, 2, 3, 4, 5, 6]
const addChapter = (folderId: number | null = null) => createSegment(projectId, folderId).id
const addTag = (name: number, scope: string) =>
  labels.createLabel({ projectId, name: `Tag ${name}`, scopes: [scope] }).id
const chapters = { kind: 'segment', trash: deleteSegment } as const
const tags = { kind: 'label', trash: labels.deleteLabel } as const

/**
 * Functions and not finished lists, because `describe.each` reads the entries while the tests are
 * collected, when there is no project yet.
 */
const lists: Readonly<Record<string, () => List>> = {
  'chapters in a folder': () => {
    const folder = createFolder(projectId).id
    return {
      ...chapters,
      ids: six.map(() => addChapter(folder)),
      shown: () => getSiblings(getDb(), fileTree, projectId, folder).map(({ id }) => id),
      reorder: (ids, moved) => {
        const from = getSiblings(getDb(), fileTree, projectId, folder).findIndex(
          ({ id }) => id === moved,
        )
        // The target counts places while the item still stands in the list, so a move down needs
        // one more: f going from 0 to 3 in f, a, b, e passes 4, the place behind e. Going up from
        // 3 to 0 it passes 0.
        const to = ids.indexOf(moved)
        moveFileTreeItem('segment', moved, folder, to > from ? to + 1 : to)
      },
    }
  },
  'entries of a manuscript': () => {
    const manuscript_id = createManuscript(projectId, 'Tides').id
    const ids = six.map(() => addChapter())
    for (const segment_id of ids)
      createManuscriptEntry({ manuscript_id, entry_type: 'segment', segment_id, title: '' })
    const entries = () => getManuscriptEntries(manuscript_id)
    return {
      ...chapters,
      ids,
      shown: () => entries().map(({ segmentId }) => segmentId!),
      // This call takes entries, not chapter ids, so each id is turned back into its entry. The
      // order holds only shown chapters, so each is found.
      reorder: order =>
        reorderManuscriptEntries(
          manuscript_id,
          order.map(id => entries().find(({ segmentId }) => segmentId === id)!),
        ),
    }
  },
  'columns of the board': () => ({
    ...tags,
    ids: six.map(name => addTag(name, 'kanban')),
    shown: () => board.getKanbanBoard(projectId).columns.map(({ labelId }) => labelId),
    reorder: ids => board.reorderKanbanColumns(projectId, ids),
  }),
  'cards that were never sorted': () => {
    // The cards are chapters that one label puts in one column, so `columns[0]` is the column
    // meant.
    const labelId = addTag(1, 'kanban')
    const ids = six.map(() => addChapter())
    for (const entityId of ids) labels.addEntityLabel({ entityType: 'segment', entityId, labelId })
    return {
      ...chapters,
      ids,
      shown: () => board.getKanbanBoard(projectId).columns[0]!.cards.map(({ id }) => id),
      // Unlike in the file tree, the index is the one in the finished order: f moved behind e gets
      // 3, not 4.
      reorder: (order, entityId) =>
        board.moveKanbanCard({
          entityType: 'segment',
          entityId,
          toLabelId: labelId,
          toIndex: order.indexOf(entityId),
        }),
    }
  },
  'notes of a chapter': () => {
    const chapter = addChapter()
    const ids = six.map(() => notes.createNote(projectId, null).id)
    for (const id of ids) notes.linkNoteToEntity(id, 'segment', chapter)
    return {
      ids,
      shown: () => notes.getNotesByEntity('segment', chapter).map(({ id }) => id),
      reorder: order => notes.reorderNotes(projectId, order),
      kind: 'note',
      trash: notes.deleteNote,
    }
  },
  tags: () => ({
    ...tags,
    ids: six.map(name => addTag(name, 'segment')),
    shown: () => labels.getProjectLabels(projectId).map(({ id }) => id),
    reorder: labelIds => labels.reorderProjectLabels({ projectId, labelIds }),
  }),
  'tags of a chapter': () => {
    const entity = { entityType: 'segment', entityId: addChapter() } as const
    const ids = six.map(name => addTag(name, 'segment'))
    for (const id of ids) labels.addEntityLabel({ ...entity, labelId: id })
    return {
      ...tags,
      ids,
      shown: () => labels.getEntityLabels('segment', entity.entityId).map(each => each.label_id),
      reorder: labelIds => labels.reorderEntityLabels({ ...entity, labelIds }),
    }
  },
  'relationships that were never sorted': () => {
    const mara = insertConcept(projectId).id
    const typeId = relationships.createRelationshipType(projectId, 'Friend').id
    // All have the same name, so the name cannot decide their order.
    const ids = six.map(() => insertConcept(projectId, { name: 'Anna' }).id)
    // Runs parallel to `ids`: the order is kept by relationship, but what goes to the trash is the
    // concept at the other end. The index translates between the two.
    const related = ids.map(
      id => relationships.addRelationship('concept', mara, 'concept', id, typeId).id,
    )
    return {
      ids,
      shown: () => {
        const live = relationships.getEntityRelationships('concept', mara).map(({ id }) => id)
        const { items } = relationships.getRelationshipOrder('concept', mara)
        // Before the first sort there is no stored order, and the plain list of relationships
        // counts.
        const order = items.length > 0 ? items.map(item => item.relationship_id) : live
        return order.map(id => ids[related.indexOf(id)]!)
      },
      reorder: order =>
        relationships.reorderRelationshipItems(
          'concept',
          mara,
          `source:${typeId}`,
          order.map(id => related[ids.indexOf(id)]!),
        ),
      kind: 'concept',
      trash: concepts.deleteConcept,
    }
  },
}

describe.each(Object.entries(lists))('%s', (_, makeList) => {
  it('come back where they stood, whatever was moved meanwhile', () => {
    const { ids, shown, reorder, kind, trash } = makeList()
    const [a, b, c, d, e, f] = ids as [number, number, number, number, number, number]
    expect(shown()).toEqual(ids)
    // Two neighbours go, so each has to find its place without the other.
    for (const id of [c, d]) trash(id)
    // f goes to the front and back, then b does. The live items end as a, b, e, f again, but
    // whatever numbers were dealt out on the way must not displace c and d.
    const moves: [number, number[]][] = [
      [f, [f, a, b, e]],
      [f, [a, b, e, f]],
      [b, [b, a, e, f]],
      [b, [a, b, e, f]],
    ]
    for (const [moved, order] of moves) {
      reorder(order, moved)
      expect(shown()).toEqual(order)
    }
    // The later one returns first: d must stand between b and e while c is still away.
    restoreDeletedItem({ entityType: kind, id: d })
    expect(shown()).toEqual([a, b, d, e, f])
    restoreDeletedItem({ entityType: kind, id: c })
    expect(shown()).toEqual(ids)
    trash(c)
    // Now a neighbour does not come back: b, once before c, goes to the end. c does not follow it
    // but stays between a and d.
    reorder([a, d, e, f, b], b)
    restoreDeletedItem({ entityType: kind, id: c })
    expect(shown()).toEqual([a, c, d, e, f, b])
  })
})

describe('a book in parts', () => {
  const childrenOf = (parentId: number | null) =>
    getSiblings(getDb(), fileTree, projectId, parentId).map(({ name }) => name)
  // Inserts the row directly, so a test can set any number, also a repeated one or none.
  const addNamed = (name: string, folder_id: number | null, position: number | null) =>
    insertSegment(projectId, { name, folder_id, position }).id
  const addPart = (name: string) => updateFolder({ id: createFolder(projectId).id, name }).id
  const restore = (entityType: TrashKind, ...ids: readonly number[]) => {
    for (const id of ids) restoreDeletedItem({ entityType, id })
  }

  it('takes the second draft behind the first one, also when that was in the trash', () => {
    const first = ['One', 'Two', 'Three'].map((name, index) => addNamed(name, null, index + 1))
    for (const id of first) deleteSegment(id)
    // Made while the first draft is in the trash, when the root shows no chapter that they would
    // have to stand behind.
    for (const _ of first) addChapter()
    restore('segment', ...first)
    const second = ['New Segment', 'New Segment', 'New Segment']
    expect(childrenOf(null)).toEqual(['One', 'Two', 'Three', ...second])
  })

  it('has the chapters of a part that is gone for good at its end, in their order', async () => {
    addPart('Part One')
    const part = addPart('Part Two')
    addPart('Part Three')
    addChapter()
    // written in another order than they are read
    const [c, a, b] = [3, 1, 2].map(at => addNamed(`Scene ${at}`, part, at)) as [
      number,
      number,
      number,
    ]
    deleteFolder(part)
    // With the row of the part gone, its chapters have no folder to return to and land at the
    // root.
    await permanentlyDeleteItem({ entityType: 'folder', id: part })
    // Restored as they were written, 3, 1, 2, so neither that order nor the order of return can
    // explain the expected one; only their numbers can.
    restore('segment', c, a, b)
    const rest = ['Part One', 'Part Three', 'New Segment']
    expect(childrenOf(null)).toEqual([...rest, 'Scene 1', 'Scene 2', 'Scene 3'])
  })

  it('keeps the order that chapters without a number were shown in, and adds new ones behind them', () => {
    // A and B share the number 1, C and D have none. Those with a number are shown first, although
    // C was written before them.
    for (const [name, position] of [
      ['C', null],
      ['A', 1],
      ['B', 1],
      ['D', null],
    ] as const)
      addNamed(name, null, position)
    expect(childrenOf(null)).toEqual(['A', 'B', 'C', 'D'])
    // Simply taking 2, the next number, would put the new chapter before C and D as long as these
    // have none.
    addChapter()
    expect(childrenOf(null)).toEqual(['A', 'B', 'C', 'D', 'New Segment'])
  })
})
