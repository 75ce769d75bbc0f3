/*
 * Draws the bar above a segment in one of two forms, chosen by zen mode. The full bar has the
 * history, save status, word count, breadcrumb and versions; the zen bar joins the names into one
 * text and keeps only search and settings as actions. The parent supplies the versions and
 * settings as ready nodes, and the bar only places them. The breadcrumb looks up the project's
 * folders itself, so the parent needs to pass no path.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import FullScreenIcon from '@hugeicons/core-free-icons/FullScreenIcon'
import Search01Icon from '@hugeicons/core-free-icons/Search01Icon'
import { DocumentTopBar } from '@pages/features/documents/top-bar/document-top-bar'
import { HistoryButtons } from '@pages/features/documents/top-bar/history-buttons'
import { IconAction } from '@pages/features/documents/top-bar/icon-action'
import { EditorSaveStatus } from '@pages/features/documents/top-bar/save-status'
import type { EditorHistory } from '@pages/features/documents/top-bar/use-editor-undo-redo'
import type { useZenMode } from '@pages/features/documents/top-bar/use-zen-mode'
import { ZenTopBar } from '@pages/features/documents/top-bar/zen-top-bar'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbSeparator,
  NavigationBreadcrumb,
} from '@pages/foundation/kit/breadcrumb'
import { WordCountButton } from '@pages/foundation/kit/sections/word-count-button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { entityPath } from '@shared/content/entity-path'
import { Fragment, memo, type ReactNode } from 'react'
import { folderPath } from './folder-path'

/** A narrow bar keeps its room for the segment's own name. */
const ONLY_WITH_ROOM = '@max-2xl/topbar:hidden'

type SegmentTopBarProps = {
  readonly segment: SegmentRecord
  /** The open branch, unless it is the primary one. */
  readonly branchName?: string
  /**
   * Leads the save status in either bar to the saves of the open text, so it must be the key under
   * which the editor saves.
   */
  readonly saveKey: string
  readonly history: EditorHistory
  readonly zen: ReturnType<typeof useZenMode>
  /**
   * Without this the search button is left out of both bars.
   */
  readonly onSearch?: () => void
  /**
   * Shown in the full bar only.
   */
  readonly versions: ReactNode
  readonly settings: ReactNode
}

export function SegmentTopBar({
  segment,
  branchName,
  saveKey,
  history,
  zen,
  onSearch,
  versions,
  settings,
}: SegmentTopBarProps) {
  // Built once and placed in whichever bar is drawn. If onSearch is undefined, so is this, and
  // React draws nothing for it.
  const search = onSearch && <SearchAction onClick={onSearch} />
  // Leaving here is safe for the order of hooks, as this component calls none itself.
  if (zen.isZenMode) {
    // Empty parts are dropped before joining, so no dot is left hanging: "Arrival" with branch
    // "Draft" gives "Arrival · Draft", and without a branch just "Arrival". A word count of null
    // is shown as 0.
    return (
      <ZenTopBar
        name={[segment.name, branchName].filter(Boolean).join(' · ')}
        wordCount={segment.word_count ?? 0}
        saveKey={saveKey}
        updatedAt={segment.updated_at}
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
  // A locked segment keeps its history buttons in view but disabled, so the bar doesn't shift when
  // the lock changes.
  return (
    <DocumentTopBar
      leading={
        <>
          <HistoryButtons history={history} disabled={segment.readonly === 1} />
          <EditorSaveStatus saveKey={saveKey} updatedAt={segment.updated_at} />
          <WordCountButton content={segment.description} wordCount={segment.word_count ?? 0} />
        </>
      }
      breadcrumb={<SegmentBreadcrumb segment={segment} />}
      actions={
        <>
          {search}
          {versions}
          {settings}
          <ZenAction onClick={zen.enterZenMode} />
        </>
      }
    />
  )
}

/**
 * The memo on both buttons compares onClick by identity. Pass a function that stays the same
 * between renders; an arrow written in place would have the button drawn again each time.
 */
type ActionProps = { readonly onClick: () => void }

// The bar is drawn again with each save and each chapter, and a button with its tooltip is not cheap.
const SearchAction = memo(function SearchAction({ onClick }: ActionProps) {
  const { t } = useTranslation()
  return (
    <IconAction
      icon={Search01Icon}
      aria-label={t('common.search')}
      tooltip={<ShortcutTip text={t('common.search')} shortcut="editor.search" />}
      onClick={onClick}
    />
  )
})

/**
 * Unlike the search button it passes no tooltip of its own, so the translated name goes in as the
 * label alone.
 */
const ZenAction = memo(function ZenAction({ onClick }: ActionProps) {
  const { t } = useTranslation()
  const name = t('topbarSettings.tooltips.enterZenMode')
  return <IconAction icon={FullScreenIcon} aria-label={name} onClick={onClick} />
})

function SegmentBreadcrumb({ segment }: { readonly segment: SegmentRecord }) {
  const { t } = useTranslation()
  // Until the files have loaded, the list of folders is empty and the breadcrumb shows only the
  // segment's name.
  const { data: files } = useProjectFiles(segment.project_id)
  // The path stays on one line. Folders have a shrink factor of 20, so they give way long before
  // the segment's name does, but not below their minimum width. In a narrow bar they are hidden
  // altogether, and each separator carries the same class as its folder, or it would be left
  // standing alone. A folder without a name gets no title, and an empty name in its label.
  return (
    <NavigationBreadcrumb className="min-w-0">
      <BreadcrumbList className="flex-nowrap">
        {folderPath(files?.folders ?? [], segment.folder_id).map(({ id, name }) => (
          <Fragment key={id}>
            <BreadcrumbItem className={`min-w-8 shrink-20 ${ONLY_WITH_ROOM}`}>
              <BreadcrumbLink
                className="crumb"
                aria-label={t('navigation.goToFolder', { name: name ?? '' })}
                render={<PageLink to={entityPath('folder', id)} />}
              >
                <LineIcon icon={Folder01Icon} size={14} className="flex-none" />
                <span title={name ?? undefined}>{name}</span>
              </BreadcrumbLink>
            </BreadcrumbItem>
            <BreadcrumbSeparator className={ONLY_WITH_ROOM} />
          </Fragment>
        ))}
        <BreadcrumbItem className="min-w-0">
          <span aria-current="page" className="crumb max-w-80">
            <LineIcon icon={File02Icon} size={14} className="flex-none" />
            <span title={segment.name}>{segment.name}</span>
          </span>
        </BreadcrumbItem>
      </BreadcrumbList>
    </NavigationBreadcrumb>
  )
}
