import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import {
  useOpenManuscriptReader,
  useSelectedManuscript,
} from '@pages/features/manuscripts/manuscript-state'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { BreadcrumbNav } from '@pages/workspace/breadcrumb-nav'
import type { ManuscriptListItem } from '@shared/manuscript/records'
import { type ManuscriptReaderState, READER_MODES } from './reader-state'

type TopBarProps = {
  readonly manuscript: ManuscriptListItem
  readonly state: ManuscriptReaderState
  readonly pageCount: number
  readonly onChange: (change: Partial<ManuscriptReaderState>) => void
}

export function ManuscriptReaderTopBar({ manuscript, ...reading }: TopBarProps) {
  const { t } = useTranslation()
  const { manuscripts = [], select } = useSelectedManuscript()
  const openReader = useOpenManuscriptReader()
  const icon = <LineIcon icon={Book02Icon} />
  const siblings = manuscripts.map(({ id, name }) => ({
    id,
    icon,
    title: name,
    isSelected: id === manuscript.id,
    onSelect: () => {
      select(id)
      openReader(id)
    },
  }))
  return (
    <header className="flex-none">
      <BreadcrumbNav
        heading
        items={[
          {
            title: t('manuscript.panel.label'),
            menuLabel: t('manuscript.reader.switchManuscript'),
            icon,
            siblings,
          },
          { title: manuscript.name, isCurrentPage: true },
        ]}
        leading={reading.state.mode === 'page' && <ReaderPageNavigator {...reading} />}
        actions={
          <SegmentedControl
            aria-label={t('manuscript.reader.mode')}
            options={READER_MODES.map(mode => ({
              value: mode,
              label: t(`manuscript.reader.${mode}`),
            }))}
            value={reading.state.mode}
            onValueChange={mode => reading.onChange({ mode })}
          />
        }
      />
    </header>
  )
}

function ReaderPageNavigator({
  state: { page },
  pageCount,
  onChange,
}: Omit<TopBarProps, 'manuscript'>) {
  const { t } = useTranslation()
  const step = (to: number, label: string, icon: typeof ArrowLeft01Icon) => (
    <Button
      variant="ghost"
      size="iconSm"
      aria-label={label}
      focusableWhenDisabled
      disabled={to < 0 || to >= pageCount}
      onClick={() => onChange({ page: to })}
    >
      <LineIcon icon={icon} />
    </Button>
  )
  return (
    <>
      {step(page - 1, t('common.shared.previousPage'), ArrowLeft01Icon)}
      <span role="status" className="whitespace-nowrap text-muted-foreground tabular-nums">
        {t('common.shared.pageOf', { page: page + 1, total: Math.max(page + 1, pageCount) })}
      </span>
      {step(page + 1, t('common.shared.nextPage'), ArrowRight01Icon)}
    </>
  )
}
