import type { LinkSource } from '@shared/documents/link-source'

export type QueueItem = {
  readonly projectId: number
  readonly entityType: LinkSource['type']
  readonly entityId: number
  /** `manual` items go first, and are written also when the project's copies are off. */
  readonly priority: 'manual' | 'dirty'
}

export const entityKey = ({ entityType, entityId }: Pick<QueueItem, 'entityType' | 'entityId'>) =>
  `${entityType}:${entityId}`

/** In the order of arrival. */
const waiting = new Map<string, QueueItem>()

/** Items that failed. They are tried again with the next run. */
const owed = new Map<string, QueueItem>()

export function addQueueItem(item: QueueItem): void {
  const key = entityKey(item)
  owed.delete(key)
  if (waiting.get(key)?.priority !== 'manual') waiting.set(key, item)
}

export function peekQueue(): QueueItem | undefined {
  const items = [...waiting.values()]
  return items.find(({ priority }) => priority === 'manual') ?? items[0]
}

export function takeQueueItem(item: QueueItem): void {
  waiting.delete(entityKey(item))
}

export function markOwed(item: QueueItem): void {
  if (!waiting.has(entityKey(item))) owed.set(entityKey(item), item)
}

/** For a folder that cannot be used at all: there is no point in trying item by item. */
export function markProjectOwed(projectId: number): void {
  for (const item of ofProject(waiting, projectId)) {
    takeQueueItem(item)
    markOwed(item)
  }
}

export function requeueOwed(): void {
  for (const item of [...owed.values()]) addQueueItem(item)
}

export function dropProjectItems(projectId: number): void {
  for (const items of [waiting, owed]) {
    for (const item of ofProject(items, projectId)) items.delete(entityKey(item))
  }
}

export const countOwed = (projectId: number) => ofProject(owed, projectId).length

export const countPending = (projectId: number) =>
  ofProject(waiting, projectId).length + countOwed(projectId)

export const hasPendingItems = () => waiting.size + owed.size > 0

const ofProject = (items: ReadonlyMap<string, QueueItem>, projectId: number) =>
  [...items.values()].filter(item => item.projectId === projectId)
