import { readDataUrl } from '@pages/foundation/kit/read-data-url'
import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import { Extension } from '@tiptap/core'
import { Plugin, Selection, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { insertBlockAndGoOn } from './insert-block'

/** What the project's pictures can be. */
const GALLERY_FORMATS = /^image\/(png|jpeg|webp|gif)$/

/** Pictures that are pasted or dropped stand in the text at once; the writer may then keep them. */
export const ImagePaste = Extension.create({
  name: 'imagePaste',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handlePaste: (view, { clipboardData }) => {
          // a copied passage brings a picture of itself along
          if (!clipboardData?.files.length || isPassage(clipboardData.getData('text/html')))
            return false
          return insertPictures(view, clipboardData, view.state.selection.to)
        },
        handleDrop: (view, { dataTransfer, clientX, clientY }) => {
          const place = view.posAtCoords({ left: clientX, top: clientY })
          return insertPictures(view, dataTransfer, place?.pos ?? view.state.selection.to)
        },
      },
    }),
  ],
})

/** A browser's "Copy image" adds HTML too: a lone `<img>`, whose address the page can't load. */
function isPassage(html: string): boolean {
  if (!html) return false
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return body.textContent.trim() !== '' || body.querySelectorAll('img').length !== 1
}

function insertPictures(view: EditorView, data: DataTransfer | null, position: number): boolean {
  const images = [...(data?.files ?? [])].filter(({ type }) => type.startsWith('image/'))
  if (images.length === 0 || !view.editable) return false
  const pictures = images.filter(({ type }) => GALLERY_FORMATS.test(type))
  if (pictures.length === 0) toast.error(translate('editor.image.otherFormat'))
  else void insertAll(view, pictures, position)
  return true
}

async function insertAll(view: EditorView, pictures: File[], position: number): Promise<void> {
  const sources = await Promise.all(pictures.map(readDataUrl))
  if (view.isDestroyed) return
  const { state } = view
  const images = sources.map((src, index) =>
    state.schema.nodes.image!.create({ src, alt: pictures[index]!.name.replace(/\.\w+$/, '') }),
  )
  const place = Selection.near(state.doc.resolve(Math.min(position, state.doc.content.size)))
  // beside a block that is selected as a whole, not in its place
  const tr = state.tr.setSelection(TextSelection.create(state.doc, place.to))
  for (const image of images) insertBlockAndGoOn(tr, image)
  view.dispatch(tr)
}
