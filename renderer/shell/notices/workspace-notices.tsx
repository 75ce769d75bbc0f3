/*
 * Shows the workspace notices behind a button that disappears when there are none. The component
 * takes the shared list, narrows it to errors where asked, and derives count, colour and icon from
 * what is left. Choosing an action closes the popover and then runs it, while dismissing leaves
 * the popover open for the remaining notices.
 */
import Alert02Icon from '@hugeicons/core-free-icons/Alert02Icon'
import Notification03Icon from '@hugeicons/core-free-icons/Notification03Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { CountBadge } from './count-badge'
import type { NoticeAction, WorkspaceNotice } from './notice'
import { useWorkspaceNotices } from './use-workspace-notices'

type WorkspaceNoticesProps = {
  /** A round button over a page, or a small one with its words in a bar. */
  readonly place: 'corner' | 'bar'
  /** Only shows errors, for places where the writer should not be disturbed. */
  readonly errorsOnly?: boolean
}

/** A button that is there only while something needs the writer, with the list behind it. */
export function WorkspaceNotices({ place, errorsOnly = false }: WorkspaceNoticesProps) {
  const { t } = useTranslation()
  const { notices: all, dismiss } = useWorkspaceNotices()
  const [isOpen, setIsOpen] = useState(false)
  // Filtering comes before counting, so the label and the badge never mention warnings that this
  // place leaves out.
  const notices = errorsOnly ? all.filter(({ tone }) => tone === 'error') : all
  const count = notices.length
  if (count === 0) {
    // Closes the popover while rendering, once its last notice has gone. If isOpen stayed true,
    // the next notice to arrive would open the list unasked. The condition keeps this from setting
    // state over and over.
    if (isOpen) setIsOpen(false)
    return null
  }
  // A single error among several warnings turns the whole button into an error.
  const tone = notices.some(notice => notice.tone === 'error') ? 'error' : 'warning'
  const label = t('notices.trigger', { count })
  const icon = (size: number) => (
    <HugeiconsIcon
      icon={tone === 'error' ? Alert02Icon : Notification03Icon}
      size={size}
      strokeWidth={1.5}
      aria-hidden="true"
    />
  )
  // The popover is asked to close before the action runs, since actions may open another page or
  // the settings.
  const runAction = (action: NoticeAction) => {
    setIsOpen(false)
    action.onSelect()
  }
  // A bar gets a small trigger with the label written out and a popover above it. A corner gets a
  // round icon button with a badge and a popover at its right, and there the label moves into the
  // tooltip.
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      {place === 'bar' ? (
        <PopoverTrigger data-tone={tone} className="notices-button status-button">
          {icon(14)}
          {label}
        </PopoverTrigger>
      ) : (
        <PopoverTrigger
          data-tone={tone}
          className="notices-button"
          render={<Button variant="ghost" size="iconLg" tooltip={label} tooltipPosition="right" />}
        >
          {icon(20)}
          <CountBadge count={count} tone={tone === 'error' ? 'destructive' : 'default'} />
        </PopoverTrigger>
      )}
      <PopoverContent
        side={place === 'bar' ? 'top' : 'right'}
        align={place === 'bar' ? 'start' : 'end'}
        aria-label={label}
        className="max-h-[min(24rem,var(--available-height))] w-80 gap-0 p-1"
      >
        <ul>
          {notices.map(notice => (
            <NoticeItem key={notice.id} notice={notice} onAction={runAction} onDismiss={dismiss} />
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  )
}

type NoticeItemProps = {
  readonly notice: WorkspaceNotice
  readonly onAction: (action: NoticeAction) => void
  readonly onDismiss: (id: string) => void
}

/**
 * Shows one notice with its actions. The row of buttons is left out when there is nothing to
 * press, as for a recovered note, which has no actions and cannot be dismissed.
 */
function NoticeItem({ notice, onAction, onDismiss }: NoticeItemProps) {
  const { t } = useTranslation()
  const { id, tone, title, description, actions, dismissible } = notice
  return (
    <li className="notice" data-tone={tone}>
      <p className="font-semibold">{title}</p>
      <p className="whitespace-pre-line text-muted-foreground">{description}</p>
      {(actions.length > 0 || dismissible) && (
        <div className="-ms-2 flex flex-wrap">
          {actions.map(action => (
            <Button key={action.label} variant="ghost" size="xs" onClick={() => onAction(action)}>
              {action.label}
            </Button>
          ))}
          {dismissible && (
            <Button variant="ghost" size="xs" onClick={() => onDismiss(id)}>
              {t('common.dismiss')}
            </Button>
          )}
        </div>
      )}
    </li>
  )
}
