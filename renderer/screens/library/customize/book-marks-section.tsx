/*
 * Lets the writer choose the ornaments of a book. A book that shows its cover has three slots to
 * switch between, while a spine offers only the emblem. Each slot lists the project fields it
 * sets, and each field gets a group of swatches that preview on hover or keyboard focus and commit
 * on click. Groups for marks end in a swatch that opens a picker with further marks.
 */
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { clothColor, hueOfBook, titleColorOfBook } from '@pages/features/books/book-colors'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { MarkPicker } from '@pages/foundation/ornaments/mark-picker'
import { isBuiltInMark, markLabel } from '@pages/foundation/ornaments/marks'
import { OrnamentMark } from '@pages/foundation/ornaments/ornament-mark'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type CSSProperties, useState } from 'react'
import type { LookEditor } from './look-editor'
import { type OrnamentField, ornamentChoices } from './ornament-choices'

/**
 * The order here is the order of the segments in the control.
 */
const SLOTS = ['frame', 'emblem', 'rule'] as const
/**
 * A rule is made of a line and a mark, which are stored in two fields, so this slot shows two
 * groups.
 */
const FIELDS_OF_SLOT = {
  frame: ['cover_frame'],
  emblem: ['book_mark'],
  rule: ['cover_line', 'cover_mark'],
} as const
/**
 * Only the groups of the rule need a legend, because they stand together under one slot.
 */
const GROUP_LABELS = {
  cover_line: 'overview.bookRuleLine',
  cover_mark: 'overview.bookRuleMark',
} as const

export function BookMarksSection(editor: LookEditor) {
  const { t } = useTranslation()
  const { project } = editor
  // Kept while the book shows its spine, though not used then, so switching back to the cover
  // returns to the same slot.
  const [slot, setSlot] = useState<(typeof SLOTS)[number]>('frame')
  const isCover = project.shelf_face === 'cover'
  // The swatches inherit these CSS variables for their background and drawing, and so appear in
  // the book's own colors. The cast below is needed because `CSSProperties` does not know custom
  // properties.
  const colors = {
    '--cloth': clothColor(project.color, hueOfBook(project.id)),
    '--ink': titleColorOfBook(project),
  }
  return (
    <section className="grid gap-2" style={colors as CSSProperties}>
      <div className="flex items-center justify-between">
        <h3 className="font-semibold">{t('overview.bookMarks')}</h3>
        {isCover && (
          <SegmentedControl
            aria-label={t('overview.bookMarkSlot')}
            options={SLOTS.map(value => ({ value, label: t(`overview.bookMarkSlots.${value}`) }))}
            value={slot}
            onValueChange={setSlot}
          />
        )}
      </div>
      {FIELDS_OF_SLOT[isCover ? slot : 'emblem'].map(field => (
        <OrnamentGroup key={field} field={field} {...editor} />
      ))}
    </section>
  )
}

/**
 * Ends the preview when the pointer leaves the whole group, not a single swatch, so the book does
 * not flicker between neighbours. React's blur event bubbles: when focus moves from swatch to
 * swatch, the old preview ends before the new one starts.
 */
function OrnamentGroup({
  field,
  project,
  onPreview,
  onCommit,
}: LookEditor & { readonly field: OrnamentField }) {
  const { t } = useTranslation()
  const endPreview = () => onPreview({ [field]: undefined })
  // The class names are written out in full because Tailwind finds them by scanning the source
  // text.
  const columns = {
    cover_frame: 'grid-cols-6',
    cover_line: 'grid-cols-4',
    book_mark: 'grid-cols-7',
    cover_mark: 'grid-cols-7',
  }[field]
  return (
    <fieldset onPointerLeave={endPreview} onBlur={endPreview}>
      {(field === 'cover_line' || field === 'cover_mark') && (
        <legend className="mb-1 text-xs text-muted-foreground">{t(GROUP_LABELS[field])}</legend>
      )}
      <div className={`grid gap-1 ${columns}`}>
        {ornamentChoices(field, t).map(({ value, label, drawing }) => {
          // Shared by pointer and keyboard, so both show the same preview.
          const preview = () => onPreview({ [field]: value })
          return (
            <OrnamentSwatch
              key={value}
              aria-label={label}
              aria-pressed={project[field] === value}
              onPointerEnter={preview}
              // The popover focuses its first swatch when it opens; after a click that must change nothing.
              onFocus={({ target }) => target.matches(':focus-visible') && preview()}
              onClick={() => onCommit({ [field]: value })}
            >
              {drawing}
            </OrnamentSwatch>
          )
        })}
        {(field === 'book_mark' || field === 'cover_mark') && (
          <MoreMarksSwatch mark={project[field]} onChoose={mark => onCommit({ [field]: mark })} />
        )}
      </div>
    </fieldset>
  )
}

/**
 * The spread comes after the variant and tooltip, so a caller may replace those, but before
 * `className`, which a caller cannot change. It also passes on the props that `PopoverTrigger`
 * gives to its rendered element.
 */
const OrnamentSwatch = (props: ButtonProps) => (
  <Button
    variant="invisible"
    tooltip={props['aria-label']}
    tooltipPosition="bottom"
    {...props}
    className="relative h-auto min-h-8 rounded-sm bg-(--cloth) p-0 text-(--ink) aria-pressed:ring-2 aria-pressed:ring-ring aria-pressed:ring-offset-1 aria-pressed:ring-offset-popover"
  />
)

/**
 * Shows the chosen mark when it is not among the built-in ones, and otherwise the dots.
 */
function MoreMarksSwatch({
  mark,
  onChoose,
}: {
  readonly mark: string
  readonly onChoose: (mark: string) => void
}) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // `none` is tested on its own, since having no mark must not make this swatch look pressed.
  const isChosen = mark !== 'none' && !isBuiltInMark(mark)
  const label = isChosen
    ? t('ornaments.moreMarksCurrent', { mark: markLabel(mark, t) })
    : t('ornaments.moreMarks')
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger render={<OrnamentSwatch aria-label={label} aria-pressed={isChosen} />}>
        {isChosen ? <OrnamentMark mark={mark} size={18} /> : <LineIcon icon={MoreHorizontalIcon} />}
      </PopoverTrigger>
      <PopoverContent
        variant="editor"
        side="right"
        sideOffset={16}
        className="max-h-96"
        aria-label={t('ornaments.moreMarks')}
      >
        <MarkPicker
          showBuiltIn={false}
          value={mark}
          onSelect={chosen => {
            // The picker may answer without a mark, but the field stores that as `none`.
            onChoose(chosen ?? 'none')
            // The popover is controlled by `isOpen`, so a choice has to close it here.
            setOpen(false)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
