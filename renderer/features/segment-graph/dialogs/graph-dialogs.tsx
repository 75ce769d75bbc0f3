/*
 * Shows the dialog that the graph context currently asks for: updating or deleting a node, adding
 * images or a relationship, or replacing an image. The kind of the request selects the dialog and
 * narrows the data that goes with it. Closing means setting the request back to null, which each
 * dialog does through the same callback. Changes to images and deletions are carried out here, the
 * rest in the dialogs' own components.
 */
import {
  useChangeSegmentImages,
  useReplaceSegmentImage,
} from '@pages/foundation/data/images/segment-images'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useDeleteFolder } from '../../folders/use-delete-folder'
import { ImageSelectorDialog } from '../../images/image-selector-dialog'
import { RelationshipFormDialog } from '../../relationships/form/relationship-form-dialog'
import { useDeleteSegment } from '../../segments/use-delete-segment'
import { type GraphDialog, useGraph } from '../graph-context'
import type { ImageCard } from '../layout/graph-cards'
import type { FolderNode, SegmentNode } from '../layout/outline-tree'
import { SegmentGraphNodeDialog } from './node-dialog'

type Closable = { readonly onClose: () => void }

export function GraphDialogs({ dialog }: { readonly dialog: GraphDialog }) {
  const { projectId, openDialog } = useGraph()
  const onClose = () => openDialog(null)
  switch (dialog.kind) {
    case 'update':
      return <SegmentGraphNodeDialog node={dialog.node} onClose={onClose} />
    case 'delete':
      return <DeleteNodeDialog node={dialog.node} onClose={onClose} />
    case 'addImages':
      return <AddImagesDialog node={dialog.node} onClose={onClose} />
    // The segment is given as the source without targets, so the other end is left to be chosen in
    // the form.
    case 'addRelationship':
      return (
        <RelationshipFormDialog
          projectId={projectId}
          subject={{ source: { type: 'segment', id: dialog.node.id } }}
          onClose={onClose}
        />
      )
    case 'replaceImage':
      return <ReplaceImageDialog card={dialog.card} onClose={onClose} />
  }
}

function DeleteNodeDialog({ node, onClose }: Closable & { node: FolderNode | SegmentNode }) {
  const folder = useDeleteFolder()
  const segment = useDeleteSegment()
  // Closes only after the deletion has gone through. If it fails, the closing step is skipped and
  // the dialog stays open for another try.
  const remove = async () => {
    // The two mutations take different arguments: a folder is deleted by its id, a segment by its
    // whole node.
    await (node.type === 'folder' ? folder.mutateAsync(node.id) : segment.mutateAsync(node))
    onClose()
  }
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={onClose}
      itemName={node.name}
      movesToTrash
      loading={folder.isPending || segment.isPending}
      onConfirm={() => attempt(remove)}
    />
  )
}

function AddImagesDialog({ node, onClose }: Closable & { readonly node: SegmentNode }) {
  const { mutateAsync: change } = useChangeSegmentImages()
  const held = node.images.map(({ id }) => id)
  // Turns the final selection into a difference from what the segment held. With 1, 2 and 3 held
  // and 2, 3 and 5 chosen, 5 is added and 1 is removed. An unchanged selection gives two empty
  // lists.
  const store = (chosen: readonly number[]) =>
    change({
      segmentId: node.id,
      add: chosen.filter(id => !held.includes(id)),
      remove: held.filter(id => !chosen.includes(id)),
    })
  return (
    <ImageSelectorDialog
      open
      useDialog
      multiSelect
      projectId={node.project_id}
      existingImageIds={held}
      onOpenChange={onClose}
      onMultiSelectChange={chosen => attempt(() => store(chosen))}
    />
  )
}

function ReplaceImageDialog({ card, onClose }: Closable & { readonly card: ImageCard }) {
  const { projectId } = useGraph()
  const { mutateAsync: replace } = useReplaceSegmentImage()
  const imageId = card.image.id
  const choose = (replacementImageId: number | null) => {
    // Clearing the selection or picking the current image changes nothing, so no request is sent.
    // Removing an image is a separate entry in the card's menu.
    if (replacementImageId === null || replacementImageId === imageId) return
    void attempt(() => replace({ segmentId: card.segment.nodeId, imageId, replacementImageId }))
  }
  return (
    <ImageSelectorDialog
      open
      useDialog
      projectId={projectId}
      selectedImageId={imageId}
      onOpenChange={onClose}
      onImageChange={choose}
    />
  )
}
