import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import { formatCount } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { TextInsightsResult } from '@shared/prose/text-insights'
import { memo, type ReactNode, useState } from 'react'
import type { Choice } from './choice'
import { ShareButtons, StackedBar } from './distribution'
import { LENGTH_LABELS, SentenceRhythmChart } from './sentence-rhythm-chart'

type SectionProps = {
  readonly id: string
  readonly title: string
  readonly help: string
  readonly children: ReactNode
}

export function InsightsSection({ id, title, help, children }: SectionProps) {
  const { t } = useTranslation()
  const [collapsed, setCollapsed] = useState(false)
  return (
    <SidebarDisclosureSection
      variant="secondary"
      title={title}
      contentId={`text-insights-${id}`}
      collapsed={collapsed}
      onToggleCollapsed={() => setCollapsed(!collapsed)}
      headerAction={
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('wordUsage.sectionGuide', { title })}
          aria-description={help}
          data-tip={help}
        >
          <LineIcon icon={InformationCircleIcon} />
        </Button>
      }
    >
      <div className="grid grid-cols-1 gap-2">{children}</div>
    </SidebarDisclosureSection>
  )
}

type Props = { readonly insights: TextInsightsResult; readonly choice: Choice }

export const StyleSection = memo(function StyleSection({ insights, choice }: Props) {
  const { t } = useTranslation()
  return (
    <InsightsSection id="style" title={t('wordUsage.style')} help={t('wordUsage.help.style')}>
      <ShareButtons
        shares={insights.judgedIssues.map(id => ({
          id,
          label: t(`wordUsage.issueLabels.${id}`),
          help: t(`wordUsage.issueHelp.${id}`),
          figure: formatCount(insights.readabilityIssues[id]),
          button: choice.buttonFor({ issueKey: id }),
        }))}
      />
    </InsightsSection>
  )
})

export const FlowSection = memo(function FlowSection({ insights, choice }: Props) {
  const { t } = useTranslation()
  const shares = insights.sentenceLengthBuckets.map(({ id, percentage }) => ({
    id,
    percentage,
    label: t(LENGTH_LABELS[id]),
    help: t(`wordUsage.lengthHelp.${id}`),
    figure: `${percentage}%`,
    button: choice.buttonFor({ sentenceLengthBucket: id }),
  }))
  return (
    <InsightsSection id="flow" title={t('wordUsage.flow')} help={t('wordUsage.help.flow')}>
      <p className="insight-note">{t('wordUsage.flowHint')}</p>
      <SentenceRhythmChart sentences={insights.sentenceRhythm} choice={choice} />
      <p className="insight-note flex justify-between">
        <span>{t('common.shared.start')}</span>
        <span>{t('wordUsage.averageWords', { count: insights.averageSentenceWords })}</span>
        <span>{t('common.shared.end')}</span>
      </p>
      <StackedBar
        shares={shares}
        labelOf={({ label, figure }) => t('wordUsage.sentenceShare', { label, figure })}
      />
      <ShareButtons shares={shares} />
    </InsightsSection>
  )
})

export const StructureSection = memo(function StructureSection({ insights, choice }: Props) {
  const { t } = useTranslation()
  const openers = insights.sentenceOpenerBuckets.map(({ id, percentage }) => ({
    id,
    percentage,
    label: t(`wordUsage.openerLabels.${id}`),
    help: t(`wordUsage.openerHelp.${id}`),
    figure: `${percentage}%`,
    button: choice.buttonFor({ sentenceOpenerCategory: id }),
  }))
  return (
    <InsightsSection
      id="structure"
      title={t('wordUsage.structure')}
      help={t('wordUsage.help.structure')}
    >
      <h4 className="insight-note">{t('wordUsage.paragraphDensity')}</h4>
      <ParagraphDensityDots insights={insights} choice={choice} />
      <ShareButtons
        shares={insights.paragraphDensityBuckets.map(({ id, count }) => ({
          id,
          label: t(`wordUsage.densityLabels.${id}`),
          help: t(`wordUsage.densityHelp.${id}`),
          figure: formatCount(count),
          button: choice.buttonFor({ paragraphDensityBucket: id }),
        }))}
      />
      {insights.supportsEnglishAnalysis ? (
        <>
          <h4 className="insight-note mt-2">{t('wordUsage.sentenceOpener')}</h4>
          <StackedBar
            shares={openers}
            labelOf={({ label, figure }) => t('wordUsage.openerShare', { label, figure })}
          />
          <ShareButtons shares={openers} />
        </>
      ) : (
        <p className="insight-note">{t('wordUsage.englishAnalysisUnavailable')}</p>
      )}
    </InsightsSection>
  )
})

function ParagraphDensityDots({ insights, choice }: Props) {
  const { t } = useTranslation()
  if (insights.paragraphCount === 0)
    return <p className="insight-empty">{t('wordUsage.noParagraphs')}</p>
  return (
    <div className="insight-dots">
      {insights.paragraphDensityDots.map((density, paragraphIndex) => (
        <ParagraphDot
          // biome-ignore lint/suspicious/noArrayIndexKey: paragraphs are known by their place alone
          key={paragraphIndex}
          wordCount={insights.paragraphWordCounts[paragraphIndex]!}
          {...{ paragraphIndex, density, choice }}
        />
      ))}
    </div>
  )
}

type DotProps = Pick<Props, 'choice'> & {
  readonly paragraphIndex: number
  readonly density: TextInsightsResult['paragraphDensityDots'][number]
  readonly wordCount: number
}

/** Memoized: after a pause in typing most paragraphs are as they were. */
const ParagraphDot = memo(function ParagraphDot({
  paragraphIndex,
  density,
  wordCount,
  choice,
}: DotProps) {
  const { t } = useTranslation()
  const facts = {
    index: paragraphIndex + 1,
    label: t(`wordUsage.densityLabels.${density}`),
    wordCount: t('common.count.words', { count: wordCount }),
  }
  return (
    <button
      type="button"
      data-kind={density}
      aria-label={t('wordUsage.paragraphDensityDotLabel', facts)}
      data-tip={t('wordUsage.paragraphDensityTooltip', facts)}
      {...choice.buttonFor({ paragraphIndex })}
    />
  )
})
