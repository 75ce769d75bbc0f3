/*
 * Shows one leap day of a month as a line with its name and a summary of its rules, plus a menu to
 * edit or delete it. Editing opens the rules dialog, which hands back the changed fields; this row
 * adds the id and stores them.
 */
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import {
  useDeleteMonthLeapDay,
  useUpdateMonthLeapDay,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MonthLeapDay } from '@shared/calendar/calendar'
import { sortByPrecedence, toLeapDayRules } from '@shared/calendar/leap-day-rules'
import { useState } from 'react'
import { RowActionsMenu } from '../list/row-actions-menu'
import { describeRules, LeapDayRulesDialog } from './leap-day-rules-dialog'
import type { SectionProps } from './section-frame'

export function LeapDayRow({
  projectId,
  leapDay,
}: SectionProps & { readonly leapDay: MonthLeapDay }) {
  const { t } = useTranslation()
  const [isEditing, setEditing] = useState(false)
  const update = useUpdateMonthLeapDay(projectId)
  const remove = useDeleteMonthLeapDay(projectId)
  // The order matters because describeRules words the first rule differently from later ones.
  // Reversing puts the rule that sortByPrecedence ranks last at the front of the summary.
  const weakestFirst = sortByPrecedence(toLeapDayRules(leapDay.rules)).reverse()
  const rules = describeRules(weakestFirst, t).join(', ')
  // Serves both cancelling and a successful save. A failed save doesn't call it, so the dialog
  // stays open with what was typed.
  const close = () => setEditing(false)
  // The dialog is mounted only while editing, so each opening starts afresh from the stored leap
  // day and discards an earlier cancelled draft.
  return (
    <div className="flex items-center gap-2">
      <span className="max-w-1/2 flex-none truncate">{leapDay.name}</span>
      <span className="flex-1 truncate text-muted-foreground text-xs" title={rules}>
        {rules}
      </span>
      <RowActionsMenu
        name={leapDay.name}
        actions={[
          { label: t('common.edit'), icon: PencilEdit01Icon, onClick: () => setEditing(true) },
        ]}
        onDelete={() => remove.mutate(leapDay.id)}
      />
      {isEditing && (
        <LeapDayRulesDialog
          leapDay={leapDay}
          isSaving={update.isPending}
          onSave={fields => update.mutate({ id: leapDay.id, ...fields }, { onSuccess: close })}
          onClose={close}
        />
      )}
    </div>
  )
}
