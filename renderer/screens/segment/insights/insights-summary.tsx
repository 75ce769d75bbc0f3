import { formatCount } from '@pages/foundation/format/numbers'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { TextInsightsResult } from '@shared/prose/text-insights'

export function InsightsSummary({ insights }: { readonly insights: TextInsightsResult }) {
  const { t } = useTranslation()
  const { editorStrengthScore: score, fleschKincaidGrade: grade } = insights
  const metrics = [
    [t('wordUsage.sentences'), formatCount(insights.sentenceCount)],
    [t('wordUsage.paragraphs'), formatCount(insights.paragraphCount)],
    [t('wordUsage.uniqueWords'), `${insights.vocabularyDiversityPercent}%`],
  ]
  return (
    <div className="grid grid-cols-1 gap-3 px-4 pt-3 pb-1">
      <div className="flex flex-wrap items-center gap-3">
        <div className="insight-ring">
          <svg viewBox="0 0 86 86" aria-hidden="true">
            <circle cx={43} cy={43} r={38.5} />
            <circle
              cx={43}
              cy={43}
              r={38.5}
              pathLength={100}
              strokeDasharray={`${score ?? 0} 100`}
            />
          </svg>
          <output aria-label={t('wordUsage.strengthScore')} aria-live="off">
            {score ?? '–'}
          </output>
        </div>
        <div className="min-w-0">
          <p className="font-serif text-lg">
            {t(`wordUsage.strengthLabels.${insights.editorStrengthLabel}`)}
          </p>
          {grade !== null && (
            <p className="insight-note">
              {t('wordUsage.readability', {
                label: t(`wordUsage.readabilityLabels.${insights.readabilityLabel}`),
                grade: Math.max(1, grade),
              })}
            </p>
          )}
        </div>
      </div>
      <dl className="flex flex-wrap justify-between gap-2">
        {metrics.map(([label, value]) => (
          <div key={label} className="flex min-w-0 flex-col-reverse">
            <dt className="insight-note truncate">{label}</dt>
            <dd className="font-serif text-lg lining-nums tabular-nums">{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
