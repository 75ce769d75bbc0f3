/*
 * Builds the keys under which pages cache what they read, and which they name again to update or
 * invalidate it. TanStack Query matches keys from the left, so the order of the parts decides what
 * one invalidation reaches. Most simple keys come from `keysUnder`, which puts fixed words first
 * and ids last; the ones written out as functions place an id before a fixed word, so that they
 * fall under the key of that project, document or image. Changing a root or the order of parts
 * therefore changes which entries are refreshed together.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'

/**
 * Null is allowed so that a hook can build its key before anything is open. It is a part like any
 * other: `segment(null)` gives ['segment', null], which does not match the other segments as
 * `segment()` does.
 */
type Id = number | null
/**
 * Keys typed with this accept only the two kinds; notes, folders and whole projects need
 * `OwnerType`.
 */
type EntityType = 'segment' | 'concept'
type OwnerType = EntityType | 'folder' | 'note' | 'project'

/**
 * Drops the last part again and again until none is left: [projectId, text] allows [projectId,
 * text], [projectId] or []. A part in the middle cannot be skipped, since the result would no
 * longer be a prefix.
 */
type Leading<Parts extends readonly unknown[]> = Parts extends readonly [...infer Head, unknown]
  ? Parts | Leading<Head>
  : []

/**
 * The keys of one kind of data. Leave trailing parts out to get the prefix, which stands for every
 * key that begins with it: `queryKeys.segment()` is what invalidates all segments.
 */
function keysUnder<Parts extends readonly unknown[] = []>(...root: readonly string[]) {
  // The fixed words come first, then whatever parts were given: `segmentGraphOfProject(3)` is
  // ['segment', 'graph', 'project', 3], and without the 3 it matches the graphs of all projects.
  // As it begins with 'segment', `segment()` matches it too.
  return (...parts: Leading<Parts>): readonly unknown[] => [...root, ...parts]
}

/**
 * A document on one of its branches. Without a branch it is the primary document, and the prefix of all
 * that is known of it.
 */
const documentKey = ({ type, id }: DocumentOwner, branchId?: Id): readonly unknown[] =>
  branchId ? [type, id, branchId] : [type, id]

