import { attributeKeys } from '../attributes/attribute-keys'
import { conceptKeys } from '../concepts/concept-keys'
import { dateKeys } from '../dates/date-keys'
import { dialogueKeys } from '../dialogue/dialogue-keys'
import { documentKeys } from '../documents/document-keys'
import { folderKeys } from '../folders/folder-keys'
import type { Id } from '../keys-under'
import { linkKeys } from '../links/link-keys'
import { manuscriptKeys } from '../manuscripts/manuscript-keys'
import { noteKeys } from '../notes/note-keys'
import { preferenceKeys } from '../preferences/preference-keys'
import { projectKeys } from '../projects/project-keys'
import { relationshipKeys } from '../relationships/relationship-keys'
import { searchKeys } from '../search/search-keys'
import { statsKeys } from '../stats/stats-keys'
import { exactly, type Stale } from './change-rows'

// Queries that go stale together. A new query usually joins one of these groups.

/** The two lists alone: each project's own record is cached below the first one's key. */
export const projectLists = (): Stale[] => [
  exactly(projectKeys.projects()),
  exactly(projectKeys.archivedProjects()),
]

/** Everything that counts a project's written words. */
export const writingProgress = (projectId: Id): Stale[] => [
  statsKeys.projectProgress(projectId),
  statsKeys.projectSegmentActivity(projectId),
  statsKeys.dailyWordActivity(projectId),
  statsKeys.dailyWritingStats(projectId),
  statsKeys.recentWritingActivity(projectId),
  statsKeys.dailyWordCounts(projectId),
  statsKeys.projectAnalytics(projectId),
  exactly(statsKeys.projectStats(projectId)),
]

/** What is worked out from a project's whole text about the concepts in it. */
export const textAnalysis = (projectId: Id): Stale[] => [
  linkKeys.segmentOverlapSuggestions(projectId),
  dialogueKeys.dialogueIntelligence(projectId),
  linkKeys.mentionConnections(projectId),
]

/** Everything that quotes, searches or counts the text of a project's documents. */
export const documentTexts = (projectId: Id): Stale[] => [
  ...textAnalysis(projectId),
  ...writingProgress(projectId),
  statsKeys.projectWordFrequency(projectId),
  statsKeys.projectWritingText(projectId),
  noteKeys.kanban(projectId),
  projectKeys.projectLastEditedItems(projectId),
  searchKeys.globalSearch(projectId),
  searchKeys.entitySearch(projectId),
]

/** Who mentions or links to whom. */
export const documentLinks = (projectId: Id): Stale[] => [
  linkKeys.outgoingLinks(projectId),
  linkKeys.externalLinks(projectId),
  linkKeys.backlinks(projectId),
  linkKeys.mentionConnections(projectId),
  linkKeys.storyGraphMentions(projectId),
]

/** Everything that lists a project's documents by name. */
export const documentNames = (projectId: Id): Stale[] => [
  ...documentLinks(projectId),
  documentKeys.entityDisplay(),
  noteKeys.kanban(projectId),
  projectKeys.projectLastEditedItems(projectId),
  searchKeys.globalSearch(projectId),
  searchKeys.entitySearch(projectId),
  searchKeys.mentionSearch(projectId),
  searchKeys.entityLinkTargets(projectId),
  relationshipKeys.relationships(),
  relationshipKeys.projectRelationships(projectId),
  preferenceKeys.mainNavigationPreferences(projectId),
  dateKeys.conceptDates(projectId),
  dateKeys.linkedDateMatches(),
  dateKeys.relativeDateCandidates(),
]

/**
 * Everything that changes when segments leave the book or come back. Not the file tree: most changes
 * patch it, because refetching it for a long book takes several frames.
 */
export const bookContents = (projectId: Id): Stale[] => [
  ...projectLists(),
  ...documentNames(projectId),
  ...documentTexts(projectId),
  ...attributeDates(),
  folderKeys.folder(),
  folderKeys.segmentGraph(),
  manuscriptKeys.manuscripts(projectId),
  manuscriptKeys.manuscript(),
  manuscriptKeys.manuscriptContent(),
  documentKeys.projectEditorRecoveries(projectId),
]

/** Everything that shows segments as parts of their folders, in its colour, apart from their own records. */
export const folderLooks = (projectId: Id): Stale[] => [
  documentKeys.entityDisplay(),
  dateKeys.conceptDates(projectId),
  linkKeys.segmentOverlapSuggestions(projectId),
  linkKeys.backlinks(projectId),
  linkKeys.mentionConnections(projectId),
  projectKeys.projectLastEditedItems(projectId),
  relationshipKeys.relationships(),
]

/** Everything that shows relationships with their two ends. */
export const relationshipLists = (projectId: Id): Stale[] => [
  relationshipKeys.relationships(),
  relationshipKeys.projectRelationships(projectId),
  folderKeys.segmentGraph(),
  linkKeys.segmentOverlapSuggestions(projectId),
  dialogueKeys.dialogueSpeakerCandidates(projectId),
]

/** Dates are shared and count from each other, so one change may show on any concept or segment. */
export const attributeDates = (): Stale[] => [
  attributeKeys.attributes(),
  dateKeys.conceptDates(),
  dateKeys.linkedDateMatches(),
  dateKeys.relativeDateCandidates(),
  dateKeys.earliestLatestDates(),
]

/** Everything that shows concepts by name, colour or icon, apart from their own list and records. */
export const conceptLooks = (projectId: Id): Stale[] => [
  ...documentNames(projectId),
  ...textAnalysis(projectId),
  folderKeys.segmentGraph(),
  conceptKeys.conceptLinkCandidates(projectId),
  dialogueKeys.dialogueSpeakerCandidates(projectId),
]

/** Everything that changes when concepts leave the world or come back. */
export const conceptsOfWorld = (projectId: Id): Stale[] => [
  ...projectLists(),
  ...conceptLooks(projectId),
  ...documentTexts(projectId),
  ...attributeDates(),
  conceptKeys.concepts(projectId),
  conceptKeys.conceptTypes(projectId),
  documentKeys.concept(),
  attributeKeys.attributeKeys(projectId),
]

type CachedManuscript = { readonly entries?: readonly { readonly segmentId?: Id }[] }

export const manuscriptsWith = (segmentId: number): Stale => ({
  queryKey: manuscriptKeys.manuscript(),
  predicate: ({ state }) => {
    const entries = (state.data as CachedManuscript | undefined)?.entries
    return entries?.some(entry => entry.segmentId === segmentId) ?? false
  },
})
