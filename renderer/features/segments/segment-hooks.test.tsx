// @vitest-environment happy-dom

import { openEditor, paragraph } from '@pages/editor/testing/open-editor'
import { openEntityEditorRegistry } from '@pages/features/documents/rename/open-entity-editors'
import { setEntityHeadingTitle } from '@pages/features/documents/rename/set-entity-heading-title'
import { useDeleteFolder } from '@pages/features/folders/use-delete-folder'
import { useUpdateFolder } from '@pages/features/folders/use-update-folder'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { segmentQueryOptions } from '@pages/foundation/data/documents/entity-records'
import { fileKeys } from '@pages/foundation/data/files/file-keys'
import type { ProjectFiles } from '@pages/foundation/data/files/project-files'
import { folderKeys } from '@pages/foundation/data/folders/folder-keys'
import { createQueryClient } from '@pages/foundation/data/query-client'
import {
  hasFailedEditorSaves,
  hasPendingEditorSave,
  registerEditorChange,
  retryEditorSave,
} from '@pages/foundation/saves/save-registry'
import { openSaveSession } from '@pages/foundation/saves/save-session'
import { QueryClientProvider } from '@tanstack/react-query'
import {
  createMemoryHistory,
  createRootRoute,
  createRouter,
  RouterContextProvider,
} from '@tanstack/react-router'
import { cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useRenameSegment } from './use-rename-segment'
import { useSaveSegmentText } from './use-save-segment-text'
import { useUpdateSegment } from './use-update-segment'

/**
 * These stand where the hooks look for `window.api`. The answers are wiped after each test, so a
 * test has to set up the ones it needs.
 */
const api = {
  getSegmentById: vi.fn(),
  updateSegment: vi.fn(),
  updateSegmentContent: vi.fn(),
  renameSegment: vi.fn(),
  updateFolder: vi.fn(),
  deleteFolder: vi.fn(),
}
/**
 * Replaced before each test, hence `let`. The tests and `use` read these variables when they run,
 * so nothing cached by one test is seen by the next.
 */
let client = createQueryClient()
let router = createRouter({ routeTree: createRootRoute() })

beforeEach(async () => {
  Object.assign(window, { api })
  localStorage.setItem('currentProjectId', '1')
  client = createQueryClient()
  // The history starts on the page of segment 5. The folder test depends on that: it can only
  // watch the open page being left if the segment's page is open to begin with.
  router = createRouter({
    routeTree: createRootRoute(),
    history: createMemoryHistory({ initialEntries: ['/segments/5'] }),
  })
  await router.load()
  // Some tests reject requests on purpose; what gets logged about them stays out of the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  cleanup()
  vi.resetAllMocks()
})

/**
 * Renders a hook once and hands back its first result. That is a snapshot: a later mutation state
 * does not appear in it, so the tests await `mutateAsync` and then look into the cache.
 */
const use = <Result,>(hook: () => Result) =>
  renderHook(hook, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <RouterContextProvider router={router}>
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      </RouterContextProvider>
    ),
  }).result.current

const segment = { id: 5, project_id: 1, name: 'Tides', folder_id: null, readonly: 0, word_count: 3 }
const files = { folders: [], segments: [segment] } as unknown as ProjectFiles

/** A request that is answered when the test says so. */
function pending() {
  // A promise runs its executor at once, so both functions have been replaced by the time
  // `pending` returns. The empty ones only give the variables a value until then.
  let resolve: (answer: unknown) => void = () => {}
  let reject: (error: Error) => void = () => {}
  const promise = new Promise((onAnswer, onError) => {
    resolve = onAnswer
    reject = onError
  })
  return { promise, resolve, reject }
}

// Traced by field: `readonly` goes 0, 1 and back to 0, as nobody else touched it.
// `exclude_from_outline` is shown as 1, then set to 0 by someone else, and that 0 stays.
// `description` was never part of the update, so 'new' stays as well.
test('a field that could not be stored goes back alone: newer text and newer fields stay', async () => {
  client.setQueryData(documentKeys.segment(5), { ...segment, description: 'old', readonly: 0 })
  const request = pending()
  api.updateSegment.mockReturnValue(request.promise)
  const change = use(useUpdateSegment).mutateAsync({ id: 5, readonly: 1, exclude_from_outline: 1 })
  // `onMutate` is awaited before the request is sent. Once the mock has been called, the fields
  // must therefore be in the cache already, though no answer has come.
  await vi.waitFor(() => expect(api.updateSegment).toHaveBeenCalled(), 30_000)
  expect(client.getQueryData(documentKeys.segment(5))).toMatchObject({ readonly: 1 })

  // Plays another change that arrives while the request is under way. It leaves `readonly` out, so
  // that field still holds what the update showed.
  client.setQueryData<object>(documentKeys.segment(5), known => ({
    ...known,
    description: 'new',
    exclude_from_outline: 0,
  }))
  request.reject(new Error('database is locked'))
  // `mutateAsync` rejects only after `onError` has finished, so the fields have been taken back
  // when this line is passed.
  await expect(change).rejects.toThrow('locked')
  expect(client.getQueryData(documentKeys.segment(5))).toMatchObject({
    description: 'new',
    readonly: 0,
    exclude_from_outline: 0,
  })
})

