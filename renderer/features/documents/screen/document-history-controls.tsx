import { VersionHistoryDialog } from '@pages/features/history/versions/version-history-dialog'
import { DocumentBranchMenu } from '../branches/document-branch-menu'
import type { DocumentScreen } from './use-document-screen'

/** The branch menu and the History button in the bar above a document. */
export function DocumentHistoryControls({ screen }: { readonly screen: DocumentScreen }) {
  const { owner, record, opened, isReadOnly, restoreContent } = screen
  const { saveKey, isPreview } = opened
  const appearance = screen.preferences[`${owner.type}Appearance`]
  const canRestore = !isPreview && !isReadOnly
  return (
    <>
      {!isPreview && (
        <DocumentBranchMenu
          owner={owner}
          saveKey={saveKey}
          currentBranchId={record.branchId}
          isReadOnly={isReadOnly}
          isDeleted={record.deleted_at !== null}
          setOpenBranchId={opened.setOpenBranchId}
          appearance={appearance}
          restoreContent={restoreContent}
        />
      )}
      <VersionHistoryDialog
        key={`${record.id}:${record.branchId}`}
        owner={owner}
        branchId={opened.nonPrimaryBranchId}
        saveKey={saveKey}
        title={record.name}
        appearance={appearance}
        onRestore={
          canRestore ? content => restoreContent(content, { origin: 'restore' }) : undefined
        }
      />
    </>
  )
}
