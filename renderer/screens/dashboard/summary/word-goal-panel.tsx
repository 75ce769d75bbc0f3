import { formatCount } from '@pages/foundation/format/numbers'
import { useStoredField } from '@pages/foundation/kit/fields/use-stored-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { leaveName } from '@pages/workspace/names/inline-edit-input'
import { useState } from 'react'
import { DashboardSection } from '../dashboard-section'
import type { GoalForecast } from '../goal/goal-forecast'
import { ProjectGoalDialog } from '../goal/project-goal-dialog'
import { keepGoalCharacters, readWordGoal } from '../goal/read-word-goal'
import { type Project, useSaveProject } from '../use-save-project'
import { AnimatedCount } from './animated-count'

export function WordGoalPanel({
  project,
  forecast,
}: {
  readonly project: Project
  readonly forecast: GoalForecast
}) {
  const { t } = useTranslation()
  const { percentComplete } = forecast
  const title = t('dashboard.goal.wordGoal')
  return (
    <DashboardSection
      title={title}
      actions={<ProjectGoalDialog project={project} className="-me-2" />}
    >
      <div className="grid grid-cols-1 gap-2">
        <div className="flex items-baseline gap-1">
          <AnimatedCount value={forecast.currentWords} className="text-xl font-semibold" />
          <span className="ms-1 text-muted-foreground">/</span>
          <GoalField project={project} />
        </div>
        <div
          role="progressbar"
          aria-label={title}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={percentComplete}
          className="h-2 overflow-hidden rounded-xs bg-muted"
        >
          <div className="h-full bg-colour-3" style={{ width: `${percentComplete}%` }} />
        </div>
        <p className="flex flex-wrap justify-between gap-x-4 text-xs text-muted-foreground">
          {forecast.hasGoal ? (
            <>
              <span>{t('dashboard.summary.percentComplete', { percent: percentComplete })}</span>
              <span>
                {t('dashboard.summary.wordsLeft', { words: formatCount(forecast.remainingWords) })}
              </span>
            </>
          ) : (
            t('dashboard.smartGraph.noGoal')
          )}
        </p>
      </div>
    </DashboardSection>
  )
}

function GoalField({ project }: { readonly project: Project }) {
  const { t } = useTranslation()
  const save = useSaveProject(project.id)
  const [isFocused, setFocused] = useState(false)
  const field = useStoredField({
    value: project.target_rorar_length || null,
    read: readWordGoal,
    // grouped digits would no longer read as a number after one of them is deleted
    write: goal => (goal && !isFocused ? formatCount(goal) : String(goal ?? '')),
    store: goal => save({ target_rorar_length: goal }),
    leave: leaveName,
  })
  return (
    <input
      {...field}
      // a number field could not group the digits
      inputMode="numeric"
      placeholder="—"
      aria-label={t('dashboard.goal.wordGoal')}
      className="min-w-12 rounded-sm px-1 text-base text-muted-foreground tabular-nums field-sizing-content hover:bg-(--wash) focus:text-foreground aria-invalid:text-destructive"
      onFocus={() => setFocused(true)}
      onInput={keepGoalCharacters}
      onBlur={() => {
        setFocused(false)
        void field.onBlur()
      }}
    />
  )
}
