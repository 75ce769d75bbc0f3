/*
 * Offers the calendar presets in a dialog and hands the applied one to the caller. A click in the
 * list only changes the selection and the details beside it. Without existing data, the apply
 * button applies at once; with it, a second dialog asks first, and its button runs the same
 * function. The dialog's own requests to open or close pass through a guard, while Cancel and
 * applying set the state directly.
 */
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { ChoiceButton, ChoiceColumns, ChoiceGroup } from '../list/choice-list'
import { CALENDAR_PRESET_CATEGORIES, type CalendarPreset } from './calendar-preset'
import { CalendarPresetDetails, presetSummary } from './calendar-preset-details'
import { CALENDAR_PRESETS } from './preset-catalogue'
import { useWasJustAway } from './use-was-just-away'

type CalendarPresetSelectorProps = {
  /**
   * Not awaited: the dialog closes right after the call, so the caller has to report a failure.
   */
  readonly onSelect: (preset: CalendarPreset) => void
  /** Applying then asks first. */
  readonly hasExistingData: boolean
  /**
   * Disables both buttons that lead to applying, so no second preset is sent while the caller is
   * still busy with one.
   */
  readonly isApplying: boolean
}

export function CalendarPresetSelector({
  onSelect,
  hasExistingData,
  isApplying,
}: CalendarPresetSelectorProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // Kept apart from isOpen, so that declining the question leads back to the list with the
  // selection intact.
  const [isConfirming, setConfirming] = useState(false)
  // Holds the catalogue's own object, since the list marks the chosen button by identity, not by
  // id. Something is selected from the start, so the details and apply need no empty case; the
  // catalogue must have at least one preset.
  const [selected, setSelected] = useState<CalendarPreset>(CALENDAR_PRESETS[0])
  // A function, so the answer is taken at the moment of a close request and not at render.
  const wasJustAway = useWasJustAway()

  // Opening always goes through. A close is ignored when its reason is focus-out, or when the
  // window was away just before; isOpen then stays true and the dialog remains.
  function changeOpen(open: boolean, { reason }: { readonly reason: string }) {
    // The click that activates the window must not close the dialog.
    if (!open && (reason === 'focus-out' || wasJustAway())) return
    // Each opening starts at the first preset again. Resetting here and not on closing keeps the
    // details steady while the dialog goes away.
    if (open) setSelected(CALENDAR_PRESETS[0])
    setOpen(open)
  }

  // Serves the direct path and the confirmed one, so it closes both dialogs. This component
  // outlives its dialog, and without the reset of isConfirming the question would still be open
  // the next time.
  function apply() {
    onSelect(selected)
    setConfirming(false)
    setOpen(false)
  }

  // Groups follow the order of the categories, and buttons that of the catalogue. A preset appears
  // only if its category is in CALENDAR_PRESET_CATEGORIES.
  return (
    <Dialog open={isOpen} onOpenChange={changeOpen}>
      <DialogTrigger render={<Button variant="outline" size="sm" className="min-w-[150px]" />}>
        {t('timeSystem.presetSelector.usePreset')}
      </DialogTrigger>
      <DialogContent className="max-w-5xl">
        <DialogHeader>
          <DialogTitle>{t('timeSystem.presetSelector.title')}</DialogTitle>
        </DialogHeader>
        <ChoiceColumns details={<CalendarPresetDetails preset={selected} />}>
          {CALENDAR_PRESET_CATEGORIES.map(category => (
            <ChoiceGroup
              key={category}
              title={t(`timeSystem.presetSelector.categories.${category}`)}
            >
              {CALENDAR_PRESETS.filter(preset => preset.category === category).map(preset => (
                <ChoiceButton
                  key={preset.id}
                  title={preset.name}
                  detail={presetSummary(preset, t)}
                  isSelected={preset === selected}
                  onClick={() => setSelected(preset)}
                />
              ))}
            </ChoiceGroup>
          ))}
        </ChoiceColumns>
        <DialogFooter className="items-center">
          <p className="flex-1 text-muted-foreground">
            {t(`timeSystem.presetSelector.${hasExistingData ? 'applyWarning' : 'apply'}`)}
          </p>
          <Button variant="outline" onClick={() => setOpen(false)}>
            {t('common.cancel')}
          </Button>
          <Button
            disabled={isApplying}
            onClick={hasExistingData ? () => setConfirming(true) : apply}
          >
            <Glyph name="check" />
            {t(`timeSystem.presetSelector.${isApplying ? 'applying' : 'applyPreset'}`)}
          </Button>
        </DialogFooter>
        <Dialog open={isConfirming} onOpenChange={setConfirming}>
          <DialogContent showClose={false}>
            <DialogHeader>
              <DialogTitle>{t('timeSystem.presetSelector.replaceTitle')}</DialogTitle>
              <DialogDescription>
                {t('timeSystem.presetSelector.replaceDescription', { preset: selected.name })}
              </DialogDescription>
            </DialogHeader>
            <DialogFooter>
              <Button variant="outline" onClick={() => setConfirming(false)}>
                {t('common.cancel')}
              </Button>
              <Button variant="destructive" disabled={isApplying} onClick={apply}>
                {t('timeSystem.presetSelector.replace')}
              </Button>
            </DialogFooter>
          </DialogContent>
        </Dialog>
      </DialogContent>
    </Dialog>
  )
}
