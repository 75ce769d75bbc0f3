import { EditableBannerImage } from '@pages/features/images/editable-banner-image'
import { useUpdateProject } from '@pages/foundation/data/projects/projects'
import { type Project, useSaveProject } from './use-save-project'

type Props = {
  readonly project: Project
  readonly image: { readonly id: number; readonly url: string } | null | undefined
}

export function DashboardProjectBanner({ project, image }: Props) {
  const save = useSaveProject(project.id)
  // The banner reports a position that could not be stored, and takes it back.
  const { mutateAsync: update } = useUpdateProject()
  return (
    <EditableBannerImage
      entity="project"
      projectId={project.id}
      image={image}
      positionX={project.banner_position_x}
      positionY={project.banner_position_y}
      className="h-64 max-h-[30vh] bg-transparent lg:h-80 xl:h-96 [&>img]:mask-b-from-30%"
      controlsClassName="top-3 bottom-auto"
      onSelectImage={id =>
        save({ banner_image_id: id, banner_position_x: '50', banner_position_y: '50' })
      }
      onCommitPosition={y =>
        update({ id: project.id, banner_position_x: '50', banner_position_y: y })
      }
      onClearImage={() =>
        save({ banner_image_id: null, banner_position_x: null, banner_position_y: null })
      }
    />
  )
}
