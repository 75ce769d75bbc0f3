/*
 * Maps changes to external links to the queries they make stale, and works out which texts have to
 * be read again once the main process has rewritten some.
 */
import type { LinkSource } from '@shared/documents/link-source'
import { blockKeys } from '../blocks/block-keys'
import { documentKeys } from '../documents/document-keys'
import { folderKeys } from '../folders/folder-keys'
import { linkKeys } from '../links/link-keys'
import { manuscriptKeys } from '../manuscripts/manuscript-keys'
import { noteKeys } from '../notes/note-keys'
import type { ChangeRows, InProject, Stale } from './change-rows'
import { noteLists } from './note-changes'

/**
 * With a note 3 and a segment 7 in changedDocuments, rewrittenTexts gives the note lists once,
 * note 3, the document of segment 7, and the folder, block and manuscript keys. With an empty
 * array those last three keys are still listed, since the array could not have named what they
 * cover.
 */
export type Rewrite = InProject & { readonly changedDocuments: readonly LinkSource[] }

/** The texts that the main process has written into. It names no folders and blocks. */
export const rewrittenTexts = ({ projectId, changedDocuments }: Rewrite): Stale[] => [
  ...(changedDocuments.some(({ type }) => type === 'note') ? noteLists(projectId) : []),
  ...changedDocuments.map(({ type, id }) =>
    type === 'note' ? noteKeys.note(id) : documentKeys.document({ type, id }),
  ),
  folderKeys.folder(),
  blockKeys.projectBlocks(projectId),
  manuscriptKeys.manuscriptContent(),
]

export const linkChanges = {
  externalLinkCreated: ({ projectId }: InProject) => [linkKeys.externalLinks(projectId)],
  externalLinksRecounted: ({ projectId }: InProject) => [
    linkKeys.externalLinks(projectId),
    linkKeys.outgoingLinks(projectId),
  ],
  /** Updated or deleted; the main process has rewritten the texts that held the link. */
  externalLinkChanged: (change: Rewrite) => [
    linkKeys.externalLinks(change.projectId),
    linkKeys.outgoingLinks(change.projectId),
    ...rewrittenTexts(change),
  ],
} satisfies ChangeRows
