import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { timeSystemEditorOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { useAtom } from 'jotai'
import { Suspense, useEffect } from 'react'

const TimeSystemDialog = onDemand(
  () => import('@pages/screens/calendar/time-system-dialog'),
  module => module.TimeSystemDialog,
)

/** Also renders the calendar editor for the palette and the chronology, which only set the atom. */
export function CalendarSystemButton() {
  const { t } = useTranslation()
  const project = useProjects(useOpenProjectId()).data?.projects
  const [isOpen, setOpen] = useAtom(timeSystemEditorOpenAtom)
  const isOn = project !== undefined && isFeatureEnabled(project.feature_flags, 'timeline')
  useEffect(() => {
    if (isOpen && !isOn) setOpen(false)
  }, [isOpen, isOn, setOpen])
  if (!isOn) return null
  const close = () => setOpen(false)
  return (
    <>
      <Button
        variant="icon"
        tooltip={t('common.shared.calendarSystem')}
        tooltipPosition="bottom"
        onPointerEnter={TimeSystemDialog.preload}
        onClick={() => setOpen(true)}
      >
        <LineIcon icon={Calendar03Icon} />
      </Button>
      {isOpen && (
        <Suspense>
          <TimeSystemDialog projectId={project.id} onClose={close} />
        </Suspense>
      )}
    </>
  )
}
