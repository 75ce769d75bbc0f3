import {
  type ColorAction,
  lastColorActionAtom,
  recentHighlightColorsAtom,
  recentTextColorsAtom,
} from '@pages/foundation/icons/recent-picks'
import { useRecentList } from '@pages/foundation/kit/pickers/use-recent-list'
import { Popover, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { normalizeHexColor } from '@themes/color/hex'
import type { Editor } from '@tiptap/core'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { ToolbarButton } from '../editor-toolbar'
import type { ActionSeries } from '../menu-action'
import { SplitButton } from '../split-button'
import { ToolbarPopoverContent, useCloseOnTyping } from '../toolbar-popover'
import { ColorMenuSection } from './color-menu-section'
import { RECENT_COLOR_LIMIT } from './recent-colors'

/** Null clears the colour. Colours that are tried one after another share a `series`. */
export type ChangeColor = (color: string | null, series?: ActionSeries) => void

type EditorColorMenuProps = {
  readonly editor: Editor
  readonly textColor: string | null
  readonly highlightColor?: string | null
  readonly onTextColorChange: ChangeColor
  /** Without it, only the text colour can be chosen. */
  readonly onHighlightColorChange?: ChangeColor
  readonly textLabel: string
  readonly highlightLabel?: string
  readonly highlightClearLabel?: string
  readonly triggerLabel?: string
  readonly onOpenChange?: (isOpen: boolean) => void
}

/** Gives words the colour that was used last, or another one. */
export function EditorColorMenu({
  editor,
  textColor,
  highlightColor = null,
  onTextColorChange,
  onHighlightColorChange,
  textLabel,
  highlightLabel,
  highlightClearLabel,
  triggerLabel = textLabel,
  onOpenChange,
}: EditorColorMenuProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [lastAction, setLastAction] = useAtom(lastColorActionAtom)
  const [recentText, rememberText] = useRecentList(recentTextColorsAtom, RECENT_COLOR_LIMIT)
  const [recentHighlights, rememberHighlight] = useRecentList(
    recentHighlightColorsAtom,
    RECENT_COLOR_LIMIT,
  )
  const kinds = {
    text: { change: onTextColorChange, remember: rememberText },
    highlight: { change: onHighlightColorChange, remember: rememberHighlight },
  }
  const changeOpen = (open: boolean) => {
    setOpen(open)
    onOpenChange?.(open)
  }
  useCloseOnTyping(editor, isOpen, () => changeOpen(false))
  const apply = (type: ColorAction['type'], chosen: string | null, series?: ActionSeries) => {
    const color = normalizeHexColor(chosen ?? '')
    const { change, remember } = kinds[type]
    if (!color || !change) return
    change(color, series)
    remember(color)
    setLastAction({ type, color })
  }
  const isUsable = lastAction?.color && kinds[lastAction.type].change
  const sectionFor = (type: ColorAction['type']) => ({
    type,
    onPick: (color: string) => {
      apply(type, color)
      changeOpen(false)
    },
    onClear: () => {
      kinds[type].change?.(null)
      changeOpen(false)
    },
    onPreview: (color: string, series: ActionSeries) => kinds[type].change?.(color, series),
    onCommit: (color: string, series: ActionSeries) => apply(type, color, series),
  })
  return (
    <Popover modal="trap-focus" open={isOpen} onOpenChange={changeOpen}>
      <SplitButton menuName={triggerLabel} menuTrigger={PopoverTrigger}>
        <ToolbarButton
          tooltip={t('editor.formatting.applyColor')}
          onClick={() => (isUsable ? apply(lastAction.type, lastAction.color) : changeOpen(true))}
        >
          <ColorLetter action={isUsable ? lastAction : null} />
        </ToolbarButton>
      </SplitButton>
      <ToolbarPopoverContent editor={editor} aria-label={triggerLabel} className="grid gap-2 p-2">
        <ColorMenuSection
          {...sectionFor('text')}
          label={textLabel}
          clearLabel={t('editor.formatting.backToDefault')}
          current={textColor}
          recent={recentText}
        />
        {onHighlightColorChange && highlightLabel && (
          <ColorMenuSection
            {...sectionFor('highlight')}
            label={highlightLabel}
            clearLabel={highlightClearLabel ?? t('editor.formatting.noFill')}
            current={highlightColor}
            recent={recentHighlights}
          />
        )}
      </ToolbarPopoverContent>
    </Popover>
  )
}

/** A letter in the colour that a click applies. */
const ColorLetter = ({ action }: { readonly action: ColorAction | null }) => (
  <span
    aria-hidden="true"
    className="color-letter"
    data-kind={action?.type}
    style={{
      [action?.type === 'highlight' ? 'backgroundColor' : 'color']: action?.color ?? undefined,
    }}
  >
    A
  </span>
)
