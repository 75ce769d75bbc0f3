import type { EditorHandle } from '@pages/editor/host/editor-handle'
import {
  type BackgroundDraft,
  useEditorBackground,
} from '@pages/features/documents/background/use-editor-background'
import { DocumentBranchMenu } from '@pages/features/documents/branches/document-branch-menu'
import { useLoadedDocumentId } from '@pages/features/documents/branches/use-loaded-document-id'
import { useOpenedDocumentBranch } from '@pages/features/documents/branches/use-opened-document-branch'
import { useDocumentImport } from '@pages/features/documents/import/use-document-import'
import { MissingDocument } from '@pages/features/documents/missing-document'
import { useTitleRename } from '@pages/features/documents/rename/use-title-rename'
import { useRestoreDocumentContent } from '@pages/features/documents/saves/use-restore-document-content'
import { useEditorUndoRedo } from '@pages/features/documents/top-bar/use-editor-undo-redo'
import { useZenMode } from '@pages/features/documents/top-bar/use-zen-mode'
import { useDocumentBranches } from '@pages/foundation/data/documents/document-branches'
import {
  type SegmentRecord,
  segmentQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import {
  defaultEditorViewPreferences,
  useEditorViewPreferences,
} from '@pages/foundation/data/preferences/editor-preferences'
import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { usePane } from '@pages/workspace/pane'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import { useIsZenShown } from '@pages/workspace/zen-mode'
import { memo, useCallback, useRef, useState } from 'react'
import { useSegmentAutosave } from './data/use-segment-autosave'
import { SegmentEditorRegion } from './segment-editor-region'
import { SegmentSettingsMenu } from './segment-settings-menu'
import { SegmentTopBar } from './segment-top-bar'
import { useSplitSegment } from './split/use-split-segment'

/** The page on which one segment is written. */
export function SegmentScreen({ segmentId }: { readonly segmentId: number }) {
  return <ShownSegment id={useLoadedDocumentId('segment', segmentId, segmentQueryOptions)} />
}

/** Not drawn again while the next segment loads. */
const ShownSegment = memo(function ShownSegment({ id }: { readonly id: number }) {
  const opened = useOpenedDocumentBranch({ type: 'segment', id }, segmentQueryOptions)
  const { data: segment, error } = opened.documentQuery
  if (!segment && error) return <MissingDocument error={error} />
  if (!segment) return <SegmentSkeleton />
  return <OpenSegment segment={segment} opened={opened} />
})

const SegmentSkeleton = () => <PageSkeleton sidebarOpen={false} zenMode={useIsZenShown()} />

type OpenSegmentProps = {
  readonly segment: SegmentRecord
  readonly opened: ReturnType<typeof useOpenedDocumentBranch>
}

const NO_DRAFT: BackgroundDraft = {}
type SegmentDraft = { readonly draft: BackgroundDraft; readonly draftOf: number }

function OpenSegment({ segment, opened }: OpenSegmentProps) {
  const { id, project_id } = segment
  const { saveKey, nonPrimaryBranchId, isPreview } = opened
  const owner = { type: 'segment', id } as const
  const isReadOnly = segment.readonly === 1
  const isNonPrimaryBranch = nonPrimaryBranchId !== null
  const { isActive } = usePane()
  const { data: branches } = useDocumentBranches(isNonPrimaryBranch ? owner : null)
  const handle = useRef<EditorHandle>(null)
  const autosave = useSegmentAutosave(id, nonPrimaryBranchId, saveKey, handle)
  const history = useEditorUndoRedo(handle)
  const zen = useZenMode(handle)
  const preferences =
    useEditorViewPreferences(project_id).data ?? defaultEditorViewPreferences(project_id)
  const splitSegment = useSplitSegment({ segment, saveKey, handle, autosave })
  const [{ draft, draftOf }, setDraft] = useState<SegmentDraft>({ draft: NO_DRAFT, draftOf: id })
  const ownDraft = draftOf === id ? draft : NO_DRAFT
  const background = useEditorBackground(
    project_id,
    segment,
    ownDraft,
    preferences.segmentAppearance,
  )
  const restoreContent = useRestoreDocumentContent({
    entityNamePlural: 'segments',
    isReadOnly: isReadOnly || isPreview,
    saveKey,
    handle,
    autosave,
  })
  const importFile = useDocumentImport({
    projectId: project_id,
    isReadOnly: isReadOnly || isPreview,
    handle,
    autosave,
  })
  useTitleRename({ owner, isReadOnly, isNonPrimaryBranch, isActive, handle, autosave })
  const openSearch = useCallback(() => handle.current?.openSearch(), [])
  useAppShortcut('editor.search', openSearch, isActive && !isPreview)
  return (
    <section className="document-screen" data-zen={zen.isZenMode || undefined}>
      <div className="flex min-w-0 flex-1 flex-col">
        <SegmentTopBar
          segment={segment}
          branchName={branches?.find(({ id }) => id === nonPrimaryBranchId)?.name}
          saveKey={saveKey}
          history={history}
          zen={zen}
          onSearch={isPreview ? undefined : openSearch}
          versions={
            !isPreview && (
              <DocumentBranchMenu
                owner={owner}
                saveKey={saveKey}
                currentBranchId={segment.branchId}
                isReadOnly={isReadOnly}
                setOpenBranchId={opened.setOpenBranchId}
              />
            )
          }
          settings={
            <SegmentSettingsMenu
              segment={segment}
              preferences={preferences}
              background={background}
              draft={ownDraft}
              onDraftChange={draft => setDraft({ draft, draftOf: id })}
              onImport={importFile}
            />
          }
        />
        <SegmentEditorRegion
          segment={segment}
          opened={opened}
          preferences={preferences}
          background={background}
          isZenMode={zen.isZenMode}
          handle={handle}
          autosave={autosave}
          history={history}
          onSplit={splitSegment}
          onRestoreRecovery={restoreContent}
        />
      </div>
    </section>
  )
}
