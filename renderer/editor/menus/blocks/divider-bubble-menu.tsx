/*
 * Edits the line, the mark and the colours of the selected divider. A selector turns its
 * attributes into an ornament and two colours, which the toolbar and the style picker show.
 * Changes go the other way as chain commands through one function, which selects the divider again
 * at its old position; without that the menu would lose its place, since it depends on a node
 * selection. The style picker hands back a whole ornament each time, with the half that wasn't
 * touched carried over.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import { IconToggleButton } from '@pages/foundation/kit/pickers/icon-toggle-grid'
import { Popover, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { Separator } from '@pages/foundation/kit/separator'
import { DividerOrnament } from '@pages/foundation/ornaments/divider-ornament'
import { MarkPicker } from '@pages/foundation/ornaments/mark-picker'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  DIVIDER_LINES,
  getDividerColor,
  type DividerOrnament as Ornament,
  resolveDividerOrnament,
} from '@shared/content/divider'
import type { ChainedCommands, Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { useState } from 'react'
import { EditorColorMenu } from '../../toolbar/color/editor-color-menu'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { type ActionSeries, menuAction } from '../../toolbar/menu-action'
import { ToolbarPopoverContent } from '../../toolbar/toolbar-popover'
import { BubbleMenuHost } from '../bubble-menu-host'
import { attributesAt, rectOfBlock, selectedBlockPlace } from './block-place'

/**
 * Yields a position only while the divider itself is selected, and null for a caret next to it.
 */
const dividerPlace = selectedBlockPlace('horizontalRule')

/** The line and the mark of a selected divider, and their colours. */
export const DividerBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={dividerPlace} getRect={rectOfBlock}>
    <DividerControls editor={editor} />
  </BubbleMenuHost>
)

/**
 * Shown when the attributes resolve to no ornament: a straight line without a mark.
 */
const plainRule: Ornament = { line: 'straight', mark: null }

function DividerControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const { ornament, lineColor, markColor } = useEditorState({
    editor,
    // The attributes are an empty object when no divider is selected, so the helpers have to cope
    // with missing values here. Only the ornament gets a fallback; the colours are passed on as
    // `getDividerColor` returns them.
    selector: ({ editor }) => {
      const attributes = attributesAt(editor, dividerPlace(editor.state))
      return {
        ornament: resolveDividerOrnament(attributes) ?? plainRule,
        lineColor: getDividerColor(attributes.dividerColor),
        markColor: getDividerColor(attributes.dividerMarkColor),
      }
    },
  })
  // `act` adds its commands to a chain that is already begun, and must return that chain so that
  // the selection can follow in the same run. `series` is passed through from the colour menu,
  // which makes it part of how the chain begins.
  const change = (act: (chain: ChainedCommands) => ChainedCommands, series?: ActionSeries) => {
    // Has to be read before `act` runs, as the command may replace the node and with it the
    // selection. If no divider is selected any more, nothing is run.
    const place = dividerPlace(editor.state)
    if (place === null) return
    // another divider takes the place of this one, and is to stay selected
    act(menuAction(editor, series)).setNodeSelection(place).run()
  }
  return (
    <EditorToolbar editor={editor} label={t('editor.formatting.divider')}>
      <DividerStylePicker
        editor={editor}
        ornament={ornament}
        color={lineColor}
        markColor={markColor}
        // the picker stays open, and has to keep the focus
        onChange={next => change(chain => chain.setDividerOrnament(next), { hasBegun: false })}
      />
      <EditorColorMenu
        editor={editor}
        textColor={lineColor}
        highlightColor={markColor}
        onTextColorChange={(color, series) => change(chain => chain.setDividerColor(color), series)}
        onHighlightColorChange={
          ornament.mark === null
            ? undefined
            : (color, series) => change(chain => chain.setDividerMarkColor(color), series)
        }
        textLabel={t('editor.divider.lineColor')}
        highlightLabel={t('editor.divider.markColor')}
        highlightClearLabel={t('editor.divider.sameAsLine')}
        triggerLabel={t('editor.divider.color')}
      />
      <ToolbarLine />
      <ToolbarButton
        icon={Delete02Icon}
        tooltip={t('editor.divider.delete')}
        className="text-destructive"
        onClick={() => menuAction(editor).deleteSelection().run()}
      />
    </EditorToolbar>
  )
}

type DividerStylePickerProps = {
  readonly editor: Editor
  readonly ornament: Ornament
  /**
   * Colours the line in the button's preview; with null the preview inherits the colour of its
   * surroundings.
   */
  readonly color: string | null
  readonly markColor: string | null
  /**
   * Takes the complete ornament. Choosing a line sends the present mark along, and choosing a mark
   * sends the present line: from a straight line with no mark, a chosen mark gives that mark on a
   * straight line.
   */
  readonly onChange: (ornament: Ornament) => void
}

/**
 * The lines on offer depend on the mark: "none" is among them only while there is a mark. Each is
 * drawn with the present mark, so the grid shows the result and not the bare line.
 */
function DividerStylePicker({
  editor,
  ornament: { line, mark },
  color,
  markColor,
  onChange,
}: DividerStylePickerProps) {
  const { t } = useTranslation()
  // Changed only by the popover itself. Unlike in the chooser for decorations, a choice doesn't
  // close it, so line and mark can be set one after the other.
  const [isOpen, setOpen] = useState(false)
  return (
    <Popover modal="trap-focus" open={isOpen} onOpenChange={setOpen}>
      <ToolbarButton
        opens={PopoverTrigger}
        size="sm"
        tooltip={t('editor.divider.style')}
        aria-label={t('editor.divider.style')}
        className="editor-toolbar-value"
      >
        <span className="w-20" style={{ color: color ?? undefined }}>
          <DividerOrnament line={line} mark={mark} markColor={markColor} height={12} />
        </span>
        <Glyph name="chevronDown" size={12} className="opacity-60" />
      </ToolbarButton>
      <ToolbarPopoverContent
        editor={editor}
        aria-label={t('editor.divider.style')}
        className="grid max-h-[min(400px,var(--available-height))] w-77 justify-center gap-2 p-2 pb-0"
      >
        <fieldset aria-label={t('editor.divider.line')} className="grid w-70 grid-cols-4 gap-1">
          {dividerLinesFor(mark).map(offered => (
            <IconToggleButton
              key={offered}
              label={t(`ornaments.lines.${offered}`)}
              pressed={offered === line}
              className="w-full px-1"
              onClick={() => onChange({ line: offered, mark })}
            >
              <DividerOrnament line={offered} mark={mark} height={14} />
            </IconToggleButton>
          ))}
        </fieldset>
        <Separator />
        <MarkPicker
          value={mark}
          autoFocusSearch={false}
          onSelect={chosen => onChange({ line, mark: chosen })}
        />
      </ToolbarPopoverContent>
    </Popover>
  )
}

/** A divider without a mark needs a line, or there would be nothing to see. */
const dividerLinesFor = (mark: string | null) =>
  mark === null ? DIVIDER_LINES.filter(line => line !== 'none') : DIVIDER_LINES
