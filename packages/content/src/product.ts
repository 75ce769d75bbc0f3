export const APP_NAME = 'Larkspine'

/** Set by whoever publishes a build. */
export const WEBSITE = 'https://larkspine.example/'

type Address = string | null
/** Where writers find help, and can give something back. What leads to an address shows once there is one. */
export const SUPPORT_EMAIL: Address = null
export const COMMUNITY_INVITE: Address = null
export const DONATION_PAGES: Readonly<Record<'membership' | 'oneTime', Address>> = {
  membership: null,
  oneTime: null,
}

/** The public page of a username on the website. */
export const worldPageUrl = (username: string) => `${WEBSITE}@${username}`
/** Serves music collections and language packs as static files. */
export const FILE_HOST = 'https://files.larkspine.example/'
/** The Discord application under which presence is shown. Discord refuses this one; register your own. */
export const DISCORD_CLIENT_ID = '000000000000000000'
