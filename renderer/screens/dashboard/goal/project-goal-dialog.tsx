/*
 * Shows a small button that opens the goal form in a dialog. The open state is held here rather
 * than in the dialog, because the form has to close it too, both on cancel and after a successful
 * save.
 */
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import type { Project } from '../use-save-project'
import { ProjectGoalForm } from './project-goal-form'

/** The button that sets or adjusts the goal, with its dialog. */
export function ProjectGoalDialog({
  project,
  className,
}: {
  readonly project: Project
  readonly className?: string
}) {
  const { t } = useTranslation()
  // Requests from the trigger and the dialog itself arrive through `onOpenChange`, those of the
  // form through `onClose`; both end in this setter.
  const [isOpen, setOpen] = useState(false)
  // A target of null or 0 counts as no goal, so the button then offers to set one instead of
  // adjusting it.
  return (
    <Dialog open={isOpen} onOpenChange={setOpen}>
      <DialogTrigger render={<Button variant="ghost" size="xs" className={className} />}>
        {t(`dashboard.smartGraph.${project.target_rorar_length ? 'adjustGoal' : 'setGoal'}`)}
      </DialogTrigger>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('dashboard.goal.title')}</DialogTitle>
          <DialogDescription>{t('dashboard.goal.description')}</DialogDescription>
        </DialogHeader>
        <ProjectGoalForm project={project} onClose={() => setOpen(false)} />
      </DialogContent>
    </Dialog>
  )
}
