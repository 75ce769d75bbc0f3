/*
 * Signs the writer in with a code sent for an email address, keeps the connection, and publishes
 * or hides the world page. Actions pass through act, which refuses them while Online is off or the
 * app quits and attaches the status as it is afterwards. Requests share one runner, so a newer one
 * aborts an older one. The token stays in the vault, and withToken fetches it for each request
 * that needs it. A page choice is stored first and sent after, so it survives failures and
 * restarts.
 */
import { type OnlineRequest, requestOnline } from '@main/services/request-online'
import { getSetupStore } from '@main/storage/setup-record'
import type { OnlineResult, OnlineStatus, WorldPage } from '@shared/online/online-status'
import { createCredentialVault } from './credential-vault'
import {
  challengeSchema,
  connectionSchema,
  parseOnlineJson,
  responseError,
  sessionSchema,
} from './online-answers'
import type { ProtectedStorage } from './protected-storage'
import { createRequestRunner, type Outcome } from './request-runner'

const VERIFICATION_TRUSTED_MS = 300_000
const MAX_EMAIL_LENGTH = 254

type OnlineSurroundings = {
  readonly storage: ProtectedStorage
  readonly isQuitting: () => boolean
  /** Opens the registration page; false when that failed. */
  readonly openReservation: () => Promise<boolean>
  /** What the open workspace says of its writer. */
  readonly getDescription: () => string
}

const send = (action: string, request: OnlineRequest) =>
  requestOnline(`/api/desktop-auth/${action}`, request)

/** The writer's account on the web service. Pages learn its status and result codes, never the token. */
export class OnlineAccount {
  private readonly vault
  private readonly requests = createRequestRunner()
  /**
   * Links requestCode to verifyCode. It is held in memory alone, so after a restart a new code is
   * needed.
   */
  private challengeId: string | null = null
  /**
   * The latest page send while it runs, for checkConnection to wait on.
   */
  private profileSend: Promise<Outcome> | null = null

  constructor(private readonly surroundings: OnlineSurroundings) {
    this.vault = createCredentialVault(surroundings.storage)
  }

  status(): OnlineStatus {
    const enabled = getSetupStore().get('onlineEnabled') === true
    const saved = enabled ? this.vault.connection() : null
    // An expired connection is hidden but not deleted. An unreadable date gives NaN, which fails
    // the comparison and hides it too.
    const connection = saved && Date.parse(saved.expiresAt) > Date.now() ? saved : null
    return {
      enabled,
      connection,
      sessionOnly: enabled && this.vault.isSessionOnly(),
      profileUnsent: connection !== null && this.page()?.isConfirmed === false,
      isPagePublic: this.page()?.isPublic ?? null,
    }
  }

  /** Aborts the request in flight and forgets the code that was asked for. */
  cancel(): void {
    this.requests.abort()
    this.challengeId = null
  }

  setEnabled(enabled: boolean | null): OnlineResult {
    if (enabled === null) return this.result('invalid-input')
    if (this.surroundings.isQuitting()) return this.result('disabled')
    getSetupStore().set('onlineEnabled', enabled)
    // Not awaited: the switch answers at once, and a choice left from earlier follows in the
    // background.
    if (enabled) void this.sendUnsentPage()
    else this.cancel()
    return this.result(undefined)
  }

