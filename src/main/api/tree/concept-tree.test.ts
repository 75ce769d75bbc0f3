import { duplicateConcept } from '@main/api/entity/duplicate-entity'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { createType, deleteType } from '@main/api/types/change-type'
import { moveConceptToType } from '@main/api/types/move-in-concept-tree'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { beforeEach, describe, expect, it } from 'vitest'
import { conceptTree } from './concept-tree'
import { getSiblings } from './sibling-tree'

let projectId: number
let cooks: number
let mara: number
let ilse: number
let tobin: number

const namesIn = (typeId: number | null) =>
  getSiblings(getDb(), conceptTree, projectId, typeId).map(({ name }) => name)

workspacePerTest()

describe('a concept that was restored while its type lies in the trash', () => {
  beforeEach(() => {
    projectId = insertProject().id
    cooks = createType(projectId, 'Cooks').id
    mara = insertConcept(projectId, { name: 'Mara', type_id: cooks, position: 1 }).id
    ilse = insertConcept(projectId, { name: 'Ilse', position: 2 }).id
    tobin = insertConcept(projectId, { name: 'Tobin', position: 3 }).id
    deleteType(cooks)
    restoreDeletedItem({ entityType: 'concept', id: mara })
  })

  it('counts among the rows of the top level, where it shows', () => {
    expect(namesIn(null)).toEqual(['Mara', 'Ilse', 'Tobin'])
    moveConceptToType(tobin, null, 1)
    expect(namesIn(null)).toEqual(['Mara', 'Tobin', 'Ilse'])
    moveConceptToType(mara, null, 2)
    expect(namesIn(null)).toEqual(['Tobin', 'Mara', 'Ilse'])
  })

  it('goes back into its type with that one, unless it was moved itself', () => {
    moveConceptToType(tobin, null, 0)
    restoreDeletedItem({ entityType: 'type', id: cooks })
    expect(namesIn(cooks)).toEqual(['Mara'])
    deleteType(cooks)
    restoreDeletedItem({ entityType: 'concept', id: mara })
    moveConceptToType(mara, null)
    restoreDeletedItem({ entityType: 'type', id: cooks })
    expect(namesIn(cooks)).toEqual([])
  })

  it('has its copy behind it', async () => {
    moveConceptToType(ilse, null, 0)
    await duplicateConcept(mara)
    expect(namesIn(null)).toEqual(['Ilse', 'Mara', 'Mara (copy)', 'Tobin'])
  })
})
