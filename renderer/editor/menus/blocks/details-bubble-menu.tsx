/*
 * Offers the background, fill and border of the fold around the selection. The position comes from
 * one lookup that serves the menu host, the reading of attributes and each change, so all three
 * mean the same fold. Values are read through a selector and matched against the lists of choices,
 * and a choice is written back as a single attribute. The selection may stay inside the text, as
 * the fold needn't be selected itself.
 */
import DropletIcon from '@hugeicons/core-free-icons/DropletIcon'
import PaintBrush01Icon from '@hugeicons/core-free-icons/PaintBrush01Icon'
import PaintBucketIcon from '@hugeicons/core-free-icons/PaintBucketIcon'
import SquareIcon from '@hugeicons/core-free-icons/SquareIcon'
import { Glyph } from '@pages/foundation/kit/glyph'
import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { type Choice, ChoiceMenuContent } from '../../toolbar/choice-menu'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { BubbleMenuHost } from '../bubble-menu-host'
import { BlockColorPicker } from './block-color-picker'
import { attributesAt, changeBlock, enclosingBlockPlace, rectOfBlock } from './block-place'

/**
 * Searches outwards from the start of the selection, so in nested folds the inner one is edited. A
 * fold that is itself selected counts only if no other fold encloses it.
 */
const detailsPlace = enclosingBlockPlace('details')

/** How a part of the text looks that folds away under its summary. */
export const DetailsBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={detailsPlace} getRect={rectOfBlock}>
    <DetailsControls editor={editor} />
  </BubbleMenuHost>
)

/** `label` names a choice in its menu, `text` on the button that shows it. */
const fills = [
  {
    value: 'tint',
    label: 'editor.details.fill.tint',
    text: 'editor.details.fill.tint',
    icon: DropletIcon,
  },
  {
    value: 'flat',
    label: 'editor.details.fill.flat',
    text: 'editor.details.fill.flat',
    icon: PaintBrush01Icon,
  },
  {
    value: 'border-only',
    label: 'editor.details.fill.borderOnlyChoice',
    text: 'editor.details.fill.borderOnly',
    icon: SquareIcon,
  },
] as const

/**
 * The first entry is also the fallback for a missing or unknown value, so the order matters: with
 * "dotted" stored, the menu would show "dashed".
 */
const borders = [
  { value: 'dashed', label: 'editor.details.border.dashed', text: 'common.shared.dashed' },
  { value: 'solid', label: 'editor.details.border.solid', text: 'common.shared.solid' },
  { value: 'none', label: 'editor.details.border.none', text: 'common.none' },
] as const

function DetailsControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const { color, fill, border } = useEditorState({
    editor,
    // Outside a fold the attributes are an empty object, which gives no colour and the first entry
    // of both lists. This fallback is only for display and isn't written to the document.
    selector: ({ editor }) => {
      const attributes = attributesAt(editor, detailsPlace(editor.state))
      return {
        color: attributes.detailsBackground ?? null,
        fill: fills.find(({ value }) => value === attributes.detailsFillMode) ?? fills[0],
        border: borders.find(({ value }) => value === attributes.detailsBorder) ?? borders[0],
      }
    },
  })
  // Finds the fold anew for each change, because its position may have moved since the last
  // render.
  const change = (attributes: Readonly<Record<string, unknown>>) =>
    changeBlock(editor, detailsPlace(editor.state), attributes)
  return (
    <EditorToolbar editor={editor} label={t('editor.details.name')}>
      <BlockColorPicker
        name={t('editor.details.background')}
        icon={PaintBucketIcon}
        value={color}
        onChange={detailsBackground => change({ detailsBackground })}
      />
      <ToolbarLine />
      <LookMenu
        editor={editor}
        name={t('editor.details.fill.name')}
        shown={t(fill.text)}
        current={fill.value}
        choices={fills.map(each => ({ ...each, label: t(each.label) }))}
        onChoose={detailsFillMode => change({ detailsFillMode })}
      />
      <LookMenu
        editor={editor}
        name={t('editor.details.border.name')}
        shown={t(border.text)}
        current={border.value}
        choices={borders.map(each => ({ ...each, label: t(each.label) }))}
        onChoose={detailsBorder => change({ detailsBorder })}
      />
    </EditorToolbar>
  )
}

type LookMenuProps = {
  readonly editor: Editor
  readonly name: string
  /**
   * Already translated, and used both on the button and in its accessible label.
   */
  readonly shown: string
  /**
   * The stored value of the choice, not its text.
   */
  readonly current: string
  readonly choices: readonly Choice<string>[]
  readonly onChoose: (value: string) => void
}

/**
 * The rest, `current`, `choices` and `onChoose`, goes to the menu's content unchanged; only what
 * the button needs is taken out here.
 */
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
