import FullScreenIcon from '@hugeicons/core-free-icons/FullScreenIcon'
import Search01Icon from '@hugeicons/core-free-icons/Search01Icon'
import { handleUndoKey } from '@pages/editor/host/undo-key'
import { useDocumentBranches } from '@pages/foundation/data/documents/document-branches'
import { WordCountButton } from '@pages/foundation/kit/sections/word-count-button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { memo, type ReactNode } from 'react'
import { DocumentTopBar } from '../top-bar/document-top-bar'
import { HistoryButtons } from '../top-bar/history-buttons'
import { IconAction } from '../top-bar/icon-action'
import { EditorSaveStatus } from '../top-bar/save-status'
import { ZenTopBar } from '../top-bar/zen-top-bar'
import { DocumentHistoryControls } from './document-history-controls'
import type { DocumentScreen } from './use-document-screen'

type Props = {
  readonly screen: DocumentScreen
  readonly breadcrumb: ReactNode
  /** The menu of settings; also shown in zen mode. */
  readonly settings: ReactNode
  /** More buttons at the end of the bar. */
  readonly actions?: ReactNode
}

/** The bar above a segment or concept. */
export function DocumentScreenBar({ screen, breadcrumb, settings, actions }: Props) {
  const { owner, record, opened, zen, isReadOnly } = screen
  const { saveKey, isPreview, nonPrimaryBranchId } = opened
  const { data: branches } = useDocumentBranches(nonPrimaryBranchId === null ? null : owner)
  const wordCount = record.word_count ?? 0
  const search = !isPreview && <SearchAction onClick={screen.openSearch} />
  if (zen?.isZenMode) {
    const branchName = branches?.find(({ id }) => id === nonPrimaryBranchId)?.name
    return (
      <ZenTopBar
        name={[record.name, branchName].filter(Boolean).join(' · ')}
        wordCount={wordCount}
        saveKey={saveKey}
        updatedAt={record.updated_at}
        actions={
          <>
            {search}
            {settings}
          </>
        }
        onExit={zen.exitZenMode}
      />
    )
  }
  return (
    <DocumentTopBar
      onKeyDown={event => isReadOnly || handleUndoKey(event, screen.undoRedo)}
      leading={
        <>
          <HistoryButtons history={screen.undoRedo} disabled={isReadOnly} />
          <EditorSaveStatus saveKey={saveKey} updatedAt={record.updated_at} />
          <WordCountButton content={record.description} wordCount={wordCount} />
        </>
      }
      breadcrumb={breadcrumb}
      actions={
        <>
          {search}
          <DocumentHistoryControls screen={screen} />
          {settings}
          {zen && <ZenAction onClick={zen.enterZenMode} />}
          {actions}
        </>
      }
    />
  )
}

type ActionProps = { readonly onClick: () => void }

// Memoized: the bar rerenders with each save, and a button with a tooltip is slow to render.
const SearchAction = memo(function SearchAction({ onClick }: ActionProps) {
  const { t } = useTranslation()
  return (
    <IconAction
      icon={Search01Icon}
      className="only-with-room"
      aria-label={t('editor.search.open')}
      tooltip={<ShortcutTip text={t('common.search')} shortcut="editor.search" />}
      onClick={onClick}
    />
  )
})

const ZenAction = memo(function ZenAction({ onClick }: ActionProps) {
  const { t } = useTranslation()
  const name = t('topbarSettings.tooltips.enterZenMode')
  return (
    <IconAction
      icon={FullScreenIcon}
      className="only-with-room"
      aria-label={name}
      onClick={onClick}
    />
  )
})
