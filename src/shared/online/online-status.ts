export type OnlineConnection = {
  readonly username: string
  readonly expiresAt: string
  /** When the service last confirmed the token, by this computer's clock. */
  readonly verifiedAt: string
}

export type OnlineStatus = {
  readonly enabled: boolean
  readonly connection: OnlineConnection | null
  /** There is no keyring, so the connection ends with the process. */
  readonly sessionOnly: boolean
  /** The service has not confirmed what the writer last chose for the world page. */
  readonly profileUnsent: boolean
  /** What the writer last chose for the world page; null before anything was sent there. */
  readonly isPagePublic: boolean | null
}

export type OnlineErrorCode =
  | 'invalid-input'
  | 'disabled'
  | 'rate-limited'
  | 'invalid-code'
  | 'no-reservation'
  | 'sign-in-again'
  | 'storage-unavailable'
  | 'revocation-unconfirmed'
  | 'cancelled'
  | 'unavailable'

export type OnlineResult = { readonly status: OnlineStatus; readonly error?: OnlineErrorCode }

/** The world page as the writer last chose it on this computer. */
export type WorldPage = {
  /** Null when that was before a username was connected. */
  readonly username: string | null
  readonly description: string
  readonly isPublic: boolean
  /** Until the service has answered, it may still show what was there before. */
  readonly isConfirmed: boolean
}
