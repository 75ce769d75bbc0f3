/*
 * Shows a miniature window whose theme and options are set by data attributes on the outer
 * element, so the style sheet alone decides how it looks. `inert` and `aria-hidden` keep this copy
 * away from focus, clicks and screen readers.
 */
import { useProjects } from '@pages/foundation/data/projects/projects'
import { cssUrl } from '@pages/foundation/format/numbers'
import { useOpenProjectId } from '@pages/workspace/open-project'
import type { ThemeOptions } from '@themes/theme/theme-options'
import { memo } from 'react'
import { PreviewHeader, PreviewRail, PreviewStatusBar } from './preview-frame'
import { PreviewDocument, PreviewInspector } from './preview-page'
import { PreviewSidebar } from './preview-sidebar'
import './theme-preview.css'

type ThemePreviewProps = { readonly themeId: string; readonly options?: ThemeOptions }

/**
 * The default applies to undefined, so an option that isn't set, or no options at all, gives "on";
 * only an explicit false gives "off".
 */
const onOrOff = (isOn = true) => (isOn ? 'on' : 'off')

/** A miniature of the window in a theme, whatever theme the window around it has. */
export const ThemePreview = ({ themeId, options }: ThemePreviewProps) => (
  <div
    data-testid="theme-preview"
    className="theme-preview"
    aria-hidden="true"
    inert
    data-theme={themeId}
    data-grainy={onOrOff(options?.grainy)}
    data-rounded={onOrOff(options?.rounded)}
    data-sidebar-item-borders={onOrOff(options?.sidebarItemBorders)}
  >
    <Miniature />
  </div>
)

/** Takes its colours from CSS alone, so a drag in a colour picker doesn't render it again. */
const Miniature = memo(() => {
  // Undefined until the project's data is there, so the miniature first renders without banner or
  // flags. Having no props, it renders again only through these hooks.
  const project = useProjects(useOpenProjectId()).data?.projects
  const bannerUrl = project?.banner_image?.url
  // One style object serves both the glow and the sidebar's banner.
  const banner = bannerUrl ? { backgroundImage: cssUrl(bannerUrl) } : undefined
  return (
    <div className="shell grainy-bg">
      <div className="theme-preview-glow" style={banner} />
      <PreviewHeader />
      <div className="shell-body">
        <PreviewRail featureFlags={project?.feature_flags} />
        <PreviewSidebar banner={banner} />
        <div data-testid="theme-preview-main" className="shell-main flex">
          <PreviewDocument />
          <PreviewInspector />
        </div>
      </div>
      <PreviewStatusBar />
    </div>
  )
})
