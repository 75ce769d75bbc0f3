/*
 * Loads one segment and lays out its screen: the bar, the editor, the dialogue and the side panel.
 * The loader hands the record and the opened branch to OpenSegment, which builds one screen object
 * that the bar, the editor region, the dialogue and the split all share. The live editor takes
 * another road: the region puts it into an atom when it is ready, and the dialogue and the sidebar
 * read it from there.
 */
import { DocumentPanel } from '@pages/features/documents/inspector/document-panel'
import { InspectorToggle } from '@pages/features/documents/inspector/inspector-toggle'
import { useDocumentPanel } from '@pages/features/documents/inspector/use-document-panel'
import { DocumentEditorRegion } from '@pages/features/documents/screen/document-editor-region'
import {
  DocumentLoader,
  type LoadedDocument,
} from '@pages/features/documents/screen/document-loader'
import { DocumentScreenBar } from '@pages/features/documents/screen/document-screen-bar'
import { DocumentSettingsMenu } from '@pages/features/documents/screen/document-settings-menu'
import { useDocumentScreen } from '@pages/features/documents/screen/use-document-screen'
import { SplitSegmentBranchesDialog } from '@pages/features/documents/split/split-segment-branches-dialog'
import { useSplitRequest } from '@pages/features/documents/split/use-split-request'
import { useSaveSegmentText } from '@pages/features/segments/use-save-segment-text'
import { useToggleSegmentReadonly } from '@pages/features/segments/use-toggle-segment-readonly'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import {
  type SegmentRecord,
  segmentQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import type { Editor } from '@tiptap/core'
import { type Atom, atom, useAtomValue, useSetAtom } from 'jotai'
import { type ReactNode, useState } from 'react'
import { SegmentDialogue } from './dialogue/segment-dialogue'
import { SegmentBreadcrumb } from './segment-breadcrumb'
import { useSplitSegment } from './use-split-segment'

/**
 * The import runs inside a function, so the sidebar's code isn't loaded together with this screen.
 */
const SegmentSidebar = onDemand(
  () => import('./panel/segment-sidebar'),
  module => module.SegmentSidebar,
)

/** The page on which one segment is written. */
export const SegmentScreen = ({ segmentId }: { readonly segmentId: number }) => (
  <DocumentLoader
    type="segment"
    id={segmentId}
    queryOptionsFor={segmentQueryOptions}
    screen={OpenSegment}
  />
)

/**
 * Some hooks are called inside arguments and props below, such as useSplitSegment(screen) and
 * useSetAtom(shownEditor). They must run on each render in the same order, so no early return or
 * condition may come before them.
 */
function OpenSegment({ record: segment, opened }: LoadedDocument<SegmentRecord>) {
  // The id is also the key of SegmentDialogue, so another segment gets a fresh dialogue instead of
  // the state of the last one.
  const { id } = segment
  const { saveKey } = opened
  const saveText = useSaveSegmentText()
  const { mutateAsync: update } = useUpdateSegment()
  const { mutate: toggleReadOnly, isPending: isLocking } = useToggleSegmentReadonly()
  const screen = useDocumentScreen({
    type: 'segment',
    record: segment,
    opened,
    isLocking,
    queryOptionsFor: segmentQueryOptions,
    // The screen passes on only the text, and the id of the segment is bound here.
    store: text => saveText(id, text),
  })
  const { owner, handle } = screen
  const panel = useDocumentPanel(owner)
  // The lazy initialiser makes one atom for each mounted screen. Made directly in the render, it
  // would be a new, empty atom each time and the editor would be lost. No setter is taken, as only
  // the atom's value changes.
  const [shownEditor] = useState(() => atom<Editor | null>(null))
  // Splitting is enabled only while the text can be written, is not a preview, and the primary
  // branch is open.
  const split = useSplitRequest({
    handle,
    owner,
    saveKey,
    enabled: !screen.isReadOnly && !opened.isPreview && opened.nonPrimaryBranchId === null,
    onSplit: useSplitSegment(screen),
  })
  // React leaves out an attribute that is undefined but writes a false data attribute as "false",
  // which a bare [data-zen] selector would still match. Hence the fallback to undefined.
  return (
    <section className="document-screen" data-zen={screen.zen?.isZenMode || undefined}>
      <div className="flex min-w-0 flex-1 flex-col">
        <DocumentScreenBar
          screen={screen}
          breadcrumb={
            <SegmentBreadcrumb
              projectId={segment.project_id}
              folderId={segment.folder_id}
              name={segment.name}
            />
          }
          settings={
            <DocumentSettingsMenu
              screen={screen}
              onUpdate={change => update({ id, ...change })}
              onToggleReadOnly={() => toggleReadOnly(segment)}
            />
          }
          actions={
            <InspectorToggle kind="segment" isOpen={panel.isOpen} onOpenChange={panel.setOpen} />
          }
        />
        <DocumentEditorRegion
          screen={screen}
          onEditorReady={useSetAtom(shownEditor)}
          onSplitSegment={split.requestSplit}
          onOpenNoteInSidebar={panel.showNote}
        />
        <WithEditor shown={shownEditor}>
          {editor => editor && <SegmentDialogue key={id} screen={screen} editor={editor} />}
        </WithEditor>
        {split.isOpen && (
          <SplitSegmentBranchesDialog onConfirm={split.confirmSplit} onClose={split.close} />
        )}
      </div>
      <DocumentPanel panel={panel} isZenMode={screen.zen?.isZenMode}>
        <WithEditor shown={shownEditor}>
          {editor => <SegmentSidebar segment={segment} panel={panel} editor={editor} />}
        </WithEditor>
      </DocumentPanel>
    </section>
  )
}

/**
 * The children are a function, as the editor may be null before it is ready. The dialogue waits
 * for an editor, while the sidebar is drawn with null as well.
 */
type WithEditorProps = {
  readonly shown: Atom<Editor | null>
  readonly children: (editor: Editor | null) => ReactNode
}

/** When the editor is replaced, only this rerenders, not the bars and menus of the whole screen. */
const WithEditor = ({ shown, children }: WithEditorProps) => children(useAtomValue(shown))
