/*
 * Draws the edges of the miniature window: the header with its tabs, the rail of icons and the
 * status bar. The markup reuses the shell's class names on plain spans and divs without handlers,
 * so it takes its look from style sheets and does nothing when clicked. Texts come from `SAMPLE`
 * or from translations, and only the rail depends on data passed in.
 */
import ArrowLeft01Icon from '@hugeicons/core-free-icons/ArrowLeft01Icon'
import ArrowRight01Icon from '@hugeicons/core-free-icons/ArrowRight01Icon'
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import HelpCircleIcon from '@hugeicons/core-free-icons/HelpCircleIcon'
import Notification01Icon from '@hugeicons/core-free-icons/Notification01Icon'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import PlusMinusIcon from '@hugeicons/core-free-icons/PlusMinusIcon'
import PlusSignIcon from '@hugeicons/core-free-icons/PlusSignIcon'
import SidebarLeftIcon from '@hugeicons/core-free-icons/SidebarLeftIcon'
import SparklesIcon from '@hugeicons/core-free-icons/SparklesIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { ADDED_COLOR, inkOf, REMOVED_COLOR } from '@pages/features/writing-stats/change-colors'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { pages } from '@pages/workspace/pages/page-table'
import { projectNavigationItems } from '@pages/workspace/pages/rail-pages'
import { PreviewIcons } from './preview-icons'
import { SAMPLE } from './sample'

/**
 * The first chapter is the current tab. For the others `data-current` is undefined, which leaves
 * the attribute out; React would write `false` as the text "false", and a selector that tests only
 * for the attribute would still match. Titles serve as keys, so two chapters can't share one.
 * `lang="en"` marks the sample titles as English whatever language the interface has.
 */
export const PreviewHeader = () => (
  <div data-testid="theme-preview-header" className="shell-header items-center">
    <div className="flex w-91 flex-none items-center justify-between ps-11">
      <PreviewIcons icons={[ArrowLeft01Icon, ArrowRight01Icon, SidebarLeftIcon]} />
      <span className="shell-rule" />
    </div>
    <div className="tab-strip self-stretch" lang="en">
      {SAMPLE.chapters.map((title, at) => (
        <div key={title} className="tab" data-current={at === 0 || undefined}>
          <span className="tab-open relative">
            <LineIcon icon={File02Icon} size={14} />
            <span className="tab-title">{title}</span>
          </span>
        </div>
      ))}
    </div>
    <PreviewIcons icons={[PlusSignIcon]} />
    <div className="shell-header-end">
      <span className="shell-rule" />
      <PreviewIcons icons={[Notification01Icon, Calendar03Icon, PaintBoardIcon]} />
    </div>
  </div>
)

type RailSquareProps = { readonly icon: IconSvgElement; readonly isActive?: boolean }

/**
 * Without `isActive` the `aria-current` attribute is absent, so only the active square carries it.
 */
const RailSquare = ({ icon, isActive }: RailSquareProps) => (
  <span className="rail-button" aria-current={isActive ? 'page' : undefined}>
    <LineIcon icon={icon} size={20} />
  </span>
)

/**
 * The flags are passed on unread to `projectNavigationItems`, which returns the squares between
 * the active file icon and the rule. They may be undefined, as they are before a project has
 * loaded. The `flex-1` span takes the spare height and so pushes the help and settings squares to
 * the far end of the rail.
 */
export function PreviewRail({ featureFlags }: { readonly featureFlags: unknown }) {
  const { t } = useTranslation()
  return (
    <div data-testid="theme-preview-rail" className="rail flex-none">
      <RailSquare icon={File02Icon} isActive />
      {projectNavigationItems(featureFlags, t).map(({ id, icon }) => (
        <RailSquare key={id} icon={icon} />
      ))}
      <span className="h-px w-4 bg-shell-border" />
      <RailSquare icon={PlusSignIcon} />
      <span className="flex-1" />
      <RailSquare icon={HelpCircleIcon} />
      <RailSquare icon={pages.settings.icon} />
    </div>
  )
}

/**
 * The figures are constants: zero minutes, +0, -0 and 100%. Nothing here reads the writer's real
 * statistics, so the bar doesn't change while they work; only its labels follow the interface
 * language. Both change colours go through `inkOf` together with the shell's foreground colour.
 */
export function PreviewStatusBar() {
  const { t } = useTranslation()
  return (
    <div data-testid="theme-preview-status-bar" className="status-bar flex justify-between">
      <div className="flex">
        <span className="status-button">
          <i className="size-1.5 rounded-full bg-current" />
          {t('footer.minutesShort', { count: 0 })}
          <LineIcon icon={PlusMinusIcon} size={14} />
          <span style={inkOf(ADDED_COLOR, 'var(--shell-foreground)')}>+0</span>
          <span style={inkOf(REMOVED_COLOR, 'var(--shell-foreground)')}>-0</span>
        </span>
        <span className="status-button">100%</span>
        <span className="status-button">
          <LineIcon icon={SparklesIcon} size={14} />
          {t('footer.servicesLabel')}
        </span>
      </div>
      <span className="status-button">
        <LineIcon icon={BookOpen01Icon} size={14} />
        {t('sidebar.manuscripts.createManuscript')}
      </span>
    </div>
  )
}
