export const MANUSCRIPT_ENTRY_TYPES = [
  'segment',
  'title',
  'empty_page_separator',
  'header',
  'footer',
] as const
export type ManuscriptEntryType = (typeof MANUSCRIPT_ENTRY_TYPES)[number]

export const EMPTY_SPACE_VARIANTS = ['quarter_1', 'quarter_2', 'quarter_3', 'page_break'] as const
export type EmptySpaceVariant = (typeof EMPTY_SPACE_VARIANTS)[number]
export const DEFAULT_EMPTY_SPACE_VARIANT = 'quarter_2'

export const PUBLICATION_ROLES = [
  'half_title',
  'title_page',
  'copyright',
  'dedication',
  'epigraph',
  'toc',
  'foreword',
  'preface',
  'introduction',
  'acknowledgements',
  'author_note',
  'afterword',
  'about_author',
  'bibliography',
] as const
export type PublicationRole = (typeof PUBLICATION_ROLES)[number]

/** Only an error's message reaches the pages: by this one they know that the contents lie in the trash. */
export const CONTENTS_WITHOUT_SEGMENT = 'Table of contents entry is missing its segment'

/** In reading order. */
export const MANUSCRIPT_SECTION_KINDS = ['front_matter', 'body', 'back_matter'] as const
export type ManuscriptSectionKind = (typeof MANUSCRIPT_SECTION_KINDS)[number]

export const PAGE_NUMBER_MODES = ['restart', 'continue'] as const
export type PageNumberMode = (typeof PAGE_NUMBER_MODES)[number]

export const PAGE_NUMBER_STYLES = ['arabic', 'roman_lower', 'roman_upper'] as const
export type PageNumberStyle = (typeof PAGE_NUMBER_STYLES)[number]

/** `recto` is a right-hand page, `verso` a left-hand one. */
export const SECTION_START_RULES = ['continuous', 'next_page', 'recto', 'verso'] as const
export type SectionStartRule = (typeof SECTION_START_RULES)[number]

/** Ids from here down belong to the page breaks that a format adds after segments; no row has one. */
export const FIRST_AUTOMATIC_ENTRY_ID = -1_000_000_000

export function isAutomaticManuscriptEmptySpaceEntryId(entryId: unknown): boolean {
  const id = Number(entryId)
  return Number.isInteger(id) && id <= FIRST_AUTOMATIC_ENTRY_ID
}
