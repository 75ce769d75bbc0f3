import type { CurrentNames, MentionNames } from '@shared/content/entity-mentions'
import { type QueryClient, useQuery } from '@tanstack/react-query'
import { documentKeys } from '../documents/document-keys'

type ProjectId = number | null | undefined

// the key makes them stale whenever such a name changes
const namesKey = (projectId: ProjectId) => documentKeys.entityDisplay(projectId ?? null, 'names')

/** The names that the mentions of a project show. */
export const useCurrentNames = (projectId: ProjectId) =>
  useQuery({
    queryKey: namesKey(projectId),
    queryFn: () => window.api.getCurrentNames(projectId!),
    enabled: Boolean(projectId),
  })

/** The same for words that are shown at once: until the names are known, those that the text stores. */
export const useMentionNames = (projectId: ProjectId): MentionNames =>
  useCurrentNames(projectId).data ?? 'asWritten'

/** The same outside of components; undefined until they are known. */
export const cachedCurrentNames = (client: QueryClient, projectId: ProjectId) =>
  client.getQueryData<CurrentNames>(namesKey(projectId))
