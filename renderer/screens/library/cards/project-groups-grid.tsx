import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { useDeferredValue } from 'react'
import type { RecencyGroup } from '../recency-groups'
import { NewStoryCard } from './new-story-card'
import { ProjectCard } from './project-card'
import './cards.css'

interface ProjectGroupsGridProps {
  groups: readonly RecencyGroup<LibraryProject>[]
  /** In the widest window. */
  cardsInRow: number
  onProjectClick: (projectId: number) => void
}

const ROW_PX = 240

function firstCards(groups: ProjectGroupsGridProps['groups'], cardsInRow: number) {
  let room = cardsInRow * Math.ceil(innerHeight / ROW_PX)
  return groups.map(group => {
    const projects = group.projects.slice(0, room)
    room -= projects.length
    return { ...group, projects }
  })
}

/**
 * The books as cards, by when they were last worked on. The first group also takes new ones. What a
 * window can show comes first, so that a large library doesn't keep its writer waiting.
 */
export function ProjectGroupsGrid({
  groups: all,
  cardsInRow,
  onProjectClick,
}: ProjectGroupsGridProps) {
  const groups = useDeferredValue(all, firstCards(all, cardsInRow))
  return (
    <div className="mx-auto grid w-full gap-12" data-focus-in-place=".project-card">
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
}
