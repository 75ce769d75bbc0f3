/*
 * Lets a person pick a divider's mark by browsing or by typing. What is typed becomes `query`
 * after a pause; while that is empty, built-in and recent marks stand above the browsing list, and
 * a search leaves only the list. The list suspends until the mark names are loaded, and a failed
 * load is caught by the boundary around it. A chosen mark goes through `pick`, which remembers it
 * before it tells the owner.
 */
import { Component, type ReactNode, Suspense, use, useState } from 'react'
import { useSettledValue } from '../data/use-settled-value'
import { recentMarksAtom } from '../icons/recent-picks'
import { Button } from '../kit/button'
import { IconToggleButton, IconToggleGrid } from '../kit/pickers/icon-toggle-grid'
import { PickerSearchInput } from '../kit/pickers/picker-search-input'
import { usePagedList } from '../kit/pickers/use-paged-list'
import { useRecentList } from '../kit/pickers/use-recent-list'
import { useTranslation } from '../texts/translate'
import { BUILT_IN_MARKS, browseMarks, loadMarkNames, markLabel, searchMarkNames } from './marks'
import { OrnamentMark } from './ornament-mark'

/**
 * Six full rows of the seven columns in `MarkGrid`; a multiple of seven lets a page end with a
 * whole row.
 */
const MARK_PAGE_SIZE = 42
const RECENT_MARKS_LIMIT = 14
const QUIET_TYPING_MS = 200

const caption = 'px-1 text-xs text-muted-foreground'

interface MarkPickerProps {
  value: string | null
  showBuiltIn?: boolean
  autoFocusSearch?: boolean
  onSelect: (mark: string | null) => void
}

/** Chooses the mark at the centre of a divider out of a few, or out of thousands. */
export function MarkPicker({
  value,
  showBuiltIn = true,
  autoFocusSearch = true,
  onSelect,
}: MarkPickerProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  // Trimmed first, so that spaces alone count as no search.
  const query = useSettledValue(typed.trim(), QUIET_TYPING_MS)
  const [recent, remember] = useRecentList(recentMarksAtom, RECENT_MARKS_LIMIT)
  const pick = (mark: string) => {
    remember(mark)
    onSelect(mark)
  }
  // Goes to `onSelect` directly, since null is no mark to remember. It stands only in the built-in
  // grid, so it is missing when `showBuiltIn` is false or a search is running.
  const noMark = (
    <IconToggleButton
      label={t('ornaments.noMark')}
      pressed={value === null}
      onClick={() => onSelect(null)}
    >
      <OrnamentMark mark={null} size={18} />
    </IconToggleButton>
  )
  // The boundary has to stay outside `Suspense`, within which `use` throws a failed load, and
  // below the search field, which thus stays usable after a failure.
  return (
    <div className="flex w-70 flex-col gap-2 p-1 pb-0">
      <PickerSearchInput
        value={typed}
        placeholder={t('ornaments.searchMarks')}
        autoFocus={autoFocusSearch}
        onChange={setTyped}
      />
      {query === '' && (
        <>
          {showBuiltIn && (
            <MarkGrid marks={BUILT_IN_MARKS} selected={value} leading={noMark} onSelect={pick} />
          )}
          {recent.length > 0 && (
            <section className="grid gap-1">
              <h3 className={caption}>{t('common.shared.recent')}</h3>
              <MarkGrid marks={recent} selected={value} onSelect={pick} />
            </section>
          )}
          <h3 className={caption}>{t('ornaments.moreMarks')}</h3>
        </>
      )}
      <MarkPickerErrorBoundary
        key={query} // another search is another try
        message={t('ornaments.loadMarksFailed')}
        retryLabel={t('common.tryAgain')}
      >
        <Suspense fallback={<p className={caption}>{t('ornaments.loadingMarks')}</p>}>
          <MarkBrowseList query={query} selected={value} onSelect={pick} />
        </Suspense>
      </MarkPickerErrorBoundary>
    </div>
  )
}

interface MarkGridProps {
  marks: readonly string[]
  selected: string | null
  leading?: ReactNode
  onSelect: (mark: string) => void
}

export function MarkGrid({ marks, selected, leading, onSelect }: MarkGridProps) {
  const { t } = useTranslation()
  return (
    <IconToggleGrid
      items={marks}
      selected={selected}
      leading={leading}
      getLabel={mark => markLabel(mark, t)}
      renderItem={mark => <OrnamentMark mark={mark} size={18} />}
      className="grid-cols-7"
      onSelect={onSelect}
    />
  )
}

interface MarkBrowseListProps extends Pick<MarkGridProps, 'selected' | 'onSelect'> {
  query: string
}

function MarkBrowseList({ query, ...grid }: MarkBrowseListProps) {
  const { t } = useTranslation()
  // `use` needs the same promise at each render, which `loadMarkNames` ensures by keeping it until
  // it fails.
  const names = use(loadMarkNames())
  // A query of signs alone, such as "?!", is not empty, so it finds nothing instead of opening the
  // browsing list.
  const marks = query ? searchMarkNames(names, query) : browseMarks(names)
  const { visible, remaining, showMore } = usePagedList(marks, MARK_PAGE_SIZE, query)
  if (marks.length === 0) return <p className={caption}>{t('ornaments.noMarksFound')}</p>
  return (
    <>
      <MarkGrid marks={visible} {...grid} />
      {remaining > 0 && (
        <div className="sticky bottom-0 grid bg-popover py-1">
          <Button variant="secondary" size="sm" onClick={showMore}>
            {t('ornaments.loadMoreMarks', { count: remaining })}
          </Button>
        </div>
      )}
    </>
  )
}

interface BoundaryProps {
  message: string
  retryLabel: string
  children: ReactNode
}

/**
 * A class, because React itself offers error boundaries only as classes.
 */
class MarkPickerErrorBoundary extends Component<BoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override render() {
    const { message, retryLabel, children } = this.props
    if (!this.state.hasFailed) return children
    // Clearing `hasFailed` renders the children again; by then `loadMarkNames` has dropped its
    // failed promise, so this asks for the names anew.
    return (
      <div role="alert" className="flex items-center justify-between gap-2 text-xs">
        {message}
        <Button variant="secondary" size="xs" onClick={() => this.setState({ hasFailed: false })}>
          {retryLabel}
        </Button>
      </div>
    )
  }
}
