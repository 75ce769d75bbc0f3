import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import type { FolderPlanning } from '@pages/foundation/data/folders/planning-graphs'
import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'

type FolderNode = FolderPlanning['graphRoot']
type ChildNode = FolderNode['children'][number]

/** The folder at a glance: what lies in it, in the order of the book. */
export function FolderContents({ root }: { readonly root: FolderNode }) {
  if (root.children.length === 0) return <EmptyFolder folderId={root.id} />
  return (
    <ul className="folder-contents">
      {root.children.map(child => (
        <li key={`${child.type}-${child.id}`}>
          <ContentCard child={child} />
        </li>
      ))}
    </ul>
  )
}

function ContentCard({ child }: { readonly child: ChildNode }) {
  const { t } = useTranslation()
  const isFolder = child.type === 'folder'
  return (
    <PageLink to={entityPath(child.type, child.id)} className="content-card">
      <span className="flex items-center gap-2">
        {isFolder && child.icon ? (
          <IconDisplay icon={child.icon} className="flex-none text-muted-foreground" />
        ) : (
          <LineIcon
            icon={isFolder ? Folder01Icon : File02Icon}
            className="flex-none text-muted-foreground"
          />
        )}
        <span className="truncate font-serif text-lg font-medium" title={child.name}>
          {child.name}
        </span>
      </span>
      <span className="line-clamp-3 text-pretty text-muted-foreground">{child.excerpt}</span>
      <span className="mt-auto text-xs text-muted-foreground tabular-nums">
        {t('common.count.words', { count: child.word_count })}
      </span>
    </PageLink>
  )
}

function EmptyFolder({ folderId }: { readonly folderId: number }) {
  const { t } = useTranslation()
  const { mutate: create, isPending } = useCreateSegment(folderId)
  return (
    <div className="grid justify-items-center gap-4 pt-[20vh] text-center">
      <p className="text-base text-muted-foreground">{t('common.shared.noSegmentsYet')}</p>
      <Button variant="secondary" disabled={isPending} onClick={() => create()}>
        <Glyph name="plus" />
        {t('common.shared.newSegment')}
      </Button>
    </div>
  )
}
