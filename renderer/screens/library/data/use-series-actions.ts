/*
 * Offers the changes of series as mutations that share the error message and refresh of
 * `useLibraryChange`. None of them touches the cached lists beforehand.
 */
import { useLibraryChange } from './use-library-change'

type NewSeries = { readonly name: string; readonly projectId: number }
type NamedSeries = { readonly seriesId: number; readonly name: string }
type BookOfSeries = { readonly projectId: number; readonly seriesId: number | null }
/**
 * A null shelf is the default shelf.
 */
type SeriesOnShelf = { readonly seriesId: number; readonly shelfId: number | null }

/**
 * Every action is a mutation of its own, with its own pending state. The object is new on each
 * render.
 */
export const useSeriesActions = () => ({
  createSeries: useLibraryChange(({ name, projectId }: NewSeries) =>
    window.api.createSeries(name, projectId),
  ),
  renameSeries: useLibraryChange(({ seriesId, name }: NamedSeries) =>
    window.api.renameSeries(seriesId, name),
  ),
  deleteSeries: useLibraryChange((seriesId: number) => window.api.deleteSeries(seriesId)),
  setProjectSeries: useLibraryChange(({ projectId, seriesId }: BookOfSeries) =>
    window.api.setProjectSeries(projectId, seriesId),
  ),
  moveSeriesToShelf: useLibraryChange(({ seriesId, shelfId }: SeriesOnShelf) =>
    window.api.moveSeriesToShelf(seriesId, shelfId),
  ),
})
