/*
 * Shows the picture above a concept and lets the writer replace, move or remove it. The banner and
 * the menu below the title share no state: both send a set of banner fields through onChange and
 * draw again from the concept they are given. A banner's mode, image and position are written
 * together, so that no field of an earlier choice is left behind.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import type { ConceptFields } from '@pages/features/concepts/use-update-concept'
import { EditableBannerImage } from '@pages/features/images/editable-banner-image'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'

type Props = {
  readonly concept: ConceptRecord
  readonly onChange: (fields: ConceptFields) => Promise<unknown>
}

/**
 * A new image starts centered at 50/50, as the position of the previous one would mean nothing for
 * it. Positions are strings in these fields.
 */
const withImage = (id: number): ConceptFields => ({
  banner_mode: 'custom',
  banner_image_id: id,
  banner_position_x: '50',
  banner_position_y: '50',
})

/**
 * Clears the concept's own image and position along with the mode, so going back to a custom
 * banner means choosing an image again.
 */
const withoutOwnImage = (banner_mode: 'hidden' | 'project'): ConceptFields => ({
  banner_mode,
  banner_image_id: null,
  banner_position_x: null,
  banner_position_y: null,
})

/** The picture above a concept's title: its own, or its project's. */
export function ConceptBanner({ concept, onChange }: Props) {
  // The position can be dragged only in custom mode, because a project's image is not the
  // concept's to move. Only y follows the drag, and x is written as '50' each time. A concept in
  // the trash gets no handler for selecting another image.
  const { banner_mode: mode, banner_image: image } = concept
  // Any mode other than 'hidden' draws the image the record carries; without one there is no
  // banner, whatever the mode says.
  if (mode === 'hidden' || !image) return null
  return (
    <EditableBannerImage
      entity="concept"
      className="h-92 max-h-[40vh]"
      projectId={concept.project_id}
      image={image}
      positionX={concept.banner_position_x}
      positionY={concept.banner_position_y}
      onSelectImage={concept.deleted_at ? undefined : id => attempt(() => onChange(withImage(id)))}
      onCommitPosition={
        mode === 'custom'
          ? y => onChange({ banner_position_x: '50', banner_position_y: y })
          : undefined
      }
      onClearImage={() => attempt(() => onChange(withoutOwnImage('hidden')))}
    />
  )
}

/** Chooses that picture, from below the title. */
export function HeaderImageMenu({ concept, onChange }: Props) {
  const { t } = useTranslation()
  // Kept outside the menu, since the dialog is its sibling and has to stay open after the menu has
  // closed. The dialog marks an image as selected only in custom mode, and a null id from it
  // changes nothing.
  const [isPicking, setIsPicking] = useState(false)
  const { banner_mode: mode, project_id: projectId } = concept
  // False while the project is still loading, so the item for the project's image stays disabled
  // until an image is known to exist.
  const hasProjectImage = Boolean(useProjects(projectId).data?.projects.banner_image_id)
  const change = (fields: ConceptFields) => attempt(() => onChange(fields))
  return (
    <>
      <DropdownMenu modal={false}>
        <DropdownMenuTrigger render={<Button variant="ghost" size="xs" className="font-normal" />}>
          <LineIcon icon={Image01Icon} size={14} />
          {t('common.shared.headerImage')}
        </DropdownMenuTrigger>
        <DropdownMenuContent align="start">
          <DropdownMenuItem onClick={() => setIsPicking(true)}>
            {t('common.shared.headerImage')}
          </DropdownMenuItem>
          <DropdownMenuItem
            disabled={mode === 'project' || !hasProjectImage}
            onClick={() => change(withoutOwnImage('project'))}
          >
            {t('banner.actions.useProjectImage')}
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem
            disabled={mode === 'hidden'}
            onClick={() => change(withoutOwnImage('hidden'))}
          >
            {t('banner.actions.hideBackground')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <ImageSelectorDialog
        useDialog
        projectId={projectId}
        open={isPicking}
        onOpenChange={setIsPicking}
        selectedImageId={mode === 'custom' ? concept.banner_image_id : null}
        onImageChange={id => id !== null && change(withImage(id))}
      />
    </>
  )
}
