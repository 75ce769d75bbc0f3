/*
 * Films a manuscript being put together from the two chapters of the story.
 */
import { record } from './lib/record'
import { assembleManuscript } from './lib/scenes'

export default () =>
  record('manuscript', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    act: assembleManuscript,
  })
