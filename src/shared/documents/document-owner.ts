import type { DocumentKind } from '../content/rich-content'

/** A segment or a concept: the documents that have a history, mention others and are mentioned. */
export type DocumentOwner = { readonly type: DocumentKind; readonly id: number }

/** One text for each document, for maps and for the values of pickers: "concept:12". */
export const documentKey = ({ type, id }: DocumentOwner) => `${type}:${id}`
