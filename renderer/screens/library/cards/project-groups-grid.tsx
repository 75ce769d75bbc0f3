import type { LibraryProject } from '../data/project-lists'
import type { RecencyGroup } from '../recency-groups'
import { NewStoryCard } from './new-story-card'
import { ProjectCard } from './project-card'
import './cards.css'

interface ProjectGroupsGridProps {
  groups: readonly RecencyGroup<LibraryProject>[]
  onProjectClick: (projectId: number) => void
}

/** The books as cards, by when they were last worked on. The first group also takes new ones. */
export const ProjectGroupsGrid = ({ groups, onProjectClick }: ProjectGroupsGridProps) => (
  <div className="mx-auto grid w-full gap-12">
    {groups.map(
      ({ name, projects }, at) =>
        (at === 0 || projects.length > 0) && (
          <section key={name} aria-label={name} className="project-group">
            <h2 className="project-group-name">{name}</h2>
            <div className="project-grid">
              {at === 0 && <NewStoryCard />}
              {projects.map(project => (
                <ProjectCard key={project.id} project={project} onOpen={onProjectClick} />
              ))}
            </div>
          </section>
        ),
    )}
  </div>
)