/** Every key of the pages' query cache. A key is spelled here and nowhere else. */
export const queryKeys = {
  // projects
  projects: keysUnder('projects'),
  archivedProjects: keysUnder('projects', 'archived'),
  project: keysUnder<[projectId: Id]>('projects'),
  projectFileLists: keysUnder<[projectId: Id]>('projects', 'files'),
  projectData: keysUnder<[projectId: Id]>('project'),
  // Null becomes 0 here, so without a project the key is ['project', 0, 'files']. The keys below
  // keep the null, and `projectData(null)` therefore matches them but not this one.
  projectFiles: (projectId: Id) => ['project', projectId ?? 0, 'files'] as const,
  // With the id before 'images', `projectData(5)`, which is ['project', 5], also matches
  // ['project', 5, 'images'].
  projectImages: (projectId: Id) => ['project', projectId, 'images'] as const,
  // The labels of a project's images have their own word, so invalidating `projectLabels` does not
  // touch them.
  projectImageLabels: (projectId: Id) => ['project', projectId, 'imageLabels'] as const,
  // The image comes last, so each image has its own entry while `projectData` still matches those
  // of the whole project.
  projectImageUsage: (projectId: Id, imageId: Id) =>
    ['project', projectId, 'imageUsage', imageId] as const,
  // A rest parameter, so that an omitted scope adds no element at all. `projectLabels(5)` is then
  // the prefix of `projectLabels(5, 'x')` and refreshes the labels of every scope.
  projectLabels: (projectId: Id, ...scope: [scope?: string]) =>
    ['project', projectId, 'labels', ...scope] as const,
  // Parts are compared whole: 'labels' is not a prefix of 'label-usage', and usage has to be
  // invalidated by itself or through `projectData`.
  projectLabelUsage: (projectId: Id) => ['project', projectId, 'label-usage'] as const,
  // `projectKeys.projectLastEditedItems` spells the same key. The two reach one cache entry only
  // as long as both stay equal.
  projectLastEditedItems: (projectId: Id) => ['project', projectId, 'lastEditedItems'] as const,
  projectFolders: keysUnder<[projectId: Id]>('project', 'folders'),
  projectBlocks: keysUnder<[projectId: Id]>('projectBlocks'),
  projectDirectory: keysUnder('currentProjectDir'),
  libraryOrganization: keysUnder('libraryOrganization'),
  canvasImages: keysUnder('canvasImages'),
  trash: keysUnder<[projectId: Id]>('trash'),

  document: documentKey,
  // Without an owner the key keeps its length, as ['documentBranches', null, null]. It is an entry
  // of its own and not a prefix of the branches of real documents.
  documentBranches: (owner: DocumentOwner | null) =>
    ['documentBranches', owner?.type ?? null, owner?.id ?? null] as const,
  // Extends the key of the owner's branches: invalidating ['documentBranches', 'segment', 4]
  // refreshes the deleted ones of segment 4 as well.
  deletedDocumentBranches: ({ type, id }: DocumentOwner) =>
    ['documentBranches', type, id, 'deleted'] as const,
  /** Without a branch it stands for the history of all of them. */
  documentHistory: ({ type, id }: DocumentOwner, branchId?: Id) =>
    ['documentHistory', type, id, ...(branchId ? [branchId] : [])] as const,

  // segments and folders
  segment: keysUnder<[segmentId: Id]>('segment'),
  segmentGraph: keysUnder('segment', 'graph'),
  segmentGraphOfProject: keysUnder<[projectId: Id]>('segment', 'graph', 'project'),
  segmentGraphOfFolder: keysUnder<[folderId: Id]>('segment', 'graph', 'folder'),
  folderTextStats: keysUnder<[folderId: Id]>('segment', 'graph', 'folder-text-stats'),
  folder: keysUnder<[folderId: Id]>('folder', 'single'),

  // concepts
  concept: keysUnder<[conceptId: Id]>('concept'),
  concepts: keysUnder<[projectId: Id]>('concepts'),
  // Written "hierachy" by every page that ever cached it.
  conceptTree: keysUnder<[projectId: Id]>('concept', 'hierachy'),
  conceptHierarchy: keysUnder<[projectId: Id]>('conceptHierarchy'),
  conceptTypes: keysUnder<[projectId: Id]>('conceptTypes'),
  conceptDescription: keysUnder<[conceptId: Id]>('conceptDescription'),
  conceptAliasUsage: keysUnder<[aliasId: Id]>('conceptAliasUsage'),
  conceptLinkCandidates: keysUnder<[projectId: Id]>('conceptLinkCandidates'),
  conceptSidebarVisibility: keysUnder<[projectId: Id, conceptId: Id | 'defaults']>(
    'conceptSidebarVisibility',
  ),
  attributes: keysUnder<[entityType: EntityType, entityId: Id]>('attributes'),
  attributeKeys: keysUnder<[projectId: Id, entityType: EntityType]>('attributeKeys'),
  conceptDates: keysUnder<[projectId: Id]>('projectConceptDates'),
  linkedDateMatches: keysUnder<readonly unknown[]>('linkedDateMatches'),
  relativeDateCandidates: keysUnder<[scope: 'project', projectId: Id]>('relativeDateCandidates'),
  earliestLatestDates: keysUnder<[projectId: Id]>('earliestLatestDates'),

  // relationships and links
  relationships: keysUnder<[entityType: EntityType, entityId: Id]>('relationships'),
  conceptRelationships: keysUnder<[conceptId: Id]>('conceptRelationships'),
  storyGraphMentions: keysUnder<[projectId: Id]>('storyGraphMentions'),
  projectRelationships: keysUnder<[projectId: Id]>('projectRelationships'),
  relationshipTypes: keysUnder<[projectId: Id]>('relationshipTypes'),
  backlinks: keysUnder<[projectId: Id, targetType: EntityType, targetId: Id]>('backlinks'),
  outgoingLinks:
    keysUnder<
      [
        projectId: Id,
        sourceType: EntityType,
        sourceId: Id,
        excludedTargetType: EntityType | null,
        excludedTargetId: Id,
      ]
    >('outgoingLinks'),
  mentionConnections:
    keysUnder<[projectId: Id, entityType: EntityType, entityId: Id]>('mentionConnections'),
  segmentOverlapSuggestions: keysUnder<[projectId: Id, conceptId: Id]>('segmentOverlapSuggestions'),
  dialogueIntelligence: keysUnder<[projectId: Id]>('dialogueIntelligence'),
  // Falls under `dialogueIntelligence(projectId)`: for project 2 and concept 9 it is
  // ['dialogueIntelligence', 2, 'interactions', 9], so invalidating the project's entry refreshes
  // it too.
  dialogueInteractions: (projectId: Id, conceptId: Id) =>
    ['dialogueIntelligence', projectId, 'interactions', conceptId] as const,
  // The word 'partners' keeps these apart from the conversations of the same concept, which would
  // otherwise share the key.
  voicePartners: (projectId: Id, conceptId: Id) =>
    ['dialogueIntelligence', projectId, 'voices', 'partners', conceptId] as const,
  // The trailing ids may be left out from the right: (2) matches all conversations of project 2,
  // (2, 9) those of concept 9 with any partner, and (2, 9, 11) only those with partner 11.
  voiceConversations: (projectId: Id, ...parts: Leading<[conceptId: Id, partnerId: Id]>) =>
    ['dialogueIntelligence', projectId, 'voices', 'conversations', ...parts] as const,
  dialogueSpeakerCandidates: keysUnder<[projectId: Id, segmentId: Id]>('dialogueSpeakerCandidates'),
  externalLinks: keysUnder<[projectId: Id]>('externalLinks'),
  entityLinkTargets: keysUnder<[projectId: Id, query: string]>('entityLinkPreviewSearch'),
  externalLinkPicture: keysUnder<[url: string | null]>('externalLinkPicture'),
  externalLinkPreview: keysUnder<[url: string]>('externalLinkPreview'),

  // search and display
  entityDisplay: keysUnder<[projectId: Id, entityType: string, entityId: Id]>('entityDisplay'),
  // The query parts are untyped, so nothing checks their order. Readers of the same search must
  // pass the same parts in the same order to share an entry; the project alone matches all its
  // searches.
  entitySearch: (projectId: Id, ...query: readonly unknown[]) =>
    ['entitySearch', projectId, ...query] as const,
  globalSearch: keysUnder<[projectId: Id, text: string]>('globalSearch'),
  mentionSearch: keysUnder<[projectId: Id, query: string, limit: number | string]>('mentionSearch'),

  // notes and planning
  note: keysUnder<[noteId: Id]>('note'),
  notes: keysUnder<[ownerType: OwnerType, ownerId: Id]>('notes'),
  noteEditorAnchors:
    keysUnder<[projectId: Id, ownerType: OwnerType, ownerId: Id]>('noteEditorAnchors'),
  kanban: keysUnder<[projectId: Id]>('kanban'),
  // Begins like `image(imageId)`, so invalidating image 6 refreshes ['image', 6, 'labels'] as
  // well.
  imageLabels: (imageId: Id) => ['image', imageId, 'labels'] as const,
  image: keysUnder<[imageId: Id]>('image'),
  maps: keysUnder<[projectId: Id]>('projectMaps'),
  map: keysUnder<[mapId: Id]>('map'),
  mapPins: keysUnder<[mapId: Id]>('mapPins'),

  // manuscripts
  manuscripts: keysUnder<[projectId: Id]>('manuscripts'),
  manuscript: keysUnder<[manuscriptId: Id]>('manuscript', 'single'),
  manuscriptContent: keysUnder<[manuscriptId: Id]>('manuscript', 'content'),

  // writing statistics
  projectStats: keysUnder<[projectId: Id]>('projectStats'),
  projectAnalytics:
    keysUnder<[projectId: Id, timeframe: string, year: number | null]>('projectAnalytics'),
  projectProgress: keysUnder<[projectId: Id, period: string]>('projectProgress'),
  projectSegmentActivity: keysUnder<[projectId: Id, period: string]>('projectSegmentActivity'),
  projectWordFrequency: keysUnder<[projectId: Id]>('projectWordFrequency'),
  projectWritingText: keysUnder<[projectId: Id]>('projectWritingText'),
  availableYears: keysUnder<[projectId: Id]>('availableYears'),
  dailyWordCounts: keysUnder<[projectId: Id, year: number]>('dailyWordCounts'),
  dailyWordActivity: keysUnder<[projectId: Id, dayKey: string]>('dailyWordActivity'),
  dailyWritingStats: keysUnder<[projectId: Id, dayKey: string]>('dailyWritingStats'),
  recentWritingActivity: keysUnder<[projectId: Id]>('recentWritingActivity'),

  // preferences
  editorViewPreferences: keysUnder<[projectId: Id]>('editorViewPreferences'),
  editorAppearancePreferences: keysUnder<[projectId: Id]>('editorAppearancePreferences'),
  sidebarTagDisplayPreferences: keysUnder<[projectId: Id, scope: string]>(
    'sidebarTagDisplayPreferences',
  ),
  mainNavigationPreferences: keysUnder<[projectId: Id]>('mainNavigationPreferences'),
  shortcutPreferences: keysUnder('shortcutPreferences'),
  projectServices: keysUnder<[projectId: Id]>('projectServicePreferences'),
  harper: keysUnder<[projectId: Id]>('harper'),
  spellcheckLanguage: keysUnder('spellcheck', 'language'),
  customFonts: keysUnder('customFonts'),
  customThemes: keysUnder('customThemes'),

  // the workspace and this computer
  setup: keysUnder('setup'),
  tutorial: keysUnder('tutorial'),
  startupRecoveryMessage: keysUnder('startupRecoveryMessage'),
  editorRecovery:
    keysUnder<[scope: 'entity', entityType: EntityType | 'note', entityId: Id]>('editorRecovery'),
  projectEditorRecoveries: keysUnder<[projectId: Id]>('editorRecovery', 'project'),
  workspaceProfile: keysUnder('workspace-profile'),
  workspaceProfileStats: keysUnder<[year: number]>('workspace-profile', 'stats'),
  workspaceImages: keysUnder('workspace-profile', 'images'),
  onlineStatus: keysUnder('online', 'status'),
  onlineActivity: keysUnder('online', 'activity'),
  syncStatus: keysUnder('syncStatus'),
  syncSetupCheck: keysUnder('syncSetupCheck'),
  allBackups: keysUnder('backups'),
  backups: keysUnder('backups', 'list'),
  backupStats: keysUnder('backups', 'stats'),
  backupCopies: keysUnder('backups', 'copies'),
  startupBackup: keysUnder('backups', 'startup'),
  reclaimableStorage: keysUnder('backups', 'reclaimable'),
  storageUsage: keysUnder('backups', 'storage-usage'),
}