const document = { type: 'doc' as const, content: [] }

/**
 * Saves 9 words where the segment starts with 3, so a count of 9 in the cache can only come from
 * the save. The session starts from head 20 of branch 8, which the ids in the tests below refer
 * to.
 */
function saveText() {
  const session = openSaveSession({ branchId: 8, headId: 20 })
  return use(useSaveSegmentText)(5, { document, wordCount: 9, session })
}

// The answer still says no folder and 'notes hidden', while the cache already has folder 3 and
// 'notes shown'. Only the word count may be taken from it.
test('a late answer to a saved text leaves the folder and the panel as they are by then', async () => {
  const moved = { ...segment, folder_id: 3, sidebar_section_order: 'notes shown' }
  client.setQueryData(documentKeys.segment(5), moved)
  client.setQueryData(fileKeys.projectFiles(1), { folders: [], segments: [moved] })
  const before = { ...segment, sidebar_section_order: 'notes hidden' }
  api.updateSegmentContent.mockResolvedValue({ ...before, word_count: 9, isPrimaryBranch: true })
  await saveText()
  const expected = { ...moved, word_count: 9 }
  expect(client.getQueryData(documentKeys.segment(5))).toMatchObject(expected)
  expect(client.getQueryData(fileKeys.projectFiles(1))).toMatchObject({ segments: [expected] })
})

test('a read that began before a save does not bring back the text of then', async () => {
  const [key, before] = [documentKeys.segment(5), { ...segment, headId: 20, description: document }]
  const after = { ...before, headId: 21, isPrimaryBranch: true }
  // Dated far back, so that a stale time counted from then has run out and the prefetch below
  // really asks.
  client.setQueryData(key, before, { updatedAt: 1 })
  const overtaken = pending()
  // The first read is held open and will bring head 20. A read made after it gets head 21, which
  // is what a repeated read should find.
  api.getSegmentById.mockReturnValueOnce(overtaken.promise).mockResolvedValue(after)
  const read = client.prefetchQuery(segmentQueryOptions(5))
  api.updateSegmentContent.mockResolvedValue(after)
  await saveText()
  // The old answer is let through only after the save is done. Resolved any earlier, it would not
  // be overtaken and the test would prove nothing.
  overtaken.resolve(before)
  await read
  expect(client.getQueryData(key)).toMatchObject({ headId: 21 })
})

// The segment is cached twice, once without a branch and once under branch 8. `isPrimaryBranch:
// false` in the answer sends the save to the second entry.
test('text saved to another branch changes that branch alone', async () => {
  const branch = { ...segment, description: 'old', branchId: 8, isPrimaryBranch: false }
  client.setQueryData(documentKeys.segment(5), { ...segment, description: 'main' })
  client.setQueryData(documentKeys.document({ type: 'segment', id: 5 }, 8), branch)
  client.setQueryData(fileKeys.projectFiles(1), files)
  const saved = { branchId: 8, headId: 21, word_count: 9, project_id: 1 }
  // a text that was stored as it was sent does not come back
  api.updateSegmentContent.mockResolvedValue({ ...saved, isPrimaryBranch: false })

  await saveText()
  // The answer has no description, so the one expected here is the document that was sent.
  expect(client.getQueryData(documentKeys.document({ type: 'segment', id: 5 }, 8))).toMatchObject({
    ...saved,
    description: document,
  })
  expect(client.getQueryData(documentKeys.segment(5))).toMatchObject({ description: 'main' })
  // Compares by identity: even an equal copy would mean that the project files had been written
  // to.
  expect(client.getQueryData(fileKeys.projectFiles(1))).toBe(files)
})

// The segment, its folder and the root all begin at 3 words, and no other segment is counted.
// After the save all three must say 9, so the change has to climb through every level.
test('the outline beside the editor shows the words of a segment as they are saved', async () => {
  const folder = {
    type: 'folder',
    id: 3,
    word_count: 3,
    children: [{ ...segment, type: 'segment' }],
  }
  const key = folderKeys.segmentGraphOfProject(1)
  client.setQueryData(key, { graphRoot: { ...folder, id: 0, children: [folder] } })
  api.updateSegmentContent.mockResolvedValue({ ...segment, word_count: 9, isPrimaryBranch: true })
  await saveText()
  expect(client.getQueryData(key)).toMatchObject({
    graphRoot: { word_count: 9, children: [{ word_count: 9, children: [{ word_count: 9 }] }] },
  })
})

