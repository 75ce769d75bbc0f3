/*
 * Fills the tooltip of one calendar day with its totals and, below them, the items that changed.
 * The totals come in as a prop and show at once, while the list of items is fetched by project and
 * date when the tooltip is rendered. A day without data ends after a short note, so the list is
 * not mounted and no request is made for it.
 */
import {
  ADDED_COLOR,
  inkOf,
  netColor,
  REMOVED_COLOR,
} from '@pages/features/writing-stats/change-colors'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import {
  type DailyWordCount,
  useDailyWordActivity,
} from '@pages/foundation/data/stats/writing-stats'
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount, formatSignedCount } from '@pages/foundation/format/numbers'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Separator } from '@pages/foundation/kit/separator'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * Further items are added up in one last row, which keeps the tooltip short on busy days.
 */
const SHOWN_ITEMS = 6

type OfDay = { readonly projectId: number; readonly date: string }

/** The tooltip of a calendar day. */
export function DayActivityDetails({
  projectId,
  date,
  day,
}: OfDay & { readonly day: DailyWordCount | undefined }) {
  const { t } = useTranslation()
  const heading = <p className="font-semibold">{formatDay(date)}</p>
  if (!day)
    return (
      <>
        {heading}
        <p className="opacity-80">{t('dashboard.wordCountCalendar.noActivity')}</p>
      </>
    )
  // `count` goes to the translation as a number, and `format` decides how it is written: the net
  // words use the signed format, the activity score the plain one.
  const words = (count: number, format: (count: number) => string) =>
    t('footer.words', { count, countFormatted: format(count) })
  return (
    <div className="grid w-60 grid-cols-1 gap-1 py-1 text-start">
      {heading}
      {day.wordsAdded > 0 && (
        <p className="flex items-center gap-1" style={inkOf(ADDED_COLOR, 'currentColor')}>
          <Glyph name="plus" size={12} />
          {t('dashboard.wordCountCalendar.addedWords', { count: day.wordsAdded })}
        </p>
      )}
      {day.wordsRemoved > 0 && (
        <p className="flex items-center gap-1" style={inkOf(REMOVED_COLOR, 'currentColor')}>
          <Glyph name="minus" size={12} />
          {t('dashboard.wordCountCalendar.removedWords', { count: day.wordsRemoved })}
        </p>
      )}
      <p className="opacity-80">
        {t('dashboard.wordCountCalendar.netWords', {
          value: words(day.wordCount, formatSignedCount),
        })}
      </p>
      <p className="opacity-80">
        {t('dashboard.wordCountCalendar.activityWords', {
          value: words(day.activityScore, formatCount),
        })}
      </p>
      <Separator lineStyle="dashed" className="my-1 border-current opacity-30" />
      <p className="font-semibold">{t('dashboard.wordCountCalendar.touched')}</p>
      <ChangedItems projectId={projectId} date={date} />
    </div>
  )
}

/**
 * The key of a row joins type and id, so that items of two types with the same id stay apart. The
 * hint is added to the title to tell items of the same name from each other.
 */
function ChangedItems({ projectId, date }: OfDay) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const { data, isPending } = useDailyWordActivity(projectId, date)
  // Covers loading, failure and an empty list. Only a pending request gets the loading text; a
  // failed one reads like a day without details.
  if (!data?.changedItems.length) {
    return (
      <p className="opacity-80">
        {t(`dashboard.wordCountCalendar.${isPending ? 'loadingItems' : 'noItemDetails'}`)}
      </p>
    )
  }
  // Empty for six items or fewer. With nine items, three are left over; if their net words are
  // 120, -20 and 0, the last row counts 3 more and shows a net of 100.
  const others = data.changedItems.slice(SHOWN_ITEMS)
  return (
    <>
      {data.changedItems.slice(0, SHOWN_ITEMS).map(({ entityType, entityId, title, netWords }) => (
        <ChangedWords
          key={`${entityType}-${entityId}`}
          in={nameWithHint(title, hintOf(entityType, entityId))}
          words={netWords}
        />
      ))}
      {others.length > 0 && (
        <ChangedWords
          in={t('segmentGraph.relationship.more', { count: others.length })}
          words={others.reduce((sum, { netWords }) => sum + netWords, 0)}
        />
      )}
    </>
  )
}

/**
 * `in` is a reserved word and can't name a variable, so the prop is renamed to `title` here. A
 * long title is cut off, and the number keeps its place at the end of the row.
 */
const ChangedWords = ({ in: title, words }: { readonly in: string; readonly words: number }) => (
  <p className="flex justify-between gap-4">
    <span className="truncate">{title}</span>
    <span className="tabular-nums" style={inkOf(netColor(words), 'currentColor')}>
      {formatSignedCount(words)}
    </span>
  </p>
)
