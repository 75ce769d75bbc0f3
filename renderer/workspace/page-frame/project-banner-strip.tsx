import { useProjects } from '@pages/foundation/data/projects/projects'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import { readBannerBackground } from '@pages/foundation/kit/background/background-setting'
import { mergeClassNames } from '@pages/foundation/kit/class-names'

type ProjectBannerStripProps = { readonly projectId: number; readonly className?: string }

/** The project's name over its banner picture: says whose data a dialog edits. */
export function ProjectBannerStrip({ projectId, className }: ProjectBannerStripProps) {
  const project = useProjects(projectId).data?.projects
  const banner = { ...readBannerBackground(null, project), opacity: 1 }
  return (
    <div
      className={mergeClassNames(
        'relative flex h-16 items-end overflow-hidden rounded-md bg-(--wash) p-2',
        className,
      )}
    >
      <div className="absolute inset-0 mask-b-to-70%" style={backgroundImageStyle(banner)} />
      <span className="relative truncate font-medium font-serif text-base text-foreground">
        {project?.name}
      </span>
    </div>
  )
}
