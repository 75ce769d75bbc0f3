/*
 * Records the assembly film by handing the whole performance to the shared `assembleManuscript`
 * scene.
 */
import { record } from './lib/record'
import { assembleManuscript } from './lib/scenes'

export default () =>
  record('assembly', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    act: assembleManuscript,
  })
