/*
 * Films Rook being linked to Emberhaven by a type made on the way.
 */
import { record } from './lib/record'
import { relateToCity } from './lib/scenes'

export default () =>
  record('relationship', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city'],
    open: 'Rook',
    act: (hand, page) => relateToCity(hand, page, 'lives in'),
  })
