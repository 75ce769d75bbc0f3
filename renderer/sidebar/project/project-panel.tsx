import { useProjects } from '@pages/foundation/data/projects/projects'
import { FilesSection } from '../files/files-section'
import { SidebarHoverPreviewProvider } from '../preview/sidebar-hover-preview'
import { SidebarProjectActions } from './sidebar-project-actions'

type ProjectPanelProps = { readonly projectId: number }

/** The open book: its name, and what it is made of. */
export function ProjectPanel({ projectId }: ProjectPanelProps) {
  const name = useProjects(projectId).data?.projects.name
  return (
    <>
      <header className="project-header" data-sidebar-project-header>
        <h2 title={name}>{name}</h2>
        <SidebarProjectActions />
      </header>
      <ProjectSidebarContent key={projectId} projectId={projectId} />
    </>
  )
}

const ProjectSidebarContent = ({ projectId }: ProjectPanelProps) => (
  <SidebarHoverPreviewProvider>
    <div className="project-scroll" data-sidebar-scroll>
      <FilesSection projectId={projectId} />
    </div>
  </SidebarHoverPreviewProvider>
)
