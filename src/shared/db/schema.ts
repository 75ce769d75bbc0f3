import { projectBlocksTable } from './schemas/block'
import {
  calendarEpochsTable,
  daysTable,
  erasTable,
  intercalaryDaysTable,
  monthLeapDaysTable,
  monthsTable,
  moonsTable,
  seasonsTable,
  timeSystemSettingsTable,
  timeZonesTable,
  weekdaysTable,
} from './schemas/calendar'
import {
  attributesTable,
  conceptAliasesTable,
  conceptImagesTable,
  conceptSidebarVisibilityTable,
  conceptsTable,
  entityTypesTable,
  linkedDatesTable,
} from './schemas/concept'
import { dialogueAttributionsTable, projectServicePreferencesTable } from './schemas/dialogue'
import {
  documentBranchesTable,
  documentRevisionImagesTable,
  documentRevisionsTable,
  versionsTable,
} from './schemas/document-history'
import {
  editorAppearancePreferencesTable,
  editorViewPreferencesTable,
  harperPreferencesTable,
  sidebarConceptTagDisplayPreferencesTable,
  sidebarSegmentTagDisplayPreferencesTable,
} from './schemas/editor-preferences'
import { entityLabelsJunctionTable, labelScopesJunctionTable, labelsTable } from './schemas/label'
import { libraryCanvasImagesTable, librarySettingsTable } from './schemas/library'
import {
  manuscriptEntriesTable,
  manuscriptFormatTable,
  manuscriptSectionsTable,
  manuscriptsTable,
} from './schemas/manuscript'
import { imagesTable, mapPinsTable, mapsTable } from './schemas/media'
import {
  musicPlaylistImagesTable,
  musicPlaylistsTable,
  musicPlaylistTracksTable,
  musicTracksTable,
} from './schemas/music'
import { entityNotesJunctionTable, noteEditorAnchorsTable, notesTable } from './schemas/note'
import {
  graphPreferencesTable,
  kanbanCardOrderTable,
  kanbanColumnOrderTable,
  segmentGraphNodePositionsTable,
} from './schemas/planning'
import { projectsTable, seriesTable, shelvesTable, usersTable } from './schemas/project'
import {
  relationshipAttributesTable,
  relationshipGroupOrderTable,
  relationshipItemOrderTable,
  relationshipsTable,
  relationshipTypesTable,
} from './schemas/relationship'
import {
  entityLinksTable,
  externalLinkOccurrencesTable,
  projectExternalLinksTable,
  searchIndexTable,
} from './schemas/search'
import { foldersTable, segmentImagesTable, segmentsTable } from './schemas/segment'
import {
  conceptDatesTable,
  legacyOrphanDatesTable,
  relativeDateAttributesTable,
  timelineDateConceptsTable,
  timelineDateSegmentsTable,
} from './schemas/timeline'
import {
  customThemesTable,
  mainNavigationPreferencesTable,
  readableBackupSettingsTable,
  workspaceIdentityTable,
  workspaceProfileTable,
} from './schemas/workspace'
import {
  dailyWordCountsTable,
  dailyWritingStatsTable,
  projectWordCountTotalsTable,
  wordCountEventsTable,
} from './schemas/writing-stats'

/** Every table of a workspace, in the order of its definition's name. */
export const schema_exports = {
  attributesTable,
  calendarEpochsTable,
  conceptAliasesTable,
  conceptDatesTable,
  conceptImagesTable,
  conceptSidebarVisibilityTable,
  conceptsTable,
  customThemesTable,
  dailyWordCountsTable,
  dailyWritingStatsTable,
  daysTable,
  dialogueAttributionsTable,
  documentBranchesTable,
  documentRevisionImagesTable,
  documentRevisionsTable,
  editorAppearancePreferencesTable,
  editorViewPreferencesTable,
  entityLabelsJunctionTable,
  entityLinksTable,
  entityNotesJunctionTable,
  entityTypesTable,
  erasTable,
  externalLinkOccurrencesTable,
  foldersTable,
  graphPreferencesTable,
  harperPreferencesTable,
  imagesTable,
  intercalaryDaysTable,
  kanbanCardOrderTable,
  kanbanColumnOrderTable,
  labelScopesJunctionTable,
  labelsTable,
  legacyOrphanDatesTable,
  libraryCanvasImagesTable,
  librarySettingsTable,
  linkedDatesTable,
  mainNavigationPreferencesTable,
  manuscriptEntriesTable,
  manuscriptFormatTable,
  manuscriptSectionsTable,
  manuscriptsTable,
  mapPinsTable,
  mapsTable,
  monthLeapDaysTable,
  monthsTable,
  moonsTable,
  musicPlaylistImagesTable,
  musicPlaylistTracksTable,
  musicPlaylistsTable,
  musicTracksTable,
  noteEditorAnchorsTable,
  notesTable,
  projectBlocksTable,
  projectExternalLinksTable,
  projectServicePreferencesTable,
  projectWordCountTotalsTable,
  projectsTable,
  readableBackupSettingsTable,
  relationshipAttributesTable,
  relationshipGroupOrderTable,
  relationshipItemOrderTable,
  relationshipTypesTable,
  relationshipsTable,
  relativeDateAttributesTable,
  searchIndexTable,
  seasonsTable,
  segmentGraphNodePositionsTable,
  segmentImagesTable,
  segmentsTable,
  seriesTable,
  shelvesTable,
  sidebarConceptTagDisplayPreferencesTable,
  sidebarSegmentTagDisplayPreferencesTable,
  timeSystemSettingsTable,
  timeZonesTable,
  timelineDateConceptsTable,
  timelineDateSegmentsTable,
  usersTable,
  versionsTable,
  weekdaysTable,
  wordCountEventsTable,
  workspaceIdentityTable,
  workspaceProfileTable,
}
