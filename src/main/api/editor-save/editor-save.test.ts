/*
 * Exercises the saving of editor text against real files in a workspace made for each test. Every
 * save gets its own write function, which returns a value or throws a chosen error, and the tests
 * then read back which recovery copies are on disk. The later groups go on from such copies
 * through the route handlers: they list, discard, move and refile them. Retries wait in real time,
 * so some tests look at the state between two attempts.
 */
import { cpSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { createSegment } from '@main/api/segment/create-segment'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { editorRecoveryIpcHandlers } from '@main/routes/editor-recovery'
import { updateSetupRecord } from '@main/storage/setup-record'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  initializeEditorRecoveryRuntime,
  listEditorRecoveries,
  moveEditorRecoveries,
} from './recovery-copies'
import { refileEditorRecoveries } from './refile-copies'
import { type EditorContentSave, saveEditorContentWithRecovery } from './save-editor-content'

let userFolder: string

const workspace = workspacePerTest()
// The recovery folder goes next to the project folder, not into it, so tests can copy, rename or
// delete the project while the copies stay. It has to be set before the first save, because
// looking up a copy's path throws without it.
beforeEach(() => {
  userFolder = dirname(workspace.projectPath)
  initializeEditorRecoveryRuntime(userFolder)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Stored copies are checked for the type 'doc' when read, so content of another type would be
 * written but never listed.
 */
const page = (text: string) => ({ type: 'doc', content: [{ type: 'text', text }] })
const documentBase = { branchId: 1, headId: 10, editorSessionId: 'pane-1' }
const busy = () => Object.assign(new Error('database is locked'), { code: 'SQLITE_BUSY' })

/**
 * The extra fields are spread last, so a test can also take the document base away by passing
 * undefined.
 */
const save = (text: string, write: () => unknown, more: Partial<EditorContentSave<unknown>> = {}) =>
  saveEditorContentWithRecovery({
    entityType: 'segment',
    entityId: 1,
    content: page(text),
    documentBase,
    write,
    ...more,
  })

const fail = (error: Error) => () => {
  throw error
}

const keptTexts = () => listEditorRecoveries(workspace.databasePath).map(({ content }) => content)

describe('a save that fails', () => {
  it('is tried again while the database is busy, with its text in a copy meanwhile', async () => {
    const write = vi.fn().mockImplementationOnce(fail(busy())).mockReturnValue('saved')
    const outcome = save('Rain', write)
    // The first write throws before anything is awaited, so the copy already exists here, while
    // the retry still waits out its 250 ms.
    await Promise.resolve()
    expect(keptTexts()).toEqual([page('Rain')])
    expect(await outcome).toBe('saved')
    expect(write).toHaveBeenCalledTimes(2)
    expect(keptTexts()).toEqual([])
  })

  it('ends with the last error after four attempts, and the copy stays', async () => {
    const write = vi.fn(fail(busy()))
    await expect(save('Rain', write)).rejects.toThrow('database is locked')
    // One first attempt and one after each wait of 250, 1000 and 2500 ms. The place then counts as
    // failing until a write to it succeeds. Its key holds the database path, so the next test,
    // which also saves segment 1, needs a path of its own to get retries.
    expect(write).toHaveBeenCalledTimes(4)
    expect(keptTexts()).toEqual([page('Rain')])
  })

  it('never writes again once the editor has sent newer text', async () => {
    const old = vi.fn(fail(busy()))
    const outcome = save('Rain', old)
    await Promise.resolve()
    // This raises the count of the chain that the sleeping save belongs to. Its success also
    // removes the copy, since both saves come from the same pane and branch and so share one file.
    expect(await save('Rain and fog', () => 'newer')).toBe('newer')
    expect(await outcome).toBe('newer')
    expect(old).toHaveBeenCalledTimes(1)
    expect(keptTexts()).toEqual([])
  })

  // The error is not one that passes by waiting, so there is a single attempt, but the copy is
  // written before the error is thrown.
  it('on a full disk is reported at once', async () => {
    const full = Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' })
    const write = vi.fn(fail(full))
    await expect(save('Rain', write)).rejects.toThrow(full)
    expect(write).toHaveBeenCalledTimes(1)
    expect(keptTexts()).toEqual([page('Rain')])
  })
})

describe('a refused save', () => {
  const conflict = fail(new EditorSaveConflictError())

  it('keeps one copy for each text it built on, which later saves leave alone', async () => {
    // Only the head changes. A refused text is filed under a hash of its place and head, so 'Two'
    // replaces 'One' at head 10, and 'Three' gets a file of its own at head 11.
    const base = (headId: number) => ({ documentBase: { ...documentBase, headId } })
    await expect(save('One', conflict, base(10))).rejects.toThrow('EDITOR_SAVE_CONFLICT')
    await expect(save('Two', conflict, base(10))).rejects.toThrow('EDITOR_SAVE_CONFLICT')
    await expect(save('Three', conflict, base(11))).rejects.toThrow('EDITOR_SAVE_CONFLICT')
    // A successful save removes the copy named after the running launch, and the refused texts
    // have other names.
    await save('Four', () => 'saved')
    expect(new Set(keptTexts())).toEqual(new Set([page('Two'), page('Three')]))
  })

  it('says so when no copy can be written, for the editor is about to show other text', async () => {
    // A plain file takes the place of the recovery folder, so no copy can be written below it. For
    // other errors this is only logged; for a conflict it replaces the error that the page gets.
    writeFileSync(join(userFolder, 'editor-recovery'), 'in the way')
    await expect(save('One', conflict)).rejects.toThrow(
      'Could not keep a recovery copy of the draft',
    )
  })
})

describe('recovery copies', () => {
  // Holds only while copies of a single workspace exist, since it takes the first folder it finds.
  const folder = () => {
    const [name = ''] = readdirSync(join(userFolder, 'editor-recovery'))
    return join(userFolder, 'editor-recovery', name)
  }

  it('of earlier launches and of refused texts are listed for their project', async () => {
    const project = insertProject()
    const segment = insertSegment(project.id, { name: 'Tide' })
    // Segments in the trash are left out of the project's list, while concepts there are still
    // named.
    const trashed = insertSegment(project.id, { deleted_at: new Date() })
    const concept = insertConcept(project.id, { name: 'Mara', deleted_at: new Date() })
    const conflict = fail(new EditorSaveConflictError())
    for (const [entityType, { id }] of [
      ['segment', segment],
      ['segment', trashed],
      ['concept', concept],
    ] as const) {
      // Refused copies store no launch, so they count as not of the current session and are listed
      // at once.
      await save('Rain', conflict, { entityType, entityId: id }).catch(() => {})
    }
    // An ordinary failure leaves a copy of this launch. The project list omits it, but the list of
    // the single document has it.
    await save('Still open', fail(new Error('no')), { entityId: segment.id }).catch(() => {})
    const listed = editorRecoveryIpcHandlers.listProjectEditorRecoveries(project.id)
    expect(new Set(listed.map(({ name }) => name))).toEqual(new Set(['Tide', 'Mara']))

    const [first, second] = editorRecoveryIpcHandlers.getEntityEditorRecoveries(
      'segment',
      segment.id,
    )
    // Both copies may carry the same millisecond, so their order is not relied on; the sort puts
    // false before true.
    expect([first, second].map(copy => copy?.currentSession).sort()).toEqual([false, true])
    editorRecoveryIpcHandlers.discardEditorRecovery(first?.id ?? '')
    expect(editorRecoveryIpcHandlers.getEntityEditorRecoveries('segment', segment.id)).toEqual([
      second,
    ])
  })

  it('that cannot be read are passed over and stay', async () => {
    await save('Rain', fail(new Error('no'))).catch(() => {})
    const [name = ''] = readdirSync(folder())
    const stored = JSON.parse(readFileSync(join(folder(), name), 'utf8'))
    const broken = { ...stored, savedAt: 'some day' }
    // Both file names are well formed, so it is the content that fails: first a date that can't be
    // parsed, then JSON that breaks off.
    writeFileSync(join(folder(), 'segment-2-0123456789abcdef.json'), JSON.stringify(broken))
    writeFileSync(join(folder(), 'segment-3-0123456789abcdef.json'), '{"version":1')
    expect(keptTexts()).toHaveLength(1)
    expect(readdirSync(folder())).toHaveLength(3)
  })

  it('follow a workspace that moves', async () => {
    await save('Rain', fail(new Error('no'))).catch(() => {})
    // The new path need not exist, for only its hash names the folder that the copies move to.
    moveEditorRecoveries(workspace.databasePath, '/elsewhere/larkspine-data.db')
    expect(keptTexts()).toEqual([])
    expect(listEditorRecoveries('/elsewhere/larkspine-data.db')).toHaveLength(1)
  })

  describe('at the start', () => {
    const offeredIn = ({ id }: { id: number }) =>
      editorRecoveryIpcHandlers.getEntityEditorRecoveries('segment', id).map(copy => copy.content)

    /** As a version that filed copies by row id has left them. */
    function numberCopies(change: object = {}) {
      for (const name of readdirSync(folder())) {
        const { branchUuid, ...stored } = JSON.parse(readFileSync(join(folder(), name), 'utf8'))
        rmSync(join(folder(), name))
        // The match is greedy and runs from the first hyphen to the last, so it takes in the
        // hyphens of the uuid: 'segment-<uuid>-<hash>' becomes 'segment-2-<hash>' for row 2.
        const numbered = name.replace(/-.*-/, `-${stored.entityId}-`)
        writeFileSync(join(folder(), numbered), JSON.stringify({ ...stored, ...change }))
      }
    }
    const keep = async ({ id }: { id: number }) => {
      await save('Rain', fail(new Error('no')), { entityId: id, documentBase: undefined }).catch(
        () => {},
      )
    }

    it.each([
      ['are filed under the uuid of their document', {}, 1],
      ['stay when their branch is now of another document', { branchId: 1 }, 0],
    ])('those of earlier versions %s', async (_, change, offered) => {
      const project = insertProject()
      // This segment is there to own branch 1. In the second case the copy of the other segment
      // claims that branch, so its row id can't be trusted and it keeps its numbered name.
      createSegment(project.id)
      const segment = createSegment(project.id)
      await keep(segment)
      numberCopies(change)
      refileEditorRecoveries()
      expect(offeredIn(segment)).toHaveLength(offered)
      // One file in either case: it is renamed or left alone, never doubled.
      expect(readdirSync(folder())).toHaveLength(1)
    })

    it('follow a workspace that was moved by hand, but not a copy of it', async () => {
      const segment = insertSegment(insertProject().id)
      await keep(segment)
      // Reading this file as a folder would throw and end the refiling early.
      writeFileSync(join(userFolder, 'editor-recovery', '.DS_Store'), '')
      const copied = `${workspace.projectPath} copied`
      cpSync(workspace.projectPath, copied, { recursive: true })
      updateSetupRecord({ projectPath: copied })
      refileEditorRecoveries()
      // The database that the copy names still exists, so the copy stays with it.
      expect(offeredIn(segment)).toEqual([])
      // Now that database is gone, and the open one has a row with the same uuid, so the copy
      // moves over.
      rmSync(workspace.projectPath, { recursive: true })
      refileEditorRecoveries()
      expect(offeredIn(segment)).toEqual([page('Rain')])

      const moved = `${workspace.projectPath} moved again`
      renameSync(copied, moved)
      updateSetupRecord({ projectPath: moved })
      // This works a second time only because the last refiling wrote the new database path into
      // the copy.
      refileEditorRecoveries()
      expect(offeredIn(segment)).toEqual([page('Rain')])
    })
  })

  // An id becomes part of a file name, so it must match as a whole: lower-case hex, sixteen
  // digits, and nothing in front that leads out of the folder.
  it.each(['segment-1-0123456789ABCDEF', 'segment-1-01', '../segment-1-0123456789abcdef'])(
    'are not found under %s',
    id =>
      expect(() => editorRecoveryIpcHandlers.discardEditorRecovery(id)).toThrow(
        'Invalid recovery id',
      ),
  )
})
