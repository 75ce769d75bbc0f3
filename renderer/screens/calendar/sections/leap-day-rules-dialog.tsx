/*
 * Turns leap day rules into readable text and lets the user edit them in a dialog. The dialog
 * works on a local draft of the name and the rules: each field replaces the draft, the
 * descriptions and the short formula are recomputed from it on render, and nothing leaves the
 * dialog until the save button passes the draft to the caller. The caller stores it and decides
 * when to close.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { LiveNumberField } from '@pages/foundation/kit/fields/live-number-field'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MAX_WORLD_YEAR, type MonthLeapDay } from '@shared/calendar/calendar'
import { DEFAULT_LEAP_DAY_RULES, toLeapDayRules } from '@shared/calendar/leap-day-rules'
import type { LeapDayRule } from '@shared/db/schemas/calendar'
import { clamp } from '@shared/utils/clamp'
import { useState } from 'react'
import { ChoiceSelect } from '../list/choice-select'
import { AddButton } from './section-frame'

/**
 * Gives one text per rule, in the order received, so callers can match texts to rules by index.
 * The rules are not sorted here; a caller that wants a certain reading order must sort first.
 */
export const describeRules = (rules: readonly LeapDayRule[], t: Translate) =>
  rules.map(({ cycle, action }, index) => {
    // A skip rule has the same wording at any position, while an add rule is worded as the opening
    // one only at index 0. For add 4, skip 100, add 400 the keys are ruleEveryYears,
    // ruleSkipEveryYears and ruleAndEveryYears.
    const text =
      action === 'skip'
        ? 'ruleSkipEveryYears'
        : index === 0
          ? 'ruleEveryYears'
          : 'ruleAndEveryYears'
    return t(`timeSystem.leapDayModal.${text}`, { cycle })
  })

/**
 * The leap day only seeds the draft. onSave receives the whole name and the whole rule list, not
 * just what changed, and saving does not close the dialog by itself.
 */
type LeapDayRulesDialogProps = {
  readonly leapDay: MonthLeapDay
  readonly isSaving: boolean
  readonly onSave: (fields: { name: string; rules: LeapDayRule[] }) => void
  readonly onClose: () => void
}

export function LeapDayRulesDialog({
  leapDay,
  isSaving,
  onSave,
  onClose,
}: LeapDayRulesDialogProps) {
  const { t } = useTranslation()
  const [name, setName] = useState(leapDay.name)
  // The initializer runs once, on mount, so a later change of the leapDay prop does not overwrite
  // the draft. Rules that are not an array are replaced by the defaults, spread into a new array
  // so that the shared constant is not the state itself.
  const [rules, setRules] = useState(() =>
    Array.isArray(leapDay.rules) ? toLeapDayRules(leapDay.rules) : [...DEFAULT_LEAP_DAY_RULES],
  )
  const descriptions = describeRules(rules, t)
  // Builds a new array with one rule merged, because React needs a new reference to notice the
  // change. The index must exist, since with throws a RangeError otherwise; it comes from the map
  // over the same rules.
  const change = (index: number, fields: Partial<LeapDayRule>) =>
    setRules(rules.with(index, { ...rules[index]!, ...fields }))
  const actions = [
    { value: 'add', label: t('common.add') },
    { value: 'skip', label: t('timeSystem.leapDayModal.ruleActionSkip') },
  ] as const

  // A typed cycle is made a whole number from 1 to MAX_WORLD_YEAR: an emptied field gives 1, 0
  // gives 1 and 2.7 gives 2. The remove button is disabled while one rule is left, so the last one
  // can't be taken away. Added rules go to the end as "add, every 1 year". The formula line writes
  // the draft in its own order, for example +4 −100 +400.
  return (
    <Dialog open isSaving={isSaving} onOpenChange={onClose}>
      <DialogContent className="max-w-[500px]">
        <DialogHeader>
          <DialogTitle>{t('timeSystem.leapDayModal.editTitle')}</DialogTitle>
        </DialogHeader>
        <Field>
          <FieldLabel>{t('common.name')}</FieldLabel>
          <Input
            id="leap-day-name"
            placeholder={t('timeSystem.leapDayModal.defaultName')}
            value={name}
            onValueChange={setName}
          />
        </Field>
        <section className="mt-4 grid grid-cols-1 gap-2">
          <h3 className="font-semibold">{t('timeSystem.leapDayModal.rulesTitle')}</h3>
          {rules.map((rule, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rules have no identity, and the fields show their props
            <div key={index} className="flex items-center gap-2">
              <LiveNumberField
                label={t('common.shared.years')}
                min={0}
                className="w-32 flex-none"
                value={rule.cycle}
                onChange={cycle =>
                  change(index, { cycle: clamp(Math.trunc(cycle ?? 1), 1, MAX_WORLD_YEAR) })
                }
              />
              <ChoiceSelect
                label={t('common.actions')}
                className="w-24 flex-none"
                options={actions}
                value={rule.action}
                onChange={action => change(index, { action })}
              />
              <span className="flex-1 truncate text-muted-foreground">{descriptions[index]}</span>
              <Button
                variant="icon"
                aria-label={t('common.remove')}
                disabled={rules.length === 1}
                onClick={() => setRules(rules.toSpliced(index, 1))}
              >
                <LineIcon icon={Delete02Icon} />
              </Button>
            </div>
          ))}
          <div className="flex items-center justify-between gap-2">
            <code className="font-mono text-muted-foreground text-xs">
              {rules
                .map(({ cycle, action }) => `${action === 'add' ? '+' : '−'}${cycle}`)
                .join(' ')}
            </code>
            <AddButton
              variant="secondary"
              onClick={() => setRules([...rules, { cycle: 1, action: 'add' }])}
            >
              {t('timeSystem.leapDayModal.addRule')}
            </AddButton>
          </div>
        </section>
        <p className="mt-4 rounded-md bg-(--wash) p-3 text-muted-foreground text-xs">
          <strong className="block font-semibold">
            {t('timeSystem.leapDayModal.howItWorksTitle')}
          </strong>
          {t('timeSystem.leapDayModal.howItWorksBody')}
        </p>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button onClick={() => onSave({ name, rules })}>{t('common.save')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
