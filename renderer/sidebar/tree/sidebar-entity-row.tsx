import GitBranchIcon from '@hugeicons/core-free-icons/GitBranchIcon'
import SquareLock01Icon from '@hugeicons/core-free-icons/SquareLock01Icon'
import type { Tag } from '@pages/features/tags/tag'
import { useReadAhead } from '@pages/foundation/data/documents/entity-records'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import type { SidebarTone } from '@pages/foundation/kit/sidebar/sidebar-tone'
import { useTranslation } from '@pages/foundation/texts/translate'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentKind } from '@shared/content/rich-content'
import { type PointerEvent, type ReactNode, useState } from 'react'
import { DocumentBranchList } from '../branches/document-branch-list'
import { SidebarExclusionMark } from '../menus/exclusions'
import type { MenuOpenState } from '../menus/menu-open-state'
import { useSidebarHoverPreview } from '../preview/sidebar-hover-preview'
import { useRowTags } from '../tags/sidebar-tag-summary'
import { TreeItem, type TreePlace } from './tree-item'

type SidebarEntityRowProps = TreePlace & {
  readonly type: DocumentKind
  readonly id: number
  readonly name: string
  /** Tells it from others of the same name. */
  readonly manuscriptName?: string
  readonly typeName: string
  readonly icon: ReactNode
  /** Readable on the row's surface. */
  readonly contentColor?: string
  readonly nameGradient?: string
  readonly tone?: SidebarTone
  readonly labels?: readonly { readonly label: Tag }[]
  readonly hasAlternateBranches?: boolean
  readonly readonly?: boolean
  readonly isExcludedFromWordCount?: boolean
  readonly isExcludedFromOutline?: boolean
  readonly isPreviewed?: boolean
  readonly renderActions: (menu: MenuOpenState, createBranch: () => void) => ReactNode
}

/** The row of a segment or concept. */
export function SidebarEntityRow({
  contentColor,
  labels = [],
  hasAlternateBranches = false,
  readonly: isReadonly = false,
  isExcludedFromWordCount = false,
  isExcludedFromOutline = false,
  isPreviewed = true,
  manuscriptName,
  renderActions,
  ...item
}: SidebarEntityRowProps) {
  const { t } = useTranslation()
  // state of the row, since its menu unmounts when the dialog takes the focus
  const [isCreatingBranch, setIsCreatingBranch] = useState(false)
  const { type, id, name } = item
  const tags = labels.map(({ label }) => label)
  const rowTags = useRowTags(type, id, name, tags)
  const preview = useSidebarHoverPreview()
  const readAhead = useReadAhead({ type, id })
  const marks = [
    (isExcludedFromWordCount || isExcludedFromOutline) && (
      <SidebarExclusionMark
        key="exclusion"
        excludedFromWordCount={isExcludedFromWordCount}
        excludedFromOutline={isExcludedFromOutline}
      />
    ),
    hasAlternateBranches && (
      <RowMark key="branches" icon={GitBranchIcon} name={t('documentBranches.list')} />
    ),
    isReadonly && (
      <RowMark key="lock" icon={SquareLock01Icon} name={t('topbarSettings.readOnly')} />
    ),
  ].filter(Boolean)
  const path = entityPath(type, id)
  return (
    <>
      <TreeItem
        {...item}
        to={path}
        color={contentColor}
        marks={marks}
        afterName={
          <>
            {manuscriptName && (
              <span className="min-w-0 flex-1 truncate opacity-60" title={manuscriptName}>
                {manuscriptName}
              </span>
            )}
            {rowTags?.spacer}
          </>
        }
        renderActions={menu => renderActions(menu, () => setIsCreatingBranch(true))}
        rowProps={{
          'aria-label': [name, manuscriptName, rowTags?.names].filter(Boolean).join(', '),
          'data-sidebar-tag-row': '',
          'data-sidebar-tag-ids': tags.map(tag => tag.id).join(' '),
        }}
        linkProps={{
          // the text is there when the button comes up, and shows at once
          onPointerDown: readAhead,
          onPointerEnter: (event: PointerEvent<HTMLElement>) => {
            if (!isPreviewed || event.pointerType !== 'mouse') return
            const anchor = event.currentTarget.getBoundingClientRect()
            preview?.showPreview({ entityType: type, id, name }, anchor)
          },
          onPointerLeave: () => preview?.scheduleHidePreview(),
        }}
      >
        {rowTags?.summary}
      </TreeItem>
      {(isCreatingBranch || (item.isOpenPage && hasAlternateBranches)) && (
        <DocumentBranchList
          owner={{ type, id }}
          path={path}
          level={item.row.level}
          tone={item.tone}
          isActive={item.isOpenPage}
          hasAlternateBranches={hasAlternateBranches}
          isReadonly={isReadonly}
          isCreating={isCreatingBranch}
          onCreateClose={() => setIsCreatingBranch(false)}
        />
      )}
    </>
  )
}

type RowMarkProps = { readonly icon: typeof GitBranchIcon; readonly name: string }

const RowMark = ({ icon, name }: RowMarkProps) => (
  <span role="img" aria-label={name} title={name}>
    <LineIcon icon={icon} size={12} />
  </span>
)
