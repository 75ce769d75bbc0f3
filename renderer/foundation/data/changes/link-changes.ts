import type { LinkSource } from '@shared/documents/link-source'
import { documentKeys } from '../documents/document-keys'
import { linkKeys } from '../links/link-keys'
import { noteKeys } from '../notes/note-keys'
import type { ChangeRows, InProject } from './change-rows'
import { noteLists } from './note-changes'

type Rewrite = InProject & { readonly changedDocuments: readonly LinkSource[] }

export const linkChanges = {
  externalLinkCreated: ({ projectId }: InProject) => [linkKeys.externalLinks(projectId)],
  externalLinksRecounted: ({ projectId }: InProject) => [
    linkKeys.externalLinks(projectId),
    linkKeys.outgoingLinks(projectId),
  ],
  /** Updated or deleted; the main process has rewritten the texts that held the link. */
  externalLinkChanged: ({ projectId, changedDocuments }: Rewrite) => [
    linkKeys.externalLinks(projectId),
    linkKeys.outgoingLinks(projectId),
    ...(changedDocuments.some(({ type }) => type === 'note') ? noteLists(projectId) : []),
    ...changedDocuments.map(({ type, id }) =>
      type === 'note' ? noteKeys.note(id) : documentKeys.document({ type, id }),
    ),
  ],
} satisfies ChangeRows
