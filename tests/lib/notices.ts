import type { Page } from 'playwright-core'

/** Every new project is reminded of readable copies, and of backups off this computer. */
const STANDING_REMINDERS = 2

/** The notices' button while exactly one thing has gone wrong. */
export const oneNotice = (page: Page) =>
  page.getByRole('button', { name: `Notices: ${STANDING_REMINDERS + 1}`, exact: true })
