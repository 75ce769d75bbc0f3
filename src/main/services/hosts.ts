import { FILE_HOST, WEBSITE } from '@content/product'
import { testSwitch } from '@main/utils/test-switch'

const urlAt = (host: string, path: string) =>
  new URL(path, testSwitch('LARKSPINE_E2E_SERVICES_HOST') ?? host).href

/** A URL of the web service that holds the accounts. */
export const websiteUrl = (path: string) => urlAt(WEBSITE, path)

/** A URL of the static file host that serves music collections and language packs. */
export const fileHostUrl = (path: string) => urlAt(FILE_HOST, path)
