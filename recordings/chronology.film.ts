import { record } from './lib/record'

export default () =>
  record('chronology', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'dates'],
    open: '/chronology',
    async act(hand) {
      await hand.rest(1)
    },
  })
