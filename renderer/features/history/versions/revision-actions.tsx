import StarIcon from '@hugeicons/core-free-icons/StarIcon'
import Undo03Icon from '@hugeicons/core-free-icons/Undo03Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

type Props = {
  readonly isHead: boolean
  readonly milestone: boolean
  readonly canRestore: boolean
  readonly isSettingMilestone: boolean
  readonly onToggleMilestone: () => void
  readonly onRestore: () => void
}

export function RevisionActions({ isHead, milestone, canRestore, ...props }: Props) {
  const { t } = useTranslation()
  return (
    <div className="-mt-0.5 me-10 flex flex-wrap justify-center gap-1">
      <Button
        variant="ghost"
        size="iconSm"
        focusableWhenDisabled
        tooltip={t(milestone ? 'versionHistory.unmarkMilestone' : 'versionHistory.markMilestone')}
        tooltipPosition="bottom"
        aria-pressed={milestone}
        disabled={props.isSettingMilestone}
        onClick={props.onToggleMilestone}
      >
        <LineIcon
          icon={StarIcon}
          className={milestone ? 'fill-current text-primary-text' : undefined}
        />
      </Button>
      <Button
        variant="ghost"
        size="iconSm"
        focusableWhenDisabled
        tooltip={t('versionHistory.restore')}
        tooltipPosition="bottom"
        disabled={isHead || !canRestore}
        onClick={props.onRestore}
      >
        <LineIcon icon={Undo03Icon} />
      </Button>
    </div>
  )
}
