import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import type { IconSvgElement } from '@hugeicons/react'
import type { ProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { FigureList, FigureRow } from '@pages/foundation/kit/figure-list'
import { Separator } from '@pages/foundation/kit/separator'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DashboardSection } from '../dashboard-section'
import { AnimatedCount } from './animated-count'

const WORDS_READ_PER_MINUTE = 200

export function CompositionSummary({ analytics }: { readonly analytics: ProjectAnalytics }) {
  const { t } = useTranslation()
  const { segmentWords, conceptWords, totalWords } = analytics.projectStats
  const storyShare = totalWords > 0 ? Math.round((100 * segmentWords) / totalWords) : 0
  return (
    <DashboardSection title={t('dashboard.summary.composition')}>
      <div className="grid grid-cols-1 gap-2">
        <FigureList>
          <ShareRow
            icon={File02Icon}
            label={t('dashboard.summary.storySegments')}
            share={storyShare}
            words={segmentWords}
          />
          <ShareRow
            icon={CubeIcon}
            label={t('common.concepts')}
            share={totalWords > 0 ? 100 - storyShare : 0}
            words={conceptWords}
          />
        </FigureList>
        <Separator />
        <FigureList>
          <FigureRow label={t('common.segments')}>
            <AnimatedCount value={analytics.segmentCount.count} />
          </FigureRow>
          <FigureRow label={t('common.concepts')}>
            <AnimatedCount value={analytics.conceptCount.count} />
          </FigureRow>
          <FigureRow label={t('dashboard.summary.readingTime')}>
            <ReadingTime minutes={Math.ceil(segmentWords / WORDS_READ_PER_MINUTE)} />
          </FigureRow>
        </FigureList>
      </div>
    </DashboardSection>
  )
}

function ReadingTime({ minutes }: { readonly minutes: number }) {
  const { t } = useTranslation()
  const hours = Math.floor(minutes / 60)
  return (
    <>
      {hours > 0 && (
        <>
          <AnimatedCount value={hours} /> {t('dashboard.hourShort')}{' '}
        </>
      )}
      <AnimatedCount value={minutes % 60} /> {t('dashboard.minShort')}
    </>
  )
}

type ShareRowProps = {
  readonly icon: IconSvgElement
  readonly label: string
  readonly share: number
  readonly words: number
}

const ShareRow = ({ icon, label, share, words }: ShareRowProps) => (
  <FigureRow
    label={
      <>
        <LineIcon icon={icon} className="flex-none" />
        <span>{label}</span>
      </>
    }
  >
    <span className="whitespace-nowrap">
      <span className="me-2 text-xs font-normal text-muted-foreground">{share}%</span>
      <AnimatedCount value={words} />
    </span>
  </FigureRow>
)
