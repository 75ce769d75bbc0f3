import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { cssUrl } from '@pages/foundation/format/numbers'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ProjectColorField } from '../actions/project-color-field'
import { ProjectOptionsMenu } from './project-options-menu'

interface ProjectCardProps {
  project: LibraryProject
  onOpen: (projectId: number) => void
}

/** A book lying on the table: cloth spine, picture on the cover, title below. */
export function ProjectCard({ project, onOpen }: ProjectCardProps) {
  const { t } = useTranslation()
  const { id, name, color, banner_image, segmentCount, conceptCount } = project
  return (
    <article className="project-card">
      <button
        type="button"
        className="project-card-open"
        aria-label={t('projectCard.openProject', { name })}
        onClick={() => onOpen(id)}
      />
      <div
        className="project-card-cover"
        style={{
          backgroundColor: color ?? undefined,
          backgroundImage: banner_image ? cssUrl(banner_image.thumbnail_url) : undefined,
          backgroundPosition: `${project.banner_position_x}% ${project.banner_position_y}%`,
        }}
      >
        <i style={{ backgroundColor: color ?? undefined }} />
      </div>
      <h3 title={name}>{name}</h3>
      <p>
        {t('projectCard.segmentsCount', { count: segmentCount })}
        {conceptCount > 0 && ` · ${t('projectCard.conceptsCount', { count: conceptCount })}`}
      </p>
      <div className="project-card-actions">
        <ProjectColorField project={project} />
        <ProjectOptionsMenu project={project} />
      </div>
    </article>
  )
}
