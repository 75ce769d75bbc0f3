import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import { formatShiftShortcut } from '@pages/foundation/format/shortcuts'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useState } from 'react'
import { PANEL_ID, PANEL_TOGGLE_ID, useManuscriptPanelMode } from './panel-mode'

const PEEK_AFTER_MS = 250

/** Pins the panel, and lets it peek while the mouse rests here. */
export function ManuscriptPanelToggleButton() {
  const { t } = useTranslation()
  const { isEnabled, mode, setPeeking, toggle } = useManuscriptPanelMode()
  const [isRestedOn, setRestedOn] = useState(false)
  const isPinned = mode === 'pinned'
  useEffect(() => {
    if (!isRestedOn) return
    const timer = setTimeout(() => setPeeking(true), PEEK_AFTER_MS)
    return () => clearTimeout(timer)
  }, [isRestedOn, setPeeking])
  if (!isEnabled) return null
  const label = t(isPinned ? 'common.closeManuscriptView' : 'common.openManuscriptView')
  return (
    <Button
      id={PANEL_TOGGLE_ID}
      variant="ghost"
      size="iconXs"
      aria-label={label}
      aria-controls={mode === 'closed' ? undefined : PANEL_ID}
      aria-expanded={isPinned}
      tooltip={`${label} (${formatShiftShortcut('M')})`}
      tooltipPosition="bottom"
      onPointerEnter={({ pointerType }) => setRestedOn(!isPinned && pointerType === 'mouse')}
      onPointerLeave={() => setRestedOn(false)}
      onClick={() => {
        setRestedOn(false)
        toggle()
      }}
    >
      <LineIcon icon={Book02Icon} />
    </Button>
  )
}
