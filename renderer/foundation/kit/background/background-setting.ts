/**
 * Reads the setting of a background picture from stored records and turns changes of it back into
 * patches for them. Three tables map the same setting fields to the field names of the graph, the
 * chronology and the banner; one reader and one patch maker work with any of the tables, and the
 * exported functions choose which. Reading replaces missing or unusable values with defaults,
 * while a patch carries just the fields named in the change. The picture's address is worked out
 * on reading and has no place in the tables, so it never reaches a patch.
 */
export interface BackgroundSetting {
  /** "project" shows the project's own banner picture. */
  mode: 'project' | 'custom' | 'hidden'
  /**
   * May stay set while the mode is not “custom”; the picture is then not shown, but its id is
   * still known.
   */
  customImageId: number | null
  /** The picture to show; follows from the others and is never written. */
  imageUrl: string | null
  /**
   * A fraction from 0 to 1, unlike the positions, which are per cent.
   */
  opacity: number
  size: 'cover' | 'contain' | 'auto'
  /**
   * At 50 the picture is centred, and zooming does not shift it.
   */
  positionX: number
  positionY: number
  /**
   * In CSS pixels; 0 means no filter at all.
   */
  blur: number
  zoom: number
}

export const DEFAULT_BACKGROUND_SETTING: BackgroundSetting = {
  mode: 'project',
  customImageId: null,
  imageUrl: null,
  opacity: 0.25,
  size: 'cover',
  positionX: 50,
  positionY: 50,
  blur: 0,
  zoom: 1,
}

type StoredField = Exclude<keyof BackgroundSetting, 'imageUrl'>

/** The same setting is kept in three families of record fields. */
const graphFields = {
  mode: 'graph_image_mode',
  customImageId: 'graph_image_id',
  opacity: 'graph_image_opacity',
  size: 'graph_image_size',
  positionX: 'graph_image_position_x',
  positionY: 'graph_image_position_y',
  blur: 'graph_image_blur',
  zoom: 'graph_image_zoom',
} as const
const chronologyFields = {
  mode: 'chronology_image_mode',
  customImageId: 'chronology_image_id',
  opacity: 'chronology_image_opacity',
  size: 'chronology_image_size',
  positionX: 'chronology_image_position_x',
  positionY: 'chronology_image_position_y',
  blur: 'chronology_image_blur',
  zoom: 'chronology_image_zoom',
} as const
const bannerFields = {
  mode: 'banner_mode',
  customImageId: 'banner_image_id',
  opacity: 'banner_image_opacity',
  size: 'banner_image_size',
  positionX: 'banner_position_x',
  positionY: 'banner_position_y',
  blur: 'banner_image_blur',
  zoom: 'banner_image_zoom',
} as const

type Fields = Record<StoredField, string>
/**
 * Every field is optional and of unknown type, so the reader has to check each value itself.
 */
type RecordWith<Family extends Fields> = { readonly [Name in Family[StoredField]]?: unknown }
type Picture = { readonly url: string } | null | undefined
type WithBanner = { readonly banner_image?: Picture }

/**
 * Accepts numbers and texts that begin with one: “25.5” gives 25.5, while “middle”, NaN, infinity
 * and null give the fallback. Values are not held to the limits of the sliders.
 */
function readNumber(value: unknown, fallback: number) {
  const number = typeof value === 'string' ? Number.parseFloat(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback
}

/**
 * The two pictures are passed in by the caller, since they lie under different names, or even in
 * different records.
 */
function readBackground<Family extends Fields>(
  fields: Family,
  record: RecordWith<Family> | null | undefined,
  customPicture: Picture,
  projectPicture: Picture,
): BackgroundSetting {
  // A missing record reads as undefined for every field, which leads to the defaults.
  const stored = (field: StoredField): unknown => record?.[fields[field] as Family[StoredField]]
  const number = (field: 'opacity' | 'positionX' | 'positionY' | 'blur' | 'zoom') =>
    readNumber(stored(field), DEFAULT_BACKGROUND_SETTING[field])

  const storedMode = stored('mode')
  // Any other stored value, or none, counts as “project”.
  const mode = storedMode === 'custom' || storedMode === 'hidden' ? storedMode : 'project'
  const size = stored('size')
  const imageId = stored('customImageId')
  // In “custom” mode a missing picture gives a null address; the project's picture does not step
  // in for it.
  const pictures = { hidden: null, custom: customPicture, project: projectPicture }
  return {
    mode,
    customImageId: typeof imageId === 'number' ? imageId : null,
    imageUrl: pictures[mode]?.url ?? null,
    opacity: number('opacity'),
    size: size === 'contain' || size === 'auto' ? size : 'cover',
    positionX: number('positionX'),
    positionY: number('positionY'),
    blur: number('blur'),
    zoom: number('zoom'),
  }
}

type GraphProject = RecordWith<typeof graphFields> & WithBanner & { readonly graph_image?: Picture }
type ChronologyProject = RecordWith<typeof chronologyFields> &
  WithBanner & { readonly chronology_image?: Picture }

/**
 * The project's banner picture is what the “project” mode shows here.
 */
export const readGraphBackground = (project: GraphProject | null | undefined) =>
  readBackground(graphFields, project, project?.graph_image, project?.banner_image)

export const readChronologyBackground = (project: ChronologyProject | null | undefined) =>
  readBackground(chronologyFields, project, project?.chronology_image, project?.banner_image)

/** The banner of a folder or concept; the project supplies its own picture. */
export const readBannerBackground = (
  entity: (RecordWith<typeof bannerFields> & WithBanner) | null | undefined,
  project: WithBanner | null | undefined,
) => readBackground(bannerFields, entity, entity?.banner_image, project?.banner_image)

/**
 * Renames the keys but keeps their types: positionX becomes graph_image_position_x and is still a
 * number.
 */
type PatchOf<Family extends Fields> = {
  [Field in StoredField as Family[Field]]?: BackgroundSetting[Field]
}

/**
 * Fields without an entry in the table, such as imageUrl, are dropped. Null values are kept, as
 * they are needed to clear an image id.
 */
const toPatch = <Family extends Fields>(fields: Family, setting: Partial<BackgroundSetting>) =>
  Object.fromEntries(
    Object.entries(setting).flatMap(([field, value]) =>
      field in fields ? [[fields[field as StoredField], value]] : [],
    ),
  ) as PatchOf<Family>

export const toGraphBackgroundPatch = (setting: Partial<BackgroundSetting>) =>
  toPatch(graphFields, setting)

export const toChronologyBackgroundPatch = (setting: Partial<BackgroundSetting>) =>
  toPatch(chronologyFields, setting)

/** Banner positions are stored as text. */
export function toBannerBackgroundPatch(setting: Partial<BackgroundSetting>) {
  // The positions are taken out to be made into text. They are compared with undefined rather than
  // tested for truth, so that position 0 is written as “0” and a position that was not changed
  // stays out of the patch.
  const { banner_position_x: x, banner_position_y: y, ...patch } = toPatch(bannerFields, setting)
  return {
    ...patch,
    ...(x !== undefined && { banner_position_x: String(x) }),
    ...(y !== undefined && { banner_position_y: String(y) }),
  }
}
