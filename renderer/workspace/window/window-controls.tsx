/*
 * Draws buttons to minimize, maximize and close a window that is in full screen. WindowControls
 * decides by a media query, read again at each resize, whether they are needed. Only then does
 * WindowButtons mount, and with it the hook that asks window.api for the maximized state and
 * passes presses on to it.
 */
import Cancel01Icon from '@hugeicons/core-free-icons/Cancel01Icon'
import Copy01Icon from '@hugeicons/core-free-icons/Copy01Icon'
import MinusSignIcon from '@hugeicons/core-free-icons/MinusSignIcon'
import SquareIcon from '@hugeicons/core-free-icons/SquareIcon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { isMac } from '@pages/foundation/format/shortcuts'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react'
import { followWindowSize } from './follow-window-size'

export function useWindowControls() {
  const [isMaximized, setIsMaximized] = useState(false)

  useEffect(() => {
    let isShown = true
    const readState = async () => {
      const answer = await window.api.isWindowMaximized()
      // The question may still be open on unmount; isShown keeps its late answer from setting
      // state.
      if (isShown) setIsMaximized(answer === true)
    }
    void readState()
    const stopFollowing = followWindowSize(readState)
    return () => {
      isShown = false
      stopFollowing()
    }
  }, [])

  const toggleMaximize = useCallback(async () => {
    await window.api.maximizeWindow()
    // The state is read back instead of flipped, so the icon follows what the window reports even
    // if the request changed nothing.
    setIsMaximized((await window.api.isWindowMaximized()) === true)
  }, [])
  const minimize = useCallback(() => window.api.minimizeWindow(), [])
  const close = useCallback(() => window.api.closeWindow(), [])
  return { isMaximized, minimize, toggleMaximize, close }
}

const isFullScreen = () => window.matchMedia('(display-mode: fullscreen)').matches

/** Hidden while the system's own title bar has such buttons. */
export function WindowControls() {
  // followWindowSize fits as the subscribe function, as it takes a callback and returns the way to
  // stop. The snapshot is a boolean, so a resize that leaves it unchanged causes no render.
  const isNeeded = useSyncExternalStore(followWindowSize, isFullScreen)
  return isNeeded && !isMac() ? <WindowButtons /> : null
}

function WindowButtons() {
  const { t } = useTranslation()
  const { isMaximized, minimize, toggleMaximize, close } = useWindowControls()
  return (
    <div className="flex flex-none items-center">
      <WindowButton icon={MinusSignIcon} label={t('common.minimize')} onClick={minimize} />
      <WindowButton
        icon={isMaximized ? Copy01Icon : SquareIcon}
        label={t(isMaximized ? 'common.restore' : 'common.maximize')}
        onClick={toggleMaximize}
      />
      <WindowButton icon={Cancel01Icon} label={t('common.close')} onClick={close} />
    </div>
  )
}

type WindowButtonProps = {
  readonly icon: IconSvgElement
  readonly label: string
  /**
   * The result is unknown so that handlers returning a promise, as toggleMaximize does, fit too.
   */
  readonly onClick: () => unknown
}

const WindowButton = ({ icon, label, onClick }: WindowButtonProps) => (
  <Button variant="icon" tooltip={label} tooltipPosition="bottom" onClick={onClick}>
    <HugeiconsIcon icon={icon} size={14} strokeWidth={1.5} aria-hidden="true" />
  </Button>
)
