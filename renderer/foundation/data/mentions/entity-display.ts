import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentAttributes } from '@shared/content/rich-content'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { type QueryClient, QueryObserver, queryOptions } from '@tanstack/react-query'
import { documentKeys } from '../documents/document-keys'
import type { WindowApi } from '../window-api'

/** The name, icon and colours of a mention; null when its entity was deleted permanently. */
export type EntityDisplay = Awaited<ReturnType<WindowApi['getEntityDisplays']>>[number]

type Batch = { readonly entities: DocumentOwner[]; readonly answer: Promise<EntityDisplay[]> }

const openBatches = new Map<number, Batch>()

/** Requests within one task are combined: a rename invalidates hundreds of displays at once. */
async function fetchDisplay(projectId: number, { type, id }: DocumentOwner) {
  const batch = openBatches.get(projectId) ?? openBatch(projectId)
  const index = batch.entities.push({ type, id }) - 1
  return (await batch.answer)[index] ?? null
}

function openBatch(projectId: number): Batch {
  const entities: DocumentOwner[] = []
  const answer = new Promise(resolve => setTimeout(resolve)).then(() => {
    openBatches.delete(projectId)
    return window.api.getEntityDisplays(projectId, entities)
  })
  openBatches.set(projectId, { entities, answer })
  return { entities, answer }
}

export const entityDisplayQueryOptions = (projectId: number, entity: DocumentOwner) =>
  queryOptions({
    queryKey: documentKeys.entityDisplay(projectId, entity.type, entity.id),
    queryFn: () => fetchDisplay(projectId, entity),
    staleTime: Number.POSITIVE_INFINITY,
  })

type Listener = (display: EntityDisplay) => void

/**
 * Calls the listener with an entity's display once it is known, and after each change. Returns a function that
 * unsubscribes.
 */
export type SubscribeMentionDisplay = (entity: DocumentOwner, listener: Listener) => () => void

/** For code outside React. All listeners of one entity share a query observer. */
export function createMentionDisplaySubscriber(
  client: QueryClient,
  getProjectId: () => number | null,
): SubscribeMentionDisplay {
  const entries = new Map<string, ReturnType<typeof observe>>()
  return (entity, listener) => {
    const projectId = getProjectId()
    if (projectId === null) return () => {}
    const key = `${projectId}:${documentKey(entity)}`
    const entry = entries.get(key) ?? observe(client, projectId, entity)
    entries.set(key, entry)
    entry.listeners.add(listener)
    const known = entry.read()
    if (known !== undefined) listener(known)
    return () => {
      if (!entry.listeners.delete(listener) || entry.listeners.size > 0) return
      entry.stop()
      entries.delete(key)
    }
  }
}

function observe(client: QueryClient, projectId: number, entity: DocumentOwner) {
  const listeners = new Set<Listener>()
  const observer = new QueryObserver(client, {
    ...entityDisplayQueryOptions(projectId, entity),
    notifyOnChangeProps: ['data'],
  })
  const stop = observer.subscribe(({ data }) => {
    if (data !== undefined) for (const listener of listeners) listener(data)
  })
  return { listeners, stop, read: () => observer.getCurrentResult().data }
}

/** The colours for a mention, best first. In the trash, an entity only has its name. */
export function displayColors(display: EntityDisplay | undefined) {
  if (!display || display.isInTrash) return []
  return 'aliases' in display
    ? [display.color, display.type?.color]
    : [display.editor_background_color, display.folderColor]
}

/** The current label of a mention. It is outdated if its concept exists, but the alias that it shows was deleted. */
export function liveMentionLabel(
  attrs: RichContentAttributes | undefined,
  display: EntityDisplay | undefined,
) {
  const aliases = display && 'aliases' in display ? display.aliases : null
  const alias = aliases?.find(({ id }) => id === attrs?.aliasId)?.name
  const showsAlias = attrs?.displayMode === 'alias' && Boolean(attrs.aliasId)
  return {
    label: getEntityMentionLabel(attrs, { canonical: display?.name, alias }),
    isStale: showsAlias && aliases !== null && alias === undefined,
  }
}
