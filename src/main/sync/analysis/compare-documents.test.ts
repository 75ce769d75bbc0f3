import { renameSegment } from '@main/api/segment/change-segment'
import { getSqliteConnection } from '@main/db/database'
import { openSqliteDatabase } from '@main/db/open-database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { expect, it, onTestFinished } from 'vitest'
import { addChapter, chapterId } from '../testing/chapters'
import { analyzeDivergence } from './analyze-divergence'

workspacePerTest()

async function copyWorkspace(name: string) {
  const connection = getSqliteConnection()
  const path = `${connection.name}.${name}`
  await connection.backup(path)
  const copy = openSqliteDatabase(path)
  onTestFinished(() => void copy.close())
  return copy
}

it('merges a chapter that was renamed on one computer, though the last common version lacks it', async () => {
  await addChapter('Ebb', 'a: The tide went out.')
  const base = await copyWorkspace('base')
  await addChapter('Flood', 'a: It came back.')
  const remote = await copyWorkspace('remote')
  await renameSegment(chapterId('Flood'), 'High water')
  const local = await copyWorkspace('local')
  const { merge } = analyzeDivergence({ base, local, remote }, true)
  expect(merge?.documents).toMatchObject([{ remoteContentChanged: true }])
})
