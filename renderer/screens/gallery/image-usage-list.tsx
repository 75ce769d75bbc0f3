import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import StickyNote02Icon from '@hugeicons/core-free-icons/StickyNote02Icon'
import UserSquareIcon from '@hugeicons/core-free-icons/UserSquareIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { NoteById } from '@pages/features/notes/note-by-id'
import { type ImageUsage, useImageUsage } from '@pages/foundation/data/images/project-images'
import { useWorkspaceProfile } from '@pages/foundation/data/workspace/workspace-profile'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popover'
import { Skeleton } from '@pages/foundation/kit/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/load-failure'
import { PageLink } from '@pages/workspace/navigation'
import { pages } from '@pages/workspace/pages/page-table'
import { entityPath } from '@shared/content/entity-path'

const SOURCE_ICONS = {
  project: BookOpen01Icon,
  concept: CubeIcon,
  segment: File02Icon,
  note: StickyNote02Icon,
}

const ROW = 'flex items-center gap-2 rounded-sm px-2 py-1 text-start'
const LINK_ROW = `${ROW} hover:bg-(--wash)`

type Props = { readonly projectId: number; readonly imageId: number }

export function ImageUsageList({ projectId, imageId }: Props) {
  const { t } = useTranslation()
  const { data: usages, error, refetch } = useImageUsage(projectId, imageId)
  const isAvatar = useWorkspaceProfile().data?.avatarImageId === imageId
  if (error) return <LoadFailure error={error} onRetry={refetch} />
  if (!usages) return <Skeleton className="h-4" />
  return (
    <section className="grid min-h-0 grid-rows-[auto_1fr] gap-1">
      <h3 className="font-semibold">
        {t('gallery.imageDialog.usedInWorkspace', { count: usages.length + Number(isAvatar) })}
      </h3>
      <div className="-mx-2 grid max-h-56 grid-cols-1 content-start overflow-y-auto">
        {isAvatar && (
          <div className={ROW}>
            <Source
              icon={UserSquareIcon}
              name={t('gallery.imageDialog.workspaceProfile')}
              detail={t('gallery.imageDialog.profileAvatar')}
            />
          </div>
        )}
        {usages.map(usage => (
          <UsageRow
            key={`${usage.sourceType} ${usage.sourceId} ${usage.usageType}`}
            usage={usage}
            projectId={projectId}
          />
        ))}
      </div>
    </section>
  )
}

function UsageRow({
  usage,
  projectId,
}: {
  readonly usage: ImageUsage
  readonly projectId: number
}) {
  const { t } = useTranslation()
  const { sourceType: type, sourceId: id, usageType } = usage
  const source = (
    <Source
      icon={SOURCE_ICONS[type]}
      name={usage.sourceName}
      detail={`${t(`gallery.usage.sources.${type}`)} · ${t(`gallery.usage.types.${usageType}`)}`}
    />
  )
  // A note has no page of its own.
  if (type === 'note') {
    return (
      <Popover>
        <PopoverTrigger className={LINK_ROW}>{source}</PopoverTrigger>
        <PopoverContent aria-label={usage.sourceName}>
          <NoteById id={id} projectId={projectId} />
        </PopoverContent>
      </Popover>
    )
  }
  const path = type === 'project' ? pages.dashboard.path : entityPath(type, id)
  return (
    <PageLink to={path} className={LINK_ROW}>
      {source}
    </PageLink>
  )
}

type SourceProps = { readonly icon: IconSvgElement; readonly name: string; readonly detail: string }

const Source = ({ icon, name, detail }: SourceProps) => (
  <>
    <LineIcon icon={icon} className="flex-none text-muted-foreground" />
    <span className="grid">
      <span className="truncate">{name}</span>
      <span className="text-xs text-muted-foreground">{detail}</span>
    </span>
  </>
)
