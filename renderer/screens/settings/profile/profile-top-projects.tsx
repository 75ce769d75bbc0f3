/*
 * Lists the given projects in the order in which they come, each with its name, its word total and
 * a mark if it is archived; it neither sorts nor shortens the list.
 */
import Archive02Icon from '@hugeicons/core-free-icons/Archive02Icon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import type { WorkspaceProfileStats } from '@pages/foundation/data/workspace/workspace-profile'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * `archived` is compared with 1 because it is a number: a bare `project.archived &&` would render
 * a 0 as text in the row.
 */
export function ProfileTopProjects({
  projects,
}: {
  projects: WorkspaceProfileStats['topProjects']
}) {
  const { t } = useTranslation()
  // The profile page passes an empty array while it has no statistics, so this branch covers that
  // case as well as a list that is really empty.
  if (projects.length === 0) return <p className="empty-state">{t('profile.projects.empty')}</p>
  return (
    <ul aria-label={t('profile.projects.title')} className="divide-y divide-border">
      {projects.map(project => (
        <li key={project.id} className="flex h-9 items-center gap-2 text-muted-foreground">
          <LineIcon icon={Book02Icon} className="flex-none" />
          <span className="truncate font-serif text-foreground">{project.name}</span>
          {project.archived === 1 && (
            <span role="img" aria-label={t('profile.projects.archived')}>
              <LineIcon icon={Archive02Icon} size={14} />
            </span>
          )}
          <span className="ms-auto flex-none tabular-nums">
            {t('common.count.words', { count: project.totalWords })}
          </span>
        </li>
      ))}
    </ul>
  )
}
