/*
 * Edits a project's word goal, deadline, writing days and analytics start date, and saves them in
 * one call. The goal stays as text in its own input until submit, while the other three fields
 * collect in `changes`, which is laid over the project for display. Nothing reaches the project
 * before submit, so cancelling simply drops the edits.
 */
import { formatDay } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldError, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { DialogFooter } from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { shiftDateKey } from '@shared/stats/date-key'
import { listWritingDays, toggleWritingDay } from '@shared/stats/goal-plan'
import { type SyntheticEvent, useRef, useState } from 'react'
import { type Project, useSaveProject } from '../use-save-project'
import { DateField } from './date-field'
import { keepGoalCharacters, readWordGoal } from './read-word-goal'

/**
 * Index 0 of the writing-days mask is Sunday, so adding a weekday index to this date gives a day
 * with the right name: index 3 is 2026-01-07, a Wednesday.
 */
const A_SUNDAY = '2026-01-04'

type Schedule = Pick<Project, 'target_deadline_date' | 'writing_days_mask' | 'analytics_start_date'>

export function ProjectGoalForm({
  project,
  onClose,
}: {
  readonly project: Project
  readonly onClose: () => void
}) {
  const { t } = useTranslation()
  const save = useSaveProject(project.id)
  // The input is uncontrolled: its text is read at submit, so half-typed goals such as "82." need
  // no state.
  const goalField = useRef<HTMLInputElement>(null)
  const [isGoalInvalid, setGoalInvalid] = useState(false)
  // Holds only the fields that were touched, so a save leaves the untouched schedule fields out.
  const [changes, setChanges] = useState<Partial<Schedule>>({})
  // Merges into the changes of the current render, so call it once per event with all the fields
  // that change.
  const change = (fields: Partial<Schedule>) => setChanges({ ...changes, ...fields })
  // A field cleared to null still overrides the project's value, because its key is present in
  // `changes`.
  const shown = { ...project, ...changes }

  const submit = async (event: SyntheticEvent) => {
    event.preventDefault()
    // An empty field reads as null, which is valid and clears the goal; undefined means that the
    // text can't be a goal.
    const goal = goalField.current ? readWordGoal(goalField.current.value) : undefined
    setGoalInvalid(goal === undefined)
    if (goal === undefined) return goalField.current?.focus()
    // The goal is sent even when unchanged. The dialog closes only if the save reports success, so
    // otherwise the edits stay in view.
    if (await save({ ...changes, target_rorar_length: goal })) onClose()
  }
  return (
    <form noValidate className="grid gap-4" onSubmit={submit}>
      <Field invalid={isGoalInvalid}>
        <FieldLabel>{t('dashboard.goal.wordGoal')}</FieldLabel>
        <Input
          ref={goalField}
          inputMode="numeric"
          onInput={keepGoalCharacters}
          defaultValue={project.target_rorar_length ?? ''}
          onValueChange={() => setGoalInvalid(false)}
        />
        <FieldError match={isGoalInvalid}>{t('dashboard.goal.invalidGoal')}</FieldError>
      </Field>
      <DateField
        label={t('common.shared.deadline')}
        placeholder={t('dashboard.goal.noDeadline')}
        value={shown.target_deadline_date}
        onChange={date => change({ target_deadline_date: date })}
      />
      <WritingDays
        mask={shown.writing_days_mask}
        onChange={mask => change({ writing_days_mask: mask })}
      />
      <DateField
        label={t('dashboard.goal.analyticsStartDate')}
        placeholder={t('dashboard.goal.analyticsStartDatePlaceholder')}
        hint={t('dashboard.goal.analyticsStartDateHint')}
        value={shown.analytics_start_date}
        onChange={date => change({ analytics_start_date: date })}
      />
      <DialogFooter className="mt-1">
        <Button variant="outline" onClick={onClose}>
          {t('common.cancel')}
        </Button>
        <Button type="submit">{t('common.save')}</Button>
      </DialogFooter>
    </form>
  )
}

/**
 * Keeps no state: each press hands a whole new mask to the form, which passes it back in.
 * `toggleWritingDay` won't clear the last active day, so pressing that button changes nothing.
 */
function WritingDays({
  mask,
  onChange,
}: {
  readonly mask: string | null
  readonly onChange: (mask: string) => void
}) {
  const { t } = useTranslation()
  return (
    <fieldset>
      <legend className="mb-1.5 font-semibold">{t('dashboard.goal.writingDays')}</legend>
      <div className="grid grid-cols-7 gap-1">
        {listWritingDays(mask).map(({ weekdayIndex, isActive }) => {
          const day = shiftDateKey(A_SUNDAY, weekdayIndex)
          return (
            <Button
              key={day}
              variant={isActive ? 'secondary' : 'ghost'}
              className={isActive ? 'px-0' : 'px-0 font-normal line-through'}
              aria-description={formatDay(day, 'weekday')}
              aria-pressed={isActive}
              onClick={() => onChange(toggleWritingDay(mask, weekdayIndex))}
            >
              {formatDay(day, 'shortWeekday')}
            </Button>
          )
        })}
      </div>
    </fieldset>
  )
}
