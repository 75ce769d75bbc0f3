import { createCalendar } from '@shared/calendar/calendar'
import { month } from '@shared/calendar/testing/calendars'
import { expect, it } from 'vitest'
import { SIDE_MARGIN } from '../layout/measures'
import { createScale } from '../layout/timeline-scale'
import { drawEraRow } from './draw-ruler'

const abbreviations = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun']
const months = abbreviations.map((abbreviation, index) =>
  month(index + 1, index === 1 ? 28 : 31, { abbreviation }),
)
const year = { era: undefined, start: 1751, valueEnd: 1752, renderStart: 0, renderEnd: 1 }

it.each([2000, 4500, 9500])('names every month beside its days at %i px a year', pixelsPerYear => {
  const written: string[] = []
  const context = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => (text: string) => {
      if (name === 'fillText') written.push(text)
      return { width: 40 }
    },
    set: () => true,
  })
  const scale = createScale([year], pixelsPerYear + 2 * SIDE_MARGIN, { zoom: 1, start: 0 }, 1)
  const theme = { border: '', muted: '', background: '' }
  const calendar = createCalendar({ months })
  drawEraRow(context, { scale, calendar, height: 400, axisY: 200, theme }, 0)

  expect(written.filter(text => abbreviations.includes(text))).toEqual(abbreviations.slice(1))
  expect(written.filter(text => text.length < 3).length).toBeGreaterThan(5)
})
