import BubbleChatIcon from '@hugeicons/core-free-icons/BubbleChatIcon'
import Layers01Icon from '@hugeicons/core-free-icons/Layers01Icon'
import {
  serviceResultKeys,
  useProjectServices,
  useSetProjectServiceEnabled,
} from '@pages/foundation/data/dialogue/project-services'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { toast } from '@pages/foundation/kit/popups/toast'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  PROJECT_SERVICE_IDS,
  type ProjectService,
  type ProjectServiceId,
} from '@shared/dialogue/project-services'
import { notifyManager, type QueryClient, useQueryClient } from '@tanstack/react-query'
import { clsx } from 'clsx'
import { useCallback, useSyncExternalStore } from 'react'

const ICONS = { 'segment-overlap': Layers01Icon, 'dialogue-intelligence': BubbleChatIcon }

type ResultState = 'error' | 'working' | 'ready' | 'idle'

/** Shows and switches the analyses of a project. Give it a key for each project. */
export function ProjectServicesControl({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const list = useProjectServices(projectId)
  const { mutate, isPending: isSaving } = useSetProjectServiceEnabled(projectId)
  const results = useResultStates(projectId)
  const services = (list.data ?? []).map(service => {
    const own = service.enabled ? results[service.id] : ('disabled' as const)
    return { ...service, state: list.isError ? ('error' as const) : own }
  })
  const failed = services.filter(({ state }) => state === 'error')
  const state = list.isError || failed.length > 0 ? 'error' : combinedState(list.data)
  const description =
    services
      .map(each => `${t(`footer.services.${each.id}`)}: ${t(`footer.serviceState.${each.state}`)}`)
      .join('. ') || t(`footer.serviceState.${state}`)
  const retry = () => {
    void list.refetch()
    for (const { id } of failed)
      void client.refetchQueries({ queryKey: serviceResultKeys[id](projectId) })
  }
  const change = (service: ProjectService) =>
    mutate(service, { onError: () => toast.error(t('footer.serviceSaveError')) })
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        className={clsx(
          'status-button col-start-3 justify-self-end',
          state === 'error' && 'text-destructive',
        )}
        disabled={list.isPending}
        data-state={state}
        title={description}
        aria-label={`${t('footer.projectServices')}. ${description}`}
        onClick={() => state === 'error' && retry()}
      >
        {services.map(({ id, state }) => (
          <span
            key={id}
            data-service-id={id}
            data-state={state}
            className="data-[state=disabled]:opacity-35"
          >
            <LineIcon icon={ICONS[id]} size={13} />
          </span>
        ))}
        {t('footer.servicesLabel')}
      </DropdownMenuTrigger>
      <DropdownMenuContent side="top" align="end">
        {services.map(({ id, enabled }) => (
          <Tooltip key={id}>
            <TooltipTrigger
              render={
                <DropdownMenuCheckboxItem
                  checked={enabled}
                  disabled={isSaving}
                  onCheckedChange={isOn => change({ id, enabled: isOn })}
                />
              }
            >
              <LineIcon icon={ICONS[id]} />
              {t(`footer.services.${id}`)}
            </TooltipTrigger>
            <TooltipContent side="right">{t(`footer.serviceDescriptions.${id}`)}</TooltipContent>
          </Tooltip>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function combinedState(services: readonly ProjectService[] | undefined) {
  if (!services) return 'loading'
  if (services.every(({ enabled }) => enabled)) return 'idle'
  return services.some(({ enabled }) => enabled) ? 'partial' : 'disabled'
}

/** The states are compared as one string, so that other queries don't rerender the control. */
function useResultStates(projectId: number): Record<ProjectServiceId, ResultState> {
  const client = useQueryClient()
  const subscribe = useCallback(
    (onChange: () => void) => {
      const roots = PROJECT_SERVICE_IDS.map(id => serviceResultKeys[id](projectId)[0])
      const tell = notifyManager.batchCalls(onChange)
      return client
        .getQueryCache()
        .subscribe(({ query }) => roots.includes(query.queryKey[0]) && tell())
    },
    [client, projectId],
  )
  const read = () =>
    JSON.stringify(
      Object.fromEntries(PROJECT_SERVICE_IDS.map(id => [id, resultState(client, id, projectId)])),
    )
  return JSON.parse(useSyncExternalStore(subscribe, read))
}

/** Looks only at results on screen: a failure for a concept that is now in the trash does not matter. */
function resultState(client: QueryClient, id: ProjectServiceId, projectId: number): ResultState {
  const queries = client
    .getQueryCache()
    .findAll({ queryKey: serviceResultKeys[id](projectId), type: 'active' })
  if (queries.some(({ state }) => state.fetchStatus === 'fetching')) return 'working'
  if (queries.some(({ state }) => state.status === 'error')) return 'error'
  return queries.length > 0 ? 'ready' : 'idle'
}