test('of two colours chosen quickly the last one stays, whichever answer comes first', async () => {
  const folder = { id: 3, project_id: 1, name: 'Part One', color: null }
  client.setQueryData(folderKeys.folder(3), folder)
  const [first, second] = [pending(), pending()]
  // The answers are handed out in the order of the calls, so the first belongs to red and the
  // second to blue.
  api.updateFolder.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise)
  const update = use(useUpdateFolder)
  const red = update.mutateAsync({ id: 3, color: '#D64545' })
  // Blue is chosen only once red has been sent. Without this wait the two promises could end up
  // with the wrong colours.
  await vi.waitFor(() => expect(api.updateFolder).toHaveBeenCalledTimes(1), 30_000)
  const blue = update.mutateAsync({ id: 3, color: '#7AA7E6' })
  await vi.waitFor(() => expect(api.updateFolder).toHaveBeenCalledTimes(2), 30_000)
  // Blue is answered first and red last, so a cache that simply took the latest answer would end
  // up red.
  second.resolve({ ...folder, color: '#7AA7E6' })
  await blue
  first.resolve({ ...folder, color: '#D64545' })
  await red
  expect(client.getQueryData(folderKeys.folder(3))).toMatchObject({ color: '#7AA7E6' })
})

test('a segment open in two panes is renamed once, by the pane in use', async () => {
  const editorOf = (isActive: boolean) => ({
    isActive: () => isActive,
    renameAndPersist: vi.fn(async () => ({ ...segment, name: 'Ebb', content_hash: 'h2' })),
  })
  const [idle, active] = [editorOf(false), editorOf(true)]
  const owner = { type: 'segment', id: 5 } as const
  // `add` returns the function that takes the editor out again. Once both are called no editor is
  // left, and the second renaming has to go through the API.
  const close = [idle, active].map(editor => openEntityEditorRegistry.add(owner, editor))
  await use(useRenameSegment).mutateAsync({ id: 5, title: 'Ebb' })
  expect(active.renameAndPersist).toHaveBeenCalledExactlyOnceWith('Ebb')
  expect(idle.renameAndPersist).not.toHaveBeenCalled()

  for (const remove of close) remove()
  api.renameSegment.mockResolvedValue({ ...segment, name: 'Flood' })
  await use(useRenameSegment).mutateAsync({ id: 5, title: 'Flood' })
  // Exactly one call also shows that the first renaming, which the editor did, never reached the
  // API.
  expect(api.renameSegment).toHaveBeenCalledExactlyOnceWith(5, 'Flood')
})

// The cache holds nothing for segment 5 here, so the hook's updater gets `undefined` and must
// leave it at that.
test('a segment that was never opened is not known by half after its renaming', async () => {
  api.renameSegment.mockResolvedValue({ ...segment, name: 'Ebb' })
  await use(useRenameSegment).mutateAsync({ id: 5, title: 'Ebb' })
  // Its page would show the answer, which lacks the pictures beside the text.
  expect(client.getQueryData(documentKeys.segment(5))).toBeUndefined()
})

test('a deleted folder takes its open page along, and text of it that could not be stored is let go', async () => {
  // Folder 4 lies inside folder 3, the one deleted. The segment is thus two levels down, and
  // looking only at the direct contents of the folder would miss it.
  const inFolder = { ...segment, folder_id: 4 }
  const folders = [
    { id: 3, parent_folder_id: null },
    { id: 4, parent_folder_id: 3 },
  ]
  client.setQueryData(fileKeys.projectFiles(1), { folders, segments: [inFolder] })
  const key = '1:segment:5'
  // Fails at each attempt, so the change stays behind as a failed save until something drops it.
  const save = () => Promise.reject(new Error('disk full'))
  registerEditorChange(key, { content: () => document, save, pauseMs: 0 })
  // Makes the attempt now and waits for it, so the failure is known before the folder is deleted.
  await retryEditorSave(key)
  expect(hasFailedEditorSaves()).toBe(true)

  api.deleteFolder.mockResolvedValue({ project_id: 1 })
  await use(useDeleteFolder).mutateAsync(3)
  expect(router.state.location.pathname).toBe('/dashboard')
  expect(hasPendingEditorSave(key)).toBe(false)
})

// Each row holds the title given, the heading that results and whether the call reports a change.
// Spaces around a title are dropped, an empty title becomes 'Untitled', and the title already
// there reports `false`.
test.each([
  ['  Ebb ', 'Ebb', true],
  ['', 'Untitled', true],
  ['Tides', 'Tides', false],
])('the title %j makes an editor show %s', (title, shown, isChanged) => {
  const heading = { type: 'entityHeading', content: [{ type: 'text', text: 'Tides' }] }
  const editor = openEditor([heading, paragraph('One.')])
  expect(setEntityHeadingTitle(editor, title)).toBe(isChanged)
  expect(editor.state.doc.firstChild?.textContent).toBe(shown)
  // Checks the whole text, 'EbbOne.' in the first row, to show that the paragraph after the
  // heading was left alone.
  expect(editor.state.doc.textContent).toBe(`${shown}One.`)
})
