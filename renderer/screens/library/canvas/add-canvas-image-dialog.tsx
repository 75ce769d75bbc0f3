/*
 * Adds pictures to the canvas, either several chosen from the workspace or one upload. Both ways
 * hand the caller's starting place and `arrange` function to the mutations of
 * `useCanvasImageActions`.
 */
import type { CanvasImage } from '@pages/foundation/data/library/library-decoration'
import { WorkspaceImageDialog } from '../workspace-image-dialog'
import type { CanvasDrop } from './canvas-placement'
import { useCanvasImageActions } from './use-canvas-image-actions'

type Props = {
  readonly open: boolean
  readonly projectId: number | null
  readonly getDrop: (index: number) => CanvasDrop
  readonly arrange: (
    added: readonly CanvasImage[],
    shown: readonly CanvasImage[],
  ) => readonly CanvasImage[]
  readonly onClose: () => void
}

export function AddCanvasImageDialog({ open, projectId, getDrop, arrange, onClose }: Props) {
  const { add, upload } = useCanvasImageActions()
  // Waits for each picture before asking for the next starting place, so `getDrop(1)` runs only
  // after the first add has succeeded. A rejected add ends the loop.
  const addInTurn = async (imageIds: readonly number[]) => {
    try {
      for (const [index, imageId] of imageIds.entries())
        await add.mutateAsync({ imageId, drop: getDrop(index), arrange })
    } catch {
      // The mutation has reported the error; the remaining images are skipped.
    }
  }
  // The parameter hides the nullable prop, as an upload needs a project and is not offered without
  // one. An upload that adds nothing leaves the dialog open.
  const uploadInto = (projectId: number) =>
    upload.mutate(
      { projectId, drop: getDrop(0), arrange },
      { onSuccess: added => added.length > 0 && onClose() },
    )
  return (
    <WorkspaceImageDialog
      multiSelect
      {...{ open, projectId, onClose }}
      onMultiSelectChange={addInTurn}
      upload={
        projectId === null
          ? undefined
          : { onUpload: () => uploadInto(projectId), isPending: upload.isPending }
      }
    />
  )
}
