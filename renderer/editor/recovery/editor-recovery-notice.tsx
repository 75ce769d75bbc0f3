import { useDocumentBranches } from '@pages/foundation/data/documents/document-branches'
import {
  type RecoveredEntityType,
  useDiscardEditorRecovery,
  useEntityEditorRecoveries,
} from '@pages/foundation/data/documents/recovery-copies'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { toExcerpt } from '@pages/foundation/documents/excerpt'
import { formatRelativeTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { getEditorSaveRevision } from '@pages/foundation/saves/save-registry'
import { useEditorSaveStatus } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { countWordsInContent, richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { useMemo, useState } from 'react'
import { type EditorRecovery, lacksWords, offeredRecovery, unsavedWords } from './offered-recovery'
import './recovery.css'

const EXCERPT_LENGTH = 160

type Props = {
  readonly entityType: RecoveredEntityType
  readonly entityId: number
  readonly saveKey: string
  readonly storedContent: unknown
  /** The branch that the screen shows; none for the primary one. */
  readonly openBranchId?: number | null
  /** Stores what is pending, then shows the branch; none stands for the primary one. */
  readonly onOpenBranch?: (branchId: number | null) => void
  /** Resolves to true once the text is in the editor. */
  readonly onRestore: (document: RichContentNode) => Promise<boolean>
  /** Called after the decision, when the button that had the focus is removed. */
  readonly onSettled?: () => void
  readonly className?: string
}

/** Offers text that the program kept because it could not be saved. */
export function EditorRecoveryNotice({
  entityType,
  entityId,
  saveKey,
  openBranchId = null,
  onOpenBranch,
  ...props
}: Props) {
  const { t } = useTranslation()
  useEditorSaveStatus(saveKey)
  const isNote = entityType === 'note'
  const { data: copies = [] } = useEntityEditorRecoveries(entityType, entityId)
  const { data: branches } = useDocumentBranches(isNote ? null : { type: entityType, id: entityId })
  if (copies.length === 0 || (!isNote && !branches)) return null

  const isEditedHere = getEditorSaveRevision(saveKey) > 0
  const offered = offeredRecovery({
    copies,
    branches: branches ?? null,
    openBranchId,
    isEditedHere,
  })
  if (offered?.kind === 'here') {
    const { copy } = offered
    return <KeptText key={copy.id} copy={copy} {...props} />
  }
  if (!offered || !onOpenBranch) return null
  const { id, name, isPrimary } = offered.branch
  return (
    <div role="status" className={mergeClassNames('recovery-notice', props.className)}>
      <p className="grow basis-64">{t('editor.recovery.otherBranch', { name })}</p>
      <Button variant="secondary" size="sm" onClick={() => onOpenBranch(isPrimary ? null : id)}>
        {t('editor.recovery.openBranch')}
      </Button>
    </div>
  )
}

type KeptTextProps = Pick<Props, 'storedContent' | 'onRestore' | 'onSettled' | 'className'> & {
  readonly copy: EditorRecovery
}

function KeptText({ copy, storedContent, onRestore, onSettled, className }: KeptTextProps) {
  const { t } = useTranslation()
  const discard = useDiscardEditorRecovery()
  const [isRestoring, setRestoring] = useState(false)
  const [isAsking, setAsking] = useState(false)
  const names = useMentionNames(useOpenProjectId())
  // not at each change of the save status, which comes with the first key after a pause
  const { excerpt, isLossy } = useMemo(() => {
    const wordsOf = (content: unknown) =>
      richContentToPlainText(content, names, { blockSeparator: ' ' })
    const [kept, stored] = [wordsOf(copy.content), wordsOf(storedContent)]
    return {
      excerpt: toExcerpt(unsavedWords(kept, stored), names, EXCERPT_LENGTH),
      // a note only gets what it lacks
      isLossy: copy.entityType !== 'note' && lacksWords(kept, stored),
    }
  }, [copy, storedContent, names])
  const isBusy = isRestoring || discard.isPending

  const restore = async () => {
    setRestoring(true)
    try {
      if (await onRestore(copy.content as RichContentNode)) await discard.mutateAsync(copy.id)
    } catch (error) {
      const description = error instanceof Error ? error.message : undefined
      toast.error(t('editor.recovery.failed'), { description })
    } finally {
      setRestoring(false)
      onSettled?.()
    }
  }
  const confirmDiscard = async () => {
    try {
      await discard.mutateAsync(copy.id)
      setAsking(false)
      onSettled?.()
    } catch {
      toast.error(t('editor.recovery.discardFailed'))
    }
  }

  return (
    <div role="status" className={mergeClassNames('recovery-notice', className)}>
      <div className="min-w-0 grow basis-64">
        <p>
          {t('editor.recovery.message', {
            count: copy.wordCount ?? countWordsInContent(copy.content),
            time: formatRelativeTime(copy.savedAt),
          })}
        </p>
        {excerpt && <p className="line-clamp-2 text-muted-foreground">{excerpt}</p>}
        {isLossy && <p>{t('editor.recovery.replacesWords')}</p>}
      </div>
      <div className="flex gap-2">
        <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setAsking(true)}>
          {t('editor.recovery.discard')}
        </Button>
        <Button variant="secondary" size="sm" disabled={isBusy} onClick={restore}>
          {t('common.restore')}
        </Button>
      </div>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        onConfirm={confirmDiscard}
        title={t('editor.recovery.discardTitle')}
        description={t('editor.recovery.discardDescription')}
        confirmText={t('editor.recovery.discard')}
        cancelText={t('common.cancel')}
        loading={discard.isPending}
        loadingText={t('editor.recovery.discarding')}
      />
    </div>
  )
}
