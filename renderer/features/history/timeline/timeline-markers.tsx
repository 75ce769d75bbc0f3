/*
 * Places dates and milestone buttons along the track, in percent of its width. The dates come from
 * dateMarkers, which picks among the session starts, and are there for the eye; a milestone button
 * selects its save through `onIndexChange`. Both are spaced by the order of the saves, as the
 * graph and the playhead are.
 */
import type { Revision } from '@pages/foundation/data/history/document-history'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo } from 'react'
import type { HistorySession } from './sessions'
import { dateMarkers, timelinePosition } from './timeline-scale'

/**
 * The memo holds as long as these three keep their identity: a new `onIndexChange` at each render
 * would draw the markers again.
 */
type Props = {
  readonly revisions: readonly Revision[]
  readonly sessions: readonly HistorySession[]
  readonly onIndexChange: (index: number) => void
}

/** The dates and the milestones above the graph. Memoized: they depend on the list, not on the selection. */
export const TimelineMarkers = memo(function TimelineMarkers({
  revisions,
  sessions,
  onIndexChange,
}: Props) {
  const { t } = useTranslation()
  // Keeps indexes in the whole list, which the position and the callback need. If saves 1 and 3 of
  // four are milestones, they stand at 33.3 and 100 percent.
  const milestones = [...revisions.keys()].filter(index => revisions[index]!.milestone)
  return (
    <>
      <div className="relative col-start-2 h-5" aria-hidden="true">
        {dateMarkers(revisions, sessions).map(({ position, text }) => (
          // shifted by its own share, so that the first and the last stay within the track
          <span
            key={position}
            className="absolute whitespace-nowrap"
            style={{ left: `${position}%`, translate: `${-position}%` }}
          >
            {text}
          </span>
        ))}
      </div>
      <div className="pointer-events-none relative z-1 col-start-2 h-5">
        {milestones.map(index => {
          const { id, createdAt } = revisions[index]!
          const date = formatDateTime(createdAt)
          return (
            <Button
              key={id}
              variant="invisible"
              className="history-milestone"
              style={{ left: `${timelinePosition(index, revisions.length)}%` }}
              tooltip={date}
              aria-label={t('versionHistory.milestoneJump', { date })}
              onClick={() => onIndexChange(index)}
            />
          )
        })}
      </div>
    </>
  )
})
