import { expect, test } from 'vitest'
import { dragPicture, parsePosition, toStoredPosition } from './picture-position'
import { fitZoom, zoomSteps } from './zoom-steps'

test.each([
  [0.6, 0],
  [1, 0],
  [1.004, 0],
  [37.5, 37.5],
  [100, 100],
])('a position of %d % is read back as %d %', (percent, expected) => {
  expect(parsePosition(toStoredPosition(percent))).toBe(expected)
})

test('a picture follows the pointer only where it overflows its frame', () => {
  const [tall, frame] = [
    { width: 100, height: 400 },
    { width: 200, height: 200 },
  ]
  expect(dragPicture({ x: 50, y: 50 }, { x: 30, y: 60 }, tall, frame)).toEqual({ x: 50, y: 40 })
  expect(dragPicture({ x: 50, y: 50 }, { x: 0, y: -9000 }, tall, frame).y).toBe(100)
})

test('a preview starts fitted, never enlarged, and keeps that zoom among its steps', () => {
  const area = { width: 800, height: 800 }
  expect(fitZoom({ width: 300, height: 200 }, area)).toBe(1)
  expect(zoomSteps(fitZoom({ width: 4000, height: 2000 }, area)).slice(0, 3)).toEqual([
    0.2, 0.25, 0.5,
  ])
})
