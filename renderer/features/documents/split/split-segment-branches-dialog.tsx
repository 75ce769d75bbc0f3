import { useTranslation } from '@pages/foundation/texts/translate'
import { BranchConfirmDialog } from '../branches/document-branch-dialogs'

type Props = { readonly onConfirm: () => void; readonly onClose: () => void }

/** Says that a split leaves the other branches of a segment as they are. */
export function SplitSegmentBranchesDialog({ onConfirm, onClose }: Props) {
  const { t } = useTranslation()
  return (
    <BranchConfirmDialog
      title={t('documentBranches.splitTitle')}
      description={t('documentBranches.splitDescription')}
      confirmLabel={t('common.createSegment')}
      isPending={false}
      onConfirm={onConfirm}
      onClose={onClose}
    />
  )
}
