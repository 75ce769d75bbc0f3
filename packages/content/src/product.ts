export const APP_NAME = 'Larkspine'

/** Where writers find the program and help, and can give something back. Set by whoever publishes a build. */
export const WEBSITE = 'https://larkspine.example/'
export const SUPPORT_EMAIL = 'support@larkspine.example'
export const SUPPORT_EMAIL_LINK = `mailto:${SUPPORT_EMAIL}`
export const DONATION_PAGES = {
  membership: 'https://membership.larkspine.example',
  oneTime: 'https://tips.larkspine.example',
} as const

/** Addresses of the workspace's own pictures; the main process serves them. */
export const UPLOADED_IMAGE_SCHEME = 'uploaded-image'
export const UPLOADED_IMAGE_PREFIX = `${UPLOADED_IMAGE_SCHEME}://`
