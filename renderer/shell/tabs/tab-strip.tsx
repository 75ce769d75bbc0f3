import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useHorizontalWheelScroll } from '@pages/foundation/kit/scrolling/use-horizontal-wheel-scroll'
import { useTranslation } from '@pages/foundation/texts/translate'
import { APP_SHORTCUTS } from '@pages/workspace/shortcuts/app-shortcuts'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { useAppShortcuts } from '@pages/workspace/shortcuts/use-app-shortcut'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import { useAtomValue, useSetAtom } from 'jotai'
import { memo, useState } from 'react'
import { draggedTabAtom, writeDraggedTab } from './dragged-tab'
import { dropOnTab } from './tab-drop'
import { TabItem } from './tab-item'
import { useActionThenWrite, useResumeWriting } from './use-resume-writing'
import { type TabActions, useTabActions } from './use-tab-actions'

/** The tabs of the open project, and their keys. */
export function TabStrip() {
  const tabs = useAtomValue(workspaceTabsAtom)
  const actions = useTabActions()
  const sorting = useTabSorting(actions)
  return (
    <>
      <TabShortcuts actions={actions} />
      <div ref={useHorizontalWheelScroll()} className="tab-strip" data-focus-in-place=".tab-label">
        {tabs.map((tab, index) => (
          <TabItem
            key={tab.id}
            tab={tab}
            index={index}
            actions={actions}
            {...sorting.propsOf(
              tab.id,
              tabs.map(({ id }) => id),
            )}
          />
        ))}
      </div>
      <NewTabButton onClick={actions.create} />
    </>
  )
}

// Memoized, as the shortcuts are: the strip renders at each step from page to page.
const NewTabButton = memo(function NewTabButton({ onClick }: { readonly onClick: () => void }) {
  const { t } = useTranslation()
  return (
    <Button
      variant="icon"
      className="self-center"
      aria-label={t('common.shared.newTab')}
      tooltip={<ShortcutTip text={t('common.shared.newTab')} shortcut="tab.new" />}
      tooltipPosition="bottom"
      onClick={onClick}
    >
      <Glyph name="plus" size={16} />
    </Button>
  )
})

const switchIds = APP_SHORTCUTS.map(({ id }) => id).filter(id => id.startsWith('tab.switch.'))

const TabShortcuts = memo(function TabShortcuts({ actions }: { readonly actions: TabActions }) {
  const toWriting = useActionThenWrite()
  const switching = [
    { id: 'tab.close', run: actions.closeActive },
    { id: 'tab.history.back', run: () => actions.jump('back') },
    { id: 'tab.history.forward', run: () => actions.jump('forward') },
    ...switchIds.map((id, index) => ({ id, run: () => actions.activateAt(index) })),
  ] as const
  useAppShortcuts([
    { id: 'tab.new', run: actions.create },
    ...switching.map(({ id, run }) => ({ id, run: toWriting(run) })),
  ])
  return null
})

/** Tabs are put into another order by dragging one onto another. */
function useTabSorting(actions: TabActions) {
  const setDraggedPage = useSetAtom(draggedTabAtom)
  const [draggedId, setDraggedId] = useState<number | null>(null)
  const [targetId, setTargetId] = useState<number | null>(null)
  const resumeWriting = useResumeWriting()

  const propsOf = (id: number, ids: readonly number[]) => {
    const isTarget = draggedId !== null && targetId === id && draggedId !== id
    const comesFromLeft = draggedId !== null && ids.indexOf(draggedId) < ids.indexOf(id)
    return {
      dropMark: isTarget ? (comesFromLeft ? ('after' as const) : ('before' as const)) : undefined,
      onDragStart: (event: React.DragEvent, page: Parameters<typeof writeDraggedTab>[1]) => {
        writeDraggedTab(event, page)
        setDraggedPage(page)
        setDraggedId(id)
      },
      onDragOver: (event: React.DragEvent) => {
        if (draggedId === null) return
        event.preventDefault()
        setTargetId(id)
      },
      onDrop: (event: React.DragEvent) => {
        event.preventDefault()
        if (draggedId !== null && draggedId !== id) actions.reorder(dropOnTab(ids, draggedId, id))
      },
      onDragEnd: () => {
        setDraggedPage(null)
        setDraggedId(null)
        setTargetId(null)
        // starting the drag has moved the focus to the tab
        resumeWriting()
      },
    }
  }
  return { propsOf }
}
