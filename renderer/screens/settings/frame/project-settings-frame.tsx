/*
 * Wraps a settings section in the page frame and shows a notice in its place while no project is
 * open.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import type { ReactNode } from 'react'
import { SettingsPageFrame } from './settings-page-frame'

type ProjectSettingsFrameProps = {
  readonly title: string
  /**
   * A function rather than finished nodes, so the content is built only once there is an id to
   * give it.
   */
  readonly children: (projectId: number) => ReactNode
}

/** The frame of a section that has nothing to show without an open project. */
export function ProjectSettingsFrame({ title, children }: ProjectSettingsFrameProps) {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  return (
    <SettingsPageFrame title={title}>
      {projectId === null ? (
        <p className="empty-state">{t('settings.noProject')}</p>
      ) : (
        children(projectId)
      )}
    </SettingsPageFrame>
  )
}
