import { insertBlockAndGoOn } from '@pages/editor/extensions/blocks/insert-block'
import { menuAction } from '@pages/editor/toolbar/menu-action'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import type { Editor } from '@tiptap/core'
import { ImageSelectorDialog } from './image-selector-dialog'

type Props = {
  readonly editor: Editor
  readonly projectId: number
  readonly open: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/** Puts a picture of the project into the text, where the caret stands. */
export function ImageInsertDialog({ editor, projectId, open, onOpenChange }: Props) {
  const { data: images = [] } = useProjectImages(open ? projectId : null)
  const insert = (imageId: number | null) => {
    const image = images.find(({ id }) => id === imageId)
    if (!image?.url) return
    onOpenChange(false)
    const { url: src, name } = image
    const attrs = { src, imageId, alt: name || 'Image' }
    menuAction(editor)
      .command(({ tr }) => {
        insertBlockAndGoOn(tr, editor.schema.nodes.image!.create(attrs))
        return true
      })
      .run()
  }
  return (
    <ImageSelectorDialog
      useDialog
      open={open}
      onOpenChange={onOpenChange}
      projectId={projectId}
      onImageChange={insert}
    />
  )
}
