/*
 * Lists the external links of the open project in a searchable table, with buttons to add a link
 * and to recount their uses. The frame supplies the project id, and the inner component loads the
 * links and holds which one is being edited. The edit button of a row and the add button both set
 * that state, which mounts the dialog; closing the dialog clears it.
 */
import {
  type ExternalLink,
  useProjectExternalLinks,
  useRecountExternalLinks,
} from '@pages/foundation/data/links/external-links'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { ProjectSettingsFrame } from '../frame/project-settings-frame'
import { DataTable } from '../table/data-table'
import type { DataTableColumn } from '../table/data-table-column'
import { ExternalLinkDialog } from './external-link-dialog'
import { LinkActions, LinkSummary } from './link-cells'

export function ExternalLinksSection() {
  const { t } = useTranslation()
  return (
    <ProjectSettingsFrame title={t('common.shared.externalLinks')}>
      {projectId => <ProjectLinks projectId={projectId} />}
    </ProjectSettingsFrame>
  )
}

/**
 * A component of its own because its hooks need a project id, which the frame passes on only while
 * a project is open.
 */
function ProjectLinks({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const { data: links = [], isPending, error } = useProjectExternalLinks(projectId)
  const recount = useRecountExternalLinks(projectId)
  // Null keeps the dialog away, 'new' opens it with an empty form, and a link opens it for editing
  // that link.
  const [edited, setEdited] = useState<ExternalLink | 'new' | null>(null)
  // The id 'link' is also named as searchableColumnId below, so the two must change together. The
  // sort value joins title, address and note, which lets a search find a link by its note as well;
  // a missing note counts as empty text.
  const columns: DataTableColumn<ExternalLink>[] = [
    {
      id: 'link',
      header: t('externalLinks.link'),
      sortable: true,
      // the table searches what it sorts by
      getSortValue: ({ title, url, note }) => `${title}\n${url}\n${note ?? ''}`,
      cell: link => <LinkSummary link={link} />,
    },
    {
      id: 'usage_count',
      header: t('externalLinks.uses'),
      sortable: true,
      align: 'right',
      widthClassName: 'w-20',
      cell: link => link.usage_count,
    },
    {
      id: 'actions',
      header: <span className="sr-only">{t('common.actions')}</span>,
      widthClassName: 'w-20',
      cell: link => <LinkActions link={link} onEdit={setEdited} />,
    },
  ]
  const actions = (
    <div className="flex gap-2">
      <Button
        variant="ghost"
        disabled={recount.isPending}
        onClick={() => recount.mutate(undefined, { onError: reportFailure })}
      >
        {t('externalLinks.recount')}
      </Button>
      <Button onClick={() => setEdited('new')}>
        <Glyph name="plus" />
        {t('externalLinks.add')}
      </Button>
    </div>
  )
  // With no links at all the table says that there are none yet; if there are links but the search
  // leaves no row, it says that nothing matches.
  return (
    <div className="grid grid-cols-1 gap-4" data-focus-in-place="tbody tr">
      <p className="text-base text-muted-foreground">{t('externalLinks.description')}</p>
      <DataTable
        data={links}
        columns={columns}
        rowKey={link => String(link.id)}
        loading={isPending}
        error={error?.message}
        emptyMessage={t(links.length === 0 ? 'externalLinks.empty' : 'externalLinks.noMatch')}
        searchableColumnId="link"
        searchPlaceholder={t('externalLinks.search')}
        tableClassName="table-fixed"
        toolbarActions={actions}
      />
      {edited && (
        <ExternalLinkDialog
          projectId={projectId}
          link={edited === 'new' ? null : edited}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
}
