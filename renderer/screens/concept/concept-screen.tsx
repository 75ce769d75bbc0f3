/*
 * Joins the parts of a concept's page: loader, bar, editor, side panel and split dialog. The
 * loader hands over the record and its opened document, from which useDocumentScreen builds the
 * screen object that the bar, the editor and the split request share. Text and descriptive fields
 * are saved by separate routes: text through the screen's store, fields through change. Creating a
 * segment from a selection also starts from that screen, so it has to exist before the panel and
 * the split hooks run.
 */
import {
  type ConceptFields,
  useSaveConceptText,
  useToggleConceptReadonly,
  useUpdateConcept,
} from '@pages/features/concepts/use-update-concept'
import { DeletedNotice } from '@pages/features/documents/deleted-notice'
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
import {
  type ConceptRecord,
  conceptQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { ConceptBanner, HeaderImageMenu } from './concept-banner'
import { ConceptBreadcrumb } from './concept-breadcrumb'
import { ConceptSidebar } from './panel/concept-sidebar'
import { useCreateSegmentFromSelection } from './use-create-segment-from-selection'

/** The page on which one concept is written and described. */
export const ConceptScreen = ({ conceptId }: { readonly conceptId: number }) => (
  <DocumentLoader
    type="concept"
    id={conceptId}
    queryOptionsFor={conceptQueryOptions}
    screen={OpenConcept}
  />
)

/**
 * Rendered by the loader with a loaded record, so nothing here handles a missing concept. The
 * banner and the trash notice sit in the editor's header and scroll or stay with it, while the
 * menu for choosing a picture appears only when the screen is not read-only.
 */
function OpenConcept({ record: concept, opened }: LoadedDocument<ConceptRecord>) {
  const { id } = concept
  // The trash notice and the split request get the same key, so both refer to the saves of this
  // one document.
  const { saveKey } = opened
  const isDeleted = concept.deleted_at !== null
  const saveText = useSaveConceptText()
  const { mutateAsync: update } = useUpdateConcept()
  const { mutate: toggleReadOnly, isPending: isLocking } = useToggleConceptReadonly()
  // Adds the id, so that the banner, its menu and the settings menu pass only the fields they
  // change. It returns the promise, which lets callers wait for it and report failures; the
  // read-only toggle is not awaited and therefore takes an onError instead.
  const change = (fields: ConceptFields) => update({ id, ...fields })
  const screen = useDocumentScreen({
    type: 'concept',
    record: concept,
    opened,
    isLocking,
    queryOptionsFor: conceptQueryOptions,
    store: text => saveText(id, text),
  })
  const panel = useDocumentPanel(screen.owner)
  // Splitting is off for a read-only screen, a preview and a branch other than the primary one.
  // That is a flag and not a condition around the call, because hooks have to run on each render.
  // The editor calls requestSplit; when isOpen is set, the dialog about branches comes up and ends
  // in confirmSplit or close.
  const split = useSplitRequest({
    handle: screen.handle,
    owner: screen.owner,
    saveKey,
    enabled: !screen.isReadOnly && !opened.isPreview && opened.nonPrimaryBranchId === null,
    onSplit: useCreateSegmentFromSelection(screen),
  })
  return (
    <section className="document-screen" data-tutorial="concept">
      <div className="flex min-w-0 flex-1 flex-col">
        <DocumentScreenBar
          screen={screen}
          breadcrumb={<ConceptBreadcrumb concept={concept} />}
          settings={
            <DocumentSettingsMenu
              screen={screen}
              onUpdate={change}
              onToggleReadOnly={() => toggleReadOnly(concept, { onError: reportFailure })}
            />
          }
          actions={
            <InspectorToggle kind="concept" isOpen={panel.isOpen} onOpenChange={panel.setOpen} />
          }
        />
        <DocumentEditorRegion
          screen={screen}
          header={
            <>
              <ConceptBanner concept={concept} onChange={change} />
              {isDeleted && (
                <DeletedNotice
                  type="concept"
                  id={id}
                  saveKey={saveKey}
                  className="document-notice"
                />
              )}
            </>
          }
          titleAction={
            !screen.isReadOnly && <HeaderImageMenu concept={concept} onChange={change} />
          }
          onSplitSegment={split.requestSplit}
          onOpenNoteInSidebar={panel.showNote}
        />
        {split.isOpen && (
          <SplitSegmentBranchesDialog onConfirm={split.confirmSplit} onClose={split.close} />
        )}
      </div>
      <DocumentPanel panel={panel}>
        <ConceptSidebar concept={concept} panel={panel} />
      </DocumentPanel>
    </section>
  )
}
