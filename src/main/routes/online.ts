/*
 * Exposes the online account to requests: status, sign-in by code, connection, username and the
 * public world page. The work is done by the account passed in, which all these handlers share;
 * only the activity comes from elsewhere.
 */
import { checked } from '@main/ipc/handler-table'
import type { OnlineAccount } from '@main/online/online-account'
import { onlineActivity } from '@main/services/online-activity'
import { z } from 'zod'

/** Bad input returns a result code; nothing is thrown. */
const textSchema = z.string().catch('')

/**
 * The arrows call each method on `account`, so `this` stays intact. A bad value for
 * `setOnlineEnabled` becomes null, but `setWorldPagePublic` has no fallback and refuses anything
 * except true or false.
 */
export const createOnlineIpcHandlers = (account: OnlineAccount) => ({
  getOnlineStatus: () => account.status(),
  setOnlineEnabled: checked([z.boolean().nullable().catch(null)], on => account.setEnabled(on)),
  requestOnlineCode: checked([textSchema], email => account.requestCode(email)),
  verifyOnlineCode: checked([textSchema], code => account.verifyCode(code)),
  checkOnlineConnection: () => account.checkConnection(),
  signOutOnline: () => account.signOut(),
  reserveOnlineUsername: () => account.reserveUsername(),
  setWorldPagePublic: checked([z.boolean()], isPublic => account.setPagePublic(isPublic)),
  sendUnsentWorldPage: () => account.sendUnsentPage(),
  getOnlineActivity: onlineActivity.current,
})
