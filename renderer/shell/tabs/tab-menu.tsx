import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { splitOf } from '@pages/workspace/tabs/normalize-tabs'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import type { PaneRef, WorkspaceTab } from '@pages/workspace/tabs/workspace-tab'
import { useAtomValue } from 'jotai'
import type { ReactElement, ReactNode } from 'react'
import { useActionThenWrite } from './use-resume-writing'
import type { TabActions } from './use-tab-actions'

type TabMenuProps = {
  readonly tab: WorkspaceTab
  /** What the pressed header stands for: a tab may show two pages. */
  readonly page: PaneRef
  readonly actions: TabActions
  /** The element that holds the header. */
  readonly render: ReactElement
  readonly children: ReactNode
}

/** The menu of a tab. It has everything that can be done by dragging, for use without a mouse. */
export function TabMenu({ tab, page, actions, render, children }: TabMenuProps) {
  const { t } = useTranslation()
  const toWriting = useActionThenWrite()
  const shown = useAtomValue(activeTabAtom)
  // a page can't stand beside itself
  const isShown = tab.active || (!splitOf(shown) && shown?.url === page.url)
  return (
    <ContextMenu>
      <ContextMenuTrigger render={render}>{children}</ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem
          disabled={isShown}
          onClick={toWriting(() => actions.splitWith('left', page))}
        >
          {t('workspace.split.tileToLeft')}
        </ContextMenuItem>
        <ContextMenuItem
          disabled={isShown}
          onClick={toWriting(() => actions.splitWith('right', page))}
        >
          {t('workspace.split.tileToRight')}
        </ContextMenuItem>
        <ContextMenuItem onClick={toWriting(() => actions.move(tab.id, -1))}>
          {t('tabs.moveLeft')}
        </ContextMenuItem>
        <ContextMenuItem onClick={toWriting(() => actions.move(tab.id, 1))}>
          {t('tabs.moveRight')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}
