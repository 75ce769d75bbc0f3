import { DndContext } from '@dnd-kit/core'
import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { useSortableList } from '@pages/foundation/kit/drag/use-sortable-list'
import { Glyph } from '@pages/foundation/kit/glyph'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo, useOpenTab } from '@pages/workspace/navigation'
import { useLocation } from '@tanstack/react-router'
import { Suspense, useState } from 'react'
import { MainNavigationItem } from './main-navigation-item'
import { RailTooltip } from './rail-tooltip'
import { useRailEntries } from './use-rail-entries'

const PinDialog = onDemand(
  () => import('./pin-dialog'),
  module => module.PinDialog,
)

type MainNavigationListProps = {
  readonly projectId: number
  readonly sidebarPreviewOpen: boolean
}

/** The pages of the open project and what the writer has pinned beside them, in the writer's order. */
export function MainNavigationList({ projectId, sidebarPreviewOpen }: MainNavigationListProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const openTab = useOpenTab()
  const { items, entries, hidden, change, pin, remove, reorder } = useRailEntries(projectId)
  const [isPinning, setPinning] = useState(false)
  const activeId = useLocation({
    select: ({ pathname }) => entries.find(({ item }) => item.url === pathname)?.item.id,
  })
  const list = useSortableList(
    entries.map(({ item }) => item.id),
    reorder,
  )
  const additions = [
    ...hidden.map(({ item }) => ({
      id: item.id,
      text: t('sidebar.visibility.unhideSection', { section: item.title }),
      add: () => change(item.id, { hidden: false }),
    })),
    { id: 'pin', text: t('navigation.pin'), add: () => setPinning(true) },
  ]
  const menuItems = additions.map(({ id, text, add }) => (
    <ContextMenuItem key={id} onClick={add}>
      {text}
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
              onHide={() => remove(preference)}
              onIconChange={iconName => change(item.id, { iconName })}
            >
              {menuItems}
            </MainNavigationItem>
          ))}
        </SortableContext>
      </DndContext>
      <DropdownMenu>
        <RailTooltip text={t('navigation.addPage')} disabled={sidebarPreviewOpen}>
          <DropdownMenuTrigger
            className="rail-button rail-add"
            aria-label={t('navigation.addPage')}
          >
            <Glyph name="plus" size={16} />
          </DropdownMenuTrigger>
        </RailTooltip>
        <DropdownMenuContent side="right" align="start">
          {additions.map(({ id, text, add }) => (
            <DropdownMenuItem key={id} onClick={add}>
              {text}
            </DropdownMenuItem>
          ))}
        </DropdownMenuContent>
      </DropdownMenu>
      <ContextMenu>
        <ContextMenuTrigger className="w-full flex-1" />
        <ContextMenuContent>{menuItems}</ContextMenuContent>
      </ContextMenu>
      {isPinning && (
        <Suspense>
          <PinDialog
            projectId={projectId}
            pinnedIds={items.map(({ id }) => id)}
            onPin={({ id, kind, entityId }) =>
              pin({ id, kind, entityId, hidden: false, iconName: null })
            }
            onClose={() => setPinning(false)}
          />
        </Suspense>
      )}
    </>
  )
}
