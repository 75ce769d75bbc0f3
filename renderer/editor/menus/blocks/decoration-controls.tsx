/*
 * Shows and edits the attributes of the selected decoration. The toolbar reads them from the
 * editor state through a selector, and its buttons write back through one function that looks up
 * the selected node again and sets only the attributes it is given. The document is thus the only
 * store of these values, and the buttons show a change once the editor state has it. The chooser
 * keeps just its open state and reports an id to the toolbar. Deleting acts on the selection
 * instead of a position.
 */
import AlignBoxMiddleCenterIcon from '@hugeicons/core-free-icons/AlignBoxMiddleCenterIcon'
import AlignBoxMiddleLeftIcon from '@hugeicons/core-free-icons/AlignBoxMiddleLeftIcon'
import AlignBoxMiddleRightIcon from '@hugeicons/core-free-icons/AlignBoxMiddleRightIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import FlipHorizontalIcon from '@hugeicons/core-free-icons/FlipHorizontalIcon'
import FlipVerticalIcon from '@hugeicons/core-free-icons/FlipVerticalIcon'
import ReloadIcon from '@hugeicons/core-free-icons/ReloadIcon'
import { Glyph } from '@pages/foundation/kit/glyph'
import { IconToggleButton } from '@pages/foundation/kit/pickers/icon-toggle-grid'
import { Popover, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { DecorationCatalog, findDecoration } from '@pages/foundation/ornaments/decoration-catalog'
import { DecorationDrawing } from '@pages/foundation/ornaments/decoration-drawing'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { useState } from 'react'
import { EditorColorMenu } from '../../toolbar/color/editor-color-menu'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { type ActionSeries, menuAction } from '../../toolbar/menu-action'
import { ToolbarPopoverContent } from '../../toolbar/toolbar-popover'
import { attributesAt, changeBlock, decorationPlace } from './block-place'

/**
 * The widths are stored as these very strings, and a button counts as pressed only on an exact
 * match. With "45%" M is pressed; with "50%" or null no button is.
 */
const DECORATION_SIZE_PRESETS = { S: '25%', M: '45%', L: '70%' } as const

/**
 * `side` is both the stored value and the last part of the text key, so a new side needs a text as
 * well.
 */
const alignments = [
  { side: 'left', icon: AlignBoxMiddleLeftIcon },
  { side: 'center', icon: AlignBoxMiddleCenterIcon },
  { side: 'right', icon: AlignBoxMiddleRightIcon },
] as const

/**
 * `name` is at once the attribute that is toggled and the last part of its text key.
 */
const flips = [
  { name: 'flipX', icon: FlipHorizontalIcon },
  { name: 'flipY', icon: FlipVerticalIcon },
] as const

/**
 * What a reset writes. The id of the drawing is left out on purpose of the result: `changeBlock`
 * touches only the names listed, so the chosen drawing survives. An attribute added to the
 * controls has to be added here too, or a reset will skip it.
 */
const plainDecoration = {
  width: null,
  color: null,
  alignment: 'center',
  flipX: false,
  flipY: false,
}

export function DecorationControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  // Without a selected decoration this is an empty object, so each value may be undefined. That is
  // why the buttons below fall back to null or "center", and compare the flips with `true`.
  const decoration = useEditorState({
    editor,
    selector: ({ editor }) => attributesAt(editor, decorationPlace(editor.state)),
  })
  // Looks up the position at the time of the call, not of the render, since edits may have moved
  // the node in between. If no decoration is selected any more, the position is null and nothing
  // happens. `series` comes from the colour menu alone; the other buttons leave it out.
  const change = (attributes: Readonly<Record<string, unknown>>, series?: ActionSeries) =>
    changeBlock(editor, decorationPlace(editor.state), attributes, series)
  return (
    <EditorToolbar editor={editor} label={t('editor.decoration.name')}>
      <DecorationChooser
        editor={editor}
        currentId={decoration.decorationId}
        onChoose={decorationId => change({ decorationId })}
      />
      <ToolbarLine />
      {Object.entries(DECORATION_SIZE_PRESETS).map(([letter, width]) => (
        <ToolbarButton
          key={letter}
          tooltip={t('editor.decoration.size', { letter })}
          aria-pressed={decoration.width === width}
          onClick={() => change({ width })}
        >
          {letter}
        </ToolbarButton>
      ))}
      <ToolbarLine />
      <EditorColorMenu
        editor={editor}
        textColor={decoration.color ?? null}
        textLabel={t('common.shared.textColor')}
        onTextColorChange={(color, series) => change({ color }, series)}
      />
      <ToolbarLine />
      {alignments.map(({ side, icon }) => (
        <ToolbarButton
          key={side}
          icon={icon}
          tooltip={t(`editor.decoration.align.${side}`)}
          aria-pressed={(decoration.alignment ?? 'center') === side}
          onClick={() => change({ alignment: side })}
        />
      ))}
      <ToolbarLine />
      {flips.map(({ name, icon }) => (
        <ToolbarButton
          key={name}
          icon={icon}
          tooltip={t(`editor.decoration.${name}`)}
          aria-pressed={decoration[name] === true}
          onClick={() => change({ [name]: decoration[name] !== true })}
        />
      ))}
      <ToolbarLine />
      <ToolbarButton
        icon={ReloadIcon}
        tooltip={t('editor.decoration.reset')}
        onClick={() => change(plainDecoration)}
      />
      <ToolbarButton
        icon={Delete02Icon}
        tooltip={t('editor.decoration.delete')}
        className="text-destructive"
        onClick={() => menuAction(editor).deleteSelection().run()}
      />
    </EditorToolbar>
  )
}

type DecorationChooserProps = {
  readonly editor: Editor
  /**
   * Comes from the document's attributes, so it may be missing or match no entry.
   */
  readonly currentId: unknown
  readonly onChoose: (id: string) => void
}

function DecorationChooser({ editor, currentId, onChoose }: DecorationChooserProps) {
  const { t } = useTranslation()
  // Held here, not in the popover, so that a choice in the grid can close it.
  const [isOpen, setOpen] = useState(false)
  // If no entry is found, the button shows the general name instead of a drawing. The grid
  // compares its entries with this object by identity, so then none is pressed.
  const current = findDecoration(currentId)
  const label = t('editor.decoration.choose')
  return (
    <Popover modal="trap-focus" open={isOpen} onOpenChange={setOpen}>
      <ToolbarButton
        opens={PopoverTrigger}
        size="sm"
        tooltip={label}
        aria-label={label}
        className="editor-toolbar-value"
      >
        {current ? (
          <DecorationDrawing entry={current} className="h-5 w-16" />
        ) : (
          t('editor.decoration.name')
        )}
        <Glyph name="chevronDown" size={12} className="opacity-60" />
      </ToolbarButton>
      <ToolbarPopoverContent
        editor={editor}
        aria-label={label}
        className="grid max-h-[min(400px,var(--available-height))] w-112 grid-cols-3 gap-1 p-2"
      >
        {DecorationCatalog.map((entry, index) => (
          <IconToggleButton
            key={entry.id}
            label={t('editor.decoration.numbered', { number: index + 1 })}
            pressed={entry === current}
            className="h-14 w-full p-2"
            onClick={() => {
              // One choice settles it, so the grid closes right after the id is handed on.
              onChoose(entry.id)
              setOpen(false)
            }}
          >
            <DecorationDrawing entry={entry} className="h-10 w-full" />
          </IconToggleButton>
        ))}
      </ToolbarPopoverContent>
    </Popover>
  )
}
