/*
 * Describes with zod what callers may send to create or change manuscripts, entries and covers,
 * and derives the input types of the other modules from these schemas. They check single values
 * and shapes; rules that need the database or the stored row, such as one header for each
 * manuscript, are left to the functions that write.
 */
import { COVER_PLACEMENT_BOUNDS, type CoverPlacement } from '@shared/manuscript/cover'
import {
  EMPTY_SPACE_VARIANTS,
  MANUSCRIPT_ENTRY_TYPES,
  MANUSCRIPT_SECTION_KINDS,
  PAGE_NUMBER_MODES,
  PAGE_NUMBER_STYLES,
  PUBLICATION_ROLES,
  SECTION_START_RULES,
} from '@shared/manuscript/vocabulary'
import { z } from 'zod'

const id = z.int().positive()

/**
 * A partial record, so that an update can name a single section kind and leave out the rest.
 */
const bySection = <Value extends z.ZodType>(value: Value) =>
  z.partialRecord(z.enum(MANUSCRIPT_SECTION_KINDS), value)

/**
 * Fields may be left out, but unknown ones are refused. Inside configPatch, however, any key and
 * value passes here, and normalizeFormatConfig sorts them out before they are stored.
 */
export const updateManuscriptInput = z
  .strictObject({
    name: z.string(),
    description: z.string(),
    status: z.string(),
    format: z
      .strictObject({ configPatch: z.record(z.string(), z.unknown()), resetConfig: z.boolean() })
      .partial(),
    sectionPageNumbering: bySection(
      z
        .strictObject({
          mode: z.enum(PAGE_NUMBER_MODES),
          style: z.enum(PAGE_NUMBER_STYLES),
          startAt: z.number(),
        })
        .partial(),
    ),
    sectionStartRules: bySection(z.enum(SECTION_START_RULES)),
    sectionRunningVisibility: bySection(
      z.strictObject({ showHeader: z.boolean(), showFooter: z.boolean() }).partial(),
    ),
  })
  .partial()

/**
 * Left out and null differ: without segment_id the entry keeps its segment, while null takes it
 * away.
 */
export const updateManuscriptEntryInput = z
  .strictObject({
    entry_type: z.enum(MANUSCRIPT_ENTRY_TYPES),
    segment_id: id.nullable(),
    title: z.string(),
    display_title: z.string().nullable(),
    description: z.string().nullable(),
    show_title: z.literal([0, 1]),
    empty_space_variant: z.enum(EMPTY_SPACE_VARIANTS),
    publication_role: z.enum(PUBLICATION_ROLES).nullable(),
  })
  .partial()

/**
 * Extends the update schema, whose fields are optional, so type and title are declared again to
 * make them required.
 */
export const createManuscriptEntryInput = updateManuscriptEntryInput.extend({
  manuscript_id: id,
  entry_type: z.enum(MANUSCRIPT_ENTRY_TYPES),
  title: z.string(),
  section_id: id.optional(),
  placement: z.strictObject({ entryId: id, side: z.enum(['before', 'after']) }).optional(),
})

export const entryOrderInput = z.array(z.object({ id, sectionId: id }))

const INVALID_COVER = 'Invalid manuscript cover'

/**
 * One message serves for a wrong type, NaN, infinity and a value out of bounds; both bounds
 * themselves are allowed.
 */
function coverValue(name: keyof CoverPlacement) {
  const [min, max] = COVER_PLACEMENT_BOUNDS[name]
  const message = `Invalid ${name}. Expected a finite value from ${min} to ${max}`
  return z.number(message).min(min, message).max(max, message).optional()
}

const coverValues = z.object(
  { focalX: coverValue('focalX'), focalY: coverValue('focalY'), zoom: coverValue('zoom') },
  INVALID_COVER,
)

/**
 * Only the form of the image id is checked. Whether the image exists and belongs to the project is
 * settled in setManuscriptCover.
 */
export const coverInput = z.object(
  { imageId: z.int(INVALID_COVER), ...coverValues.shape },
  INVALID_COVER,
)

/**
 * An object without values would leave updateManuscriptCoverPlacement with no column to set, so it
 * is refused here.
 */
export const coverPlacementInput = coverValues.refine(
  values => Object.values(values).some(value => value !== undefined),
  'Cover placement requires a value',
)

export type ManuscriptUpdate = z.output<typeof updateManuscriptInput>
export type ManuscriptFormatUpdate = NonNullable<ManuscriptUpdate['format']>
export type NewManuscriptEntry = z.output<typeof createManuscriptEntryInput>
export type ManuscriptEntryUpdate = z.output<typeof updateManuscriptEntryInput>
export type EntryOrder = z.output<typeof entryOrderInput>
