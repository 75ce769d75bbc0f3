import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { DetentWheel } from '@pages/foundation/kit/wheel/detent-wheel'
import { createTickSound } from '@pages/foundation/kit/wheel/effects/tick-sound'

export const MAX_MINUTES = 120
const LABEL_INTERVAL = 5
const MINUTES = Array.from({ length: MAX_MINUTES + 1 }, (_, minute) => minute)

const playTick = createTickSound({ volume: 0.25 })

type DurationRulerProps = {
  readonly minutes: number
  readonly disabled: boolean
  readonly label: string
  readonly onChange: (minutes: number) => void
}

export const DurationRuler = ({ minutes, disabled, label, onChange }: DurationRulerProps) => (
  <div className="grid justify-items-center overflow-hidden rounded-md border border-border pb-1.5">
    <DetentWheel
      {...{ disabled, label, onChange }}
      items={MINUTES}
      value={minutes}
      orientation="horizontal"
      changeOn="tick"
      itemSize={10}
      visibleCount={25}
      perspective={0}
      curvature={0}
      fade={0}
      dim={0}
      magnify={false}
      highlight={false}
      background="transparent"
      maskSize="18%"
      motionBlur={1}
      // A running timer moves the ruler each minute, without a sound.
      onTick={disabled ? undefined : playTick}
      className="h-14"
      renderItem={minute => <Tick minute={minute} isFilled={minute <= minutes} />}
    />
    <span
      aria-hidden="true"
      className="h-1.5 w-2.5 bg-primary [clip-path:polygon(50%_0,100%_100%,0_100%)]"
    />
  </div>
)

function Tick({ minute, isFilled }: { readonly minute: number; readonly isFilled: boolean }) {
  const isLabelled = minute % LABEL_INTERVAL === 0
  return (
    <span
      className={mergeClassNames(
        'flex h-12 flex-col items-center justify-end gap-1 text-2xs tabular-nums',
        isFilled ? 'font-semibold text-foreground' : 'text-muted-foreground',
      )}
    >
      <span className={isLabelled ? undefined : 'sr-only'}>{minute}</span>
      <span
        className={mergeClassNames(
          'w-px bg-current',
          isLabelled ? 'h-5' : 'h-3',
          !isFilled && 'opacity-40',
        )}
      />
    </span>
  )
}
