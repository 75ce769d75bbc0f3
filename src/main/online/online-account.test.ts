import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { getSetupStore } from '@main/storage/setup-record'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { OnlineAccount } from './online-account'

const TOKEN = 'ab'.repeat(32)
const identity = { username: 'ada', expiresAt: '2999-01-01T00:00:00Z' }
const status = (code: number) => () => new Response(null, { status: code })

function setUp({ hasKeyring = true } = {}) {
  const world = { isLocked: !hasKeyring, isQuitting: false, isPublic: true, workspace: 'novels' }
  const sent: { action: string; body: unknown }[] = []
  const answers: Record<string, () => Response | Promise<Response>> = {
    code: () => Response.json({ challengeId: 'c'.repeat(64) }),
    verify: () => Response.json({ ...identity, token: TOKEN }),
    me: () => Response.json(identity),
    profile: status(204),
    'sign-out': status(204),
  }
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    const action = url.split('/').at(-1)!
    sent.push({ action, body: body && JSON.parse(String(body)) })
    return answers[action]!()
  })
  const reverse = async (text: string) => (world.isLocked ? null : [...text].reverse().join(''))
  const start = () =>
    new OnlineAccount({
      storage: { encrypt: reverse, decrypt: reverse },
      isQuitting: () => world.isQuitting,
      openReservation: async () => true,
      getProfile: () => ({
        workspace: world.workspace,
        description: '',
        isPublic: world.isPublic,
      }),
    })
  const account = start()
  account.setEnabled(true)
  const signIn = async () => {
    await account.requestCode(' ada@example.com ')
    await account.verifyCode('123456')
    await account.syncProfile()
    sent.length = 0
  }
  return { account, world, sent, answers, start, signIn }
}

const letVerificationAge = () => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 301_000)

