import { ManuscriptPanelToggleButton } from '@pages/features/manuscripts/panel/manuscript-panel-toggle-button'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { ScrollArea } from '@pages/foundation/kit/scrolling/scroll-area'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ProjectNameEditor } from '@pages/workspace/names/project-name-editor'
import { ConceptsSection } from '../concepts/concepts-section'
import { FilesSection } from '../files/files-section'
import { SidebarHoverPreviewProvider } from '../preview/sidebar-hover-preview'
import { SidebarTagFilter } from '../tags/sidebar-tag-filter'
import { SidebarTagFilterResults } from '../tags/sidebar-tag-filter-results'
import { SidebarTagsProvider } from '../tags/sidebar-tags'
import { useSidebarFilterTags } from '../tags/tag-filter-state'
import { SidebarProjectActions } from './sidebar-project-actions'

type ProjectPanelProps = { readonly projectId: number }

/** The open book: its name, and what it is made of. */
export function ProjectPanel({ projectId }: ProjectPanelProps) {
  const { t } = useTranslation()
  const project = useProjects(projectId).data?.projects
  const filterTags = useSidebarFilterTags(projectId)
  return (
    <>
      <header className="project-header" data-bar="" data-sidebar-project-header>
        <h2 tabIndex={-1}>
          {project && (
            <ProjectNameEditor
              project={project}
              aria-label={t('modules.appIntegrations.discordRichPresence.projectName')}
            />
          )}
        </h2>
        <SidebarTagFilter />
        <SidebarProjectActions />
        <ManuscriptPanelToggleButton />
      </header>
      {filterTags.length > 0 ? (
        <SidebarTagFilterResults projectId={projectId} tags={filterTags} />
      ) : (
        <SidebarTagsProvider key={projectId} projectId={projectId}>
          <ProjectSidebarContent projectId={projectId} />
        </SidebarTagsProvider>
      )}
    </>
  )
}

const ProjectSidebarContent = ({ projectId }: ProjectPanelProps) => (
  <SidebarHoverPreviewProvider>
    <ScrollArea
      className="project-scroll-area"
      viewport={
        <div
          className="project-scroll"
          // the rows take the focus
          tabIndex={-1}
          data-row-scroll
          data-sidebar-tag-hover-root={projectId}
        />
      }
    >
      <FilesSection projectId={projectId} />
      <ConceptsSection projectId={projectId} />
    </ScrollArea>
  </SidebarHoverPreviewProvider>
)
