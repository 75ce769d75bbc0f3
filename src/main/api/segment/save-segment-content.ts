import {
  type DocumentSave,
  saveDocumentBranchContent,
} from '@main/document-history/save-document-content'
import { writeSegment } from './write-segment'

/** Saves what an editor holds to the branch that it shows. */
export function updateSegmentContent(id: number, save: DocumentSave) {
  const { document: description, wordCount: word_count, base, origin } = save
  return saveDocumentBranchContent({ type: 'segment', id }, save, (transaction, primaryBranch) =>
    writeSegment(transaction, { id, description, word_count }, { base, origin, primaryBranch }),
  )
}
