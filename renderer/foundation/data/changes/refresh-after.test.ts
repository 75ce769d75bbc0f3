/*
 * Checks refreshAfter with the program's own change rows and query client. Each test but the last
 * fills a cache with named queries, reports one change and compares the names of the queries that
 * were invalidated. Those queries have no observers, so they are marked stale without being
 * fetched. The last test subscribes an observer to count real fetches.
 */
import type { QueryKey } from '@tanstack/react-query'
import { QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { folderKeys } from '../folders/folder-keys'
import { projectKeys } from '../projects/project-keys'
import { createQueryClient } from '../query-client'
import { searchKeys } from '../search/search-keys'
import { statsKeys } from '../stats/stats-keys'
import { refreshAfter } from './refresh-after'

function cacheWith(queries: Readonly<Record<string, QueryKey>>) {
  const client = createQueryClient()
  // The data itself doesn't matter. Setting it creates the query, which is not invalidated until a
  // filter matches it.
  for (const key of Object.values(queries)) client.setQueryData(key, {})
  // A function, because the state has to be read after the change. Names come back in the order of
  // the given object, which the expected arrays must follow.
  const stale = () =>
    Object.keys(queries).filter(name => client.getQueryState(queries[name]!)?.isInvalidated)
  return { client, stale }
}

/**
 * otherBook repeats the palette's search for project 2. It must never turn up among the stale
 * names, which shows that the keys stop at the project's border.
 */
const lists = {
  palette: searchKeys.globalSearch(1, 'tide'),
  continueEditing: projectKeys.projectLastEditedItems(1),
  folderPage: folderKeys.segmentGraphOfFolder(4),
  tree: fileKeys.projectFiles(1),
  otherBook: searchKeys.globalSearch(2, 'tide'),
}

test('a deleted segment leaves every list of its book, and the patched tree is not refetched', async () => {
  const { client, stale } = cacheWith(lists)
  await refreshAfter(client, 'segmentDeleted', { projectId: 1, id: 7 })
  expect(stale()).toEqual(['palette', 'continueEditing', 'folderPage'])
})

test('a restored segment returns to every list of its book', async () => {
  const { client, stale } = cacheWith(lists)
  await refreshAfter(client, 'trashItemsRestored', {
    projectId: 1,
    items: [{ type: 'segment', id: 7 }],
  })
  expect(stale()).toEqual(['palette', 'continueEditing', 'folderPage', 'tree'])
})

test('a segment that moves is counted anew: the words of its new folder may not count', async () => {
  // The tree lies in the same cache to show that the predicate in the row spares it.
  const { client, stale } = cacheWith({
    wordsOfToday: statsKeys.dailyWritingStats(1, '2026-12-26'),
    tree: lists.tree,
  })
  await refreshAfter(client, 'treeItemMoved', { projectId: 1 })
  expect(stale()).toEqual(['wordsOfToday'])
})

test('once a text is gone for good, its open page says so, and what was written of it counts again', async () => {
  const { client, stale } = cacheWith({
    days: statsKeys.dailyWordCounts(1),
    page: documentKeys.document({ type: 'segment', id: 7 }),
    otherPage: documentKeys.document({ type: 'segment', id: 8 }),
  })
  // Only segment 7 is purged, so the page of segment 8 has to stay fresh.
  const items = [{ type: 'segment', id: 7 }]
  await refreshAfter(client, 'trashItemsPurged', { projectId: 1, items, changedDocuments: [] })
  expect(stale()).toEqual(['days', 'page'])
})

test('a query that a change lists twice is fetched once', async () => {
  const { client } = cacheWith(lists)
  const queryFn = vi.fn(async () => [])
  // The data is already cached and never grows old by time, so subscribing fetches nothing, and
  // the one expected call comes from the invalidation.
  const observer = new QueryObserver(client, {
    queryKey: lists.palette,
    queryFn,
    staleTime: Infinity,
  })
  // Invalidation refetches only active queries by default, and an observer makes its query active
  // only while it has a subscriber.
  const stop = observer.subscribe(() => {})
  await refreshAfter(client, 'segmentDeleted', { projectId: 1, id: 7 })
  stop()
  expect(queryFn).toHaveBeenCalledOnce()
})
