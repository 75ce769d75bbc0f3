/*
 * Finds a document of the project to show in the appearance preview. It runs in two stages: the
 * list of segments or concepts gives the candidate ids, then a query loads them in turn until one
 * can be shown. The returned state merges both stages, so a caller sees one loading flag, one
 * error flag and one retry.
 */
import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import {
  conceptQueryOptions,
  segmentQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import { useProjectFilesRaw } from '@pages/foundation/data/files/project-files'
import { normalizeTitleDocument } from '@shared/content/title'
import type { EditorAppearanceScope } from '@shared/preferences/editor-view-preferences'
import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query'

const FEWEST_WORDS = 100
/** A whole chapter would be laid out again at every change. */
const MOST_BLOCKS = 40

/** The opening of the project's first segment or concept that is long enough to judge a look by. */
export function useEditorPreviewDocument(projectId: number, scope: EditorAppearanceScope) {
  const client = useQueryClient()
  const files = useProjectFilesRaw(projectId)
  const concepts = useConcepts(projectId, scope === 'concept')
  const list = scope === 'segment' ? files : concepts
  const rows: readonly { id: number; word_count: number | null }[] | undefined =
    scope === 'segment' ? files.data?.segments : concepts.data?.map(row => row.concepts)
  // by the listed count, so that short documents are never fetched
  const ids = (rows ?? []).filter(row => (row.word_count ?? 0) >= FEWEST_WORDS).map(({ id }) => id)
  // The ids are part of the key, so a changed list of candidates starts a new search.
  const query = useQuery({
    queryKey: documentKeys.editorPreview(projectId, scope, ids),
    queryFn: () => findPreview(client, scope, ids),
    enabled: rows !== undefined,
  })
  return {
    preview: query.data,
    isLoading: list.isLoading || query.isLoading,
    isError: list.isError || query.isError,
    // The search depends on the list, so a failed list is fetched again first.
    retry: () => void (list.isError ? list.refetch() : query.refetch()),
  }
}

async function findPreview(
  client: QueryClient,
  scope: EditorAppearanceScope,
  ids: readonly number[],
) {
  // One at a time and in list order, so that nothing is loaded beyond the first usable document. A
  // fetch that fails is not caught and ends the search with an error.
  for (const id of ids) {
    const record = await (scope === 'segment'
      ? client.fetchQuery(segmentQueryOptions(id))
      : client.fetchQuery(conceptQueryOptions(id)))
    if (!record || record.deleted_at || !isValidStoredDocument(record.description)) continue
    const { content = [] } = normalizeTitleDocument(record.description, record.name)
    return { id, content: { type: 'doc', content: content.slice(0, MOST_BLOCKS) } }
  }
  // Null means that no document qualifies. TanStack Query does not accept undefined as a result.
  return null
}
