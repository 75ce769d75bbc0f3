import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { changeProjectFiles, type ProjectFiles } from '@pages/foundation/data/files/project-files'
import { manuscriptKeys } from '@pages/foundation/data/manuscripts/manuscript-keys'
import { pickFields } from '@pages/foundation/data/optimistic-fields'
import type { WindowApi } from '@pages/foundation/data/window-api'
import type { QueryClient } from '@tanstack/react-query'
import type { SavedSegment, SavedText } from './segment-update'

type SegmentRecord = SavedSegment | Extract<SavedText, { readonly isPrimaryBranch: true }>

type CreatedSegment = Awaited<ReturnType<WindowApi['createSegment']>>
type TreeSegment = ProjectFiles['segments'][number]

const TREE_FIELDS = [
  'name',
  'folder_id',
  'word_count',
  'exclude_from_word_count',
  'exclude_from_outline',
  'position',
  'sidebar_section_order',
  'readonly',
  'updated_at',
]

/** What all branches of a segment have in common. */
const SHARED_FIELDS = [
  'exclude_from_word_count',
  'exclude_from_outline',
  'readonly',
  'editor_background_color',
  'editor_background_opacity',
  'editor_text_color',
  'editor_background_image_id',
  'editor_background_image_opacity',
  'editor_background_image_size',
  'editor_background_image_position_x',
  'editor_background_image_position_y',
  'editor_background_image_blur',
  'editor_background_image_zoom',
  'editor_background_image_mode',
  'sidebar_section_order',
]

/** What a new text changes of the fields that lists show as well. */
const LISTED_TEXT_FIELDS = ['name', 'updated_at', 'word_count']

const TEXT_FIELDS = ['description', 'content_hash', 'branchId', 'headId']

/**
 * Patches the segment's own record. A text save only changes the text and its fields, and any other save only the
 * others: the response with a long text is late, and may have older values.
 */
export function patchSegment(client: QueryClient, saved: SegmentRecord, isText: boolean) {
  const names = [...LISTED_TEXT_FIELDS, ...(isText ? TEXT_FIELDS : SHARED_FIELDS)]
  client.setQueryData<object>(
    documentKeys.segment(saved.id),
    segment => segment && { ...segment, ...pickFields(saved, names) },
  )
  if (isText) return
  client.setQueriesData<object>(
    {
      queryKey: documentKeys.segment(saved.id),
      predicate: ({ queryKey: [, , branchId] }) => typeof branchId === 'number',
    },
    branch => branch && { ...branch, ...pickFields(saved, SHARED_FIELDS) },
  )
}

export const patchProjectFiles = (client: QueryClient, saved: SegmentRecord, isText = false) =>
  changeProjectFiles(client, saved.project_id, files => {
    const index = files.segments.findIndex(({ id }) => id === saved.id)
    const segment = files.segments[index]
    if (!segment) return files
    const names = isText ? LISTED_TEXT_FIELDS : TREE_FIELDS
    const patched = { ...segment, ...pickFields(saved, names) }
    return { ...files, segments: files.segments.with(index, patched) }
  })

/** A segment that was made just now has no tags and no branches. */
export const addToProjectFiles = (client: QueryClient, made: CreatedSegment) =>
  changeProjectFiles(client, made.project_id, files => {
    if (files.segments.some(({ id }) => id === made.id)) return files
    const fields = pickFields(made, ['id', 'project_id', 'created_at', ...TREE_FIELDS])
    const segment = { ...(fields as TreeSegment), labels: [], hasAlternateBranches: false }
    return { ...files, segments: [...files.segments, segment] }
  })

export const removeFromProjectFiles = (client: QueryClient, projectId: number, segmentId: number) =>
  changeProjectFiles(client, projectId, files => ({
    ...files,
    segments: files.segments.filter(({ id }) => id !== segmentId),
  }))

type ManuscriptEntry = { readonly segmentId?: number | null }

/** Updates the saved text in manuscripts that are already cached. */
export async function patchManuscriptContent(client: QueryClient, saved: SegmentRecord) {
  const queryKey = manuscriptKeys.manuscriptContent()
  await client.cancelQueries({ queryKey })
  const isSaved = ({ segmentId }: ManuscriptEntry) => segmentId === saved.id
  const { name, content_hash: contentHash, word_count: wordCount } = saved
  let description: string | undefined
  client.setQueriesData<readonly ManuscriptEntry[]>({ queryKey }, entries => {
    if (!entries?.some(isSaved)) return entries
    description ??= JSON.stringify(saved.description)
    const shown = { name, description, contentHash, wordCount }
    return entries.map(entry => (isSaved(entry) ? { ...entry, ...shown } : entry))
  })
}

type Display = { readonly name?: string } | null

/** Whether the segment's page or its mentions still show another name. Ask before patching. */
export function isNameShownDifferently(client: QueryClient, saved: SegmentRecord) {
  const { id, project_id: projectId, name } = saved
  return [documentKeys.segment(id), documentKeys.entityDisplay(projectId, 'segment', id)]
    .map(key => client.getQueryData<Display>(key))
    .some(shown => shown && shown.name !== name)
}
