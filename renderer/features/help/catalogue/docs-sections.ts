/**
 * Holds the sections of the help with their fixed numbers, finds a page's section by the first
 * part of its slug, and makes readable words of slug parts.
 */
export type DocsSection = {
  /** The first folder of its pages. */
  readonly slug: string
  readonly title: string
  readonly number: number
  readonly roman: string
}

export const docsSections: readonly DocsSection[] = [
  { slug: 'getting-started', title: 'Getting started', number: 1, roman: 'I' },
  { slug: 'worldbuilding', title: 'Worldbuilding', number: 2, roman: 'II' },
  { slug: 'writing', title: 'Writing', number: 3, roman: 'III' },
  { slug: 'workspace', title: 'Workspace', number: 4, roman: 'IV' },
]

/**
 * Gives undefined for a page outside the sections, such as "introduction".
 */
export const getDocsSection = (slug: string) =>
  docsSections.find(section => section.slug === slug.split('/')[0])

/** Reads "getting-started" as "Getting Started". */
export const formatDocsSlugSegment = (segment: string) =>
  segment.replace(/[-_]/g, ' ').replace(/\b[a-z]/g, letter => letter.toUpperCase())
