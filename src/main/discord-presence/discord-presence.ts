import { DISCORD_CLIENT_ID } from '@content/product'
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import {
  type PresenceWordCount,
  registerDiscordPresenceWordCountNotifier,
} from '@main/api/stats/word-count-activity'
import { debugLogger } from '@main/utils/logger'
import type {
  PresenceContext,
  PresenceSettings,
  PresenceSharing,
} from '@shared/online/discord-presence'
import { messageOf } from '@shared/utils/message-of'
import { DiscordClient } from './discord-client'
import { buildDiscordPresenceActivity } from './presence-activity'
import { getPresenceSettings, storePresenceSettings } from './presence-settings'

export const PRESENCE_UPDATE_INTERVAL_MS = 5000

type Session = {
  readonly client: DiscordClient
  readonly startedAt: number
  /** The last activity that Discord accepted, as JSON. */
  shown?: string
  /** Set during a send and for the interval after it. */
  isResting?: boolean
  /** A change arrived while resting. */
  isOutdated?: boolean
}

let session: Session | null = null
let context: PresenceContext | null = null
/** Taken by every start and stop; only the latest may finish a start. */
let operationId = 0
let previousShutdown: Promise<void> = Promise.resolve()

/** Does nothing while presence is off. Never fails, and doesn't retry when Discord is not running. */
export async function startDiscordPresence(): Promise<void> {
  if (!getPresenceSettings().enabled || session) return
  const operation = ++operationId
  await previousShutdown
  if (operation !== operationId) return
  const forget = () => {
    if (session?.client === client) session = null
  }
  const client: DiscordClient = new DiscordClient(forget)
  try {
    await client.login(DISCORD_CLIENT_ID)
    if (operation !== operationId) return client.destroy()
    session = { client, startedAt: Date.now() }
    await publish()
  } catch (error) {
    forget()
    client.destroy()
    debugLogger.system('info', 'Discord Rich Presence unavailable', { error: messageOf(error) })
  }
}

/** The context survives, so that the next start shows the page on view at once. Never fails. */
export async function stopDiscordPresence(): Promise<void> {
  operationId++
  const client = session?.client
  session = null
  if (!client) return
  const disconnect = () => client.destroy()
  previousShutdown = client.setActivity(null).then(disconnect, disconnect)
  await previousShutdown
}

export async function setDiscordPresenceEnabled(enabled: boolean): Promise<boolean> {
  storePresenceSettings({ enabled })
  await (enabled ? startDiscordPresence() : stopDiscordPresence())
  return enabled
}

export function updateDiscordPresenceSettings(changes: Partial<PresenceSharing>): PresenceSettings {
  storePresenceSettings(changes)
  publishChange()
  return getPresenceSettings()
}

export function setDiscordPresenceContext(next: PresenceContext | null): void {
  context = next
  publishChange()
}

/** A page that goes away after the next one has reported itself leaves the newer context alone. */
export function clearDiscordPresenceContext({ contextId }: { contextId: string }): void {
  if (context?.contextId === contextId) setDiscordPresenceContext(null)
}

function followWordCount({ entityType, id, name, wordCount }: PresenceWordCount): void {
  if (context?.entity?.entityType !== entityType || context.entity.entityId !== id) return
  setDiscordPresenceContext({ ...context, pageName: name ?? context.pageName, wordCount })
}

registerDiscordPresenceWordCountNotifier(followWordCount)

/** A failed send is tried again with the next change. */
const publishChange = () => void publish().catch(() => {})

/** Sends at most one activity per interval; changes in between go out together at its end. */
async function publish(): Promise<void> {
  const current = session
  if (!current) return
  current.isOutdated = current.isResting
  if (current.isResting) return
  const settings = getPresenceSettings()
  const total = settings.shareProjectWordCount && context ? readTotal(context.projectId) : null
  const activity = buildDiscordPresenceActivity(settings, context, total, current.startedAt)
  const signature = JSON.stringify(activity)
  if (signature === current.shown) return
  current.isResting = true
  try {
    await current.client.setActivity(activity)
    current.shown = signature
  } finally {
    setTimeout(endRest, PRESENCE_UPDATE_INTERVAL_MS, current).unref()
  }
}

function endRest(rested: Session): void {
  rested.isResting = false
  if (rested === session && rested.isOutdated) publishChange()
}

function readTotal(projectId: number): number | null {
  try {
    return getProjectTotalWordCount(projectId)
  } catch (error) {
    const details = { error: messageOf(error), projectId }
    debugLogger.system('info', 'Discord project word count unavailable', details)
    return null
  }
}
