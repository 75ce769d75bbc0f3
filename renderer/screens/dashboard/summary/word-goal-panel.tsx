import { formatCount } from '@pages/foundation/format/numbers'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import { leaveName } from '@pages/workspace/names/inline-edit-input'
import { type KeyboardEvent, useRef } from 'react'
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
          <GoalField key={project.target_rorar_length} project={project} />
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
  const input = useRef<HTMLInputElement>(null)
  const stored = project.target_rorar_length
  const commit = async (field: HTMLInputElement) => {
    const goal = readWordGoal(field.value)
    const isChanged = goal !== undefined && goal !== stored
    const isStored = !isChanged || (await save({ target_rorar_length: goal }))
    if (!isChanged || !isStored) field.value = field.defaultValue
    return isStored
  }
  useSaveOnLeave(() => document.activeElement === input.current && commit(input.current!))
  const leaveByKey = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Escape') event.currentTarget.value = event.currentTarget.defaultValue
    leaveName(event.currentTarget)
  }
  return (
    <input
      ref={input}
      // a number field could not group the digits
      inputMode="numeric"
      placeholder="—"
      aria-label={t('dashboard.goal.wordGoal')}
      defaultValue={stored ? formatCount(stored) : ''}
      className="min-w-12 rounded-sm px-1 text-base text-muted-foreground tabular-nums field-sizing-content hover:bg-(--wash) focus:text-foreground"
      onFocus={({ target }) => {
        target.value = String(stored ?? '')
      }}
      onInput={keepGoalCharacters}
      onBlur={event => commit(event.target)}
      onKeyDown={leaveByKey}
    />
  )
}
