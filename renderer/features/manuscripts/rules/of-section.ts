/*
 * Pairs a manuscript with one section for components that need both.
 */
import type { ManuscriptDetail, ManuscriptSection } from '@shared/manuscript/records'

export type OfSection = {
  readonly manuscript: ManuscriptDetail
  readonly section: ManuscriptSection
}
