import type { EditorHandle } from '@pages/editor/host/editor-handle'
import {
  defaultEditorViewPreferences,
  useEditorViewPreferences,
} from '@pages/foundation/data/preferences/editor-preferences'
import { usePane } from '@pages/workspace/pane'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import type { DocumentKind } from '@shared/content/rich-content'
import { notFound } from '@shared/utils/not-found'
import { useQueryClient } from '@tanstack/react-query'
import { useCallback, useMemo, useRef, useState } from 'react'
import {
  forgetCountedWords,
  recordWritingSessionActivity,
} from '../../writing-stats/writing-session'
import { type BackgroundDraft, useEditorBackground } from '../background/use-editor-background'
import type { QueryOptionsFor } from '../branches/use-opened-document-branch'
import { useDocumentImport } from '../import/use-document-import'
import { useTitleRename } from '../rename/use-title-rename'
import type { StoredText, TextToStore } from '../saves/autosave-target'
import { useDocumentAutosave } from '../saves/use-document-autosave'
import { useRestoreDocumentContent } from '../saves/use-restore-document-content'
import { useEditorUndoRedo } from '../top-bar/use-editor-undo-redo'
import { useZenMode } from '../top-bar/use-zen-mode'
import type { LoadedDocument } from './document-loader'
import type { DocumentRecord } from './document-record'

type Options<Row> = LoadedDocument<DocumentRecord> & {
  readonly type: DocumentKind
  readonly queryOptionsFor: QueryOptionsFor<Row>
  /** Whether a change of the writer's lock is being stored. */
  readonly isLocking: boolean
  /** Sends a text through `saveInSession`, and patches the cache with the answer. */
  readonly store: (text: TextToStore) => Promise<StoredText>
}

export type DocumentScreen = ReturnType<typeof useDocumentScreen>

/** The state of a segment's or concept's screen: its editor, saves, preferences and background. */
export function useDocumentScreen<Row extends DocumentRecord | null>(options: Options<Row>) {
  const { type, record, opened } = options
  const { id, project_id: projectId } = record
  const { saveKey, isPreview } = opened
  const owner = useMemo(() => ({ type, id }), [type, id])
  // documents in the trash can't be saved; while a lock is being stored, typed text is not for this document
  const isReadOnly = record.readonly === 1 || record.deleted_at !== null || options.isLocking
  const isNonPrimaryBranch = opened.nonPrimaryBranchId !== null
  const { isActive } = usePane()
  const handle = useRef<EditorHandle>(null)
  const autosave = useDocumentAutosave({ saveKey, handle, ...useStorage(options) })
  const preferences =
    useEditorViewPreferences(projectId).data ?? defaultEditorViewPreferences(projectId)
  const [draft, setDraft] = useBackgroundDraft(id)
  const replacing = { isReadOnly: isReadOnly || isPreview, saveKey, handle, autosave }
  const openSearch = useCallback(() => handle.current?.openSearch(), [])
  const zen = useZenMode(handle)
  useAppShortcut('editor.search', openSearch, isActive && !isPreview)
  useTitleRename({ owner, isReadOnly, isNonPrimaryBranch, isActive, handle, autosave })
  return {
    owner,
    record,
    opened,
    isReadOnly,
    handle,
    autosave,
    preferences,
    draft,
    setDraft,
    openSearch,
    /** Only a segment can fill the window. */
    zen: type === 'segment' ? zen : null,
    undoRedo: useEditorUndoRedo(handle),
    background: useEditorBackground(projectId, record, draft, preferences[`${type}Appearance`]),
    restoreContent: useRestoreDocumentContent({
      ...replacing,
      entityNamePlural: `${type}s`,
    }),
    importFile: useDocumentImport({ ...replacing, projectId, owner }),
  }
}

function useStorage<Row extends DocumentRecord | null>({
  record,
  opened,
  queryOptionsFor,
  store,
}: Options<Row>) {
  const client = useQueryClient()
  const query = queryOptionsFor(record.id, { branchId: opened.nonPrimaryBranchId })
  return {
    store: async (text: TextToStore) => {
      const before = client.getQueryData<DocumentRecord>(query.queryKey) ?? record
      const saved = await store(text)
      if (text.origin) {
        forgetCountedWords(opened.saveKey)
        return saved
      }
      const { name } = client.getQueryData<DocumentRecord>(query.queryKey) ?? record
      recordWritingSessionActivity(
        record.project_id,
        opened.saveKey,
        before.word_count ?? 0,
        text.wordCount,
        Date.now(),
        name,
      )
      return saved
    },
    getStored: () => client.getQueryData<DocumentRecord>(query.queryKey)?.description,
    fetchStored: async () => {
      const stored = await client.fetchQuery({ ...query, staleTime: 0 })
      if (!stored) throw notFound('Document')
      return stored
    },
  }
}

const NO_DRAFT: BackgroundDraft = {}

/** The component is reused for other documents, and a draft must not carry over. */
function useBackgroundDraft(id: number) {
  const [state, setState] = useState({ draft: NO_DRAFT, id })
  const setDraft = (draft: BackgroundDraft) => setState({ draft, id })
  return [state.id === id ? state.draft : NO_DRAFT, setDraft] as const
}
