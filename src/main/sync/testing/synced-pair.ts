import { afterEach, beforeEach, expect, vi } from 'vitest'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { addChapter } from './chapters'
import { createSyncGroup, publish, pull, type SyncGroup, writeMedia } from './computers'

/** Before each test, Attic and Boat share a book of two chapters and a picture. Attic is the open one. */
export function syncedPairPerTest() {
  let group: SyncGroup
  beforeEach(async () => {
    for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
    group = createSyncGroup()
    group.on('Attic')
    await addChapter('Ebb', 'a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.')
    await addChapter('Flood', 'a: It came back.')
    writeMedia('1/images/map.png', 'map')
    await publish()
    group.on('Boat')
    await pull()
    group.on('Attic')
  })
  afterEach(() => {
    group.close()
    vi.restoreAllMocks()
  })
  const on = (name: string) => group.on(name)
  return {
    on,
    /** Boat works and publishes, Attic works without having seen that, and pulls. */
    async diverge(onBoat: () => unknown, onAttic: () => unknown) {
      on('Boat')
      await onBoat()
      await publish()
      on('Attic')
      await onAttic()
      return pull()
    },
    async expectBoatToFollow() {
      on('Boat')
      expect(await pull()).toMatchObject({ status: 'installed' })
      expect(await publishWorkspaceSnapshot()).toMatchObject({ status: 'unchanged' })
    },
    folderOf: (name: string) => group.folderOf(name),
    syncFolder: () => group.syncFolder,
  }
}
