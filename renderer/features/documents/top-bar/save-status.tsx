/*
 * Shows the save state of one text as an icon, with a visually hidden live region for screen
 * readers and an optional time. The state and the failure flag are both read by `saveKey`, and a
 * failure replaces the icon with a button that retries through the save registry. The live region
 * is filled only after a failure, or when a change seen by this component has been saved.
 */
import CircleSmallIcon from '@hugeicons/core-free-icons/CircleSmallIcon'
import Loading03Icon from '@hugeicons/core-free-icons/Loading03Icon'
import Refresh01Icon from '@hugeicons/core-free-icons/Refresh01Icon'
import Tick02Icon from '@hugeicons/core-free-icons/Tick02Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { formatTimeOrDate } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import {
  useEditorSaveHasError,
  useEditorSaveStatus,
} from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo, useState } from 'react'

const ICONS = {
  saved: Tick02Icon,
  unsaved: CircleSmallIcon,
  saving: Loading03Icon,
  error: Refresh01Icon,
}

type SaveStatusProps = { readonly saveKey: string; readonly updatedAt?: Date | string | null }

/** Tells whether the text is stored, and lets a writer whose text is not try again. */
export function EditorSaveStatus({ saveKey, updatedAt }: SaveStatusProps) {
  const { t } = useTranslation()
  const status = useEditorSaveStatus(saveKey)
  // Read apart from `status`, so the failure can stay on screen while a retry is being saved.
  const hasFailed = useEditorSaveHasError(saveKey)
  // `aria-disabled` does not block clicks by itself, so the retry button's handler checks this
  // flag too.
  const isSaving = status === 'saving'
  // A failure during a retry gives both texts joined by ' · ', a failure at rest only the error
  // text, and without a failure only the status text remains.
  const label = [
    hasFailed && t('common.editorSave.error'),
    (!hasFailed || isSaving) && t(`common.editorSave.${status}`),
  ]
    .filter(Boolean)
    .join(' · ')
  const [hasChanged, setHasChanged] = useState(false)
  // Setting state while rendering makes React render again at once, and the `!hasChanged` check
  // ends that after one extra pass. With the statuses saved, unsaved, saving, saved, `isShown` is
  // false three times and then true.
  if (status !== 'saved' && !hasChanged) setHasChanged(true)
  // announced once per save, and not for a text that was only opened
  const isShown = hasFailed || (hasChanged && status === 'saved')
  return (
    <span className="save-status" data-save-status={hasFailed ? 'error' : status}>
      {/* without `aria-live`, dialogs would hide it, and it would be announced again after each */}
      <span role="status" aria-live="polite" className="sr-only">
        {isShown && label}
      </span>
      {hasFailed ? (
        <Button
          variant="ghost"
          size="iconXs"
          className="text-destructive"
          tooltip={`${label}. ${t('common.retry')}`}
          tooltipPosition="bottom"
          aria-disabled={isSaving}
          onClick={() => !isSaving && retryEditorSave(saveKey)}
        >
          <HugeiconsIcon icon={ICONS.error} size={14} aria-hidden="true" />
        </Button>
      ) : (
        <StatusIcon status={status} label={label} />
      )}
      {updatedAt && (
        <time className="save-status-time" aria-hidden="true">
          {formatTimeOrDate(updatedAt)}
        </time>
      )}
    </span>
  )
}

/**
 * Both props are strings, so the comparison by `memo` holds even though `label` is rebuilt on each
 * render.
 */
type StatusIconProps = { readonly status: keyof typeof ICONS; readonly label: string }

/** Memoized: a save or another document mostly changes only the time beside it. */
const StatusIcon = memo(({ status, label }: StatusIconProps) => (
  <Tooltip>
    <TooltipTrigger render={<span role="img" aria-label={label} />}>
      <HugeiconsIcon icon={ICONS[status]} size={14} strokeWidth={2} aria-hidden="true" />
    </TooltipTrigger>
    <TooltipContent side="bottom">{label}</TooltipContent>
  </Tooltip>
))
