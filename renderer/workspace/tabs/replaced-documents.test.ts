// @vitest-environment happy-dom
import { createStore } from 'jotai'
import { expect, it, vi } from 'vitest'
import { documentBranchSelectionAtom } from '../branches/use-document-branch-selection'
import { openProjectUuidAtom } from '../open-project'
import { noteTabDocuments } from './replaced-documents'
import { withNewTab } from './tab-changes'
import { workspaceTabsAtom } from './tab-store'
import type { WorkspaceTab } from './workspace-tab'

// The first uuid is the book's, the others belong to rows 1 to 3. In the same book, row 2 went
// from keel to rafters, so its tab closes; row 3 has no uuid now, which is no proof of a
// replacement, so its tab stays. In the other workspace the book itself differs and nothing is
// closed.
it.each([
  ['the same book', ['tides', 'ebb', 'rafters', null], ['/segments/1', '/segments/3']],
  [
    'another workspace',
    ['embers', 'ash', 'coal', 'soot'],
    ['/segments/1', '/segments/2', '/segments/3'],
  ],
])('closes the tabs whose rows hold other documents of %s', async (_, now, left) => {
  const before = ['tides', 'ebb', 'keel', 'flood']
  // The answers follow the order of the calls: book and documents, then branches, then book and
  // documents again.
  const getEntityUuids = vi
    .fn()
    .mockResolvedValueOnce(before)
    .mockResolvedValueOnce([])
    .mockResolvedValueOnce(now)
  Object.assign(window, { api: { getEntityUuids, findDocumentBranches: async () => [] } })
  const store = createStore()
  store.set(openProjectUuidAtom, 'tides')
  const open = (tabs: readonly WorkspaceTab[], id: number) =>
    withNewTab(tabs, { url: `/segments/${id}`, name: `${id}` }, true).tabs
  // Ignores the current list, which would hold the default home tab.
  store.set(workspaceTabsAtom, () => [1, 2, 3].reduce(open, []))
  const closeReplaced = await noteTabDocuments(store)
  await closeReplaced()
  expect(store.get(workspaceTabsAtom).map(({ url }) => url)).toEqual(left)
})

it('shows the branches that were chosen, whatever row they are in now', async () => {
  // The index in a list is the row id, so draft moves from row 3 to row 2 and cut is gone.
  const rows = [
    ['tides', 'ebb', 'cut', 'draft'],
    ['tides', 'ebb', 'draft', 'other'],
  ]
  let [version] = rows
  const getEntityUuids = async (refs: { type: string; id: number }[]) =>
    refs.map(({ id }) => version![id] ?? null)
  const findDocumentBranches = async (uuids: string[]) =>
    uuids.map(uuid => (version!.includes(uuid) ? version!.indexOf(uuid) : null))
  Object.assign(window, { api: { getEntityUuids, findDocumentBranches } })
  const store = createStore()
  store.set(openProjectUuidAtom, 'tides')
  const choicesOf = (left: number, right: Readonly<Record<string, number>> = {}) => ({
    1: { 1: { left: { segment: { 1: left } }, right: { segment: right } } },
  })
  store.set(documentBranchSelectionAtom, choicesOf(3, { 1: 2 }))
  const followBranches = await noteTabDocuments(store)
  // The stubs read `version` when called, so it has to change between the two steps.
  version = rows[1]
  await followBranches()
  // Left 3 follows draft to 2. Right 2 meant cut, so that choice is dropped although row 2 is
  // filled again.
  expect(store.get(documentBranchSelectionAtom)).toEqual(choicesOf(2))
})
