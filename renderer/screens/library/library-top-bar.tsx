/*
 * Renders the bar above the library, with its title and the controls for images, background, view
 * and archive. The chosen view lives in a jotai atom that the library screen reads too, so picking
 * a segment here changes what is rendered there. Adding an image is left to the caller through a
 * callback.
 */
import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import GridViewIcon from '@hugeicons/core-free-icons/GridViewIcon'
import ImageAdd02Icon from '@hugeicons/core-free-icons/ImageAdd02Icon'
import { IconAction } from '@pages/features/documents/top-bar/icon-action'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { libraryViewAtom } from '@pages/foundation/preferences/library-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { useAtom } from 'jotai'
import { ArchiveShelfToggle } from './archive/archive-shelf-toggle'
import { OverviewBackgroundMenu } from './background/overview-background-menu'

/**
 * `as const` keeps the values as literal types, since each is also part of a translation key:
 * 'classic' gives `overview.classicView`. Another view needs a text named by the same pattern.
 */
const VIEWS = [
  { value: 'bookshelf', icon: Books01Icon },
  { value: 'classic', icon: GridViewIcon },
] as const

export function LibraryTopBar({ onAddImage }: { readonly onAddImage: () => void }) {
  const { t } = useTranslation()
  // Also decides on the image button: the canvas, which takes the image target, isn't rendered in
  // the classic view, so the button is left out there.
  const [view, setView] = useAtom(libraryViewAtom)
  const projectId = useOpenProjectId()
  return (
    <PageTopBar
      items={[{ title: t('overview.stories'), icon: <LineIcon icon={Books01Icon} /> }]}
      actions={
        <div className="flex items-center gap-1">
          {view !== 'classic' && (
            <IconAction
              icon={ImageAdd02Icon}
              aria-label={t('common.shared.addImage')}
              onClick={onAddImage}
            />
          )}
          <OverviewBackgroundMenu projectId={projectId} />
          <SegmentedControl
            size="icon"
            className="mx-1"
            aria-label={t('overview.libraryView')}
            options={VIEWS.map(({ value, icon }) => ({
              value,
              label: <LineIcon icon={icon} size={14} />,
              tooltip: t(`overview.${value}View`),
            }))}
            value={view}
            onValueChange={setView}
          />
          <ArchiveShelfToggle />
        </div>
      }
    />
  )
}
