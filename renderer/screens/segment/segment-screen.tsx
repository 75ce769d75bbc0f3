import { DocumentEditorRegion } from '@pages/features/documents/screen/document-editor-region'
import {
  DocumentLoader,
  type LoadedDocument,
} from '@pages/features/documents/screen/document-loader'
import { DocumentScreenBar } from '@pages/features/documents/screen/document-screen-bar'
import { DocumentSettingsMenu } from '@pages/features/documents/screen/document-settings-menu'
import { useDocumentScreen } from '@pages/features/documents/screen/use-document-screen'
import type { SavedText } from '@pages/features/segments/segment-update'
import { useToggleSegmentReadonly } from '@pages/features/segments/use-toggle-segment-readonly'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import {
  type SegmentRecord,
  segmentQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import { SegmentBreadcrumb } from './segment-breadcrumb'
import { SplitSegmentBranchesDialog } from './split/split-segment-branches-dialog'
import { useSplitRequest } from './split/use-split-request'
import { useSplitSegment } from './split/use-split-segment'

/** The page on which one segment is written. */
export const SegmentScreen = ({ segmentId }: { readonly segmentId: number }) => (
  <DocumentLoader
    type="segment"
    id={segmentId}
    queryOptionsFor={segmentQueryOptions}
    screen={OpenSegment}
  />
)

function OpenSegment({ record: segment, opened }: LoadedDocument<SegmentRecord>) {
  const { id } = segment
  const { saveKey } = opened
  const { mutateAsync: saveText } = useUpdateSegment({ autosave: true })
  const { mutateAsync: update } = useUpdateSegment()
  const { mutate: toggleReadOnly } = useToggleSegmentReadonly()
  const screen = useDocumentScreen({
    type: 'segment',
    record: segment,
    opened,
    queryOptionsFor: segmentQueryOptions,
    store: ({ document, wordCount, session, origin }) =>
      saveText({
        id,
        description: document,
        word_count: wordCount,
        saveSession: session,
        origin,
      }) as Promise<SavedText>,
  })
  const { owner, handle, autosave } = screen
  const split = useSplitRequest({
    handle,
    owner,
    saveKey,
    enabled: !screen.isReadOnly && !opened.isPreview && opened.nonPrimaryBranchId === null,
    onSplit: useSplitSegment({ segment, saveKey, handle, autosave }),
  })
  return (
    <section className="document-screen" data-zen={screen.zen?.isZenMode || undefined}>
      <div className="flex min-w-0 flex-1 flex-col">
        <DocumentScreenBar
          screen={screen}
          breadcrumb={<SegmentBreadcrumb segment={segment} />}
          settings={
            <DocumentSettingsMenu
              screen={screen}
              onUpdate={change => update({ id, ...change })}
              onToggleReadOnly={() => toggleReadOnly(segment)}
            />
          }
        />
        <DocumentEditorRegion screen={screen} onSplitSegment={split.requestSplit} />
        {split.isOpen && (
          <SplitSegmentBranchesDialog onConfirm={split.confirmSplit} onClose={split.close} />
        )}
      </div>
    </section>
  )
}
