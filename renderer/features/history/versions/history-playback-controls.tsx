import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import NextIcon from '@hugeicons/core-free-icons/NextIcon'
import PauseIcon from '@hugeicons/core-free-icons/PauseIcon'
import PlayIcon from '@hugeicons/core-free-icons/PlayIcon'
import PreviousIcon from '@hugeicons/core-free-icons/PreviousIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Kbd } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { useTranslation } from '@pages/foundation/texts/translate'
import { HISTORY_PLAYBACK_SPEEDS, type PlaybackSpeed } from './use-history-playback'

type Props = {
  readonly playing: boolean
  readonly speed: PlaybackSpeed
  readonly canGoBack: boolean
  readonly canGoForward: boolean
  readonly onTogglePlayback: () => void
  readonly onStep: (direction: -1 | 1) => void
  readonly onJumpSession: (direction: -1 | 1) => void
  readonly onSpeedChange: (speed: PlaybackSpeed) => void
}

export function HistoryPlaybackControls(props: Props) {
  const { playing, speed, canGoBack, canGoForward, onStep, onJumpSession } = props
  const { t } = useTranslation()
  const speedText = t('versionHistory.speedValue', { speed })
  const nextSpeed = HISTORY_PLAYBACK_SPEEDS.find(each => each > speed) ?? HISTORY_PLAYBACK_SPEEDS[0]
  return (
    <div className="flex w-fit gap-0.5 justify-self-center rounded-lg bg-muted/60 p-0.5">
      <Control
        label={t('versionHistory.previousSession')}
        keyName="["
        icon={PreviousIcon}
        disabled={!canGoBack}
        onClick={() => onJumpSession(-1)}
      />
      <Control
        label={t('versionHistory.stepBack')}
        keyName="←"
        icon={ArrowLeft01Icon}
        disabled={!canGoBack}
        onClick={() => onStep(-1)}
      />
      <Control
        variant="secondary"
        label={t(playing ? 'common.shared.pause' : 'versionHistory.play')}
        keyName="Space"
        icon={playing ? PauseIcon : PlayIcon}
        aria-pressed={playing}
        disabled={!canGoBack && !canGoForward}
        onClick={props.onTogglePlayback}
      />
      <Control
        label={t('versionHistory.stepForward')}
        keyName="→"
        icon={ArrowRight01Icon}
        disabled={!canGoForward}
        onClick={() => onStep(1)}
      />
      <Control
        label={t('versionHistory.nextSession')}
        keyName="]"
        icon={NextIcon}
        disabled={!canGoForward}
        onClick={() => onJumpSession(1)}
      />
      <Button
        variant="ghost"
        size="sm"
        className="tabular-nums"
        tooltip={t('versionHistory.speed')}
        aria-label={`${t('versionHistory.speed')}: ${speedText}`}
        data-every-click
        onClick={() => props.onSpeedChange(nextSpeed)}
      >
        {speedText}
      </Button>
    </div>
  )
}

type ControlProps = ButtonProps & {
  readonly label: string
  readonly keyName: string
  readonly icon: IconSvgElement
}

const Control = ({ label, keyName, icon, ...props }: ControlProps) => (
  <Button
    variant="ghost"
    size="iconSm"
    focusableWhenDisabled
    aria-label={label}
    tooltip={
      <span className="inline-flex items-center gap-2">
        {label}
        <Kbd>{keyName}</Kbd>
      </span>
    }
    {...props}
  >
    <LineIcon icon={icon} />
  </Button>
)
