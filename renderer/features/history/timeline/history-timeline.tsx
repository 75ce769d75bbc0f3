/*
 * Lays out the history as a range input whose value is the index of the selected save, together
 * with markers, a word count graph and a playhead. The parent owns the index: the input, the arrow
 * keys, the markers and the playhead ask for a new one through `onIndexChange`. The input also
 * speaks for the playhead and the graph's scale, which are hidden from assistive technology.
 */
import type { Revision } from '@pages/foundation/data/history/document-history'
import { formatDateTime } from '@pages/foundation/format/dates'
import { getCurrentLanguage } from '@pages/foundation/texts/interface-language'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type KeyboardEvent, type RefObject, useEffect, useMemo } from 'react'
import { HistoryPlayhead } from './history-playhead'
import type { HistorySession } from './sessions'
import { TimelineMarkers } from './timeline-markers'
import { wordCountGraph } from './timeline-scale'
import { WordCountGraph } from './word-count-graph'

type Props = {
  readonly revisions: readonly Revision[]
  readonly sessions: readonly HistorySession[]
  readonly index: number
  /** May be asked for one step beyond either end. */
  readonly onIndexChange: (index: number) => void
  readonly onScrubStart: () => void
  readonly sliderInput: RefObject<HTMLInputElement | null>
}

/**
 * Home, End and the page keys are not listed, so the range input handles them itself.
 */
const KEY_STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
}

/** A slider whose steps are the saves, over a graph of their word counts. */
export function HistoryTimeline({
  revisions,
  sessions,
  index,
  onIndexChange,
  onScrubStart,
  sliderInput,
}: Props) {
  const { t } = useTranslation()
  // Depends on the list alone, so moving the selection does not compute the graph again.
  const { points, maxWords } = useMemo(() => wordCountGraph(revisions), [revisions])
  const count = revisions.length
  // Focuses the slider on mount, so that the arrow keys work without a click first.
  useEffect(() => sliderInput.current?.focus({ preventScroll: true }), [sliderInput])
  const step = (event: KeyboardEvent) => {
    const by = KEY_STEPS[event.key]
    if (!by || event.metaKey || event.ctrlKey || event.altKey) return
    // The input would otherwise take a step of its own as well. It would also stop at its ends,
    // whereas here ArrowLeft at index 0 asks for -1 and leaves the answer to the parent.
    event.preventDefault()
    onIndexChange(index + by)
  }
  return (
    <div className="history-timeline">
      <TimelineMarkers revisions={revisions} sessions={sessions} onIndexChange={onIndexChange} />
      <div className="-my-2 flex flex-col justify-between text-end tabular-nums" aria-hidden="true">
        <span>{t('common.count.words', { count: maxWords })}</span>
        <span>{(0).toLocaleString(getCurrentLanguage())}</span>
      </div>
      <div className="history-track">
        <WordCountGraph points={points} />
        <input
          ref={sliderInput}
          type="range"
          min={0}
          max={Math.max(1, count - 1)}
          value={index}
          disabled={count < 2}
          aria-label={t('versionHistory.timeline')}
          aria-valuetext={describeSave(t, revisions[index], revisions[index - 1])}
          onChange={({ target }) => onIndexChange(target.valueAsNumber)}
          onKeyDown={step}
        />
        <HistoryPlayhead
          count={count}
          index={index}
          onCommit={onIndexChange}
          onScrubStart={onScrubStart}
          sliderInput={sliderInput}
        />
      </div>
    </div>
  )
}

/**
 * The slider's value in words: date, word count and the difference from the save before. 1,200
 * words after 1,250 give -50. The first save has none before it, so the difference is left out; an
 * empty list gives an empty text.
 */
function describeSave(t: Translate, save: Revision | undefined, previous: Revision | undefined) {
  if (!save) return ''
  return [
    formatDateTime(save.createdAt),
    t('common.count.words', { count: save.wordCount }),
    ...(previous
      ? [t('versionHistory.wordCountDelta', { count: save.wordCount - previous.wordCount })]
      : []),
  ].join('. ')
}
