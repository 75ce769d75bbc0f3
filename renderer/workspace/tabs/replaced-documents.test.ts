// @vitest-environment happy-dom
import { createStore } from 'jotai'
import { expect, it, vi } from 'vitest'
import { openProjectUuidAtom } from '../open-project'
import { noteTabDocuments } from './replaced-documents'
import { withNewTab } from './tab-changes'
import { workspaceTabsAtom } from './tab-store'
import type { WorkspaceTab } from './workspace-tab'

it.each([
  ['the same book', ['tides', 'ebb', 'rafters', null], ['/segments/1', '/segments/3']],
  [
    'another workspace',
    ['embers', 'ash', 'coal', 'soot'],
    ['/segments/1', '/segments/2', '/segments/3'],
  ],
])('closes the tabs whose rows hold other documents of %s', async (_, now, left) => {
  const before = ['tides', 'ebb', 'keel', 'flood']
  const getEntityUuids = vi.fn().mockResolvedValueOnce(before).mockResolvedValueOnce(now)
  Object.assign(window, { api: { getEntityUuids } })
  const store = createStore()
  store.set(openProjectUuidAtom, 'tides')
  const open = (tabs: readonly WorkspaceTab[], id: number) =>
    withNewTab(tabs, { url: `/segments/${id}`, name: `${id}` }, true).tabs
  store.set(workspaceTabsAtom, () => [1, 2, 3].reduce(open, []))
  const closeReplaced = await noteTabDocuments(store)
  await closeReplaced()
  expect(store.get(workspaceTabsAtom).map(({ url }) => url)).toEqual(left)
})
