/*
 * Serves the workspace profile, its images and its statistics for a year, and checks what a page
 * sends to change it.
 */
import {
  getWorkspaceProfile,
  getWorkspaceProfileImages,
  updateWorkspaceProfile,
} from '@main/api/workspace-profile/profile'
import { getWorkspaceProfileStats } from '@main/api/workspace-profile/profile-stats'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

const yearMessage = 'Invalid profile activity year'
/**
 * Both ends are included: 1970 and 9999 pass, while 1969 and 2000.5 fail with the same message.
 */
const yearSchema = z.int(yearMessage).min(1970, yearMessage).max(9999, yearMessage)

/**
 * An unknown key fails the whole update. Image ids may be null as well as absent. The description
 * is trimmed before it is measured, so spaces around 300 characters do no harm.
 */
const profileUpdateSchema = z.strictObject({
  avatarImageId: positiveIdSchema.nullable().optional(),
  avatarPositionX: z.number().optional(),
  avatarPositionY: z.number().optional(),
  avatarZoom: z.number().optional(),
  bannerImageId: positiveIdSchema.nullable().optional(),
  bannerPositionY: z.number().optional(),
  description: z.string().trim().max(300).optional(),
  isPublic: z.boolean().optional(),
})

export const workspaceProfileIpcHandlers = {
  getWorkspaceProfile,
  getWorkspaceProfileImages,
  getWorkspaceProfileStats: checked([yearSchema], getWorkspaceProfileStats),
  updateWorkspaceProfile: checked([profileUpdateSchema], updateWorkspaceProfile),
}
