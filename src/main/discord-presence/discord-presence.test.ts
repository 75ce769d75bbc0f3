/*
 * Checks what presence shows and when it sends. The activity cases call the builder directly,
 * while the presence cases run the module against a local server that records what it receives.
 * The session lives in module state, so a stop after each presence test lets the next one start
 * afresh.
 */
import { setImmediate } from 'node:timers/promises'
import { notifyDiscordPresenceWordCount } from '@main/api/stats/word-count-activity'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import {
  clearDiscordPresenceContext,
  PRESENCE_UPDATE_INTERVAL_MS,
  setDiscordPresenceContext,
  setDiscordPresenceEnabled,
  stopDiscordPresence,
  updateDiscordPresenceSettings,
} from './discord-presence'
import { buildDiscordPresenceActivity } from './presence-activity'
import { initializePresenceSettings } from './presence-settings'
import { startDiscordStandIn } from './testing/discord-stand-in'

const page = {
  contextId: 'a',
  projectId: 1,
  projectName: 'Salt',
  pageName: 'One',
  wordCount: 812.9,
  entity: { entityType: 'segment', entityId: 7 },
} as const

describe('the activity', () => {
  const none = {
    shareProjectName: false,
    sharePageName: false,
    shareWordCount: false,
    shareProjectWordCount: false,
  }
  // In the second row the 70 emoji take 140 UTF-16 units and the words before them 11. The cut at
  // 128 leaves 117 units of emoji, which is 58 pairs and half of another, and that half is
  // dropped. A total of 0 still shows, because null is what stands for an unknown total.
  it.each([
    [{}, {}, 'Writing with Larkspine', undefined],
    [
      { shareProjectName: true },
      { projectName: '😀'.repeat(70) },
      `Writing in ${'😀'.repeat(58)}`,
      undefined,
    ],
    [{ sharePageName: true }, { pageName: '1' }, 'Writing with Larkspine', '1\u2800'],
    [
      { sharePageName: true, shareWordCount: true, shareProjectWordCount: true },
      {},
      'Writing with Larkspine',
      'One · 812 words · Project total: 0 words',
    ],
  ])('shows what is shared, within Discord’s limits (%j)', (sharing, changes, details, state) => {
    const activity = buildDiscordPresenceActivity(
      { ...none, ...sharing },
      { ...page, ...changes },
      0,
      1,
    )
    expect([activity.details, activity.state]).toEqual([details, state])
  })
})

describe.skipIf(process.platform === 'win32')('presence', () => {
  const workspace = workspacePerTest()
  afterEach(async () => {
    vi.useRealTimers()
    vi.unstubAllEnvs()
    await stopDiscordPresence()
  })

  async function startDiscord() {
    initializePresenceSettings(workspace.projectPath)
    vi.stubEnv('XDG_RUNTIME_DIR', workspace.projectPath)
    const discord = await startDiscordStandIn(workspace.projectPath)
    onTestFinished(discord.close)
    return discord
  }

  it('merges the changes of one interval into one send, and clears when switched off', async () => {
    const { activities } = await startDiscord()
    // The rest between sends runs on the fake clock, so the test decides when it ends.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    updateDiscordPresenceSettings({ sharePageName: true, shareWordCount: true })
    setDiscordPresenceContext(page)
    await setDiscordPresenceEnabled(true)
    // The first send has begun its rest, so this change and the count of 900 wait and go out
    // together. Clearing 'a' does nothing while 'b' is on view, and the count for concept 7 is
    // ignored because the entity type differs.
    setDiscordPresenceContext({ ...page, contextId: 'b', pageName: 'Two' })
    clearDiscordPresenceContext({ contextId: 'a' })
    notifyDiscordPresenceWordCount({ entityType: 'segment', id: 7, name: null, wordCount: 900 })
    notifyDiscordPresenceWordCount({ entityType: 'concept', id: 7, name: 'Mara', wordCount: 5 })
    await setImmediate()
    vi.advanceTimersByTime(PRESENCE_UPDATE_INTERVAL_MS)
    await setDiscordPresenceEnabled(false)
    expect(activities.map(activity => (activity ? activity.state : null))).toEqual([
      'One · 812 words',
      'Two · 900 words',
      null,
    ])
  })

  it('sends nothing when switched off during the login', async () => {
    const { activities } = await startDiscord()
    const starting = setDiscordPresenceEnabled(true)
    // Lets the start get past its wait for the previous shutdown and into the login. Otherwise it
    // would give up before connecting, and the check after the login would go untested.
    await Promise.resolve()
    await Promise.all([starting, setDiscordPresenceEnabled(false)])
    expect(activities).toEqual([])
  })
})
