/*
 * Puts together all controls for the look of one book and gives them a shared way to preview and
 * save. Controls send patches of project fields: `onPreview` shows them, and `onCommit` shows and
 * then stores them. The stored `project` decides which controls appear, so flipping the spine text
 * is offered only while the cover is hidden. The reset button commits the whole default appearance
 * as one patch.
 */
import { clothColor, hueOfBook, titleColorOfBook } from '@pages/features/books/book-colors'
import { Button } from '@pages/foundation/kit/button'
import { ColorPicker } from '@pages/foundation/kit/color/color-picker'
import { ColorSwatch } from '@pages/foundation/kit/color/color-swatch'
import { PRESET_COLORS } from '@pages/foundation/kit/color/preset-colors'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { Separator } from '@pages/foundation/kit/separator'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_APPEARANCE, type LookPatch } from '../books/book-look'
import { useChangeBook } from '../data/use-change-book'
import { BookDimensionsSection } from './book-dimensions-section'
import { BookMarksSection } from './book-marks-section'
import type { LookEditor } from './look-editor'

/**
 * Takes no `onCommit` from its parent, because it builds one from the preview and `useChangeBook`.
 */
export function CustomizeBook({ project, onPreview }: Omit<LookEditor, 'onCommit'>) {
  const { t } = useTranslation()
  const change = useChangeBook(project.id)
  // The preview is kept until the lists are updated, and removed after an error.
  const onCommit = async (patch: LookPatch) => {
    // Comes before the save, so the book changes without waiting for the answer.
    onPreview(patch)
    // A falsy result clears just the fields of this patch: a patch with `color` and `shelf_face`
    // becomes the same two keys set to undefined, and previews of other fields stay.
    if (!(await change(patch)))
      onPreview(Object.fromEntries(Object.keys(patch).map(field => [field, undefined])))
  }
  const editor = { project, onPreview, onCommit }
  const isCover = project.shelf_face === 'cover'
  // Compares only the fields that the defaults name, and strictly, so null and undefined count as
  // different.
  const isDefault = Object.entries(DEFAULT_APPEARANCE).every(
    ([field, value]) => project[field as keyof LookPatch] === value,
  )
  return (
    <>
      <BookMarksSection {...editor} />
      <div className="-mx-1.5 grid">
        <BookColorRow
          {...editor}
          field="color"
          label={t('overview.bookColor')}
          fallback={clothColor(null, hueOfBook(project.id))}
        />
        <BookColorRow
          {...editor}
          field="spine_text_color"
          label={t('overview.spineTextColor')}
          fallback={titleColorOfBook(project)}
        />
      </div>
      <SwitchRow
        label={t('overview.library.showCover')}
        checked={isCover}
        onChange={isOn => onCommit({ shelf_face: isOn ? 'cover' : 'spine' })}
      />
      {!isCover && (
        <SwitchRow
          label={t('overview.flipSpineText')}
          checked={project.spine_text_flipped === 1}
          onChange={isOn => onCommit({ spine_text_flipped: isOn ? 1 : 0 })}
        />
      )}
      <BookDimensionsSection {...editor} />
      <Separator />
      <Button
        variant="ghost"
        size="sm"
        className="font-normal"
        disabled={isDefault}
        onClick={() => onCommit(DEFAULT_APPEARANCE)}
      >
        {t('overview.resetBookAppearance')}
      </Button>
    </>
  )
}

/**
 * The fallback is the color shown while the picker has none to show; it is never stored.
 */
type BookColorRowProps = LookEditor & {
  readonly field: 'color' | 'spine_text_color'
  readonly label: string
  readonly fallback: string
}

/**
 * A null in the field means that no color of its own is chosen, so a reset and an empty choice are
 * both stored as null. Trying out colors only previews them, and closing the picker ends the
 * preview of this field.
 */
const BookColorRow = ({
  project,
  field,
  label,
  fallback,
  onPreview,
  onCommit,
}: BookColorRowProps) => (
  <ColorPicker
    side="right"
    modal="trap-focus"
    value={project[field]}
    colors={PRESET_COLORS}
    onPreviewChange={color => onPreview({ [field]: color })}
    onChange={color => onCommit({ [field]: color || null })}
    onReset={() => onCommit({ [field]: null })}
    onClose={() => onPreview({ [field]: undefined })}
  >
    {shown => (
      <Button
        variant="ghost"
        size="sm"
        className="justify-between px-1.5 font-normal text-foreground"
        aria-description={shown ?? fallback}
      >
        {label}
        <ColorSwatch color={shown ?? fallback} />
      </Button>
    )}
  </ColorPicker>
)
