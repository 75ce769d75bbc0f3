import type { projectExternalLinksTable } from '@shared/db/schemas/search'

export type ExternalLinkRow = typeof projectExternalLinksTable.$inferSelect

export type AppExternalLink = ReturnType<typeof toAppExternalLink>

export function toAppExternalLink(row: ExternalLinkRow) {
  return {
    id: row.id,
    project_id: row.project_id,
    title: row.title,
    url: row.url,
    normalized_url: row.normalized_url,
    domain: row.domain,
    note: row.note,
    usage_count: row.usage_count,
    last_used_at: row.last_used_at?.toISOString() ?? null,
    created_at: row.created_at.toISOString(),
    updated_at: row.updated_at.toISOString(),
  }
}
