import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { tabTitleForRoute } from '@pages/workspace/tabs/route-title'
import type { HistoryDirection } from '@pages/workspace/tabs/tab-changes'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import type { TabLocation } from '@pages/workspace/tabs/workspace-tab'
import { useAtomValue } from 'jotai'
import { memo } from 'react'
import { RouteIcon } from '../tabs/route-icon'
import { usePageTitle } from '../tabs/use-page-title'
import { useActionThenWrite, useClickToWriting } from '../tabs/use-resume-writing'
import { type TabActions, useTabActions } from '../tabs/use-tab-actions'

/** The way back and forward in the active tab; a secondary click lists where each leads. */
export function TabHistoryControls() {
  const { t } = useTranslation()
  const tab = useAtomValue(activeTabAtom)
  return (
    <>
      <HistoryButton
        direction="back"
        label={t('navigation.goBack')}
        history={tab?.historyBack ?? []}
      />
      <HistoryButton
        direction="forward"
        label={t('navigation.goForward')}
        history={tab?.historyForward ?? []}
      />
    </>
  )
}

type HistoryButtonProps = {
  readonly direction: HistoryDirection
  readonly label: string
  /** The nearest place is the last. */
  readonly history: readonly TabLocation[]
}

function HistoryButton({ direction, label, history }: HistoryButtonProps) {
  const { jump } = useTabActions()
  const toWriting = useActionThenWrite()
  const button = (
    <StepButton direction={direction} label={label} disabled={history.length === 0} jump={jump} />
  )
  if (history.length === 0) return button
  const nearestFirst = history.toReversed()
  return (
    <ContextMenu>
      <ContextMenuTrigger render={<span className="inline-flex" />}>{button}</ContextMenuTrigger>
      <ContextMenuContent>
        {nearestFirst.map((place, distance) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same page may stand here more than once
          <ContextMenuItem key={distance} onClick={toWriting(() => jump(direction, distance))}>
            <HistoryEntry url={place.url} />
          </ContextMenuItem>
        ))}
      </ContextMenuContent>
    </ContextMenu>
  )
}

type StepButtonProps = Pick<HistoryButtonProps, 'direction' | 'label'> &
  Pick<TabActions, 'jump'> & { readonly disabled: boolean }

/** Memoized: the places behind it change with each page, while the button stays the same. */
const StepButton = memo(function StepButton({ direction, label, disabled, jump }: StepButtonProps) {
  const toWriting = useClickToWriting()
  return (
    <Button
      variant="icon"
      aria-label={label}
      tooltip={<ShortcutTip text={label} shortcut={`tab.history.${direction}`} />}
      tooltipPosition="bottom"
      disabled={disabled}
      onClick={toWriting(() => jump(direction))}
    >
      <HugeiconsIcon
        icon={direction === 'back' ? ArrowLeft01Icon : ArrowRight01Icon}
        size={16}
        strokeWidth={1.5}
        aria-hidden="true"
      />
    </Button>
  )
})

function HistoryEntry({ url }: { readonly url: string }) {
  const { title } = usePageTitle(url, tabTitleForRoute(url))
  return (
    <>
      <RouteIcon url={url} />
      <span className="max-w-64 truncate">{title}</span>
    </>
  )
}
