import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { parseEntityPath } from '@shared/content/entity-path'
import type { createStore } from 'jotai'
import { withBranchIds } from '../branches/branch-choices'
import { documentBranchSelectionAtom } from '../branches/use-document-branch-selection'
import { pagesOf, withoutPages } from './tab-changes'
import { workspaceTabsAtom } from './tab-store'

/**
 * For before another version of the workspace takes the place of this one. A tab names its document by row, which
 * may hold another one there, and the next words would go into that: the function that it returns closes such tabs. The
 * others show the branches that they showed.
 */
export async function noteTabDocuments(store: ReturnType<typeof createStore>) {
  const book = { type: 'project', id: store.get(currentProjectIdAtom) ?? 0 } as const
  const documents = [...pagesOf(store.get(workspaceTabsAtom))].flatMap(url => {
    const entity = parseEntityPath(url)
    return entity ? { url, ...entity } : []
  })
  const readUuids = () => window.api.getEntityUuids([book, ...documents])
  const [bookBefore, ...before] = await readUuids()
  const branches: number[] = []
  // only lists them
  withBranchIds(store.get(documentBranchSelectionAtom), id => branches.push(id))
  const branchUuids = await window.api.getEntityUuids(
    branches.map(id => ({ type: 'branch' as const, id })),
  )
  return async () => {
    const [bookNow, ...now] = await readUuids()
    // the tabs of a book in another workspace wait for the writer's return
    if (!bookNow || bookNow !== bookBefore) return
    const replaced = documents.filter((_, at) => now[at] && now[at] !== before[at])
    const urls = replaced.map(({ url }) => url)
    store.set(workspaceTabsAtom, tabs => withoutPages(tabs, urls))
    const branchIds = await window.api.findDocumentBranches(branchUuids)
    store.set(documentBranchSelectionAtom, choices =>
      withBranchIds(choices, id => branchIds[branches.indexOf(id)]),
    )
  }
}
