/*
 * Builds the React Query cache keys for dialogue data. Interactions, evidence and voices all begin
 * with 'dialogueIntelligence' and the project id, so one filter on that prefix reaches them
 * together, while speaker candidates have a root of their own.
 */
import { type Id, keysUnder, type Leading } from '../keys-under'

export const dialogueKeys = {
  dialogueIntelligence: keysUnder<[projectId: Id]>('dialogueIntelligence'),
  dialogueInteractions: (projectId: Id, conceptId: Id) =>
    ['dialogueIntelligence', projectId, 'interactions', conceptId] as const,
  dialogueEvidence: (projectId: Id, conceptId: Id, otherConceptId: Id) =>
    ['dialogueIntelligence', projectId, 'evidence', conceptId, otherConceptId] as const,
  voicePartners: (projectId: Id, conceptId: Id) =>
    ['dialogueIntelligence', projectId, 'voices', 'partners', conceptId] as const,
  // The parts are appended in order, so `voiceConversations(1, 5)` is a prefix of the key for
  // concept 5 and partner 9.
  voiceConversations: (projectId: Id, ...parts: Leading<[conceptId: Id, partnerId: Id]>) =>
    ['dialogueIntelligence', projectId, 'voices', 'conversations', ...parts] as const,
  dialogueSpeakerCandidates: keysUnder<[projectId: Id, segmentId: Id]>('dialogueSpeakerCandidates'),
}
