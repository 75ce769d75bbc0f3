/*
 * Shows how far today's writing has come towards the goal, with a popover that lists recent days.
 * The day key drives both parts: it selects today's statistics for the button and marks today's
 * row in the list. The list is a component of its own that asks for the recent activity and
 * handles loading, failure and an empty result itself.
 */
import { ADDED_COLOR, inkOf } from '@pages/features/writing-stats/change-colors'
import {
  useDailyWritingStats,
  useRecentWritingActivity,
} from '@pages/foundation/data/stats/writing-stats'
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTodayKey } from '@pages/foundation/kit/watch/use-today-key'
import { useTranslation } from '@pages/foundation/texts/translate'
import './daily-goal.css'

type Props = { readonly projectId: number }

/** Today's words against today's goal; nothing on a day without one. */
export function DailyGoalStatus({ projectId }: Props) {
  const { t } = useTranslation()
  const today = useTodayKey()
  const { data: day } = useDailyWritingStats(projectId, today)
  // Renders nothing while loading, when the data belongs to another day than the current key, or
  // when the goal is missing, zero or negative. What follows can therefore divide by the goal.
  if (day?.date !== today || !day.goal_words || day.goal_words < 0) return null
  // More words deleted than written can make the count negative; -30 is shown as 0, and the bar's
  // width can't fall below zero.
  const written = Math.max(0, day.words_written)
  // Decided on the real numbers, not on the capped width. Example: 600 words of 500 are 120
  // percent, so the bar stops at 100, the goal counts as met and the label still says 600.
  const isMet = written >= day.goal_words
  const [current, goal] = [formatCount(written), formatCount(day.goal_words)]
  const label = t('footer.dailyGoalStatus', { current, goal })
  return (
    <Popover>
      <PopoverTrigger
        className="status-button daily-goal"
        aria-label={label}
        title={label}
        data-goal-state={isMet ? 'met' : 'in-progress'}
      >
        <i style={{ width: `${Math.min(100, (100 * written) / day.goal_words)}%` }} />
        {isMet ? <Glyph name="check" size={12} /> : t('common.shared.today')}{' '}
        <b>
          {current} / {goal}
        </b>
      </PopoverTrigger>
      <PopoverContent side="top" align="start" className="w-64">
        <PopoverTitle className="font-semibold">{t('footer.recentWritingActivity')}</PopoverTitle>
        <RecentGoalDays projectId={projectId} today={today} />
      </PopoverContent>
    </Popover>
  )
}

function RecentGoalDays({ projectId, today }: Props & { readonly today: string }) {
  const { t } = useTranslation()
  // An error is tested first, so a failed request shows its message even if older days are at
  // hand.
  const { data: days, isError } = useRecentWritingActivity(projectId)
  if (isError) return <p className="empty-state">{t('footer.activityUnavailable')}</p>
  // Undefined days mean the request is still running; an empty array means that there was no
  // activity. Both end here, with different texts.
  if (!days?.length)
    return <p className="empty-state">{t(days ? 'footer.noWritingActivity' : 'common.loading')}</p>
  return (
    <ol className="goal-days">
      {days.map(({ date, words_written: count, goal_words }) => {
        // Each day is measured against its own goal, so changing today's goal leaves the marks of
        // the others alone. A day without a goal, or with a goal of 0, is not marked as met,
        // however much was written.
        const isMet = goal_words ? count >= goal_words : false
        return (
          <li key={date} style={isMet ? inkOf(ADDED_COLOR) : undefined}>
            {isMet ? (
              <span role="img" aria-label={t('common.completed')}>
                <Glyph name="check" />
              </span>
            ) : (
              <span className="mx-1 size-1.5 rounded-full border border-muted-foreground" />
            )}
            <time dateTime={date} className="flex-1">
              {date === today ? t('common.shared.today') : formatDay(date)}
            </time>
            {t('footer.words', { count, countFormatted: formatCount(count) })}
          </li>
        )
      })}
    </ol>
  )
}
