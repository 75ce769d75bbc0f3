/*
 * Counts the mentions that show a given alias across the stored texts of its project. The alias
 * leads to its concept and project, a text search narrows down the candidates, and the parsed
 * content gives the real count.
 */
import { countAliasMentionsInContent } from '@main/api/derived-data/concept-aliases'
import { getDb } from '@main/db/database'
import { findStoredTexts } from '@main/db/stored-texts'
import { deserialize } from '@shared/content/rich-content'
import { readAliasOwner } from './aliases'

/** How many mentions show an alias, and in how many texts. */
export function getConceptAliasUsage(aliasId: number) {
  const owner = readAliasOwner(getDb(), aliasId)
  if (!owner) return { aliasId, conceptId: null, projectId: null, mentionCount: 0, sourceCount: 0 }
  // The searched string can match too much, as `"aliasId":1` is also the start of `"aliasId":12`.
  // Texts that turn out to hold no mention are therefore dropped, and don't add to sourceCount.
  const counts = findStoredTexts(getDb(), owner.projectId, `"aliasId":${aliasId}`)
    .map(text => countAliasMentionsInContent(deserialize(text.content), owner.conceptId, aliasId))
    .filter(count => count > 0)
  const mentionCount = counts.reduce((sum, count) => sum + count, 0)
  return { aliasId, ...owner, mentionCount, sourceCount: counts.length }
}
