import { COVER_PAGES } from '@pages/features/publication/pages/page-view'
import { useManuscript } from '@pages/foundation/data/manuscripts/manuscripts'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/load-failure'
import { MissingPage } from '@pages/workspace/missing-page'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { ManuscriptReaderPages } from './reader-pages'
import { useReaderState } from './reader-state'
import { ManuscriptReaderTopBar } from './reader-top-bar'
import { useManuscriptPages } from './use-manuscript-pages'
import './reader.css'

/** A manuscript on pages, as its PDF will print. */
export function ManuscriptScreen({ manuscriptId }: { readonly manuscriptId: number }) {
  const { t } = useTranslation()
  const { data: manuscript, error, refetch } = useManuscript(manuscriptId)
  if (manuscript) return <Reader key={manuscript.id} manuscript={manuscript} />
  if (error) return <LoadFailure error={error} onRetry={refetch} />
  if (manuscript === null) return <MissingPage title={t('manuscript.reader.missing')} />
  return <Loading />
}

function Loading() {
  const { t } = useTranslation()
  return (
    <p className="reader-message" aria-busy="true">
      {t('manuscript.reader.loading')}
    </p>
  )
}

function Reader({ manuscript }: { readonly manuscript: ManuscriptDetail }) {
  const { t } = useTranslation()
  const { book, cover, error, retry } = useManuscriptPages(manuscript)
  const [stored, change] = useReaderState(manuscript.id)
  const pageCount = (book?.pages.length ?? 0) + (cover ? COVER_PAGES : 0)
  const state = {
    ...stored,
    page: book ? Math.max(0, Math.min(stored.page, pageCount - 1)) : stored.page,
  }
  const content = () => {
    if (!book) return error ? <LoadFailure error={error} onRetry={retry} /> : <Loading />
    if (!cover && book.model.parts.length === 0)
      return <p className="reader-message">{t('manuscript.preview.paginatedEmpty')}</p>
    return (
      <ManuscriptReaderPages
        manuscript={manuscript}
        book={book}
        cover={cover}
        state={state}
        onTurnTo={page => change({ page })}
      />
    )
  }
  return (
    <div className="flex h-full flex-col">
      <ManuscriptReaderTopBar
        manuscript={manuscript}
        state={state}
        pageCount={pageCount}
        onChange={change}
      />
      {content()}
    </div>
  )
}
