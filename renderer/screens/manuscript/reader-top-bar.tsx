import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import {
  useOpenManuscriptReader,
  useSelectedManuscript,
} from '@pages/features/manuscripts/manuscript-state'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { BreadcrumbNav } from '@pages/workspace/page-frame/breadcrumb-nav'
import type { ManuscriptRow } from '@shared/manuscript/records'
import { READER_MODES, type ReaderMode } from './reader-state'

type TopBarProps = {
  readonly manuscript: Pick<ManuscriptRow, 'id' | 'name'>
  readonly mode: ReaderMode
  readonly onModeChange: (mode: ReaderMode) => void
  /** The number of pages is not known yet. */
  readonly isLoading: boolean
} & PageNavigatorProps

type PageNavigatorProps = {
  readonly page: number
  readonly pageCount: number
  readonly onTurnTo: (page: number) => void
}

export function ManuscriptReaderTopBar({
  manuscript,
  mode,
  onModeChange,
  isLoading,
  ...navigator
}: TopBarProps) {
  const { t } = useTranslation()
  const { manuscripts = [] } = useSelectedManuscript()
  const openReader = useOpenManuscriptReader()
  const icon = <LineIcon icon={Book02Icon} />
  const siblings = manuscripts.map(({ id, name }) => ({
    id,
    icon,
    title: name,
    isSelected: id === manuscript.id,
    onSelect: () => openReader(id),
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
        leading={mode === 'page' && !isLoading && <ReaderPageNavigator {...navigator} />}
        actions={
          <SegmentedControl
            aria-label={t('manuscript.reader.mode')}
            options={READER_MODES.map(mode => ({
              value: mode,
              label: t(`manuscript.reader.${mode}`),
            }))}
            value={mode}
            onValueChange={onModeChange}
          />
        }
      />
    </header>
  )
}

function ReaderPageNavigator({ page, pageCount, onTurnTo }: PageNavigatorProps) {
  const { t } = useTranslation()
  const step = (to: number, label: string, icon: typeof ArrowLeft01Icon) => (
    <Button
      variant="ghost"
      size="iconSm"
      aria-label={label}
      focusableWhenDisabled
      disabled={to < 0 || to >= pageCount}
      onClick={() => onTurnTo(to)}
    >
      <LineIcon icon={icon} />
    </Button>
  )
  return (
    <>
      {step(page - 1, t('common.shared.previousPage'), ArrowLeft01Icon)}
      <span role="status" className="whitespace-nowrap text-muted-foreground tabular-nums">
        {t('common.shared.pageOf', { page: page + 1, total: Math.max(1, pageCount) })}
      </span>
      {step(page + 1, t('common.shared.nextPage'), ArrowRight01Icon)}
    </>
  )
}
