/*
 * Defines short stories about two computers, each with one step that can be cut off in the middle
 * and judged afterwards. `prepare` builds the state before the step, `play` takes the step, and
 * `hasHappened` looks for its effect. `play` gets no group and works on whichever workspace is
 * open, so the caller must switch to Attic's folder first. Importing the module also replaces
 * `fs.promises.rename` for the whole process.
 */
import fs from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { basename, dirname, join } from 'node:path'
import { relocateWorkspace, renameWorkspace } from '@main/api/setup/move-workspace'
import { getSetupFromStore } from '@main/storage/setup-record'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { chooseSyncVersion } from '@main/sync/pull/choose-version'
import { syncWorkspaceFolderStore } from '@main/sync/state/sync-stores'
import { addChapter, listChapters, readChapter, writeChapter } from '@main/sync/testing/chapters'
import { publish, pull, type SyncGroup, writeMedia } from '@main/sync/testing/computers'
import type { SyncVersionChoice } from '@shared/sync/sync-status'

export const PICTURE = '1/images/new.png'

/** Attic and Boat share a book. Attic plays the scene, and Boat is the other computer. */
export type Scene = {
  readonly prepare: (group: SyncGroup) => Promise<unknown>
  /** Resolves to whether it reported success. */
  readonly play: () => Promise<boolean>
  readonly hasHappened: (group: SyncGroup) => Promise<boolean> | boolean
  /** What both computers' first chapter holds in the end. */
  readonly text: readonly string[]
  /** Only these scenes may ask the writer afterwards. */
  readonly choice?: SyncVersionChoice
}

export const FIRST_TEXT = ['a: Ebb.', 'b: Flood.']

/**
 * Attic's edit stays unpublished, while another computer's goes out together with a picture. The
 * group is left on the computer that was edited.
 */
async function editOn(group: SyncGroup, name: string, ...text: string[]) {
  group.on(name)
  await writeChapter('Tides', ...text)
  if (name === 'Attic') return
  writeMedia(PICTURE, 'new')
  await publish()
}

const hasBoatsEdit = () => readChapter('Tides').includes('b: Boat.')
const pullScene = {
  play: async () => (await pull()).status === 'installed',
  hasHappened: hasBoatsEdit,
}

const moveHooks = { flush: async () => {}, onMoved: syncWorkspaceFolderStore.move }
const moveScene = (newPath: string, move: (folder: string) => Promise<unknown>): Scene => ({
  prepare: async group => fs.mkdirSync(join(group.folderOf('Attic'), 'Drive')),
  play: async () => !!(await move(dirname(getSetupFromStore().projectPath))),
  // Judged by the path that the setup store records, not by which folders exist.
  hasHappened: group => getSetupFromStore().projectPath === join(group.folderOf('Attic'), newPath),
  text: FIRST_TEXT,
})

export const scenes = {
  publish: {
    prepare: group => editOn(group, 'Attic', 'a: Attic.').then(() => writeMedia(PICTURE, 'new')),
    play: async () => (await publishWorkspaceSnapshot()).status === 'published',
    // The proof is that Boat can install what Attic published. The check itself switches to Boat
    // and changes its workspace.
    hasHappened: async group => {
      group.on('Boat')
      return (await pull()).status === 'installed'
    },
    text: ['a: Attic.'],
  },
  fastForward: {
    ...pullScene,
    prepare: group => editOn(group, 'Boat', 'a: Ebb.', 'b: Boat.'),
    text: ['a: Ebb.', 'b: Boat.'],
  },
  merge: {
    ...pullScene,
    // Attic edits a different paragraph without having pulled Boat's version, so the result can
    // take `a` from Attic and `b` from Boat.
    prepare: async group => {
      await editOn(group, 'Boat', 'a: Ebb.', 'b: Boat.')
      await editOn(group, 'Attic', 'a: Attic.', 'b: Flood.')
    },
    text: ['a: Attic.', 'b: Boat.'],
  },
  /** Boat did more than write, so Attic's text is carried into its version. */
  mergeIntoOther: {
    prepare: async group => {
      group.on('Boat')
      await addChapter('Keel')
      await editOn(group, 'Boat', 'a: Ebb.', 'b: Boat.')
      await editOn(group, 'Attic', 'a: Attic.', 'b: Flood.')
    },
    play: pullScene.play,
    hasHappened: () =>
      listChapters().includes('Keel') && readChapter('Tides').includes('a: Attic.'),
    text: ['a: Attic.', 'b: Boat.'],
  },
  loadOtherVersion: {
    // Both add a chapter of their own and rewrite the same paragraph `b`, so that the pull has two
    // versions to choose between.
    prepare: async group => {
      for (const [name, chapter] of [
        ['Boat', 'Keel'],
        ['Attic', 'Rafters'],
      ] as const) {
        group.on(name)
        await addChapter(chapter)
        await editOn(group, name, `b: ${name}.`)
      }
    },
    play: async () => {
      const outcome = await pull()
      if (outcome.status !== 'diverged') return false
      return (await chooseSyncVersion('other-computer', outcome)) === 'installed'
    },
    hasHappened: () => listChapters().includes('Keel'),
    text: ['b: Boat.'],
    choice: 'other-computer',
  },
  rename: moveScene('books', () => renameWorkspace('books', moveHooks)),
  moveToOtherDrive: moveScene(join('Drive', 'Books'), folder =>
    relocateWorkspace(join(folder, 'Drive'), moveHooks),
  ),
} satisfies Record<string, Scene>

export type SceneName = keyof typeof scenes

/** Makes the folder "Drive" another file system, as far as a rename can tell. */
const { rename } = fs.promises
// Only direct children of a folder called Drive count as being on it. Moving `books` to
// `Drive/Books` fails with EXDEV, as between real file systems, and a rename with both ends on the
// same side goes through.
fs.promises.rename = async (from, to) => {
  const isOnDrive = (path: fs.PathLike) => basename(dirname(String(path))) === 'Drive'
  if (isOnDrive(from) === isOnDrive(to)) return rename(from, to)
  throw Object.assign(new Error('EXDEV: cross-device link not permitted'), { code: 'EXDEV' })
}
// Carries the replacement over to named imports of `rename` from `node:fs/promises`, which would
// otherwise keep the built-in function.
syncBuiltinESMExports()
