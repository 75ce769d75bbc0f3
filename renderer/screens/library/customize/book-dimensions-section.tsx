/*
 * Shows the collapsible controls for a book's width, height and lean. The width controls are left
 * out while the book shows its cover, as they set the spine. Each slider previews while it moves
 * and commits on release; the preset sizes commit at once. Presets and width slider write the same
 * field, so each follows the other through the stored project.
 */
import { Button } from '@pages/foundation/kit/button'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { Glyph } from '@pages/foundation/kit/glyph'
import { bookDimensionsOpenAtom } from '@pages/foundation/preferences/library-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { useState } from 'react'
import type { LookEditor } from './look-editor'

/**
 * Spine widths in pixels. Each lies within the slider's range of 36 to 100, so the slider can show
 * every preset; a slider width such as 60 matches no preset.
 */
const SIZES = [
  ['slim', 40],
  ['regular', 52],
  ['wide', 72],
] as const

/**
 * The keys are field names of the project, so one key finds the range, the stored value and the
 * field to patch.
 */
const SLIDERS = {
  spine_width: { text: 'overview.bookWidth', min: 36, max: 100, suffix: 'px' },
  spine_height: { text: 'overview.bookHeight', min: 120, max: 280, suffix: 'px' },
  spine_lean_degrees: { text: 'overview.leanAmount', min: -16, max: 16, suffix: '°' },
} as const

export function BookDimensionsSection(editor: LookEditor) {
  const { t } = useTranslation()
  const { project, onCommit } = editor
  // An atom outlives this component, so the section is still open or closed as it was when the
  // controls are mounted again.
  const [isOpen, setOpen] = useAtom(bookDimensionsOpenAtom)
  return (
    <section className="grid gap-2">
      <Button
        variant="ghost"
        size="sm"
        className="-mx-1.5 justify-between px-1.5 font-normal text-foreground"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {t('common.shared.dimensions')}
        <Glyph name={isOpen ? 'chevronUp' : 'chevronDown'} />
      </Button>
      {isOpen && project.shelf_face !== 'cover' && (
        <>
          <div className="flex items-center justify-between">
            {t('common.shared.size')}
            <SegmentedControl<number>
              aria-label={t('common.shared.size')}
              options={SIZES.map(([size, value]) => ({
                value,
                label: t(`overview.bookSizes.${size}`),
              }))}
              value={project.spine_width}
              onValueChange={spine_width => onCommit({ spine_width })}
            />
          </div>
          <BookDimensionSlider field="spine_width" {...editor} />
        </>
      )}
      {isOpen && <BookDimensionSlider field="spine_height" {...editor} />}
      {isOpen && <BookDimensionSlider field="spine_lean_degrees" {...editor} />}
    </section>
  )
}

/**
 * Releasing the thumb on the stored value saves nothing and only ends the preview.
 */
function BookDimensionSlider({
  field,
  project,
  onPreview,
  onCommit,
}: LookEditor & { readonly field: keyof typeof SLIDERS }) {
  const { t } = useTranslation()
  // Without `text`, the rest is exactly what `RangeInput` takes: min, max and suffix.
  const { text, ...range } = SLIDERS[field]
  const stored = project[field]
  // Shown until the stored value changes, so that the thumb does not jump back on release.
  const [moved, setMoved] = useState({ stored, value: stored })
  // Setting state while rendering makes React render again before the children do; the condition
  // stops a loop. With 52 stored and the thumb at 60, `moved` is 52 and 60; once 60 is stored, it
  // becomes 60 and 60.
  if (moved.stored !== stored) setMoved({ stored, value: stored })
  return (
    <RangeInput
      {...range}
      step={1}
      label={t(text)}
      value={moved.value}
      onValueChange={value => {
        setMoved({ stored, value })
        onPreview({ [field]: value })
      }}
      onValueCommit={value =>
        value === stored ? onPreview({ [field]: undefined }) : onCommit({ [field]: value })
      }
    />
  )
}
