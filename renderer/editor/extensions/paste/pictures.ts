import { isPicture } from '@pages/foundation/kit/pictures/is-picture'
import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { Fragment } from '@tiptap/pm/model'
import type { EditorState, Transaction } from '@tiptap/pm/state'
import { goOnAfter, insertBlock } from '../blocks/insert-block'
import { caretNear } from './caret-near'
import type { Drop, Paste } from './handlers'

const GALLERY_FORMATS = /^image\/(png|jpeg|webp|gif|tiff)$/

/** An image inside the text is stored again with each save, and a large one would delay all others. */
const LARGEST_IN_TEXT = 1024 * 1024

type ImageAttributes = { readonly src: string; readonly imageId?: number }
export type StorePicture = (picture: File, name: string) => Promise<ImageAttributes>

/**
 * Pasted and dropped images are part of the text as data URLs, until the writer adds them to the project. Large ones
 * are added at once.
 */
function insertPictures(editor: Editor, data: DataTransfer, place: number, store?: StorePicture) {
  const images = [...data.files].filter(isPicture)
  if (images.length === 0 || !editor.isEditable) return false
  const pictures = images.filter(({ type }) => GALLERY_FORMATS.test(type))
  if (pictures.length < images.length) toast.error(translate('editor.image.otherFormat'))
  if (pictures.length > 0) void insertAll(editor, pictures, place, store)
  return true
}

export const pastePictures =
  (editor: Editor, store?: StorePicture): Paste =>
  ({ state }, { clipboardData: data }) =>
    // a copied passage also contains an image of itself
    data?.files.length && !isPassage(data.getData('text/html'))
      ? insertPictures(editor, data, state.selection.to, store)
      : false

export const dropPictures =
  (editor: Editor, store?: StorePicture): Drop =>
  (view, { dataTransfer: data, clientX: left, clientY: top }) => {
    // the browser also adds a file when an image is only moved within a text
    if (!data || data.getData('text/html').includes('data-pm-slice')) return false
    const place = besideBlock(view.state, view.posAtCoords({ left, top })?.pos)
    return insertPictures(editor, data, place, store)
  }

/** The nearer end of the paragraph that an image is dropped on, so that it splits no text. */
function besideBlock({ doc, selection }: EditorState, dropped = selection.to): number {
  const place = doc.resolve(dropped)
  if (!place.parent.isTextblock) return dropped
  return place.parentOffset * 2 < place.parent.content.size ? place.start() : place.end()
}

/** A browser's "Copy image" adds HTML too: a lone `<img>`, whose address the page can't load. */
function isPassage(html: string): boolean {
  if (!html) return false
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return body.textContent.trim() !== '' || body.querySelectorAll('img').length !== 1
}

async function insertAll(
  editor: Editor,
  pictures: readonly File[],
  position: number,
  storePicture?: StorePicture,
): Promise<void> {
  let place = position
  let hasGoneOn = false
  const follow = ({ transaction }: { readonly transaction: Transaction }) => {
    // what is written there meanwhile goes on below the picture, which would else cut the sentence in two
    place = transaction.mapping.map(place, -1)
    hasGoneOn ||= transaction.docChanged || transaction.selectionSet
  }
  editor.on('transaction', follow)
  const images = await Promise.all(pictures.map(picture => readImage(picture, storePicture)))
  editor.off('transaction', follow)
  if (editor.isDestroyed) return
  const { state, view } = editor
  const tr = state.tr.setSelection(caretNear(state.doc, Math.min(place, state.doc.content.size)))
  const caret = tr.selection.to
  const [first, ...others] = images.map(attributes => state.schema.nodes.image!.create(attributes))
  // only one of them takes the place of an empty line
  const end = insertBlock(tr, first!)
  tr.insert(end, others)
  // the writer may have moved the caret meanwhile
  if (hasGoneOn && state.selection.to !== place)
    tr.setSelection(state.selection.map(tr.doc, tr.mapping))
  else goOnAfter(tr, end + Fragment.from(others).size, tr.mapping.map(caret))
  view.dispatch(tr)
}

async function readImage(picture: File, storePicture?: StorePicture) {
  const alt = picture.name.replace(/\.\w+$/, '')
  const stored =
    // no page can show a scan as TIFF, and the project keeps it as PNG
    (picture.size > LARGEST_IN_TEXT || picture.type === 'image/tiff') &&
    (await storePicture?.(picture, alt).catch(error =>
      console.error('A pasted picture stays in the text:', error),
    ))
  return { alt, ...(stored || { src: await readDataUrl(picture) }) }
}