describe('the online account', () => {
  workspacePerTest()
  afterEach(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })

  it.each([
    [status(400), 'invalid-code', undefined],
    [status(429), 'rate-limited', undefined],
    [status(404), 'no-reservation', 'invalid-code'],
    [() => new Response('<html>'), 'unavailable', undefined],
    [
      () => Response.json({ ...identity, token: TOKEN, pad: 'x'.repeat(16_384) }),
      'unavailable',
      undefined,
    ],
  ])(
    'tells a failed verification, and whether the code may be tried again (%#)',
    async (answer, first, second) => {
      const { account, answers } = setUp()
      const accept = answers.verify!
      await account.requestCode('ada@example.com')
      answers.verify = answer
      expect(await account.verifyCode('123456')).toMatchObject({
        error: first,
        status: { connection: null },
      })
      answers.verify = accept
      expect((await account.verifyCode('123456')).error).toBe(second)
    },
  )

  it('sends nothing for bad input, while off, or while quitting', async () => {
    const { account, world, sent } = setUp()
    expect((await account.requestCode('ada@example')).error).toBe('invalid-input')
    expect((await account.verifyCode('12345٦')).error).toBe('invalid-input')
    expect((await account.checkConnection()).error).toBe('sign-in-again')
    world.isQuitting = true
    expect((await account.requestCode('ada@example.com')).error).toBe('disabled')
    world.isQuitting = false
    account.setEnabled(false)
    expect((await account.requestCode('ada@example.com')).error).toBe('disabled')
    expect(sent).toEqual([])
  })

  it('ignores an answer that arrives after Online was turned off', async () => {
    const { account, answers } = setUp()
    await account.requestCode('ada@example.com')
    const accept = answers.verify!
    answers.verify = () => {
      account.setEnabled(false)
      return accept()
    }
    expect((await account.verifyCode('123456')).error).toBe('cancelled')
    expect(account.setEnabled(true).status.connection).toBeNull()
  })

  it.each([true, false])('outlasts a restart only with a keyring (%s)', async hasKeyring => {
    const { account, signIn, start } = setUp({ hasKeyring })
    await signIn()
    expect(account.status()).toMatchObject({ connection: identity, sessionOnly: !hasKeyring })
    expect(getSetupStore().get('onlineConnection')?.encryptedToken).not.toBe(TOKEN)
    expect(start().status().connection?.username).toBe(hasKeyring ? 'ada' : undefined)
  })

  it('trusts a confirmation for five minutes, and forgets a refused token', async () => {
    const { account, signIn, sent, answers } = setUp()
    await signIn()
    answers.me = status(401)
    expect((await account.checkConnection()).error).toBeUndefined()
    expect(sent).toEqual([])
    letVerificationAge()
    expect(await account.checkConnection()).toMatchObject({
      error: 'sign-in-again',
      status: { connection: null },
    })
  })

  it.each([
    [204, false, undefined],
    [401, false, undefined],
    [200, false, 'revocation-unconfirmed'],
    [204, true, 'revocation-unconfirmed'],
  ])('signs out here whatever the service says (%i, locked: %s)', async (code, isLocked, error) => {
    const { account, signIn, answers, world } = setUp()
    await signIn()
    answers['sign-out'] = status(code)
    world.isLocked = isLocked
    expect((await account.signOut()).error).toBe(error)
    expect(getSetupStore().get('onlineConnection')).toBeUndefined()
  })

  it('sends a failed change to private again at the next start', async () => {
    const { account, signIn, answers, world, start, sent } = setUp()
    await signIn()
    world.isPublic = false
    answers.profile = status(503)
    expect((await account.syncProfile()).status.profileUnsent).toBe(true)
    answers.profile = status(204)
    const restarted = start()
    await restarted.sendUnsentProfile()
    expect(sent.map(({ body }) => body)).toEqual(
      Array(2).fill({ description: '', isPublic: false }),
    )
    expect(restarted.status().profileUnsent).toBe(false)
  })

  it('leaves the page as it is while the profile of a new workspace is untouched', async () => {
    const { account, signIn, world, sent, start } = setUp()
    await signIn()
    await account.syncProfile()
    await start().sendUnsentProfile()
    expect(sent).toEqual([])
    expect(account.status()).toMatchObject({ profileUnsent: false, isPagePublic: null })
    world.isPublic = false
    await account.syncProfile()
    expect(sent.map(({ body }) => body)).toEqual([{ description: '', isPublic: false }])
  })

  it.each(['another workspace', 'an older backup'])(
    'keeps a private page private in %s, until the writer makes it public',
    async place => {
      const { account, signIn, world, start, sent } = setUp()
      await signIn()
      world.isPublic = false
      await account.syncProfile()
      Object.assign(
        world,
        { isPublic: true },
        place === 'another workspace' && { workspace: 'ideas' },
      )
      sent.length = 0
      const restarted = start()
      await restarted.sendUnsentProfile()
      letVerificationAge()
      await restarted.checkConnection()
      expect(sent.map(({ action }) => action)).toEqual(['me'])
      expect(restarted.status()).toMatchObject({ profileUnsent: false, isPagePublic: false })

      await restarted.signOut()
      await signIn()
      expect(account.status().isPagePublic).toBe(false)
      await account.syncProfile({ isMadePublic: true })
      expect(sent.at(-1)?.body).toEqual({ description: '', isPublic: true })
    },
  )

  it('sends a change that was made while Online was off', async () => {
    const { account, signIn, world } = setUp()
    await signIn()
    account.setEnabled(false)
    world.isPublic = false
    expect(account.setEnabled(true).status.profileUnsent).toBe(true)
    await expect.poll(() => account.status().profileUnsent).toBe(false)
  })

  it('lets a check wait for a running send', async () => {
    const { account, signIn, world, sent } = setUp()
    await signIn()
    letVerificationAge()
    world.isPublic = false
    const [sync] = await Promise.all([account.syncProfile(), account.checkConnection()])
    expect(sync.error).toBeUndefined()
    expect(sent.map(({ action }) => action)).toEqual(['profile', 'me'])
  })
})
