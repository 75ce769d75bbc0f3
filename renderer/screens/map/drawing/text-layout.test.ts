/*
 * Checks where the characters of a label land and when its curve is widened. The measurer makes
 * each piece 10 wide whatever its text, and the curves are straight lines from the origin, so the
 * expected places can be added up by hand.
 */
import { expect, test } from 'vitest'
import { normalizeMapTextLabel } from '../state/read-elements'
import { layoutLabel, withRoom } from './text-layout'

const tenWide = { font: '', measureText: () => ({ width: 10 }) }

function label(fields: object, end = { x: 100, y: 0 }) {
  const curve = [{ x: 0, y: 0 }, end]
  const stored = { id: 'a', x: 0, y: 0, scale: 1, rotation: 0, fontSize: 100, curve, ...fields }
  return normalizeMapTextLabel(stored)!
}

function places(...[fields, end]: Parameters<typeof label>) {
  const characters = layoutLabel(tenWide, label(fields, end))
  return characters.map(({ ch, x, y }) => `${ch} ${Math.round(x)},${Math.round(y)}`)
}

// Places are the middles of pieces: with a spacing of 4, `a` spans 0 to 10 and `b` 14 to 24, hence
// 5 and 19.
test.each([
  [{ text: 'ab', align: 'left', letterSpacing: 4 }, ['a 5,0', 'b 19,0']],
  [{ text: 'a🐉', textTransform: 'uppercase' }, ['A 45,0', '🐉 55,0']],
  [{ text: 'a بحر الظلمات' }, ['a 30,0', '  40,0', 'الظلمات 50,0', '  60,0', 'بحر 70,0']],
  [{ text: "ג'ורג' ותל-אביב" }, ['ותל-אביב 40,0', '  50,0', "ג'ורג' 60,0"]],
  [{ text: 'علی\u200cآباد' }, ['علی\u200cآباد 50,0']],
  [{ text: 'البحـــر' }, ['البحـــر 50,0']],
  [{ text: 'a\r\n\nb', align: 'right' }, ['a 95,-114', '  95,0', 'b 95,114']],
])('lays out %o', (fields, expected) => {
  expect(places(fields)).toEqual(expected)
})

test('text that is longer than its curve runs straight on', () => {
  // The text is 30 long and the curve 10, so aligning it right starts it at -20.
  expect(places({ text: 'abc', align: 'right' }, { x: 0, y: 10 })).toEqual([
    'a 0,-15',
    'b 0,-5',
    'c 0,5',
  ])
})

test('a curve grows around its middle with the text, but not when the writer has made it short', () => {
  const short = label({ text: 'a' }, { x: 20, y: 0 })
  const ends = (text: string) =>
    withRoom(tenWide, short, { ...short, text }).curve.map(({ x }) => x)
  // Two letters just fill the curve of 20. Four need 40, so each end moves twice as far from the
  // middle at 10.
  expect([ends('ab'), ends('abcd')]).toEqual([
    [0, 20],
    [-10, 30],
  ])
  const long = label({ text: 'abcd' }, { x: 20, y: 0 })
  expect(withRoom(tenWide, long, { ...long, opacity: 0.5 }).curve).toBe(long.curve)
})
