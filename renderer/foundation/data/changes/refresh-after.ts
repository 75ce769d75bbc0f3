import { matchQuery, type QueryClient, type QueryFilters } from '@tanstack/react-query'
import { attributeChanges } from './attribute-changes'
import { calendarChanges } from './calendar-changes'
import type { Stale } from './change-rows'
import { conceptChanges } from './concept-changes'
import { documentChanges } from './document-changes'
import { folderChanges } from './folder-changes'
import { imageChanges } from './image-changes'
import { labelChanges } from './label-changes'
import { linkChanges } from './link-changes'
import { manuscriptChanges } from './manuscript-changes'
import { mapChanges } from './map-changes'
import { noteChanges } from './note-changes'
import { projectChanges } from './project-changes'
import { relationshipChanges } from './relationship-changes'
import { segmentChanges } from './segment-changes'
import { serviceChanges } from './service-changes'
import { spellingChanges } from './spelling-changes'
import { trashChanges } from './trash-changes'
import { workspaceChanges } from './workspace-changes'

/** Which change makes which queries stale. One file an area, in alphabetical order. */
const staleAfter = {
  ...attributeChanges,
  ...calendarChanges,
  ...conceptChanges,
  ...documentChanges,
  ...folderChanges,
  ...imageChanges,
  ...labelChanges,
  ...linkChanges,
  ...manuscriptChanges,
  ...mapChanges,
  ...noteChanges,
  ...projectChanges,
  ...relationshipChanges,
  ...segmentChanges,
  ...serviceChanges,
  ...spellingChanges,
  ...trashChanges,
  ...workspaceChanges,
}

export type ChangeName = keyof typeof staleAfter

type Details<Name extends ChangeName> =
  Parameters<(typeof staleAfter)[Name]> extends [infer Change, ...unknown[]] ? [Change] : []

/**
 * Invalidates what a change has made stale, and resolves once the queries in use have been refetched.
 * One pass over the cache, so a query that several keys match is fetched once.
 */
export function refreshAfter<Name extends ChangeName>(
  client: QueryClient,
  name: Name,
  ...[change]: Details<Name>
): Promise<void> {
  const row: (change: never, client: QueryClient) => readonly Stale[] = staleAfter[name]
  const filters = row(change as never, client).map(toFilter)
  return client.invalidateQueries({
    predicate: query => filters.some(filter => matchQuery(filter, query)),
  })
}

const toFilter = (stale: Stale): QueryFilters =>
  Array.isArray(stale) ? { queryKey: stale } : (stale as QueryFilters)
