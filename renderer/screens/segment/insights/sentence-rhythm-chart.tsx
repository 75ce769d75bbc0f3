import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { TextInsightsResult } from '@shared/prose/text-insights'
import { type CSSProperties, memo, useRef, useState } from 'react'
import type { Choice } from './choice'

export const LENGTH_LABELS = {
  short: 'common.shared.short',
  medium: 'common.shared.medium',
  long: 'common.long',
  veryLong: 'wordUsage.sentenceLengthLabels.veryLong',
} as const

const BAR_PX = 12
/** Bars are drawn by the page of this many: the one in view and its neighbours. */
const BARS_PER_PAGE = 30

type Props = { readonly sentences: TextInsightsResult['sentenceRhythm']; readonly choice: Choice }

export function SentenceRhythmChart({ sentences, choice }: Props) {
  const { t } = useTranslation()
  const scroller = useRef<HTMLFieldSetElement>(null)
  const [page, setPage] = useState(0)
  const isMotionReduced = useReducedMotion()
  if (sentences.length === 0) return <p className="insight-empty">{t('wordUsage.noSentences')}</p>

  const longest = sentences.reduce((most, { wordCount }) => Math.max(most, wordCount), 1)
  const first = Math.max(0, page - 1) * BARS_PER_PAGE
  const scroll = (direction: number) =>
    scroller.current?.scrollBy({
      left: direction * Math.max(160, scroller.current.clientWidth * 0.8),
      behavior: isMotionReduced ? 'instant' : 'smooth',
    })
  return (
    <>
      <fieldset
        ref={scroller}
        className="insight-rhythm"
        aria-label={t('wordUsage.sentenceRhythmChartLabel')}
        onScroll={({ currentTarget }) =>
          setPage(Math.floor(currentTarget.scrollLeft / BAR_PX / BARS_PER_PAGE))
        }
      >
        <div
          style={
            {
              width: Math.max(280, sentences.length * BAR_PX),
              paddingLeft: first * BAR_PX,
              '--longest': longest,
            } as CSSProperties
          }
        >
          {sentences.slice(first, first + 5 * BARS_PER_PAGE).map(({ wordCount, bucket }, at) => {
            const sentenceIndex = first + at
            return (
              <SentenceBar key={sentenceIndex} {...{ sentenceIndex, wordCount, bucket, choice }} />
            )
          })}
        </div>
      </fieldset>
      <div className="flex justify-between">
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('common.previous')}
          onClick={() => scroll(-1)}
        >
          <Glyph name="chevronLeft" />
        </Button>
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('common.next')}
          onClick={() => scroll(1)}
        >
          <Glyph name="chevronRight" />
        </Button>
      </div>
    </>
  )
}

type BarProps = Pick<TextInsightsResult['sentenceRhythm'][number], 'wordCount' | 'bucket'> & {
  readonly sentenceIndex: number
  readonly choice: Choice
}

/** Memoized: after a pause in typing most sentences are as they were. */
const SentenceBar = memo(function SentenceBar({
  sentenceIndex,
  wordCount,
  bucket,
  choice,
}: BarProps) {
  const { t } = useTranslation()
  const index = sentenceIndex + 1
  const label = t(LENGTH_LABELS[bucket])
  const words = t('common.count.words', { count: wordCount })
  return (
    <button
      type="button"
      data-kind={bucket}
      aria-label={t('wordUsage.sentenceRhythmBarLabel', {
        index,
        wordCount: words,
        label: label.toLowerCase(),
      })}
      data-tip={[t('wordUsage.sentenceLabel', { index }), words, label].join(' · ')}
      style={{ '--words': wordCount } as CSSProperties}
      {...choice.buttonFor({ sentenceIndex })}
    />
  )
})
