/*
 * Tests the account against a stubbed fetch and the real setup store of a workspace made for the
 * test. setUp returns the account with a mutable world, a table of answers and a log of what was
 * sent; a test changes the first two between calls and then checks result codes, status and log. A
 * restart is played by a second account object over the same store, which shares what was saved
 * but nothing held in memory.
 */
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { getSetupStore } from '@main/storage/setup-record'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { OnlineAccount } from './online-account'

const TOKEN = 'ab'.repeat(32)
/**
 * Far in the future, since an expired connection would be reported as none.
 */
const identity = { username: 'ada', expiresAt: '2999-01-01T00:00:00Z' }
const status = (code: number) => () => new Response(null, { status: code })

function setUp({ hasKeyring = true } = {}) {
  const world = { isLocked: !hasKeyring, isQuitting: false, description: '' }
  const sent: { action: string; body: unknown }[] = []
  // Keyed by the last part of the request path. The functions are looked up at each request, so a
  // test can swap an answer halfway.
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
  // Reversing undoes itself, so one function serves for both directions, and the stored text still
  // differs from the token. A locked keyring gives null, as the real storage does.
  const reverse = async (text: string) => (world.isLocked ? null : [...text].reverse().join(''))
  const start = () =>
    new OnlineAccount({
      storage: { encrypt: reverse, decrypt: reverse },
      isQuitting: () => world.isQuitting,
      openReservation: async () => true,
      getDescription: () => world.description,
    })
  const account = start()
  account.setEnabled(true)
  const signIn = async () => {
    await account.requestCode(' ada@example.com ')
    await account.verifyCode('123456')
    // Empties the log in place, so that tests see what follows the sign-in and the array they hold
    // stays the same.
    sent.length = 0
  }
  return { account, world, sent, answers, start, signIn }
}

/**
 * One second past the five minutes for which a confirmation counts. The clock then stands still at
 * that value until the mocks are restored.
 */
const letVerificationAge = () => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 301_000)

describe('the online account', () => {
  workspacePerTest()
  afterEach(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })

  // The second code is for a new try with a good answer. After a 404 the challenge is forgotten,
  // so that try fails without a request; after the other failures it is kept and the try succeeds.
  // The padded answer is valid JSON but exceeds the limit of 16,384 bytes.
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
    // The last character is an Arabic-Indic digit, which the pattern's [0-9] does not match. The
    // format is checked before the challenge, so the missing challenge does not show.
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
    // Turning Online off inside the answer aborts the request at the latest moment: the response
    // is there, but its body has not been read.
    answers.verify = () => {
      account.setEnabled(false)
      return accept()
    }
    expect((await account.verifyCode('123456')).error).toBe('cancelled')
    expect(account.setEnabled(true).status.connection).toBeNull()
  })

  // Without a keyring the token stays in the memory of the first account, so the second one finds
  // no connection.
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
    // Would end the connection if it were asked; the first check must not ask, since the sign-in
    // has just confirmed the token.
    answers.me = status(401)
    expect((await account.checkConnection()).error).toBeUndefined()
    expect(sent).toEqual([])
    letVerificationAge()
    expect(await account.checkConnection()).toMatchObject({
      error: 'sign-in-again',
      status: { connection: null },
    })
  })

  // A 401 counts as signed out, because the service no longer accepts the token. A 200 is not the
  // agreed answer, and with a locked keyring the token can't be read, so nothing can be revoked.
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

  // The description is stored along with the choice, so the second attempt sends the text of the
  // workspace in which the choice was made.
  it('hides the page at the next start when that failed, also with another workspace open', async () => {
    const { account, signIn, answers, world, start, sent } = setUp()
    await signIn()
    world.description = 'Writes at night.'
    answers.profile = status(503)
    expect((await account.setPagePublic(false)).status.profileUnsent).toBe(true)
    answers.profile = status(204)
    world.description = 'Has another workspace.'
    const restarted = start()
    await restarted.sendUnsentPage()
    expect(sent.map(({ body }) => body)).toEqual(
      Array(2).fill({ description: 'Writes at night.', isPublic: false }),
    )
    expect(restarted.status()).toMatchObject({ profileUnsent: false, isPagePublic: false })
  })

  it('leaves the page as it is until the writer shows or hides it', async () => {
    const { account, signIn, world, sent, start } = setUp()
    world.description = 'Writes at night.'
    await signIn()
    await account.sendUnsentPage()
    // Null means that no choice is stored, which differs from a hidden page.
    expect(account.status()).toMatchObject({ profileUnsent: false, isPagePublic: null })
    await account.setPagePublic(false)
    world.description = 'Writes by day.'
    const restarted = start()
    await restarted.sendUnsentPage()
    letVerificationAge()
    await restarted.checkConnection()
    await restarted.signOut()
    // One profile request for the one choice: neither the restart nor the check sends it again,
    // although the description has changed since.
    expect(sent.map(({ action }) => action)).toEqual(['profile', 'me', 'sign-out'])

    // The choice outlives signing out and counts again for the same username.
    await signIn()
    expect(account.status().isPagePublic).toBe(false)
    await account.setPagePublic(true)
    expect(sent.at(-1)?.body).toEqual({ description: 'Writes by day.', isPublic: true })
  })

  // In the first case the choice is stored under the known username, in the second under none, and
  // the next connected username takes it over.
  it.each(['Online was off', 'no username was connected'])(
    'sends a choice that was made while %s',
    async when => {
      const { account, signIn } = setUp()
      const isOff = when === 'Online was off'
      if (isOff) await signIn()
      account.setEnabled(!isOff)
      await account.setPagePublic(false)
      if (!isOff) await signIn()
      // Turning Online on starts the send without waiting for it, so this status still shows the
      // choice as unsent.
      expect(account.setEnabled(true).status.profileUnsent).toBe(true)
      await expect.poll(() => account.status().profileUnsent).toBe(false)
    },
  )

  it('lets a check wait for a running send', async () => {
    const { account, signIn, sent } = setUp()
    await signIn()
    letVerificationAge()
    // The send is registered before setPagePublic first yields, so the check, started in the same
    // turn, sees it. Otherwise the check would abort it as the newer request.
    const [sync] = await Promise.all([account.setPagePublic(false), account.checkConnection()])
    expect(sync.error).toBeUndefined()
    expect(sent.map(({ action }) => action)).toEqual(['profile', 'me'])
  })
})
