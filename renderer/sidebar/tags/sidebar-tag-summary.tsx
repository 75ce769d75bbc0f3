import type { Tag } from '@pages/features/tags/tag'
import { TagBadge, TagDot, TagSquare } from '@pages/features/tags/tag-badge'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { DocumentKind } from '@shared/content/rich-content'
import { type CSSProperties, type ReactNode, type SyntheticEvent, useEffect, useState } from 'react'
import { RowTagSubmenu, type TaggedRow, useSidebarTags, visibleTags } from './sidebar-tags'
import { setSidebarTagHover } from './tag-hover'

const namesOf = (tags: readonly Tag[]) => tags.map(({ name }) => name).join(', ')

/**
 * The tags of a row: `summary` lies over the end of the row, `spacer` keeps the name clear of it, and `names`
 * tells them to screen readers with the row.
 */
export function useRowTags(type: DocumentKind, id: number, name: string, tags: readonly Tag[]) {
  const sidebar = useSidebarTags()
  const display = sidebar?.display[type]
  const shown = visibleTags(tags, display)
  const [first] = shown
  if (!sidebar || !first) return undefined
  const marks =
    display?.tagStyle === 'compact' ? (
      shown.map(tag => <TagSquare key={tag.id} name={tag.name} color={tag.color} />)
    ) : (
      <TagBadge name={first.name} color={first.color} additionalCount={shown.length - 1} />
    )
  const room = { '--letters': name.length } as CSSProperties
  return {
    names: namesOf(shown),
    spacer: (
      <span className="row-tags invisible" data-size="xs" style={room}>
        {marks}
      </span>
    ),
    summary: (
      <>
        {/* not drawn: parts the name from the tag in the text of the row */ ' '}
        <SidebarTagSummary
          projectId={sidebar.projectId}
          entityType={type}
          entityId={id}
          tags={shown}
          room={room}
        >
          {marks}
        </SidebarTagSummary>
      </>
    ),
  }
}

type SummaryProps = TaggedRow & { readonly projectId: number; readonly tags: readonly Tag[] }
type SummaryButtonProps = SummaryProps & {
  readonly room: CSSProperties
  readonly children: ReactNode
}

const keepFromRow = (event: SyntheticEvent) => event.stopPropagation()

/** A plain button until its first click: rendering menus while scrolling would be slow. */
function SidebarTagSummary({ room, children, ...props }: SummaryButtonProps) {
  const [hasMenu, setHasMenu] = useState(false)
  const button = {
    'aria-label': namesOf(props.tags),
    'data-size': 'xs',
    className: 'row-tags',
    style: room,
    tabIndex: -1,
    onPointerDown: keepFromRow,
    children,
  }
  if (!hasMenu) return <button type="button" {...button} onClick={() => setHasMenu(true)} />
  return (
    <DropdownMenu modal={false} defaultOpen>
      <DropdownMenuTrigger {...button} />
      <DropdownMenuContent align="end" className="w-52" onPointerDown={keepFromRow}>
        <SummaryItems {...props} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function SummaryItems({ projectId, tags, ...row }: SummaryProps) {
  const { t } = useTranslation()
  useEffect(() => () => setSidebarTagHover(projectId, null), [projectId])
  const hover = (id: number | null) => () => setSidebarTagHover(projectId, id)
  return (
    <>
      {tags.map(({ id, name, color }) => (
        <DropdownMenuItem
          key={id}
          closeOnClick={false}
          onPointerEnter={hover(id)}
          onFocus={hover(id)}
          onPointerLeave={hover(null)}
          onBlur={hover(null)}
        >
          <TagDot color={color} />
          <span className="truncate">{name}</span>
        </DropdownMenuItem>
      ))}
      <DropdownMenuSeparator />
      <RowTagSubmenu {...row} label={t('tags.addTag')} />
    </>
  )
}
