/*
 * Reads the pictures and the background of the library as two separate queries, so that either can
 * be read again without the other. The types follow from what the calls resolve to.
 */
import { useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { libraryKeys } from './library-keys'

export type CanvasImage = Awaited<ReturnType<WindowApi['getCanvasImages']>>[number]
export type OverviewBackground = Awaited<ReturnType<WindowApi['getOverviewBackground']>>

/** The pictures around the shelves, back to front. */
export const useCanvasImages = () =>
  useQuery({ queryKey: libraryKeys.canvasImages(), queryFn: () => window.api.getCanvasImages() })

export const useOverviewBackground = () =>
  useQuery({
    queryKey: libraryKeys.overviewBackground(),
    queryFn: () => window.api.getOverviewBackground(),
  })
