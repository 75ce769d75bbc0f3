/*
 * Films a project being created and named, starting without a story.
 */
import { record } from './lib/record'
import { beginProject } from './lib/scenes'

export default () =>
  record('project', {
    folder: 'documentation',
    story: null,
    act: beginProject,
  })
