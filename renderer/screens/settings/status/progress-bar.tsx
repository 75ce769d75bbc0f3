/*
 * Styles the progress parts of Base UI and joins them into one bar, with any children, such as a
 * label, placed before the track.
 */
import { Progress } from '@base-ui/react/progress'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { type PartProps, part } from '@pages/foundation/kit/part'

export const ProgressTrack = part(
  Progress.Track,
  'progress-track',
  'h-1 w-full overflow-hidden rounded-full bg-muted',
)
/**
 * Base UI sets the width from the root's value; the class merely animates it, unless reduced
 * motion is asked for.
 */
export const ProgressIndicator = part(
  Progress.Indicator,
  'progress-indicator',
  'h-full bg-primary motion-safe:transition-[width]',
)

/** How far something has come, in percent. */
export const ProgressBar = ({ className, children, ...props }: PartProps<typeof Progress.Root>) => (
  <Progress.Root
    data-slot="progress"
    className={mergeClassNames('flex flex-wrap gap-2', className)}
    {...props}
  >
    {children}
    <ProgressTrack>
      <ProgressIndicator />
    </ProgressTrack>
  </Progress.Root>
)
