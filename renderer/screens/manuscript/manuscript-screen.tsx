import { useSelectedManuscript } from '@pages/features/manuscripts/manuscript-state'
import { COVER_PAGES } from '@pages/features/publication/pages/page-view'
import { useManuscript } from '@pages/foundation/data/manuscripts/manuscripts'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { MissingPage } from '@pages/workspace/page-frame/missing-page'
import { usePane } from '@pages/workspace/pane'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useEffect, useMemo } from 'react'
import { findParagraphs, pageOf, placeAt } from './place-in-book'
import { ManuscriptReaderPages } from './reader-pages'
import { useReaderState } from './reader-state'
import { ManuscriptReaderTopBar } from './reader-top-bar'
import { useManuscriptPages } from './use-manuscript-pages'
import './reader.css'

/** A manuscript on pages, as its PDF will print. */
export function ManuscriptScreen({ manuscriptId }: { readonly manuscriptId: number }) {
  const { t } = useTranslation()
  const { data: manuscript, error, refetch } = useManuscript(manuscriptId)
  const { select } = useSelectedManuscript()
  const { isActive } = usePane()
  useEffect(() => {
    if (isActive) select(manuscriptId)
  }, [isActive, manuscriptId, select])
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

/** A strip of a page at the upper edge is not what somebody reads. */
const STRIP_PAGES = 0.05

function Reader({ manuscript }: { readonly manuscript: ManuscriptDetail }) {
  const { t } = useTranslation()
  const { book, cover, error, retry } = useManuscriptPages(manuscript)
  const { mode, place, setMode, setPlace } = useReaderState(manuscript.id)
  const firstPage = cover ? COVER_PAGES : 0
  const pageCount = (book?.pages.length ?? 0) + firstPage
  const starts = useMemo(() => findParagraphs(book, firstPage), [book, firstPage])
  const placePage = Math.floor(pageOf(place, starts) + STRIP_PAGES)
  const page = Math.max(0, Math.min(placePage, pageCount - 1))
  const turnTo = (page: number) => setPlace(placeAt(page, starts))
  const content = () => {
    if (!book) return error ? <LoadFailure error={error} onRetry={retry} /> : <Loading />
    if (!cover && book.model.parts.length === 0)
      return <p className="reader-message">{t('manuscript.preview.paginatedEmpty')}</p>
    return (
      <ManuscriptReaderPages
        manuscript={manuscript}
        book={book}
        cover={cover}
        starts={starts}
        place={place}
        onlyPage={mode === 'page' ? page : undefined}
        onTurnTo={turnTo}
        onScrolled={setPlace}
      />
    )
  }
  return (
    <div className="flex h-full flex-col">
      <ManuscriptReaderTopBar
        manuscript={manuscript}
        mode={mode}
        isLoading={!book}
        page={page}
        pageCount={pageCount}
        onModeChange={setMode}
        onTurnTo={turnTo}
      />
      {content()}
    </div>
  )
}
