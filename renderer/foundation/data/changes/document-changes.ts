import type { DocumentOwner } from '@shared/documents/document-owner'
import { blockKeys } from '../blocks/block-keys'
import { conceptKeys } from '../concepts/concept-keys'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { historyKeys } from '../history/history-keys'
import { labelKeys } from '../labels/label-keys'
import { linkKeys } from '../links/link-keys'
import { searchKeys } from '../search/search-keys'
import { statsKeys } from '../stats/stats-keys'
import { type ChangeRows, EVERYTHING, type InProject } from './change-rows'
import { writingProgress } from './stale-groups'

type OfDocument = InProject & { readonly owner: DocumentOwner }
type OfBranch = OfDocument & { readonly branchId: number }

/** Also the trees: their rows show which documents have other branches. */
const branchLists = ({ projectId, owner }: OfDocument) => [
  documentKeys.documentBranches(owner),
  ...(owner.type === 'segment'
    ? [fileKeys.projectFiles(projectId)]
    : [conceptKeys.concepts(projectId)]),
]

export const documentChanges = {
  /** On another branch than the primary one, which nothing else in the project shows. */
  branchTextSaved: ({ projectId, owner, branchId }: OfBranch) => [
    historyKeys.documentHistory(owner, branchId),
    ...writingProgress(projectId),
  ],
  branchAdded: branchLists,
  branchRenamed: ({ owner }: Pick<OfDocument, 'owner'>) => [documentKeys.documentBranches(owner)],
  branchDeleted: (change: OfBranch) => [
    ...branchLists(change),
    documentKeys.document(change.owner, change.branchId),
  ],
  /** The document reads differently everywhere, from its name to the words of the day. */
  primaryBranchChanged: () => EVERYTHING,
  documentDuplicated: () => EVERYTHING,
  /** New segments or concepts, with their pictures and links. */
  documentsImported: () => EVERYTHING,
  /** The main process refused a write, perhaps because it holds a newer text. */
  documentWriteRefused: (owner: DocumentOwner) => [documentKeys.document(owner)],
  /** Perhaps because the open branch has changed since it was compared. */
  mergeRefused: (owner: DocumentOwner) => [
    documentKeys.document(owner),
    historyKeys.branchComparison(owner),
  ],
  /** The texts that mention a renamed concept or segment are found and quoted by its new name. */
  mentionsIndexed: () => [
    linkKeys.outgoingLinks(),
    searchKeys.globalSearch(),
    searchKeys.entitySearch(),
    statsKeys.projectWordFrequency(),
  ],
  recoveryCopiesChanged: () => [documentKeys.editorRecovery()],
  blocksChanged: ({ projectId }: InProject) => [
    blockKeys.projectBlocks(projectId),
    labelKeys.projectLabelUsage(projectId),
  ],
} satisfies ChangeRows
