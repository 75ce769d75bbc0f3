import {
  createCustomTheme,
  deleteCustomTheme,
  listCustomThemes,
  updateCustomTheme,
} from '@main/api/custom-themes/custom-themes'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/** Tokens and options are checked by the theme rules, whose messages are meant for the writer. */
const themeSchema = z.object({
  name: z.string(),
  slug: z.string().nullish(),
  tokens: z.unknown(),
  options: z.unknown().optional(),
})

export const customThemesIpcHandlers = {
  listCustomThemes,
  createCustomTheme: checked([themeSchema], createCustomTheme),
  updateCustomTheme: checked([positiveIdSchema, themeSchema], updateCustomTheme),
  deleteCustomTheme: checked([positiveIdSchema], deleteCustomTheme, undoable),
}
