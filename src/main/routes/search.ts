/*
 * Checks what the search requests are sent and passes it to the functions under `api/search`. Each
 * search is bound to one project, whose id comes first.
 */
import { getConceptLinkCandidates } from '@main/api/search/concept-link-candidates'
import { globalSearchFTS, searchByEntityType } from '@main/api/search/global-search'
import { getNamesakes } from '@main/api/search/namesakes'
import { searchMentionEntities } from '@main/api/search/search-mention-entities'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

/**
 * An empty query passes; what it finds is up to the function that searches.
 */
const querySchema = z.string()

export const searchIpcHandlers = {
  globalSearch: checked([positiveIdSchema, querySchema], globalSearchFTS),
  searchByType: checked([positiveIdSchema, querySchema, z.string()], searchByEntityType),
  searchMentionEntities: checked(
    [positiveIdSchema, querySchema, z.number().int().optional()],
    searchMentionEntities,
  ),
  getConceptLinkCandidates: checked([positiveIdSchema], getConceptLinkCandidates),
  getNamesakes: checked([positiveIdSchema], getNamesakes),
}
