import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageName } from '@pages/workspace/pages/page-name'
import type { AppShortcutId } from '@pages/workspace/shortcuts/app-shortcuts'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { splitOf } from '@pages/workspace/tabs/normalize-tabs'
import type { PaneRef, PaneSide, WorkspaceTab } from '@pages/workspace/tabs/workspace-tab'
import { parseEntityPath } from '@shared/content/entity-path'
import { type DragEvent, type ReactNode, useEffect, useRef } from 'react'
import { RouteIcon } from './route-icon'
import { TabMenu } from './tab-menu'
import { usePageTitle } from './use-page-title'
import { useClickToWriting } from './use-resume-writing'
import type { TabActions } from './use-tab-actions'

type DragStart = (event: DragEvent, page: PaneRef) => void

type TabItemProps = {
  readonly tab: WorkspaceTab
  readonly index: number
  readonly actions: TabActions
  readonly dropMark?: 'before' | 'after'
  readonly onDragStart: DragStart
  readonly onDragOver: (event: DragEvent) => void
  readonly onDrop: (event: DragEvent) => void
  readonly onDragEnd: () => void
}

/** One tab of the strip, with a header for each of its panes. */
export function TabItem({ tab, index, actions, dropMark, onDragStart, ...drag }: TabItemProps) {
  const { title, icon } = usePageTitle(tab.url, tab.name)
  const split = splitOf(tab)
  const element = useRef<HTMLElement>(null)
  useEffect(() => {
    if (!tab.active) return
    const own = element.current!
    // a second pane and the text size change the tab's width, the window that of the strip
    const sizes = new ResizeObserver(() =>
      own.scrollIntoView({ block: 'nearest', inline: 'nearest' }),
    )
    sizes.observe(own)
    sizes.observe(own.parentElement!)
    return () => sizes.disconnect()
  }, [tab.active])
  return (
    <section
      ref={element}
      className="tab"
      data-current={tab.active || undefined}
      data-split={split ? '' : undefined}
      data-drop={dropMark}
      aria-label={title}
      {...drag}
    >
      {split ? (
        (['left', 'right'] as const).map(side => (
          <PaneHeader key={side} {...{ side, tab, actions, onDragStart }} pane={split[side]} />
        ))
      ) : (
        <TabLabel
          {...{ tab, title, actions, onDragStart }}
          icon={
            parseEntityPath(tab.url)?.type === 'folder' && icon ? <OwnIcon icon={icon} /> : null
          }
          url={tab.url}
          isCurrent={tab.active}
          index={index}
          onOpen={() => actions.activate(tab.id)}
          onClose={() => actions.close(tab.id)}
        />
      )}
    </section>
  )
}

const OwnIcon = ({ icon }: { readonly icon: string }) => (
  <IconDisplay icon={icon} type="folder" size={14} />
)

type HeaderProps = {
  readonly tab: WorkspaceTab
  readonly actions: TabActions
  readonly onDragStart: DragStart
}

type PaneHeaderProps = HeaderProps & { readonly side: PaneSide; readonly pane: PaneRef }

function PaneHeader({ side, pane, ...header }: PaneHeaderProps) {
  const { tab, actions } = header
  const { title } = usePageTitle(pane.url, pane.name)
  return (
    <TabLabel
      {...header}
      title={title}
      url={pane.url}
      isCurrent={tab.active && tab.workspaceLayout.focused === side}
      onOpen={() => actions.focusPane(tab.id, side)}
      onClose={() => actions.closePane(tab.id, side)}
    />
  )
}

type TabLabelProps = HeaderProps & {
  readonly title: string
  readonly url: string
  readonly icon?: ReactNode
  readonly isCurrent: boolean
  /** The place in the strip; a pane has none. */
  readonly index?: number
  readonly onOpen: () => void
  readonly onClose: () => void
}

const LAST_NUMBERED_TAB = 9

function TabLabel({ title, url, icon, isCurrent, index, ...props }: TabLabelProps) {
  const { tab, actions, onDragStart, onOpen, onClose } = props
  const { t } = useTranslation()
  const toWriting = useClickToWriting()
  const hasNumber = index !== undefined && index < LAST_NUMBERED_TAB
  const switchTab = hasNumber ? (`tab.switch.${index + 1}` as AppShortcutId) : undefined
  const closeTab = index !== undefined && isCurrent ? 'tab.close' : undefined
  const closeLabel = t('tabs.closeTab', { name: title })
  const page = { url, name: title }
  return (
    <TabMenu
      {...{ tab, page, actions }}
      render={
        // biome-ignore lint/a11y/noStaticElementInteractions: the menu does the same by keyboard
        <span className="tab-label" draggable onDragStart={event => onDragStart(event, page)} />
      }
    >
      <Tooltip>
        <TooltipTrigger
          render={<button type="button" />}
          className="tab-open"
          aria-pressed={isCurrent}
          aria-label={t('tabs.openTab', { name: title })}
          onClick={toWriting(onOpen)}
        >
          {icon ?? <RouteIcon url={url} />}
          <span dir="auto" className="tab-title">
            {title}
          </span>
        </TooltipTrigger>
        <TooltipContent side="bottom">
          <ShortcutTip text={<PageName name={title} url={url} />} shortcut={switchTab} />
        </TooltipContent>
      </Tooltip>
      <Tooltip>
        <TooltipTrigger
          render={<button type="button" />}
          className="tab-close"
          data-every-click
          aria-label={closeLabel}
          onClick={toWriting(onClose)}
        >
          <Glyph name="cross" size={12} />
        </TooltipTrigger>
        <TooltipContent side="bottom">
          <ShortcutTip text={closeLabel} shortcut={closeTab} />
        </TooltipContent>
      </Tooltip>
    </TabMenu>
  )
}
