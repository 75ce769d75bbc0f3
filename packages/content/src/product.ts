export const APP_NAME = 'Larkspine'

/** Where writers find the program and help, and can give something back. Set by whoever publishes a build. */
export const WEBSITE = 'https://larkspine.example/'
export const SUPPORT_EMAIL = 'support@larkspine.example'
export const SUPPORT_EMAIL_LINK = `mailto:${SUPPORT_EMAIL}`
export const COMMUNITY_INVITE = 'https://community.larkspine.example'
export const DONATION_PAGES = {
  membership: 'https://membership.larkspine.example',
  oneTime: 'https://tips.larkspine.example',
} as const

/** The public page of a username on the website. */
export const worldPageUrl = (username: string) => `${WEBSITE}@${username}`
/** Serves music collections and language packs as static files. */
export const FILE_HOST = 'https://files.larkspine.example/'
/** The Discord application under which presence is shown. Discord refuses this one; register your own. */
export const DISCORD_CLIENT_ID = '000000000000000000'
