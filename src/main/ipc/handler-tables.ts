import { projectIpcHandlers } from '@main/routes/project'
import type { HandlerTable, PageApi } from './handler-table'

/** What the handlers of some areas need from the shell; each area adds its own member. */
// biome-ignore lint/complexity/noBannedTypes: filled as areas come
export type RouteOptions = {}

/**
 * The one list of requests. The channels, `window.api` with its arguments and answers, and the
 * sender check all follow from it.
 */
export function createHandlerTables(_options: RouteOptions) {
  return [projectIpcHandlers] as const satisfies readonly HandlerTable[]
}

type UnionToIntersection<Union> = (Union extends unknown ? (part: Union) => void : never) extends (
  whole: infer Whole,
) => void
  ? Whole
  : never

export type RequestApi = UnionToIntersection<
  PageApi<ReturnType<typeof createHandlerTables>[number]>
>
