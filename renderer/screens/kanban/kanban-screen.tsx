import { useKanbanBoard } from '@pages/foundation/data/kanban/kanban'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { KanbanBoardView } from './kanban-board-view'
import { KanbanViewSettings } from './kanban-view-settings'
import './kanban.css'

/** The project's kanban tags as columns, and what carries them as cards. */
export function KanbanScreen() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  if (projectId === null) return <p className="page-message">{t('kanban.noProject')}</p>
  return (
    <section className="flex size-full flex-col overflow-hidden bg-background">
      <PageTopBar
        heading
        items={[{ title: t(pages.kanban.title), icon: <LineIcon icon={pages.kanban.icon} /> }]}
        actions={<KanbanViewSettings />}
      />
      <Board key={projectId} projectId={projectId} />
    </section>
  )
}

function Board({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const { data: board, error, refetch } = useKanbanBoard(projectId)
  if (board) return <KanbanBoardView projectId={projectId} columns={board.columns} />
  if (error) return <LoadFailure error={error} text={t('kanban.error')} onRetry={refetch} />
  return <RouteSkeleton layout="board" showTopBar={false} />
}
