/*
 * Loads the changelog and shows it in one scrolling area. Links in ReleasePage set the view, and
 * after each change of view showView moves the scroll position and the focus to match.
 */
import { useChangelogEntries } from '@pages/foundation/data/updates/updates'
import { getDateLocale } from '@pages/foundation/texts/interface-language'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { useLayoutEffect, useRef, useState } from 'react'
import { SettingsPageHeader } from '../frame/settings-page-header'
import { prepareChangelogEntries } from './changelog-entries'
import { type ChangelogView, ReleasePage } from './release-page'

export function ChangelogSection() {
  const { t } = useTranslation()
  const { data, error, refetch } = useChangelogEntries()
  const [view, setView] = useState<ChangelogView>({})
  const scroller = useRef<HTMLDivElement>(null)
  // A layout effect runs once the new view is in the DOM but before it is painted, so the heading
  // can be found and no jump is seen.
  useLayoutEffect(() => {
    if (scroller.current) showView(scroller.current, view)
  }, [view])

  return (
    <div className="flex h-full flex-col">
      <SettingsPageHeader title={t('common.shared.changelog')} />
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto">
        {data && (
          <ReleasePage
            releases={prepareChangelogEntries(data, getDateLocale())}
            releaseId={view.releaseId}
            onNavigate={setView}
          />
        )}
        {error && (
          <LoadFailure error={error} onRetry={refetch}>
            {t('changelog.loadError')}
          </LoadFailure>
        )}
      </div>
    </div>
  )
}

function showView(scroller: HTMLElement, { releaseId, archive }: ChangelogView): void {
  // The same scroller serves all views, so the position of the previous one has to be reset.
  scroller.scrollTop = 0
  // The initial empty view takes no focus.
  if (!archive && !releaseId) return
  const heading = scroller.querySelector<HTMLElement>(
    archive ? '#all-versions h2' : '[data-release-heading]',
  )
  if (archive) heading?.scrollIntoView({ block: 'start' })
  // Focus would otherwise scroll by itself and undo the position set above.
  heading?.focus({ preventScroll: true })
}
