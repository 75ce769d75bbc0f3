import AlignBoxMiddleCenterIcon from '@hugeicons/core-free-icons/AlignBoxMiddleCenterIcon'
import AlignBoxMiddleLeftIcon from '@hugeicons/core-free-icons/AlignBoxMiddleLeftIcon'
import AlignBoxMiddleRightIcon from '@hugeicons/core-free-icons/AlignBoxMiddleRightIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import FlipHorizontalIcon from '@hugeicons/core-free-icons/FlipHorizontalIcon'
import FlipVerticalIcon from '@hugeicons/core-free-icons/FlipVerticalIcon'
import ReloadIcon from '@hugeicons/core-free-icons/ReloadIcon'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { menuAction } from '../../toolbar/menu-action'
import { BubbleMenuHost } from '../bubble-menu-host'
import { attributesAt, changeBlock, rectOfBlock, selectedBlockPlace } from './block-place'

const imagePlace = selectedBlockPlace('image')

/** The size and place of a selected picture. */
export const ImageBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={imagePlace} getRect={rectOfBlock}>
    <ImageControls editor={editor} />
  </BubbleMenuHost>
)

const sizes = [
  { letter: 'S', width: 200, text: 'tooltips.image.small200' },
  { letter: 'M', width: 400, text: 'tooltips.image.medium400' },
  { letter: 'L', width: '100%', text: 'tooltips.image.large100' },
] as const

const alignments = [
  { value: 'left', text: 'tooltips.image.align.left', icon: AlignBoxMiddleLeftIcon },
  { value: 'center', text: 'tooltips.image.align.center', icon: AlignBoxMiddleCenterIcon },
  { value: 'right', text: 'tooltips.image.align.right', icon: AlignBoxMiddleRightIcon },
] as const

const flips = [
  { name: 'flipX', text: 'tooltips.image.flipHorizontal', icon: FlipHorizontalIcon },
  { name: 'flipY', text: 'tooltips.image.flipVertical', icon: FlipVerticalIcon },
] as const

const plainImage = { width: null, alignment: 'center', flipX: false, flipY: false }

function ImageControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const image = useEditorState({
    editor,
    selector: ({ editor }) => {
      const { width, alignment, flipX, flipY } = attributesAt(editor, imagePlace(editor.state))
      return { width, alignment: alignment ?? 'center', flipX: !!flipX, flipY: !!flipY }
    },
  })
  const change = (attributes: Partial<typeof plainImage> | { readonly width: number | string }) =>
    changeBlock(editor, imagePlace(editor.state), attributes)
  return (
    <EditorToolbar editor={editor} label={t('common.image')}>
      {sizes.map(({ letter, width, text }) => (
        <ToolbarButton
          key={letter}
          tooltip={t(text)}
          aria-pressed={isWidth(image.width, width)}
          onClick={() => change({ width })}
        >
          {letter}
        </ToolbarButton>
      ))}
      <ToolbarLine />
      {alignments.map(({ value, text, icon }) => (
        <ToolbarButton
          key={value}
          icon={icon}
          tooltip={t(text)}
          aria-pressed={image.alignment === value}
          onClick={() => change({ alignment: value })}
        />
      ))}
      <ToolbarLine />
      {flips.map(({ name, text, icon }) => (
        <ToolbarButton
          key={name}
          icon={icon}
          tooltip={t(text)}
          aria-pressed={image[name]}
          onClick={() => change({ [name]: !image[name] })}
        />
      ))}
      <ToolbarLine />
      <ToolbarButton
        icon={ReloadIcon}
        tooltip={t('tooltips.image.resetImage')}
        onClick={() => change(plainImage)}
      />
      <ToolbarButton
        icon={Delete02Icon}
        tooltip={t('tooltips.image.deleteImage')}
        className="text-destructive"
        onClick={() => menuAction(editor).deleteSelection().run()}
      />
    </EditorToolbar>
  )
}

/** Older documents keep a width in pixels as text. */
const isWidth = (width: unknown, wanted: number | string) =>
  typeof wanted === 'number' && typeof width === 'string'
    ? !width.endsWith('%') && Number.parseInt(width, 10) === wanted
    : width === wanted
