/*
 * Gives pages the calls to create, list, change and delete a project's blocks.
 */
import {
  createProjectBlock,
  deleteProjectBlock,
  getProjectBlocks,
  updateProjectBlock,
} from '@main/api/block/project-blocks'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/**
 * The keys inside `contentJson` are neither checked nor dropped, unlike unknown keys beside it.
 */
const contentSchema = z.object({
  name: z.string(),
  description: z.string().nullish(),
  contentJson: z.looseObject({}),
  previewText: z.string().optional(),
  favorite: z.boolean().optional(),
})

/**
 * Each field may be left out, so `{}` passes. `projectId` is not among them, and an update that
 * sends one has it dropped.
 */
const changesSchema = contentSchema.partial().extend({
  usageCount: z.int().min(0).optional(),
  bumpUsage: z.boolean().optional(),
})

export const blockIpcHandlers = {
  createProjectBlock: checked(
    [contentSchema.extend({ projectId: positiveIdSchema })],
    createProjectBlock,
  ),
  getProjectBlocks: checked([positiveIdSchema], getProjectBlocks),
  updateProjectBlock: checked([positiveIdSchema, changesSchema], updateProjectBlock),
  deleteProjectBlock: checked([positiveIdSchema], deleteProjectBlock, undoable),
}
