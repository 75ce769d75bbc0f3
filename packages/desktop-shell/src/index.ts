export type {
  Frame,
  Page,
  Rectangle,
  RequestContext,
  RequestListener,
  RequestRegistry,
} from './types'
