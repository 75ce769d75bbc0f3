/*
 * Lets the writer pick line height and paragraph distance from two grids of presets. Each grid
 * also has an entry for the inherited value, which is measured from the rendered text rather than
 * read from a setting. A choice goes to the editor as a change of one field and closes the
 * popover; null stands for having no choice of one's own.
 */
import ParagraphSpacingIcon from '@hugeicons/core-free-icons/ParagraphSpacingIcon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { getBlockSpacing } from '../extensions/formatting/block-spacing'
import { DefaultMarker } from './default-marker'
import { menuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

const LINE_HEIGHTS = [1, 1.2, 1.4, 1.5, 1.8, 2, 2.5, 3]
const PARAGRAPH_DENSITIES = [0, 0.25, 0.5, 0.75, 1, 1.5, 2, 3]

/** How far lines and blocks stand apart. */
export function BlockSpacingMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  return (
    <ToolbarPopover
      editor={editor}
      name={t('editor.formatting.blockSpacing')}
      icon={ParagraphSpacingIcon}
      className="grid gap-2 p-2"
    >
      {close => <BlockSpacingGrids editor={editor} close={close} />}
    </ToolbarPopover>
  )
}

function BlockSpacingGrids({ editor, close }: { readonly editor: Editor; close: () => void }) {
  const { t } = useTranslation()
  const current = useEditorState({ editor, selector: ({ editor }) => getBlockSpacing(editor) })
  const inherited = inheritedSpacing(editor)
  // Only the chosen field is in the object, so a new line height doesn't send a paragraph density
  // along.
  const choose = (field: 'lineHeight' | 'paragraphDensity') => (value: number | null) => {
    menuAction(editor)
      .setBlockSpacing({ [field]: value })
      .run()
    close()
  }
  return (
    <>
      <PresetGrid
        label={t('common.shared.lineHeight')}
        presets={LINE_HEIGHTS}
        inherited={inherited.lineHeight}
        current={current.lineHeight}
        onChoose={choose('lineHeight')}
      />
      <PresetGrid
        label={t('editor.formatting.paragraphDensity')}
        presets={PARAGRAPH_DENSITIES}
        inherited={inherited.paragraphDensity}
        current={current.paragraphDensity}
        onChoose={choose('paragraphDensity')}
      />
    </>
  )
}

type PresetGridProps = {
  readonly label: string
  readonly presets: readonly number[]
  /** The value that the text has without a choice, sorted among the others. */
  readonly inherited: number
  readonly current: number | null
  readonly onChoose: (value: number | null) => void
}

function PresetGrid({ label, presets, inherited, current, onChoose }: PresetGridProps) {
  // Null sorts by the inherited value: with 1.6 it stands between 1.5 and 1.8. If a preset has the
  // same value, both are shown, null first because the sort is stable, and the marker tells them
  // apart.
  const entries = [null, ...presets].sort((a, b) => (a ?? inherited) - (b ?? inherited))
  return (
    <fieldset className="grid w-76 grid-cols-3 gap-1">
      <legend className="menu-label">{label}</legend>
      {entries.map(value => (
        <Button
          key={value}
          variant="ghost"
          size="sm"
          aria-pressed={value === current}
          onClick={() => onChoose(value)}
        >
          {value ?? inherited}x {value === null && <DefaultMarker />}
        </Button>
      ))}
    </fieldset>
  )
}

/** Read when the menu opens, since it can't change while it is open. */
function inheritedSpacing({ view }: Editor) {
  // A paragraph with a spacing of its own would show that choice instead of the inherited value,
  // so only one without either attribute is measured.
  const plain = view.dom.querySelector(
    ':scope > p:not([data-line-height], [data-paragraph-density])',
  )
  const { fontSize, lineHeight, marginTop } = getComputedStyle(plain ?? view.dom)
  const inFontSizes = (length: string, otherwise: number) => {
    // Computed lengths are in pixels: a line height of 25.6px at a font size of 16px gives 1.6. A
    // word such as `normal` gives NaN, and the fallback is used.
    const ratio = Number.parseFloat(length) / Number.parseFloat(fontSize)
    return Number.isFinite(ratio) ? Number(ratio.toFixed(2)) : otherwise
  }
  return {
    lineHeight: inFontSizes(lineHeight, 1.6),
    paragraphDensity: plain ? inFontSizes(marginTop, 0) : 0,
  }
}
