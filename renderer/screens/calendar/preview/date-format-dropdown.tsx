/*
 * Lets the user pick a date format in a dialog, with examples written in the names of their own
 * calendar. A click on a choice changes only the pending preset and the preview beside the list;
 * the caller hears of it when the user confirms. Presets are compared by identity, so the stored
 * format has to be matched to an object from the same preset list before it can show as selected.
 */
import UnfoldMoreIcon from '@hugeicons/core-free-icons/UnfoldMoreIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { findEra } from '@shared/calendar/eras'
import { useState } from 'react'
import { ChoiceButton, ChoiceColumns, ChoiceGroup } from '../list/choice-list'
import {
  DATE_FORMAT_PRESET_CATEGORIES,
  DATE_FORMAT_PRESETS,
  type DateFormat,
  describeDateFormatPreset,
  matchDateFormatPreset,
  previewOf,
  SAMPLE_DATE,
  type SampleDate,
  sampleRows,
} from './date-format-presets'

type DateFormatDropdownProps = {
  readonly calendar: Calendar
  /**
   * Called on confirmation only, with the whole format of the pending preset; closing the dialog
   * in another way reports nothing.
   */
  readonly onFormatChange: (format: DateFormat) => void
}

export function DateFormatDropdown({ calendar, onFormatChange }: DateFormatDropdownProps) {
  const { t } = useTranslation()
  // Without a match the settings hold a custom format: the button then says so, and no preset
  // counts as stored.
  const stored = matchDateFormatPreset(calendar.settings)
  // This first value is replaced each time the dialog opens. The assertion relies on the preset
  // list not being empty.
  const [pending, setPending] = useState(DATE_FORMAT_PRESETS[0]!)
  // The sample uses the calendar's third month, which is March in the Gregorian preset, or its
  // first if there are fewer than three. With no months at all it stays undefined. The era is
  // looked up for the sample's year, so the examples carry the calendar's own era.
  const sample = {
    ...SAMPLE_DATE,
    month: calendar.months[2] ?? calendar.months[0],
    era: findEra(SAMPLE_DATE.year, calendar),
    years: calendar.settings,
  }
  const choice = stored
    ? `${previewOf(stored.format, sample)} - ${describeDateFormatPreset(stored.format)}`
    : t('common.shared.custom')
  // Opening resets the pending preset to the stored one, so a choice abandoned earlier doesn't
  // come back. For a custom format it falls back to the first preset; as that differs from
  // `stored`, which is then undefined, the confirm button is enabled at once. With a stored preset
  // the button stays disabled until another one is picked.
  return (
    <Dialog onOpenChange={isOpen => isOpen && setPending(stored ?? DATE_FORMAT_PRESETS[0]!)}>
      <DialogTrigger
        aria-label={`${t('common.shared.dateFormat')}: ${choice}`}
        render={
          <Button variant="outline" pressFeedback="none" className="w-full justify-between" />
        }
      >
        <span className="truncate font-mono font-normal text-xs">{choice}</span>
        <LineIcon icon={UnfoldMoreIcon} size={14} className="flex-none text-muted-foreground" />
      </DialogTrigger>
      <DialogContent className="max-w-4xl">
        <DialogHeader>
          <DialogTitle>{t('common.shared.dateFormat')}</DialogTitle>
          <DialogDescription>{t('timeSystem.dateFormatDropdown.description')}</DialogDescription>
        </DialogHeader>
        <ChoiceColumns details={<FormatPreview format={pending.format} sample={sample} />}>
          {DATE_FORMAT_PRESET_CATEGORIES.map(({ label, presets }) => (
            <ChoiceGroup
              key={label}
              title={t(`timeSystem.dateFormatDropdown.categories.${label}.label`)}
              description={t(`timeSystem.dateFormatDropdown.categories.${label}.description`)}
            >
              {presets.map(preset => (
                <ChoiceButton
                  key={preset.id}
                  title={previewOf(preset.format, sample)}
                  detail={describeDateFormatPreset(preset.format)}
                  isSelected={preset === pending}
                  onClick={() => setPending(preset)}
                />
              ))}
            </ChoiceGroup>
          ))}
        </ChoiceColumns>
        <DialogFooter>
          <DialogClose render={<Button variant="outline" />}>{t('common.close')}</DialogClose>
          <DialogClose
            disabled={pending === stored}
            render={<Button />}
            onClick={() => onFormatChange(pending.format)}
          >
            {t('common.confirm')}
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/**
 * Follows the pending preset rather than the stored one. A calendar without months gets the
 * heading and the description but no rows, because the rows need a month.
 */
function FormatPreview({
  format,
  sample,
}: {
  readonly format: DateFormat
  readonly sample: SampleDate
}) {
  const { t } = useTranslation()
  return (
    <section>
      <h3 className="font-medium font-serif text-lg">
        {t('timeSystem.dateFormatDropdown.preview')}
      </h3>
      <p className="text-muted-foreground">{describeDateFormatPreset(format)}</p>
      <dl className="mt-2 divide-y divide-border">
        {(sample.month ? sampleRows(format, sample) : []).map(({ label, value, description }) => (
          <div key={label} className="flex flex-wrap justify-between gap-x-4 py-3">
            <dt className="font-semibold">{label}</dt>
            <dd className="tabular-nums">{value}</dd>
            <dd className="w-full text-muted-foreground text-xs">{description}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
