import PaintBucketIcon from '@hugeicons/core-free-icons/PaintBucketIcon'
import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/dropdown-menu'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { type Choice, ChoiceMenuContent } from '../../toolbar/choice-menu'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { BubbleMenuHost } from '../bubble-menu-host'
import { BlockColorPicker } from './block-color-picker'
import { attributesAt, changeBlock, enclosingBlockPlace, rectOfBlock } from './block-place'

const detailsPlace = enclosingBlockPlace('details')

/** How a part of the text looks that folds away under its summary. */
export const DetailsBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={detailsPlace} getRect={rectOfBlock}>
    <DetailsControls editor={editor} />
  </BubbleMenuHost>
)

const fills = [
  { value: 'tint', label: 'Tint', text: 'editor.details.fill.tint' },
  { value: 'flat', label: 'Flat', text: 'editor.details.fill.flat' },
  { value: 'border-only', label: 'Border only', text: 'editor.details.fill.borderOnly' },
] as const

const borders = [
  { value: 'dashed', label: 'Dashed border', text: 'common.shared.dashed' },
  { value: 'solid', label: 'Solid border', text: 'common.shared.solid' },
  { value: 'none', label: 'No border', text: 'common.none' },
] as const

function DetailsControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const { color, fill, border } = useEditorState({
    editor,
    selector: ({ editor }) => {
      const attributes = attributesAt(editor, detailsPlace(editor.state))
      return {
        color: attributes.detailsBackground ?? null,
        fill: fills.find(({ value }) => value === attributes.detailsFillMode) ?? fills[0],
        border: borders.find(({ value }) => value === attributes.detailsBorder) ?? borders[0],
      }
    },
  })
  const change = (attributes: Readonly<Record<string, unknown>>) =>
    changeBlock(editor, detailsPlace(editor.state), attributes)
  return (
    <EditorToolbar editor={editor} label="Details">
      <BlockColorPicker
        name="Details background color"
        icon={PaintBucketIcon}
        value={color}
        onChange={detailsBackground => change({ detailsBackground })}
      />
      <ToolbarLine />
      <LookMenu
        editor={editor}
        name="Details fill mode"
        shown={t(fill.text)}
        current={fill.value}
        choices={fills}
        onChoose={detailsFillMode => change({ detailsFillMode })}
      />
      <LookMenu
        editor={editor}
        name="Details border"
        shown={t(border.text)}
        current={border.value}
        choices={borders}
        onChoose={detailsBorder => change({ detailsBorder })}
      />
    </EditorToolbar>
  )
}

type LookMenuProps = {
  readonly editor: Editor
  readonly name: string
  readonly shown: string
  readonly current: string
  readonly choices: readonly Choice<string>[]
  readonly onChoose: (value: string) => void
}

const LookMenu = ({ editor, name, shown, ...choice }: LookMenuProps) => (
  <DropdownMenu modal={false}>
    <ToolbarButton
      opens={DropdownMenuTrigger}
      size="sm"
      tooltip={name}
      aria-label={`${name}: ${shown}`}
      className="editor-toolbar-value"
    >
      {shown}
      <Glyph name="chevronDown" size={12} className="opacity-60" />
    </ToolbarButton>
    <ChoiceMenuContent editor={editor} {...choice} />
  </DropdownMenu>
)
