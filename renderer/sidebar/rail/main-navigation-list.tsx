import { DndContext } from '@dnd-kit/core'
import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable'
import {
  useMainNavigationPreferences,
  useUpsertMainNavigationPreferences,
} from '@pages/foundation/data/preferences/main-navigation-preferences'
import { useProjects } from '@pages/foundation/data/projects/projects'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/context-menu'
import { useSortableList } from '@pages/foundation/kit/use-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo, useOpenTab } from '@pages/workspace/navigation'
import { projectNavigationItems } from '@pages/workspace/pages/rail-pages'
import {
  defaultMainNavigationPreferences,
  type MainNavigationItem as Preference,
} from '@shared/preferences/main-navigation-preferences'
import { useLocation } from '@tanstack/react-router'
import { MainNavigationItem } from './main-navigation-item'

type MainNavigationListProps = {
  readonly projectId: number
  readonly sidebarPreviewOpen: boolean
}

/** The pages of the open project, in the writer's order and without those that the writer removed. */
export function MainNavigationList({ projectId, sidebarPreviewOpen }: MainNavigationListProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const openTab = useOpenTab()
  const { entries, hidden, change, reorder } = useNavigationEntries(projectId)
  const activeId = useLocation({
    select: ({ pathname }) => entries.find(({ item }) => item.url === pathname)?.item.id,
  })
  const list = useSortableList(
    entries.map(({ item }) => item.id),
    reorder,
  )
  const hiddenEntries = hidden.map(({ item }) => (
    <ContextMenuItem key={item.id} onClick={() => change(item.id, { hidden: false })}>
      {t('sidebar.visibility.unhideSection', { section: item.title })}
    </ContextMenuItem>
  ))
  return (
    <>
      <DndContext {...list.dndContextProps}>
        <SortableContext
          items={entries.map(({ item }) => item.id)}
          strategy={verticalListSortingStrategy}
        >
          {entries.map(({ item, preference }, index) => (
            <MainNavigationItem
              key={item.id}
              item={item}
              preference={preference}
              active={item.id === activeId}
              sidebarPreviewOpen={sidebarPreviewOpen}
              isDragActive={list.isDragActive}
              dropIndicatorBefore={!list.isMovingDown && list.dropIndicatorIndex === index}
              dropIndicatorAfter={list.isMovingDown && list.dropIndicatorIndex === index + 1}
              onOpen={isNewTab => void (isNewTab ? openTab(item.url) : goTo(item.url))}
              onHide={() => change(item.id, { hidden: true })}
              onIconChange={iconName => change(item.id, { iconName })}
            >
              {hiddenEntries}
            </MainNavigationItem>
          ))}
        </SortableContext>
      </DndContext>
      <ContextMenu disabled={hidden.length === 0}>
        <ContextMenuTrigger className="w-full flex-1" />
        <ContextMenuContent>{hiddenEntries}</ContextMenuContent>
      </ContextMenu>
    </>
  )
}

function useNavigationEntries(projectId: number) {
  const { t } = useTranslation()
  const flags = useProjects(projectId).data?.projects.feature_flags
  const { items } =
    useMainNavigationPreferences(projectId).data ?? defaultMainNavigationPreferences(projectId)
  const { mutate: store } = useUpsertMainNavigationPreferences()
  const pages = projectNavigationItems(flags, t)
  const all = items.flatMap(preference => {
    const item = pages.find(({ id }) => id === preference.id)
    return item ? [{ item, preference }] : []
  })
  return {
    entries: all.filter(({ preference }) => !preference.hidden),
    hidden: all.filter(({ preference }) => preference.hidden),
    change: (id: string, changes: Partial<Pick<Preference, 'hidden' | 'iconName'>>) =>
      store({
        projectId,
        items: items.map(item => (item.id === id ? { ...item, ...changes } : item)),
      }),
    /** What is not in the rail just now keeps its place in the list. */
    reorder: (ids: readonly string[]) => {
      const moved = ids.flatMap(id => items.find(item => item.id === id) ?? [])
      store({
        projectId,
        items: items.map(item => (ids.includes(item.id) ? moved.shift()! : item)),
      })
    },
  }
}
