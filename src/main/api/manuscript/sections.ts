import { type DatabaseReader, getDb, type Transaction } from '@main/db/database'
import { manuscriptSectionsTable as sections } from '@shared/db/schemas/manuscript'
import type { ManuscriptSection } from '@shared/manuscript/records'
import {
  MANUSCRIPT_SECTION_KINDS,
  type ManuscriptSectionKind,
  PAGE_NUMBER_MODES,
  PAGE_NUMBER_STYLES,
  SECTION_START_RULES,
} from '@shared/manuscript/vocabulary'
import { oneOf } from '@shared/utils/one-of'
import { and, eq, sql } from 'drizzle-orm'
import type { ManuscriptUpdate } from './inputs'

const SECTION_DEFAULTS = {
  front_matter: {
    numbering_mode: 'restart',
    numbering_style: 'roman_lower',
    start_rule: 'continuous',
    show_header: 0,
    show_footer: 0,
  },
  body: { numbering_mode: 'restart', numbering_style: 'arabic', start_rule: 'recto' },
  back_matter: { numbering_mode: 'continue', numbering_style: 'arabic', start_rule: 'recto' },
} as const

export const SECTION_ORDER = sql`CASE ${sections.kind} WHEN 'front_matter' THEN 1 WHEN 'back_matter' THEN 3 ELSE 2 END`

export const toSectionKind = (stored: unknown) => oneOf(MANUSCRIPT_SECTION_KINDS, stored) ?? 'body'

export function getManuscriptSections(
  manuscriptId: number,
  database: DatabaseReader = getDb(),
): ManuscriptSection[] {
  return database
    .select()
    .from(sections)
    .where(eq(sections.manuscript_id, manuscriptId))
    .orderBy(SECTION_ORDER, sections.id)
    .all()
    .map(toSection)
}

function toSection(row: typeof sections.$inferSelect): ManuscriptSection {
  const kind = toSectionKind(row.kind)
  const defaults = SECTION_DEFAULTS[kind]
  return {
    id: row.id,
    manuscriptId: row.manuscript_id,
    kind,
    pageNumbering: {
      mode: oneOf(PAGE_NUMBER_MODES, row.numbering_mode) ?? defaults.numbering_mode,
      style: oneOf(PAGE_NUMBER_STYLES, row.numbering_style) ?? defaults.numbering_style,
      startAt: Math.max(1, row.numbering_start_at),
    },
    startRule: oneOf(SECTION_START_RULES, row.start_rule) ?? defaults.start_rule,
    runningVisibility: { showHeader: row.show_header !== 0, showFooter: row.show_footer !== 0 },
  }
}

/** Creates the three sections of a new manuscript. Returns the id of the body. */
export function insertManuscriptSections(transaction: Transaction, manuscript_id: number): number {
  const rows = MANUSCRIPT_SECTION_KINDS.map(kind => ({
    manuscript_id,
    kind,
    ...SECTION_DEFAULTS[kind],
  }))
  const inserted = transaction.insert(sections).values(rows).returning().all()
  return inserted.find(({ kind }) => kind === 'body')!.id
}

export function writeSectionPatches(
  transaction: Transaction,
  manuscriptId: number,
  update: ManuscriptUpdate,
): void {
  for (const kind of MANUSCRIPT_SECTION_KINDS) {
    const patch = toSectionPatch(update, kind)
    if (Object.values(patch).every(value => value === undefined)) continue
    transaction
      .update(sections)
      .set(patch)
      .where(and(eq(sections.manuscript_id, manuscriptId), eq(sections.kind, kind)))
      .run()
  }
}

/** A column that is `undefined` keeps its value. */
function toSectionPatch(update: ManuscriptUpdate, kind: ManuscriptSectionKind) {
  const { mode, style, startAt } = update.sectionPageNumbering?.[kind] ?? {}
  const { showHeader, showFooter } = update.sectionRunningVisibility?.[kind] ?? {}
  return {
    numbering_mode: mode,
    numbering_style: style,
    numbering_start_at: startAt === undefined ? undefined : Math.max(1, Math.floor(startAt)),
    start_rule: update.sectionStartRules?.[kind],
    show_header: toFlag(showHeader),
    show_footer: toFlag(showFooter),
  }
}

const toFlag = (value: boolean | undefined) => (value === undefined ? undefined : Number(value))
