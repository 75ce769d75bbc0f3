import { APP_NAME } from '@content/product'
import { useConcept, useSegment } from '@pages/foundation/data/documents/entity-records'
import { useDiscordPresenceSettings } from '@pages/foundation/data/online/discord-presence'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { fixedRouteTitle } from '@pages/workspace/tabs/route-title'
import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { useEffect, useEffectEvent } from 'react'

/** Tells the main process what the writer is looking at, while Discord presence is on. */
export const PagePresenceReporter = () =>
  useDiscordPresenceSettings().data?.enabled ? <Reporter /> : null

function Reporter() {
  const contextId = useLocation({ select: location => location.pathname })
  const projectId = useOpenProjectId()
  const projectName = useProjects(projectId).data?.projects.name
  const { pageName, wordCount, entityType, entityId } = usePageDetails(contextId)

  useEffect(() => {
    if (projectId === null || projectName === undefined) return
    const entity = entityType && entityId ? { entityType, entityId } : undefined
    const context = { contextId, projectId, projectName, pageName, wordCount, entity }
    window.api.setDiscordPresenceContext(context).catch(warn)
  }, [contextId, projectId, projectName, pageName, wordCount, entityType, entityId])

  const clear = useEffectEvent(() => {
    window.api.clearDiscordPresenceContext({ contextId }).catch(warn)
  })
  useEffect(() => () => clear(), [])
  return null
}

const warn = (error: unknown) => console.warn('Could not report the page to Discord', error)

function usePageDetails(path: string) {
  const { t } = useTranslation()
  const page = parseEntityPath(path)
  const segment = useSegment(page?.type === 'segment' ? page.id : 0, {
    enabled: page?.type === 'segment',
  })
  const concept = useConcept(page?.type === 'concept' ? page.id : 0, {
    enabled: page?.type === 'concept',
  })
  if (page?.type !== 'segment' && page?.type !== 'concept')
    return { pageName: fixedRouteTitle(path) || APP_NAME }
  const isSegment = page.type === 'segment'
  const record = isSegment ? segment.data : concept.data
  return {
    pageName: record?.name || t(`navigation.untitled${isSegment ? 'Segment' : 'Concept'}`),
    wordCount: record?.word_count ?? undefined,
    entityType: page.type,
    entityId: record?.id,
  }
}
