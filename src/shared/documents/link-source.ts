/** The documents whose links are indexed. Folders' descriptions and saved blocks can hold links, too. */
export const LINK_SOURCE_TYPES = ['segment', 'concept', 'note'] as const

export type LinkSource = {
  readonly type: (typeof LINK_SOURCE_TYPES)[number]
  readonly id: number
}

export const isLinkSourceType = (type: string): type is LinkSource['type'] =>
  LINK_SOURCE_TYPES.some(each => each === type)