  requestCode(address: string): Promise<OnlineResult> {
    return this.act(async () => {
      // Comes before the input check, so even a mistyped address makes an earlier code unusable.
      this.cancel()
      const email = address.trim()
      const isValid = email.length <= MAX_EMAIL_LENGTH && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)
      if (!isValid) return 'invalid-input'
      return this.requests.run(async signal => {
        const response = await send('code', { body: { email }, signal })
        if (!response.ok) return responseError(response, { 400: 'invalid-input' })
        this.challengeId = (await parseOnlineJson(response, challengeSchema, signal)).challengeId
      })
    })
  }

  verifyCode(code: string): Promise<OnlineResult> {
    return this.act(async () => {
      const { challengeId } = this
      if (!/^[0-9]{6}$/.test(code)) return 'invalid-input'
      if (!challengeId) return 'invalid-code'
      return this.requests.run(async signal => {
        const response = await send('verify', { body: { challengeId, code }, signal })
        // The challenge is of no more use here. After other failures it stays, so the writer can
        // try another code.
        if (response.status === 404) this.challengeId = null
        if (!response.ok)
          return responseError(response, { 400: 'invalid-code', 404: 'no-reservation' })
        const { token, ...account } = await parseOnlineJson(response, sessionSchema, signal)
        // Throws if the request was aborted while the keyring was asked, so a late answer can't
        // connect an account.
        await this.vault.save({ ...account, verifiedAt: new Date().toISOString() }, token, signal)
        this.challengeId = null
      })
    })
  }

  async checkConnection(): Promise<OnlineResult> {
    // A check must not abort the request that hides the world page.
    while (this.profileSend) await this.profileSend
    return this.act(async () => {
      // Within five minutes of the last confirmation no request is made, but an unsent page is
      // still sent.
      const error = this.isRecentlyVerified() ? undefined : await this.confirmToken()
      if (!error) await this.sendPage()
      return error
    })
  }

  /** The computer is signed out in any case; the result says whether the service knows. */
  signOut(): Promise<OnlineResult> {
    return this.act(async () => {
      this.cancel()
      if (!this.vault.connection()) return
      // The order matters: the call takes the stored token before its first wait, so clearing
      // right after it removes the connection without losing the token that the service must
      // revoke.
      const reading = this.vault.token()
      this.vault.clear()
      return this.requests.run(async signal => {
        const token = await reading
        if (!token) return 'revocation-unconfirmed'
        const { status } = await send('sign-out', { token, signal })
        // A 401 means that the token is already refused, which is as good as revoked.
        return status === 204 || status === 401 ? undefined : 'revocation-unconfirmed'
      }, 'revocation-unconfirmed')
    })
  }

  reserveUsername(): Promise<OnlineResult> {
    return this.act(async () =>
      (await this.surroundings.openReservation()) ? undefined : 'unavailable',
    )
  }

  /**
   * Shows or hides the world page, as the writer has just chosen. Nothing else changes it: it may have been hidden
   * on another computer. What can't be sent now follows later, whichever workspace is open then.
   */
  async setPagePublic(isPublic: boolean): Promise<OnlineResult> {
    // Read from the vault, not from the status, so the name is known while Online is off. Null
    // leaves the choice to whichever username connects next.
    const username = this.vault.connection()?.username ?? null
    const description = this.surroundings.getDescription()
    // Stored as unconfirmed before anything is sent, so a failure or a quit can't lose the choice.
    getSetupStore().set('worldPage', { username, description, isPublic, isConfirmed: false })
    return this.sendUnsentPage()
  }

  sendUnsentPage(): Promise<OnlineResult> {
    return this.act(() => this.sendPage())
  }

  private sendPage(): Promise<Outcome> {
    const page = this.page()
    if (!page || page.isConfirmed) return Promise.resolve(undefined)
    const { description, isPublic } = page
    const sending = this.withToken(async (token, signal) => {
      const username = this.vault.connection()?.username ?? null
      const response = await send('profile', { token, body: { description, isPublic }, signal })
      if (!response.ok)
        return responseError(response, { 400: 'invalid-input', 401: 'sign-in-again' })
      // Binds a choice made without a username to the one it was sent for.
      getSetupStore().set('worldPage', { ...page, username, isConfirmed: true })
    }).finally(() => {
      // A newer send may have taken the field by now, and a check must go on waiting for that one.
      if (this.profileSend === sending) this.profileSend = null
    })
    this.profileSend = sending
    return sending
  }

  private confirmToken(): Promise<Outcome> {
    return this.withToken(async (token, signal) => {
      const response = await send('me', { method: 'GET', token, signal })
      if (!response.ok) return responseError(response, { 401: 'sign-in-again' })
      const account = await parseOnlineJson(response, connectionSchema, signal)
      this.vault.refresh({ ...account, verifiedAt: new Date().toISOString() })
    })
  }

  /** Runs a request that needs the token, and forgets a connection that the service refuses. */
  private async withToken(
    request: (token: string, signal: AbortSignal) => Promise<Outcome>,
  ): Promise<Outcome> {
    if (!this.vault.connection()) return 'sign-in-again'
    return this.requests.run(async signal => {
      const token = await this.vault.token()
      // The keyring may have waited long for its unlock prompt; a request cancelled meanwhile must
      // not go out.
      signal.throwIfAborted()
      if (!token) return 'storage-unavailable'
      const error = await request(token, signal)
      // Other errors, such as an outage or a locked keyring, keep the connection for a later try.
      if (error === 'sign-in-again') this.vault.clear()
      return error
    })
  }

  private isRecentlyVerified(): boolean {
    // Without a connection the age is NaN, and after the clock was set back it can be negative.
    // Both count as not verified.
    const age = Date.now() - Date.parse(this.vault.connection()?.verifiedAt ?? '')
    return age >= 0 && age < VERIFICATION_TRUSTED_MS
  }

  /**
   * The stored choice, if it belongs to the connected username or to none yet. A choice made for
   * "ada" is not applied when "bob" is connected.
   */
  private page(): WorldPage | undefined {
    const page = getSetupStore().get('worldPage')
    const username = this.vault.connection()?.username
    return username && (page?.username ?? username) === username ? page : undefined
  }

  private async act(action: () => Promise<Outcome>): Promise<OnlineResult> {
    const isAvailable = getSetupStore().get('onlineEnabled') && !this.surroundings.isQuitting()
    // The result is built after the action ends, so its status includes what the action changed.
    return this.result(isAvailable ? await action() : 'disabled')
  }

  private result(error: Outcome): OnlineResult {
    return { status: this.status(), ...(error && { error }) }
  }
}
